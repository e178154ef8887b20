using System.Collections;
using Newtonsoft.Json;

namespace Amberlea.Items;

/// <summary>Item amounts in the order in which they were added; one item may stand in it twice.</summary>
public sealed class ItemCollection : List<ItemAmount>
{
    public ItemCollection() { }
    public ItemCollection(int capacity) : base(capacity) { }

    public void Add(ID itemID, int itemAmount) => Add(new ItemAmount(itemID, itemAmount));

    /// <returns>A view that follows later changes.</returns>
    public new ReadOnlyItemCollection AsReadOnly() => new(this);
}

/// <summary>A view of item amounts that nobody can change through it.</summary>
[method: JsonConstructor]
public sealed class ReadOnlyItemCollection(IReadOnlyList<ItemAmount> items) : IReadOnlyList<ItemAmount>
{
    public ReadOnlyItemCollection(ItemAmount itemAmount) : this([itemAmount]) { }
    public ReadOnlyItemCollection(ID itemID, int amount) : this(new ItemAmount(itemID, amount)) { }

    public int Count => items.Count;
    public ItemAmount this[int index] => items[index];

    public IEnumerator<ItemAmount> GetEnumerator() => items.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
