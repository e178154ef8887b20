namespace Amberlea.HUD;

/// <summary>Shows an icon while the server can't be reached.</summary>
public sealed class OfflineHUDSceneController() : HUDSceneController("OfflineHUD");

[Scene("OfflineHUD")]
public sealed class OfflineHUD : HUDScene<OfflineHUDSceneAssistant>;
