namespace Amberlea.HUD;

/// <summary>Shows the buttons of the map's two lists.</summary>
public sealed class OverworldToolsHUDSceneController() : HUDSceneController("OverworldToolsHUD");

[Scene("OverworldToolsHUD")]
public sealed class OverworldToolsHUD : HUDScene<OverworldToolsHUDSceneAssistant>;
