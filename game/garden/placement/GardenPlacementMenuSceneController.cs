namespace Amberlea.Garden;

/// <summary>Opens and closes the garden's edit menu.</summary>
public sealed class GardenPlacementMenuSceneController : SceneController
{
    public event Action? OnAnimateOutStarted;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "GardenPlacementMenu";

    public Task OpenMenuAsync() => LoadSceneAsync();

    // TODO: the menu's scene and its animation
    public Task CloseMenuAsync()
    {
        if (IsLoaded)
            OnAnimateOutStarted?.Invoke();
        return UnloadSceneAsync();
    }
}
