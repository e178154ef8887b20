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
    /// <summary>Over dialogs, since gains fly out of them.</summary>
    private const int SORT_ORDER = 200;

    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas", SORT_ORDER);
        canvas.Object.Add(new ItemFeedbackViewListController { MainCanvas = canvas });
    }

    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemFeedbackView.Factory>().From(bindings.Container.Scene.At("Canvas")!, ItemFeedbackView.Build);
}
