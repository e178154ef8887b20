namespace Amberlea.Shop;

/// <summary>Opens Odile's shelf of parcels over the screen.</summary>
public sealed class ShopPanelSceneController() : PanelSceneController<ShopPanelSceneAssistant>("ShopPanelScene")
{
    private ID? _id;

    /// <param name="id">The pack to scroll to, if it is on the shelf.</param>
    public Task OpenMenuAsync(ID? id = null)
    {
        _id = id;
        return LoadSceneAsync();
    }

    /// <summary>Does nothing while the shop is still loading.</summary>
    public override Task CloseMenuAsync() => IsLoaded ? base.CloseMenuAsync() : Task.CompletedTask;

    protected override Task SetupAsync(ShopPanelSceneAssistant panel)
    {
        panel.SetupAsync(_id).Forget();
        return Task.CompletedTask;
    }
}

[Scene("ShopPanelScene")]
public sealed class ShopPanelScene : SceneDescription
{
    private ShopPanelSceneAssistant _shop = null!;

    public override void Build(Scene scene) => _shop = ShopPanelSceneAssistant.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));

    public override void Bind(Bindings bindings)
    {
        bindings.Bind<ShopCatalogue>();
        bindings.Factory<ShopPackFeatureCard.Factory>().From(_shop.Shelf, ShopPackFeatureCard.Build);
        bindings.Factory<ShopCard.Factory>().From(_shop.Shelf, ShopCard.Build);
        bindings.Factory<ShopTallCard.Factory>().From(_shop.Shelf, ShopTallCard.Build);
        bindings.Factory<ShopItemSmallDetailView.Factory>().From(_shop.Object, ShopItemSmallDetailView.Build);
    }
}
