using Amberlea.Recipes;

namespace Amberlea.Gallery;

/// <summary>The stations' books of recipes.</summary>
[Scene(LIST)]
public sealed class WorkshopPage() : GalleryList(LIST)
{
    public const string LIST = KEY + "/Workshop";
}

/// <summary>A station's book.</summary>
public abstract class BookSample(string station, params IReadOnlyList<string> items) : ScreenSample(items)
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var book = game.Resolve<WorkshopRecipeBookSceneController>();
        await book.OpenMenuAsync(new ID(station));
        return book;
    }
}

[Scene(WorkshopPage.LIST + "/Workbench")]
public sealed class WorkbenchSample() : BookSample(
    "STATION_CARPENTRY",
    "RECIPE_ITEM_031:1", "RECIPE_ITEM_033:1", "RECIPE_ITEM_034:1", "RECIPE_ITEM_035:1", "RECIPE_ITEM_036:1", "RECIPE_ITEM_301:1",
    "UPGRADE_CARPENTRY01:1", "ITEM_030:7", "ITEM_032:2", "ITEM_024:1", "ITEM_036:3", "ITEM_023:2", "ITEM_HC:5");

[Scene(WorkshopPage.LIST + "/Kitchen")]
public sealed class KitchenSample() : BookSample(
    "STATION_FOOD",
    "RECIPE_ITEM_401:1", "RECIPE_ITEM_402:1", "RECIPE_ITEM_403:1", "RECIPE_ITEM_412:1", "UPGRADE_BAKERY01:1", "UPGRADE_BAKERY02:1",
    "UPGRADE_BAKERY03:1",
    "UPGRADE_BAKERY04:1", "UPGRADE_BAKERY05:1", "UPGRADE_BAKERY06:1", "UPGRADE_CAFE01:1", "ITEM_026:1", "ITEM_003:4", "ITEM_104:3",
    "ITEM_105:1");

[Scene(WorkshopPage.LIST + "/Research")]
public sealed class ResearchSample() : BookSample("STATION_RESEARCH");

[Scene(WorkshopPage.LIST + "/Purchases")]
public sealed class PurchasesSample() : ScreenSample("ITEM_001:4", "ITEM_030:2", "ITEM_NECTAR:40")
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var menu = game.Resolve<PurchaseMenuSceneController>();
        await menu.OpenMenuAsync(
            new([Offer("FLOWER_004", "ITEM_NECTAR:25"), Offer("ITEM_036", "ITEM_030:1", "ITEM_033:1"), Offer("ITEM_030", "ITEM_001:5")]),
            "A fair trade",
            "Odile takes what you have too much of.");
        return menu;

        static PurchaseMenu.PuchaseMenuItem Offer(string item, params IReadOnlyList<string> cost) =>
            new(new ID(item), new([.. cost.Select(ItemAmount.Parse)]));
    }
}
