namespace Amberlea.HUD;

/// <summary>Shows the travel buttons. At the merge table the back button takes their place.</summary>
public sealed class NavigationHUDSceneController() : HUDSceneController("NavigationHUD")
{
    // TODO: load the scene once it exists.
    public Task OpenHUDAsync() => Task.CompletedTask;

    public Task CloseHUDAsync() => UnloadSceneAsync();
}
