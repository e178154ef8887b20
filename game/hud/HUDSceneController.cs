namespace Amberlea.HUD;

/// <summary>Loads a HUD over a world.</summary>
public abstract class HUDSceneController(string sceneAssetID) : SceneController
{
    public sealed override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public sealed override string SceneAssetID => sceneAssetID;
}

/// <summary>Loads a HUD whose root component others need.</summary>
public abstract class HUDSceneController<TTarget>(string sceneAssetID) : PlaceholderSceneController<TTarget>
    where TTarget : class
{
    public sealed override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public sealed override string SceneAssetID => sceneAssetID;
}
