namespace Amberlea.Items;

/// <summary>Everything that the player owns, by ID. Ask before you take: taking more than there is fails.</summary>
public sealed class Inventory : ICoreInitialiseAsync
{
    private readonly InventoryCategories _items;
    private readonly InventoryCategoryLookup _itemIDLookup;
    private readonly Initialisation _initialisation;

    public Inventory(InventoryCategories items, InventoryCategoryLookup itemIDLookup)
    {
        (_items, _itemIDLookup) = (items, itemIDLookup);
        _initialisation = new(ListenAsync);
    }

    /// <summary>A count has changed, whoever changed it. Everybody hears of it before the call that changed it returns.</summary>
    public event ItemChangedHandler? OnItemChanged;

    public Task InitialisationAwaiter => _initialisation.Awaiter;

    public bool IsInitialised => _initialisation.IsDone;

    public Task InitialiseAsync() => _initialisation.RunAsync();

    public int GetAmount(ID itemID) => ItemsOf(itemID).GetAmount(itemID);

    public bool HasAny(ID itemID) => GetAmount(itemID) > 0;

    public bool HasAmount(ID itemID, int amount) => GetAmount(itemID) >= amount;

    public bool HasAmount(ItemAmount itemAmount) => HasAmount(itemAmount.ItemID, itemAmount.Amount);

    /// <summary>Tests each entry alone, so no cost may name one item twice.</summary>
    public bool HasAmount(ReadOnlyItemCollection items) => items.All(HasAmount);

    public void AddAmount(ID itemID, int amountToAdd) => ItemsOf(itemID).AddAmount(itemID, amountToAdd);

    public void AddAmount(ItemAmount itemAmount) => AddAmount(itemAmount.ItemID, itemAmount.Amount);

    public void AddItems(ReadOnlyItemCollection items)
    {
        foreach (var item in items)
            AddAmount(item);
    }

    public void RemoveAmount(ID itemID, int amountToRemove) => ItemsOf(itemID).RemoveAmount(itemID, amountToRemove);

    public void RemoveAmount(ItemAmount itemAmount) => RemoveAmount(itemAmount.ItemID, itemAmount.Amount);

    public void RemoveItems(ReadOnlyItemCollection items)
    {
        foreach (var item in items)
            RemoveAmount(item);
    }

    /// <returns>A view that follows later changes.</returns>
    public ReadOnlyInventoryItems GetItems(InventoryCategoryType category) => _items.TryGetValue(category, out var items)
        ? items.AsReadOnly()
        : throw new KeyNotFoundException($"The key ({category}) does not exist within the {nameof(Inventory)}.");

    public InventoryCategoryType GetItemCategory(ID itemID) => _itemIDLookup[itemID];

    public bool TryGetItemCategory(ID itemID, out InventoryCategoryType value) => _itemIDLookup.TryGetValue(itemID, out value);

    private InventoryItems ItemsOf(ID itemID) => _items[_itemIDLookup[itemID]];

    private async Task ListenAsync()
    {
        await _itemIDLookup.InitialisationAwaiter;
        _items.OnItemChanged += (category, itemID, oldAmount, newAmount) => OnItemChanged?.Invoke(category, itemID, oldAmount, newAmount);
    }
}
