namespace Amberlea.HUD;

/// <summary>Shows the button that opens the shop.</summary>
public sealed class ShopHUDSceneController() : HUDSceneController("ShopHUD");

[Scene("ShopHUD")]
public sealed class ShopHUD : HUDScene<ShopHUDSceneAssistant>;
