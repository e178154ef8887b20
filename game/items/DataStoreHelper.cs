/*
 * Gathers the texts and category of a record into one shape, whatever table it comes from. An ID
 * is first tried as a mine; for anything else the category lookup tells the kind, and the kind
 * picks the table to read. The name for an amount is then chosen from the gathered details. Apart
 * from mines, the lookup must have been built beforehand, as it throws until then.
 */
using Amberlea.Bees;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Recipes;

namespace Amberlea.Items;

/// <param name="Category">None for an obstacle.</param>
public readonly record struct BasicDataDetails(
    string Name, string Plural, string UseDescription, string GetDescription, InventoryCategoryType? Category);

/// <summary>Describes any item, and also obstacles; where its kind has no text, the ID stands in for the key.</summary>
public sealed class DataStoreHelper
{
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;

    public BasicDataDetails GetBasicDataDetailsForID(ID id)
    {
        // Each text starts as the ID, and a kind replaces only what its record offers. A tree thus
        // keeps its ID in both descriptions, and a recipe keeps it as its plural.
        var plain = new BasicDataDetails(id, id, id, id, null);
        // Mines come first because the lookup holds none of them, and its indexer throws on an ID
        // that it doesn't hold.
        if (_dataStore.Get<MineData>().TryGet(id, out var mine))
            return plain with { Name = mine.Name };

        var details = plain with { Category = _inventoryCategoryLookup[id] };
        switch (details.Category)
        {
            case InventoryCategoryType.Flower:
                var flower = Record<FlowerData>(id);
                return details with
                {
                    Name = flower.Name,
                    Plural = flower.Plural,
                    UseDescription = "PLANT_USE_DESCRIPTION",
                    GetDescription = "GET_BY_SEEDS",
                };
            // Currencies have their records in the item table too; the lookup only marks them with
            // another category, so one branch reads both.
            case InventoryCategoryType.Currency or InventoryCategoryType.Item:
                var item = Record<ItemData>(id);
                return details with
                {
                    Name = item.Name,
                    Plural = item.Plural,
                    UseDescription = item.UseDescription,
                    GetDescription = item.GetDescription,
                };
            case InventoryCategoryType.Recipe:
                var recipe = Record<RecipeData>(id);
                return details with { Name = recipe.Name, UseDescription = recipe.Description, GetDescription = "GET_BY_STORY" };
            case InventoryCategoryType.Tree:
                var tree = Record<TreeData>(id);
                return details with { Name = tree.Name, Plural = tree.Plural };
            case InventoryCategoryType.ItemBundle:
                var bundle = Record<ItemBundleData>(id);
                return details with
                {
                    Name = bundle.Name,
                    Plural = bundle.Plural,
                    UseDescription = bundle.Description,
                    GetDescription = "GET_AT_SITES",
                };
            case InventoryCategoryType.UpgradeToken:
                var upgrade = Record<UpgradeTokenData>(id);
                return details with { Name = upgrade.Name, UseDescription = upgrade.Description, GetDescription = "GET_BY_STORY" };
            case InventoryCategoryType.DiscoveryToken:
                var discovery = Record<DiscoveryTokenData>(id);
                return details with { Name = discovery.Name, UseDescription = discovery.Description, GetDescription = "" };
            case InventoryCategoryType.Bee:
                var bee = Record<BeeData>(id);
                return details with { Name = bee.Name, UseDescription = bee.Job.ToString(), GetDescription = "GET_BY_STORY" };
            case InventoryCategoryType.ForestFriend:
                return details with { Name = Record<ForestFriendData>(id).Name };
            // A decoration ends here: it has its category, but its ID stands in for all four
            // texts.
            default:
                return details;
        }
    }

    /// <summary>
    /// Zero counts as singular: 0 and 1 give the name, 2 and more the plural.
    /// </summary>
    public string GetNameForAmount(BasicDataDetails dataDetails, int amount) => amount < 2 ? dataDetails.Name : dataDetails.Plural;

    public string GetNameForAmount(ID itemID, int amount) => GetNameForAmount(GetBasicDataDetailsForID(itemID), amount);

    /// <summary>
    /// The lookup takes its categories from these same tables, so T must be the type registered
    /// there for the category at hand.
    /// </summary>
    private T Record<T>(ID id)
        where T : BaseData => _dataStore.Get<T>().Get(id);
}
