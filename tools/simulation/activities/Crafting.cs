using Amberlea.Hive;
using Amberlea.Recipes;
using Amberlea.Visitor;

namespace Amberlea.Simulation;

/// <summary>The workshop, and Odile, who sits beside it.</summary>
internal sealed class Crafting(Player player) : Activity(player)
{
    /// <summary>She buys the missing parts of one recipe a day, if they cost no more than this.</summary>
    private const int TREAT = 15;
    private const int AMBER_FOR_TREATS = 40;
    private const int STOCK = 3;

    private static readonly ID TOOLS = new("RECIPEGROUP_MINECLEARING");

    [Inject] private readonly HiveManager _hive = null!;
    [Inject] private readonly RecipeManager _recipes = null!;
    [Inject] private readonly WorkshopRecipeBookSceneController _book = null!;
    [Inject] private readonly HiveSceneController _scene = null!;
    [Inject] private readonly HCCharacterController _odile = null!;

    private IEnumerable<Entry> Entries =>
        from station in DataStore.Get<HiveStationData>().Items
        where Inventory.HasAny(station.BeeID)
        from page in _hive.GetListOfUnlockedRecipeGroupsForStation(station.ID)
        from recipe in _recipes.GetDiscoveredRecipesForRecipeGroup(page)!
        orderby page != RecipeManager.RECIPEGROUP_RESEARCH_ID
        select new Entry(station.ID, page, DataStore.Get<RecipeData>().Get(recipe));

    public override void Play()
    {
        VisitOdile();
        while (Entries.FirstOrDefault(entry => Inventory.HasAmount(entry.Recipe.RequiredItems) && IsWorthIt(entry)) is { } entry)
            Craft(entry);

        if (MayHaveTreat && Amber >= AMBER_FOR_TREATS && Entries.FirstOrDefault(entry => IsTreat(entry.Recipe)) is { } treat)
        {
            var button = TurnTo(treat).At("Buttons/TopUp");
            Hands.Until(() => Inventory.HasAmount(treat.Recipe.RequiredItems), "the missing parts", () => Hands.TryTap(button));
            HaveTreat();
            Did(Deed.TopUp);
            Craft(treat);
        }

        Hands.Close(_book);
    }

    private void VisitOdile()
    {
        if (_odile.IsDailyRewardReady)
        {
            Hands.GoTo(Place.Hive);
            Hands.Until(() => !_odile.IsDailyRewardReady, "Odile's rent", () => Hands.Find<HCCharacterView>()?.HandleTap());
            Did(Deed.VisitOdile);
            Hands.SeeWhatHappens();
            Hands.SeeWhatHappens();
        }

        // Her present stands there only for somebody who comes in after the rent.
        if (_odile.IsRandomGiftReady && _scene.IsLoaded && Hands.Find<HCCharacterGiftView>() is { } gift && gift.Object.At("Gift")!.Active)
        {
            Hands.Until(() => !_odile.IsRandomGiftReady, "Odile's present", () => Hands.TryTapInWorld(gift.Object));
            Did(Deed.VisitOdile);
            Hands.SeeWhatHappens();
        }
    }

    private bool IsWorthIt(Entry entry)
    {
        var (result, parts) = (entry.Recipe.ResultID, entry.Recipe.RequiredItems);
        if (entry.Page == RecipeManager.RECIPEGROUP_RESEARCH_ID || Needs.Spare(result) < 0)
            return true;

        var isTool = entry.Page == TOOLS && result.Value is "ITEM_034" or "ITEM_035" or "ITEM_036";
        return isTool
            ? parts.All(part => Needs.Spare(part.ItemID) >= part.Amount)
            : Inventory.GetAmount(result) < STOCK && parts.All(part => Needs.Spare(part.ItemID) >= part.Amount + STOCK);
    }

    private bool IsTreat(RecipeData recipe) => recipe.CanPayToTopUp
        && (recipe.IsOneOff || Needs.Spare(recipe.ResultID) < 0)
        && recipe.RequiredItems.Sum(PriceOfMissing) is > 0 and <= TREAT;

    private float PriceOfMissing(ItemAmount part) =>
        Math.Max(0, part.Amount - Inventory.GetAmount(part.ItemID)) * DataStore.Get<ItemData>().Get(part.ItemID).HCCost;

    private void Craft(Entry entry)
    {
        Hands.Tap(TurnTo(entry).At("Buttons/Craft")!);
        Did(Deed.Craft);

        // Research closes the book, and a lantern leads on to the map.
        if (entry.Page == RecipeManager.RECIPEGROUP_RESEARCH_ID)
            Hands.Until(() => !_book.IsLoadingOrLoaded, "the recipe book to close");
        Hands.SeeWhatHappens();
        Needs.Plan();
    }

    private SceneObject TurnTo(Entry entry)
    {
        if (!_book.IsLoaded || _book.TargetComponent.StationID != entry.Station)
        {
            Hands.Close(_book);
            Hands.GoTo(Place.Hive);
            var station = _scene.Scene!.FindAll<HiveStationView>().First(view => view.Object.Name == entry.Station.Value);
            Hands.Await(_book, () => Hands.TryTapInWorld(station.Object));
        }

        var book = _book.Scene!;
        Hands.Until(() => Cell() is not null, $"the recipe {entry.Recipe.ID}", () =>
        {
            if (book.FindAll<RecipeGroupTab>().FirstOrDefault(tab => tab.RecipeGroupID == entry.Page) is { } tab)
                Hands.TryTap(tab.Object);
        });
        return Cell()!.Object;

        CraftingRecipeCell? Cell() => book.FindAll<CraftingRecipeCell>().FirstOrDefault(cell => cell.RecipeID == entry.Recipe.ID);
    }

    private sealed record Entry(ID Station, ID Page, RecipeData Recipe);
}
