using Quillon.Keystrand.Data;

namespace Amberlea.Items;

public delegate void ItemChangedHandler(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount);

/// <summary>What the save keeps of the inventory: the counts of each category, all of which are always there.</summary>
public sealed class InventoryCategories : Dictionary<InventoryCategoryType, InventoryItems>, IDataBucket, IGlobalRestartable, IJsonCallbacks
{
    private const int STARTING_HC = 20;

    private static readonly ID FIRST_BEE = new("BEE_GARDENER_01");

    public InventoryCategories()
    {
        foreach (var category in Enum.GetValues<InventoryCategoryType>())
            Add(category, new InventoryItems());
    }

    /// <summary>A count has changed, whoever changed it.</summary>
    public event ItemChangedHandler? OnItemChanged;

    /// <summary>Nobody plays without a bee.</summary>
    public bool ShouldAddStartingItems => this[InventoryCategoryType.Bee].Count == 0;

    public new void Clear()
    {
        foreach (var items in Values)
            items.Clear();
    }

    public void PostDeserialise()
    {
        if (ShouldAddStartingItems)
        {
            this[InventoryCategoryType.Bee].Add(FIRST_BEE, 1);
            this[InventoryCategoryType.Currency].TryAdd(CurrencyType.HC, STARTING_HC);
        }

        ResubscribeToEvents();
    }

    public void AfterRead()
    {
        foreach (var category in Keys.ToArray())
            this[category] ??= [];
        ResubscribeToEvents();
    }

    public void Restart()
    {
        OnItemChanged = null;
        foreach (var items in Values)
            items.Reset();
    }

    /// <summary>Reading a save may bring other objects, so each of them is listened to anew, once.</summary>
    private void ResubscribeToEvents()
    {
        foreach (var (category, items) in this)
        {
            items.ClearEventListeners();
            items.OnValueChanged += (itemID, _, oldAmount, newAmount) => OnItemChanged?.Invoke(category, itemID, oldAmount, newAmount);
        }
    }
}
