namespace Amberlea.HUD;

/// <summary>Shows the player's level and money.</summary>
public sealed class CurrencyHUDSceneController() : HUDSceneController("CurrencyHUD");

[Scene("CurrencyHUD")]
public sealed class CurrencyHUD : HUDScene<CurrencyHUDSceneAssistant>;
