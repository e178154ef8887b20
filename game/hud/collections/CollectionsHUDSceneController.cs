namespace Amberlea.HUD;

/// <summary>Shows the button that opens the collection book.</summary>
public sealed class CollectionsHUDSceneController() : HUDSceneController("CollectionsHUD");

[Scene("CollectionsHUD")]
public sealed class CollectionsHUD : HUDScene<CollectionsHUDSceneAssistant>;
