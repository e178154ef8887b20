/*
 * Keeps one DataProvider for each record type, with the type as its key. InitialiseAsync leaves
 * the work to the DataStoreLoader, which calls back into Populate with the records of each file,
 * and readers then fetch their provider through Get.
 */
namespace Amberlea.Data;

/// <summary>Brings the design data up when the game starts.</summary>
public interface IDataStoreInitialiseAsync
{
    Task InitialiseAsync();
}

/// <summary>The game's design data. Wait for <see cref="InitialisationAwaiter"/> before the first <see cref="Get{T}"/>.</summary>
public sealed class DataStore : IDataStoreInitialiseAsync
{
    /// <summary>
    /// The loader has this store injected, so Lazy breaks the circle: the loader is only asked for
    /// on first use.
    /// </summary>
    [Inject] private readonly Lazy<DataStoreLoader> _loader = null!;

    private readonly Dictionary<Type, DataProvider> _allProviders = [];

    public Task InitialisationAwaiter => _loader.Value.InitialisationAwaiter;

    public Task InitialiseAsync() => _loader.Value.LoadAllDataAsync();

    public DataProvider<T> Get<T>()
        where T : BaseData
    {
        // This catches only a store that is still quite empty. Halfway through loading, a type
        // that hasn't arrived gives DataProviderDoesNotExist instead.
        if (_allProviders.Count == 0)
            throw new DataStoreUninitialisedException();

        // The cast holds because Populate files each provider under its own record type.
        return _allProviders.TryGetValue(typeof(T), out var provider) ? (DataProvider<T>)provider : throw new DataProviderDoesNotExist<T>();
    }

    public void Populate<TData>(IEnumerable<TData> itemsToSet)
        where TData : BaseData
    {
        if (itemsToSet is null)
            throw new ArgumentNullException(nameof(itemsToSet), "The itemsToSet collection cannot be null.");
        if (_allProviders.ContainsKey(typeof(TData)))
            throw new DataProviderAlreadyExists<TData>();

        // The provider is built before it is added, so records that it refuses leave no entry
        // behind.
        _allProviders.Add(typeof(TData), new DataProvider<TData>(itemsToSet));
    }

    public sealed class DataProviderDoesNotExist<T>()
        : KeyNotFoundException($"DataProvider of type \"{typeof(T).Name}\" does not exist within the DataStore.");

    public sealed class DataProviderAlreadyExists<T>()
        : ArgumentException($"DataProvider of type \"{typeof(T).Name}\" already exists within the DataStore.");
}

public sealed class DataStoreUninitialisedException()
    : Exception("DataStore is not initialised! You must wait for InitialisationAwaiter to complete before you can use the DataStore");
