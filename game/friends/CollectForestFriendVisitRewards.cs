using Amberlea.Garden;
using Amberlea.HUD;

namespace Amberlea.Friends;

/// <summary>
/// A button for the friends' gifts that waits beyond the left edge. They are handed over in the houses, so nothing brings it in.
/// </summary>
public sealed class CollectForestFriendVisitRewards : Component
{
    private const float HIDDEN_X = -160;

    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _gardenPlacementMenuSceneController = null!;
    [Inject] private readonly AudioController _audioController = null!;

    public required HUDButton Button { get; init; }

    protected override void OnStart() => StartAsync().Forget();

    private async Task StartAsync()
    {
        var root = (UiRect)Button.Transform;
        root.AnchoredPosition = root.AnchoredPosition with { X = HIDDEN_X };
        Button.Badge.SetAttentionBadgeLevel(AttentionLevel.High);
        await Await(_forestFriendManager.InitialiseAsync());
        Button.OnClicked += () =>
        {
            _audioController.FireAndForget("event:/SFX/BasicUI/Button_Arrival");
            _gardenPlacementMenuSceneController.CloseMenuAsync().Forget();
        };
    }
}
