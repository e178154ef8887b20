using System.Numerics;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Visitor;

namespace Amberlea.HUD;

/// <summary>
/// Holds the buttons that come in at the left edge when something waits. Each of them decides by itself when it is in view.
/// </summary>
public sealed class IncomingAlertsHUDSceneAssistant : HUDSceneAssistant
{
    [Inject] private readonly GardenPlacementMenuSceneController _placementMenu = null!;
    [Inject] private readonly MergeGridAbilityHUDSceneController _mergeTableTools = null!;
    [Inject] private readonly FriendGiftingHUDSceneController _friendGiftingHUD = null!;

    protected override Vector2 AsidePosition => new(-OFF_SCREEN, 0);

    protected override void Build(SceneObject holder)
    {
        ExpeditionsCompleteHUD.Build(holder, HUDPlaces.Alert);

        CollectHCCharacterHUDButton.Build(holder, HUDPlaces.Alert);
    }

    protected override SceneController[] GetMutuallyExclusiveSceneControllers() => [_placementMenu, _mergeTableTools, _friendGiftingHUD];
}
