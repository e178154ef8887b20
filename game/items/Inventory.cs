namespace Amberlea.Items;

/// <summary>Everything that the player owns, by ID. Ask before you take: taking more than there is fails.</summary>
public sealed class Inventory : ICoreInitialiseAsync
{
    /// <summary>Far above what anybody gathers, and low enough that all plants or decorations can be summed.</summary>
    private const int HIGHEST_RESTORED_AMOUNT = 25_000_000;

    private readonly InventoryCategories _items;
    private readonly InventoryCategoryLookup _itemIDLookup;
    private readonly SaveRestorer _restorer;
    private readonly Initialisation _initialisation;

    public Inventory(InventoryCategories items, InventoryCategoryLookup itemIDLookup, SaveRestorer restorer)
    {
        (_items, _itemIDLookup, _restorer) = (items, itemIDLookup, restorer);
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

    /// <summary>Makes sure that the player could be given these things, or asked for them.</summary>
    /// <exception cref="KeyNotFoundException">The design data doesn't know one of them.</exception>
    public void Validate(IEnumerable<ItemAmount> items)
    {
        foreach (var item in items)
        {
            GetItemCategory(item.ItemID);
            ArgumentOutOfRangeException.ThrowIfLessThan(item.Amount, 1, nameof(items));
        }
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
        foreach (var (category, items) in _items)
            _restorer.RestoreEach(items.Unobserved, (itemID, amount) => Restore(items, category, itemID, amount));

        _items.OnItemChanged += (category, itemID, oldAmount, newAmount) => OnItemChanged?.Invoke(category, itemID, oldAmount, newAmount);
    }

    private void Restore(InventoryItems items, InventoryCategoryType category, ID itemID, int amount)
    {
        if (_itemIDLookup[itemID] != category)
            throw new ArgumentException($"{itemID} is no {category}.", nameof(itemID));

        if (amount < 0)
            throw new InvalidItemAmountException(amount);

        items.Unobserved[itemID] = Math.Min(amount, HIGHEST_RESTORED_AMOUNT);
    }
}
