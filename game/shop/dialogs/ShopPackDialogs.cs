namespace Amberlea.Shop;

/// <summary>Shows a pack in the kind of dialog that belongs to it.</summary>
public sealed class ShopPackDialogs(
    DataStore dataStore,
    ModalDialogController dialogs,
    ShopPackDetailModalDialogSceneController general,
    StarterPack01ShopPackDetailModalDialogSceneController welcomeBasket,
    PremiumIslandShopPackDetailModalDialogSceneController letter)
{
    public bool HasOwnDialog(ID sku) => DialogFor(sku) != general;

    public void Show(ID sku, ModalDialogResult? callback = null, Func<bool>? isOver = null)
    {
        var pack = dataStore.Get<ShopPackData>().Get(sku);
        dialogs.Enqueue(new ShopPackDetailModalDialog(pack.Name, DialogFor(sku), pack.Items, pack.ID, callback, pack.IconImagePath)
        {
            IsOver = isOver,
        });
    }

    private ModalDialogSceneController DialogFor(ID sku) =>
        sku == ShopOfferController.SKU_PREMIUM_ISLAND_01 ? letter
        : sku == ShopOfferController.SKU_STARTERPACK_01 ? welcomeBasket
        : general;
}
