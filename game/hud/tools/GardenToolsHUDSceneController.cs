namespace Amberlea.HUD;

/// <summary>Shows the trowel in the garden.</summary>
public sealed class GardenToolsHUDSceneController() : HUDSceneController("GardenToolsHUD");

[Scene("GardenToolsHUD")]
public sealed class GardenToolsHUD : HUDScene<GardenToolsHUDSceneAssistant>;
