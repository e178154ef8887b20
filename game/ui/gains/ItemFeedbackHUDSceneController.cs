namespace Amberlea.UI;

/// <summary>Opens the overlay in which gained things fly to where they are kept.</summary>
public sealed class ItemFeedbackHUDSceneController : PlaceholderSceneController<ItemFeedbackViewListController>
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "ItemFeedbackHUD";

    /// <returns>Nothing while the overlay isn't loaded.</returns>
    public ItemFeedbackViewListController? GetViewManager() => IsLoaded ? TargetComponent : null;
}

[Scene("ItemFeedbackHUD")]
public sealed class ItemFeedbackHUD : SceneDescription
{
    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas", CanvasOrder.GAINS);
        canvas.Object.Add(new ItemFeedbackViewListController { MainCanvas = canvas });
    }

    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemFeedbackView.Factory>().From(bindings.Container.Scene.At("Canvas")!, ItemFeedbackView.Build);
}
