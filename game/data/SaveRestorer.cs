namespace Amberlea.Data;

/// <summary>
/// Restores saved things one by one. What this version can't restore, such as an item that only a later one knows, is left out and
/// keeps nothing else from coming back. It stays in the save, so that a version that knows it finds it again.
/// </summary>
public sealed class SaveRestorer
{
    /// <summary>Far above any cost, reward or progress, and low enough that no sum of them overflows.</summary>
    private const int HIGHEST_COUNT = 1_000_000;

    /// <summary>Each puts a thing back where it was saved, and gives the way to take it out again.</summary>
    private readonly List<Func<Action>> _leftOut = [];

    /// <param name="restore">Throws if it can't be done. It may change the saved collection.</param>
    /// <param name="elsewhere">Where to keep what was left out, if the game has used its key for something else.</param>
    public void RestoreEach<TKey, TValue>(
        IDictionary<TKey, TValue> saved, Action<TKey, TValue> restore, Func<TKey, TKey>? elsewhere = null)
    {
        foreach (var (key, value) in saved.ToArray())
        {
            if (TryRestore(() => restore(key, value), $"{typeof(TValue).Name} {key}"))
                continue;

            saved.Remove(key);
            _leftOut.Add(() =>
            {
                var place = saved.ContainsKey(key) && elsewhere is not null ? elsewhere(key) : key;
                return saved.TryAdd(place, value) ? () => saved.Remove(place) : () => { };
            });
        }
    }

    /// <inheritdoc cref="RestoreEach{TKey, TValue}"/>
    public void RestoreEach<T>(IList<T> saved, Action<T> restore)
    {
        for (var i = 0; i < saved.Count;)
        {
            var (value, index) = (saved[i], i);
            if (TryRestore(() => restore(value), $"{typeof(T).Name} {index}"))
            {
                i++;
                continue;
            }

            saved.RemoveAt(index);
            _leftOut.Add(() =>
            {
                var place = Math.Min(index, saved.Count);
                saved.Insert(place, value);
                return () => saved.RemoveAt(place);
            });
        }
    }

    /// <summary>Restores a member that holds one thing, or nothing.</summary>
    public void Restore<T>(Func<T?> get, Action<T?> set, Action<T> restore)
        where T : class
    {
        if (get() is not { } value || TryRestore(() => restore(value), typeof(T).Name))
            return;

        set(null);
        _leftOut.Add(() =>
        {
            if (get() is not null)
                return () => { };

            set(value);
            return () => set(null);
        });
    }

    /// <summary>Writes the save with all that was left out.</summary>
    public string Write(Func<string> write)
    {
        var takeOut = _leftOut.AsEnumerable().Reverse().Select(putBack => putBack()).ToList();
        try
        {
            return write();
        }
        finally
        {
            takeOut.Reverse();
            takeOut.ForEach(undo => undo());
        }
    }

    /// <summary>Another save takes the place of the one that was restored.</summary>
    public void Forget() => _leftOut.Clear();

    /// <summary>Brings a saved count back among those that can be: no number in a save may stop a sum or fill the screen.</summary>
    public static int LimitCount(int saved) => Math.Clamp(saved, 0, HIGHEST_COUNT);

    /// <summary>Refuses a thing that stands in the save under another one's ID.</summary>
    public static void CheckKey(ID key, ID id)
    {
        if (id != key)
            throw new ArgumentException($"{id} is saved under another name.", nameof(id));
    }

    private static bool TryRestore(Action restore, string thing)
    {
        try
        {
            restore();
            return true;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Log.Warning($"{thing} can't be restored and stays in the save: {exception.Message}");
            return false;
        }
    }
}
