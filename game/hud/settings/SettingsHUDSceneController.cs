namespace Amberlea.HUD;

/// <summary>Shows the button that opens the settings.</summary>
public sealed class SettingsHUDSceneController() : HUDSceneController("SettingsHUD");
