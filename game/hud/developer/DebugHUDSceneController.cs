namespace Amberlea.HUD;

/// <summary>Shows the button that opens the developer menu.</summary>
public sealed class DebugHUDSceneController() : HUDSceneController("DebugHUD");
