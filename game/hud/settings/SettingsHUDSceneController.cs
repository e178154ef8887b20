using System.Numerics;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Services;

namespace Amberlea.HUD;

/// <summary>Shows the button that opens the settings.</summary>
public sealed class SettingsHUDSceneController() : HUDSceneController("SettingsHUD");

[Scene("SettingsHUD")]
public sealed class SettingsHUD : HUDScene<SettingsHUDSceneAssistant>;

public sealed class SettingsHUDSceneAssistant : HUDSceneAssistant
{
    [Inject] private readonly SettingsPanelSceneController _settingsPanel = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _placementMenu = null!;
    [Inject] private readonly MergeGridAbilityHUDSceneController _mergeTools = null!;
    [Inject] private readonly AudioController _audioController = null!;

    protected override Vector2 AsidePosition => new(OFF_SCREEN, 0);

    protected override void Build(SceneObject holder)
    {
        var button = HUDButton.Build(holder, "Settings", "icon-gear", HUDPlaces.Settings);
        button.OnClicked += OnSettingsMenuButtonTapped;
        SupportBadge.Build(button);
    }

    protected override SceneController[] GetMutuallyExclusiveSceneControllers() => [_placementMenu, _mergeTools];

    private void OnSettingsMenuButtonTapped()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        _settingsPanel.OpenMenuAsync().Forget();
    }
}
