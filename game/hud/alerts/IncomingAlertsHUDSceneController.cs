namespace Amberlea.HUD;

/// <summary>Shows the buttons that come in when something waits for the player.</summary>
public sealed class IncomingAlertsHUDSceneController() : HUDSceneController("IncomingAlertsHUD")
{
    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("IncomingAlertsHUD")]
public sealed class IncomingAlertsHUD : HUDScene<IncomingAlertsHUDSceneAssistant>;
