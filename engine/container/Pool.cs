namespace Engine;

/// <summary>
/// A factory that takes its objects back and gives them out again, for lists that are often filled anew. It's bound like
/// one. Whoever derives from it says with which values an object is given out.
/// </summary>
public abstract class Pool<TItem> : FactoryBase
    where TItem : Component
{
    private readonly List<TItem> _idle = [];

    /// <summary>Takes an object back. It's switched off until it's given out again.</summary>
    public void Despawn(TItem item)
    {
        if (_idle.Contains(item))
            return;

        OnDespawned(item);
        item.Object.Active = false;
        _idle.Add(item);
    }

    /// <summary>Gives an object out, as a new one stands: active and behind its siblings in their order.</summary>
    protected TItem Spawn()
    {
        _idle.RemoveAll(static i => i.Object.IsEnding);
        if (_idle.Count == 0)
            return (TItem)Make(typeof(TItem), []);

        var item = _idle[^1];
        _idle.RemoveAt(_idle.Count - 1);
        item.Object.SiblingIndex = int.MaxValue;
        item.Object.Active = true;
        return item;
    }

    /// <summary>Lets the object forget what it showed.</summary>
    protected virtual void OnDespawned(TItem item)
    {
    }
}
