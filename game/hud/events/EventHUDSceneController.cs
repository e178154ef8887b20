namespace Amberlea.HUD;

/// <summary>Shows the buttons of the running events.</summary>
public sealed class EventHUDSceneController() : HUDSceneController("EventHUD");

[Scene("EventHUD")]
public sealed class EventHUD : HUDScene<EventHUDSceneAssistant>;
