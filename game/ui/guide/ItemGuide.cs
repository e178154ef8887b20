using Amberlea.Garden;
using Amberlea.Levels;
using Amberlea.Recipes;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>What the guide says about an item.</summary>
/// <param name="Text">What it's good for, and below that how to get it.</param>
/// <param name="Picture">None for things that have no picture of their own.</param>
/// <param name="LocationIcon">Shows the place where it comes from.</param>
/// <param name="Ingredients">What it's made of, or what it grows on.</param>
public sealed record GuideEntry(
    string Title,
    string Text,
    string? Picture = null,
    string? LocationIcon = null,
    IReadOnlyList<ItemAmount>? Ingredients = null);

/// <summary>Knows how the player can get each item, as things stand for her now.</summary>
public sealed class ItemGuide(
    DataStore dataStore,
    InventoryCategoryLookup categories,
    BasicDetailsProvider details,
    SpriteAddressProvider pictures,
    Inventory inventory,
    MilestoneManager milestones,
    ILocalisationProvider texts)
{
    private static readonly ID HONEY_BUNDLE = new("BUNDLE_HONEY");

    /// <summary>Wait for it before you ask.</summary>
    public async Task InitialiseAsync()
    {
        await details.InitialiseAsync();
        await pictures.InitialiseAsync();
    }

    public GuideEntry Describe(ID itemID) => categories[itemID] switch
    {
        InventoryCategoryType.Currency or InventoryCategoryType.Item => DescribeItem(itemID),
        InventoryCategoryType.Flower => DescribePlant(itemID),
        InventoryCategoryType.ItemBundle => DescribeOther(itemID) with { Picture = pictures.GetItemAddress(itemID, true) },
        _ => DescribeOther(itemID),
    };

    private GuideEntry DescribeOther(ID itemID)
    {
        var item = details.Get(itemID);
        return new(texts.GetString(item.Name), Join(item.UseDescription, texts.GetString(item.GetDescription)));
    }

    private GuideEntry DescribePlant(ID itemID)
    {
        var picture = pictures.GetItemAddress(itemID, true);
        return pictures.IsDiscovered(itemID)
            ? new(texts.GetString(details.Get(itemID).Name), texts.GetString("PLANT_USE_DESCRIPTION"), picture)
            : new(texts.GetString("UNKNOWN_FLOWER"), texts.GetString("UNKNOWN_PLANT_USE_DESCRIPTION"), picture);
    }

    private GuideEntry DescribeItem(ID itemID)
    {
        var item = dataStore.Get<ItemData>().TryGet(itemID, out var found)
            ? found
            : throw new InvalidOperationException($"ItemData should for {itemID} should not be null.");
        var shown = details.Get(itemID);
        var source = FindSource(item);
        return new(
            texts.GetString(item.Name),
            Join(shown.UseDescription, source?.Text ?? texts.GetString(shown.GetDescription)),
            pictures.GetItemAddress(itemID, true),
            item.SceneID?.Value is "HIVE" or "HIVEWORKSHOP" ? "NavigationIcon_Hive" : source?.LocationIcon,
            source is { IsWithinReach: true } ? IngredientsOf(source.ID) : null);
    }

    /// <summary>The first of the item's sources about which there is something to say.</summary>
    private Source? FindSource(ItemData item) =>
        item.SourceIDs?.Select(source => SayHowToGet(source, item)).FirstOrDefault(source => source is not null);

    private Source? SayHowToGet(ID source, ItemData item) => categories[source] switch
    {
        InventoryCategoryType.Flower => SayHowToGrow(source),
        InventoryCategoryType.ItemBundle => new(source, texts.GetString(source == HONEY_BUNDLE ? "ITEM_002_GET" : "GENERIC_BUNDLES_GET_DESCRIPTION"), true, "NavigationIcon_Hive"),
        InventoryCategoryType.Recipe when item is { LocationID: not null, IsEventTransientItem: false, SceneID.Value: "HIVEWORKSHOP" } => new(source, texts.GetString("ITEM_CRAFT_IN_HIVE_GENERIC"), true),
        InventoryCategoryType.Recipe when item is { LocationID: not null, IsEventTransientItem: false, SceneID.Value: "HIVE" } => milestones.DiscoveredItems.Contains(source)
            ? new(source, texts.GetString("ITEM_CRAFT_IN_HIVE_GENERIC"), true)
            : new(source, texts.GetString("ITEM_DO_EXPEDITIONS_GENERIC"), false),
        _ => null,
    };

    private Source SayHowToGrow(ID plant)
    {
        if (!pictures.IsDiscovered(plant))
            return new(plant, texts.GetString("GENERIC_DISCOVER_PLANT_DESCRIPTION"), false);
        if (inventory.HasAny(plant))
            return new(plant, texts.GetString("GENERIC_GARDEN_PLANT_GET_DESCRIPTION"), true, "NavigationIcon_Garden");

        return dataStore.Get<FlowerData>().Get(plant).IsEventTransientCrop
            ? new(plant, texts.GetString("GENERIC_GARDEN_PLANT_GET_DESCRIPTION"), false)
            : new(plant, texts.GetString("GENERIC_GARDEN_BUY_GET_DESCRIPTION"), true, "NavigationIcon_Garden");
    }

    private ReadOnlyItemCollection IngredientsOf(ID source) =>
        dataStore.Get<RecipeData>().TryGet(source, out var recipe) ? recipe.RequiredItems : new([new(source, 1)]);

    private string Join(string? useDescription, string howToGet) => $"{texts.GetString(useDescription)}\n{howToGet}".Trim();

    /// <param name="IsWithinReach">The player can do something about it now.</param>
    private sealed record Source(ID ID, string Text, bool IsWithinReach, string? LocationIcon = null);
}
