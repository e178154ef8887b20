/*
 * Builds one dictionary from item ID to category out of the data store's tables and answers each
 * query from it. InitialiseAsync waits for the data store, fills the dictionary and only then
 * publishes it; dependants wait on InitialisationAwaiter. Until then every query throws,
 * TryGetValue and Contains included.
 */
using Amberlea.Bees;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Recipes;

namespace Amberlea.Items;

/// <summary>Tells the category of each item: the kind of its record decides.</summary>
public sealed class InventoryCategoryLookup : ICoreInitialiseAsync
{
    private readonly DataStore _dataStore;
    private readonly Initialisation _initialisation;
    private Dictionary<ID, InventoryCategoryType>? _lookup;

    public InventoryCategoryLookup(DataStore dataStore)
    {
        _dataStore = dataStore;
        _initialisation = new(BuildAsync);
    }

    public Task InitialisationAwaiter => _initialisation.Awaiter;

    public bool IsInitialised => _initialisation.IsDone;

    private Dictionary<ID, InventoryCategoryType> Lookup => _lookup ?? throw new InventoryCategoryLookupUninitialisedException();

    public InventoryCategoryType this[ID id] => Lookup.TryGetValue(id, out var category)
        ? category
        : throw new KeyNotFoundException($"id ({id}) does not exist in the lookup!");

    /// <summary>
    /// On a miss the value is Unknown, the enum's zero, so the returned bool must be checked.
    /// </summary>
    public bool TryGetValue(ID id, out InventoryCategoryType value) => Lookup.TryGetValue(id, out value);

    public bool Contains(ID id) => Lookup.ContainsKey(id);

    public Task InitialiseAsync() => _initialisation.RunAsync();

    private async Task BuildAsync()
    {
        await _dataStore.InitialisationAwaiter;
        var lookup = new Dictionary<ID, InventoryCategoryType>();
        Add<ItemData>(InventoryCategoryType.Item);
        // Must follow the items: currencies stand in the item table too, and the indexer
        // overwrites their Item with Currency. Placed before it, they would make Add fail on a
        // duplicate key.
        foreach (var currency in CurrencyType.ALL)
            lookup[currency] = InventoryCategoryType.Currency;
        Add<FlowerData>(InventoryCategoryType.Flower);
        Add<UpgradeTokenData>(InventoryCategoryType.UpgradeToken);
        Add<DiscoveryTokenData>(InventoryCategoryType.DiscoveryToken);
        Add<ItemBundleData>(InventoryCategoryType.ItemBundle);
        Add<RecipeData>(InventoryCategoryType.Recipe);
        Add<ForestFriendData>(InventoryCategoryType.ForestFriend);
        Add<BeeData>(InventoryCategoryType.Bee);
        Add<TreeData>(InventoryCategoryType.Tree);
        Add<DecorationData>(InventoryCategoryType.Decoration);
        // Set last, so that nobody sees a half-filled lookup, even if a step above throws.
        _lookup = lookup;

        void Add<T>(InventoryCategoryType category)
            where T : BaseData
        {
            // Add throws on a key already present, so an ID may stand in only one of these tables.
            foreach (var id in _dataStore.Get<T>().AllItemIDs)
                lookup.Add(id, category);
        }
    }
}

public sealed class InventoryCategoryLookupUninitialisedException()
    : Exception(
        "InventoryCategoryLookup is not initialised! You must wait for InitialisationAwaiter to complete before the lookup will be valid!");
