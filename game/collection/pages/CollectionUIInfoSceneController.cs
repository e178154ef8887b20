namespace Amberlea.Collection;

/// <summary>Opens the page of a bee, a plant, a friend or a guest.</summary>
public sealed class CollectionUIInfoSceneController() : PanelSceneController<CollectionUIInfoSceneAssistant>("CollectionUIInfoScene")
{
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
}

[Scene("CollectionUIInfoScene")]
public sealed class CollectionUIInfoScene : SceneDescription
{
    public override void Build(Scene scene) => CollectionUIInfoSceneAssistant.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));
}
