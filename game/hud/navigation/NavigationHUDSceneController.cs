namespace Amberlea.HUD;

/// <summary>Shows the travel buttons. At the merge table the back button takes their place.</summary>
public sealed class NavigationHUDSceneController() : HUDSceneController("NavigationHUD")
{
    public Task OpenHUDAsync() => LoadSceneAsync();

    public Task CloseHUDAsync() => UnloadSceneAsync();
}

[Scene("NavigationHUD")]
public sealed class NavigationHUD : HUDScene<NavigationHUDSceneAssistant>;
