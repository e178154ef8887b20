/*
 * Shows the shop and the dialogs for its packs. The two shop samples go through ScreenSample and
 * prepare the player differently, by upgrades or by packs already taken, before they open the same
 * panel. The pack samples are dialogs, so they are listed under DialogsPage.LIST and describe
 * their content in a ShopPackDetailModalDialog.
 */
using Amberlea.Shop;

namespace Amberlea.Gallery;

/// <summary>Odile's shelf.</summary>
[Scene(LIST)]
public sealed class ShopPage() : GalleryList(LIST)
{
    /// <summary>
    /// ScreenSample finds its way back by cutting off the last part of the scene name, so samples
    /// must be named LIST, a slash and one part without a slash.
    /// </summary>
    public const string LIST = KEY + "/Shop";
}

[Scene(ShopPage.LIST + "/Full")]
public sealed class FullShopSample() : ScreenSample(
    "UPGRADE_BUILDING_GARDEN:1", "UPGRADE_BUILDING_DECORATION:1", "UPGRADE_BUILDING_CAFE:1", "UPGRADE_CLEARFOG_004:1")
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var shop = game.Resolve<ShopPanelSceneController>();
        await shop.OpenMenuAsync();
        return shop;
    }
}

[Scene(ShopPage.LIST + "/Empty")]
public sealed class EmptyShopSample() : ScreenSample
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var offers = game.Resolve<ShopOfferController>();
        var packs = game.Resolve<DataStore>().Get<ShopPackData>();
        foreach (var pack in new[] { ShopOfferController.SKU_MID_HC_PACK, ShopOfferController.SKU_WATER_PACK }.Select(packs.Get))
        {
            // Ends only because giving a pack out counts towards using it up; a pack without a
            // limit would keep this loop going for ever. It runs before the shop opens, so the
            // panel starts with these packs gone.
            while (!offers.IsUsedUp(pack))
                offers.GiveItemsToPlayer(pack);
        }

        var shop = game.Resolve<ShopPanelSceneController>();
        await shop.OpenMenuAsync();
        return shop;
    }
}

[Scene(DialogsPage.LIST + "/Parcel")]
public sealed class ParcelSample() : DialogSample(new ShopPackDetailModalDialog(
    TitleKey: "",
    new ShopPackDetailModalDialogSceneController(),
    Items("ITEM_HC:15", "ITEM_HURRY_EXPEDITIONS:4", "DECORATION_011:1"),
    ShopOfferController.SKU_STARTERPACK_08,
    BodyImagePath: "PACK_STARTER_08"));

/// <summary>
/// Passes no items and no picture, unlike the parcel; the dialog's own scene controller is what
/// sets it apart.
/// </summary>
[Scene(DialogsPage.LIST + "/Welcome basket")]
public sealed class WelcomeBasketSample() : DialogSample(new ShopPackDetailModalDialog(
    TitleKey: "", new StarterPack01ShopPackDetailModalDialogSceneController(), Items(), ShopOfferController.SKU_STARTERPACK_01));

[Scene(DialogsPage.LIST + "/Rick's letter")]
public sealed class RicksLetterSample() : DialogSample(new ShopPackDetailModalDialog(
    TitleKey: "", new PremiumIslandShopPackDetailModalDialogSceneController(), Items(), ShopOfferController.SKU_PREMIUM_ISLAND_01));
