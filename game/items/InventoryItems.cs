using System.Collections.ObjectModel;
using Amberlea.Collections;

namespace Amberlea.Items;

/// <summary>How many there are of each item of one category. Counts are never negative.</summary>
public sealed class InventoryItems : ObservableDictionary<ID, int>
{
    [Inject]
    public InventoryItems()
    {
    }

    /// <summary>A copy of other counts or of a view of them, without their listeners.</summary>
    public InventoryItems(IDictionary<ID, int> items)
        : base(items, comparer: null)
    {
    }

    public new int this[ID itemID]
    {
        get => base[itemID];
        set => base[itemID] = value >= 0 ? value : throw new InvalidItemAmountException(value);
    }

    public void AddAmount(ID itemID, int amountToAdd)
    {
        MustBePositive(amountToAdd, nameof(amountToAdd), "Add");
        this[itemID] = unchecked(GetAmount(itemID) + amountToAdd);
    }

    /// <summary>An item that is used up leaves no entry.</summary>
    public void RemoveAmount(ID itemID, int amountToRemove)
    {
        MustBePositive(amountToRemove, nameof(amountToRemove), "Remove");
        var left = GetAmount(itemID) - amountToRemove;
        if (left == 0)
            Remove(itemID);
        else
            this[itemID] = left;
    }

    public int GetAmount(ID itemID) => TryGetValue(itemID, out var amount) ? amount : 0;

    /// <returns>A view that follows later changes.</returns>
    public ReadOnlyInventoryItems AsReadOnly() => new(this);

    private static void MustBePositive(int amount, string parameter, string verb)
    {
        if (amount < 1)
            throw new ArgumentOutOfRangeException(parameter, amount, $"Cannot {verb} {(amount == 0 ? "zero" : "a negative")} amount.");
    }
}

/// <summary>A view of one category's counts that nobody can change through it.</summary>
public sealed class ReadOnlyInventoryItems(InventoryItems items) : ReadOnlyDictionary<ID, int>(items);

/// <summary>Somebody took more than there is.</summary>
public sealed class InvalidItemAmountException(int amount)
    : Exception($"InventoryItems does not allow items to have an amount of {amount}");
