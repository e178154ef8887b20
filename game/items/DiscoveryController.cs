/*
 * Keeps an index from item type to known items beside the progression model's own record of what
 * is discovered. Initialisation indexes what the model already holds and then listens to the
 * inventory, so that each later change of a count makes the item known and indexes it. Queries by
 * type read the index and find nothing before that has run, whereas queries for the types walk the
 * model itself. The attainable variants are the discovered ones with a test of the item's sources
 * put before the caller's filter.
 */
using Amberlea.Collections;
using Amberlea.Levels;

namespace Amberlea.Items;

/// <summary>Tells which items the player knows, and which of them she can get again: only these may anybody ask for.</summary>
public sealed class DiscoveryController
{
    private const string RECIPE_PREFIX = "RECIPE_";

    private readonly PlayerProgressionModel _model;
    private readonly DataStore _dataStore;
    private readonly InventoryCategoryLookup _inventoryCategoryLookup;
    /// <summary>
    /// Derived from the model's discovered items, so both must grow together. Items without a
    /// record in the item table, or without types, don't appear here.
    /// </summary>
    private readonly Dictionary<ID, HashSet<ID>> _itemsByType = [];
    private readonly Initialisation _initialisation;

    public DiscoveryController(
        PlayerProgressionModel model,
        Inventory inventory,
        DataStore datastore,
        InventoryCategoryLookup inventoryCategoryLookup,
        IWaits waits)
    {
        (_model, _dataStore, _inventoryCategoryLookup) = (model, datastore, inventoryCategoryLookup);
        _initialisation = new(async () =>
        {
            // Indexing reads item records, hence the wait for the data store. The inventory in
            // turn waits for the category lookup, which IsAttainable needs.
            await waits.All(inventory.InitialisationAwaiter, datastore.InitialisationAwaiter);
            foreach (var item in model.AllDiscoveredItems)
                Index(item);
            // Fires for removals as well as gains, and again for items long known; the index holds
            // sets, so repeats change nothing there.
            inventory.OnItemChanged += (_, itemID, _, _) =>
            {
                model.AllDiscoveredItems.Add(itemID);
                Index(itemID);
            };
        });
    }

    public ReadOnlySet<ID> AllDiscoveredItems => new(_model.AllDiscoveredItems);

    public Task InitialiseAsync() => _initialisation.RunAsync();

    /// <returns>Nothing when no item passes.</returns>
    public HashSet<ID>? GetTypesForDiscoveredItems(Func<ItemData, bool>? filter = null)
    {
        // Discovered IDs may belong to other tables, such as flowers. RecordOf gives null for
        // them, and they are dropped before the filter could see them.
        var types = _model.AllDiscoveredItems.Select(RecordOf).Where(item => item is not null && (filter?.Invoke(item) ?? true))
            .SelectMany(item => item!.ItemTypes ?? []).ToHashSet();
        return types.Count > 0 ? types : null;
    }

    /// <inheritdoc cref="GetTypesForDiscoveredItems"/>
    public HashSet<ID>? GetTypesForAttainableItems(Func<ItemData, bool>? filter = null) => GetTypesForDiscoveredItems(Attainable(filter));

    /// <summary>
    /// Builds a new set on each call, empty for an unknown type, so a caller may change it without
    /// touching the index.
    /// </summary>
    public HashSet<ID> GetDiscoveredItemsOfType(ID typeID, Func<ItemData, bool>? filter = null) =>
        [.. _itemsByType.GetValueOrDefault(typeID, []).Where(item => filter?.Invoke(_dataStore.Get<ItemData>().Get(item)) ?? true)];

    public HashSet<ID> GetAttainableItemsOfType(ID typeID, Func<ItemData, bool>? filter = null) =>
        GetDiscoveredItemsOfType(typeID, Attainable(filter));

    /// <summary>The first source that is no bundle decides.</summary>
    public bool IsAttainable(ItemData itemData)
    {
        foreach (var source in itemData.SourceIDs ?? [])
        {
            // A recipe counts once it has an entry in the use statistics; being discovered doesn't
            // matter here.
            if (source.Value.StartsWith(RECIPE_PREFIX, StringComparison.OrdinalIgnoreCase))
                return _model.RecipeUseStatsModels.ContainsKey(source);
            // A source without a category, such as a mine, is known through a discovery entry:
            // MINE_A would be looked up as DISCOVERY_MINE_A.
            if (!_inventoryCategoryLookup.TryGetValue(source, out var category))
                return _model.AllDiscoveredItems.Contains(new ID($"DISCOVERY_{source}"));
            // Bundles are passed over: with a bundle and then a flower as sources, the flower
            // alone decides.
            if (category != InventoryCategoryType.ItemBundle)
                return _model.AllDiscoveredItems.Contains(source);
        }

        // Reached when there are no sources or only bundles.
        return false;
    }

    private Func<ItemData, bool> Attainable(Func<ItemData, bool>? filter) => item => IsAttainable(item) && (filter?.Invoke(item) ?? true);

    private void Index(ID itemID)
    {
        foreach (var type in RecordOf(itemID)?.ItemTypes ?? [])
        {
            if (!_itemsByType.TryGetValue(type, out var items))
                _itemsByType.Add(type, items = []);
            items.Add(itemID);
        }
    }

    private ItemData? RecordOf(ID itemID) => _dataStore.Get<ItemData>().TryGet(itemID, out var record) ? record : null;
}
