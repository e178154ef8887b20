namespace Amberlea.Items;

/// <summary>Changes the inventory on behalf of a spot on the screen or in the world, so that what is gained can fly from there.</summary>
public sealed class ItemManager
{
    [Inject] private readonly Inventory _inventory = null!;

    public delegate void OnItemChangedHandler(
        InventoryCategoryType category, ID itemID, int oldAmount, int newAmount, ContextID? contextID);

    /// <summary>Comes after everybody has heard of the change from the inventory.</summary>
    public event OnItemChangedHandler? OnItemChanged;

    public void AddAmount(ID itemID, int amountToAdd, ContextID? contextID)
    {
        var oldAmount = _inventory.GetAmount(itemID);
        _inventory.AddAmount(itemID, amountToAdd);
        OnItemChanged?.Invoke(GetItemCategory(itemID), itemID, oldAmount, oldAmount + amountToAdd, contextID);
    }

    public void AddAmount(ItemAmount itemAmount, ContextID? contextID) => AddAmount(itemAmount.ItemID, itemAmount.Amount, contextID);

    public void AddItems(ReadOnlyItemCollection items, ContextID? contextID)
    {
        foreach (var item in items)
            AddAmount(item, contextID);
    }

    public void RemoveAmount(ID itemID, int amountToRemove, ContextID? contextID)
    {
        var oldAmount = _inventory.GetAmount(itemID);
        _inventory.RemoveAmount(itemID, amountToRemove);
        OnItemChanged?.Invoke(GetItemCategory(itemID), itemID, oldAmount, _inventory.GetAmount(itemID), contextID);
    }

    public void RemoveAmount(ItemAmount itemAmount, ContextID? contextID) => RemoveAmount(itemAmount.ItemID, itemAmount.Amount, contextID);

    public void RemoveItems(ReadOnlyItemCollection items, ContextID? contextID)
    {
        foreach (var item in items)
            RemoveAmount(item, contextID);
    }

    public InventoryCategoryType GetItemCategory(ID itemID) => _inventory.GetItemCategory(itemID);
}
