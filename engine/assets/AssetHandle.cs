namespace Engine;

/// <summary>One load of an asset, for its owner alone. Disposing gives it back; what is on show stays usable.</summary>
public abstract class AssetHandle : IDisposable
{
    internal AssetHandle(string key, AssetStore store)
    {
        Key = key;
        Store = store;
        store.Held.Add(this);
    }

    public string Key { get; }

    /// <summary>Until it's given back.</summary>
    public bool IsValid { get; private set; } = true;

    /// <summary>Ends with the load, whatever came of it.</summary>
    public abstract Task Done { get; }

    public Exception? Error { get; private protected set; }

    private protected AssetStore Store { get; }

    /// <summary>Gives the load back. It runs to its end all the same.</summary>
    public void Dispose()
    {
        if (!IsValid)
            return;

        IsValid = false;
        Store.Held.Remove(this);
    }
}

/// <inheritdoc/>
public sealed class AssetHandle<T> : AssetHandle
    where T : class
{
    private readonly TaskCompletionSource _done = new();

    internal AssetHandle(string key, AssetStore store)
        : base(key, store)
    {
    }

    public override Task Done => _done.Task;

    public bool IsDone => _done.Task.IsCompleted;

    /// <summary>What was loaded; nothing while it loads and after a failure.</summary>
    public T? Result { get; private set; }

    internal async Task Load(Func<string, Task<T?>> load)
    {
        try
        {
            await Store.AfterCall();
            Result = await load(Key) ?? throw new FileNotFoundException($"There is no {typeof(T).Name} \"{Key}\".");
        }
        catch (Exception exception)
        {
            Error = exception;
        }

        _done.SetResult();
    }
}
