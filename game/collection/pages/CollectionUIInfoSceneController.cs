namespace Amberlea.Collection;

/// <summary>Opens the page of a bee, a plant, a friend or a guest.</summary>
public sealed class CollectionUIInfoSceneController : PlaceholderSceneController<CollectionUIInfoSceneAssistant>
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "CollectionUIInfoScene";

    /// <summary>Does nothing while a page is open or on its way.</summary>
    public async Task OpenMenuAsync(ID id)
    {
        if (IsLoadingOrLoaded)
            return;

        await LoadSceneAsync();
        try
        {
            TargetComponent.Setup(id);
        }
        catch
        {
            await UnloadSceneAsync();
            throw;
        }
    }

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("CollectionUIInfoScene")]
public sealed class CollectionUIInfoScene : SceneDescription
{
    public override void Build(Scene scene) => CollectionUIInfoSceneAssistant.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));
}
