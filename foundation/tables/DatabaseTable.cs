using Engine;
using Quillon.Extensions;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Utilities;

namespace Quillon.Keystrand.Data;

/// <inheritdoc cref="IDatabaseTable{T}"/>
/// <param name="addressablePath">The key of the packaged table, and the name of a downloaded one without its ending.</param>
public class DatabaseTable<T>(DLCDataManager? dlcDataManager, AssetLoader? assetLoader, AssetStore? assets, string addressablePath)
    : IDatabaseTable<T>
    where T : class, IDatabaseRecord
{
    private bool _isLoaded;
    private Task _loading = Task.CompletedTask;

    /// <summary>An empty table that has nothing to load.</summary>
    public DatabaseTable()
        : this(null, null, null, "") => _isLoaded = true;

    /// <summary>A table that stands in a file of its own and is read at once.</summary>
    public DatabaseTable(string jsonPath)
        : this(null, null, null, jsonPath) => _isLoaded = ReadFile();

    public int Count => Items.Count;

    protected List<T> Items { get; private set; } = [];

    public async Task<IReadOnlyList<T>> GetAllItems(CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        return Items;
    }

    public async Task<int> GetCount(CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        return Count;
    }

    public async Task<T?> GetItem(string itemId, CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        return GetItemSynchronous(itemId);
    }

    public async Task<T?> GetItemNumber(int itemNum, CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        return itemNum < Count ? Items[itemNum] : null;
    }

    public async Task<IEnumerable<T>> GetItemsWhere(Func<T, bool> whereClause, CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        return GetItemsWhereSynchronous(whereClause);
    }

    public async Task<T?> GetRandomItem(CancellationToken cancellationToken)
    {
        await EnsureAssetLoaded(cancellationToken);
        return Items.RandomItem<T>();
    }

    public Task PreloadData(CancellationToken cancellationToken) => EnsureAssetLoaded(cancellationToken);

    public IReadOnlyList<T> GetAllItemsSynchronous(bool immediately)
    {
        if (immediately && assets is not null)
            Read(assets.Resource(addressablePath)?.Text);
        return Items;
    }

    public T? GetItemSynchronous(string itemId) => Items.Find(i => i.ID == itemId);

    public IEnumerable<T> GetItemsWhereSynchronous(Func<T, bool> whereClause) => Items.Where(whereClause);

    /// <summary>Puts a downloaded table in place of the packaged one, if the manifest lists it and it's of use.</summary>
    public void UpdateDatabaseFromDLC()
    {
        if (dlcDataManager?.ManifestContains(addressablePath) != true
            || dlcDataManager.LoadAndDecrypt<TableFile>(addressablePath + ".json") is not { DataValid: true, _items.Count: > 0 } table)
            return;

        (Items, _isLoaded) = (table._items, true);
        CLog.LogFormat("{0} DLC loading found {1} items", addressablePath, Count);
    }

    /// <summary>
    /// All requests share one load, which goes on when one of them is cancelled. After a failure the next request tries again.
    /// </summary>
    protected virtual async Task EnsureAssetLoaded(CancellationToken cancellationToken)
    {
        if (_isLoaded)
            return;

        if (_loading.IsCompleted)
            _loading = LoadAsync();
        await _loading.WaitAsync(cancellationToken);
    }

    private async Task LoadAsync()
    {
        if (assetLoader is null)
        {
            _isLoaded = ReadFile();
            return;
        }

        CLog.Log("Loading database Addressable " + addressablePath);
        using var handle = await assetLoader.LoadAssetAsync<TextAsset>(addressablePath, CancellationToken.None);
        _isLoaded = Read(handle.Result?.Text);
    }

    private bool ReadFile()
    {
        try
        {
            return Read(File.ReadAllText(addressablePath));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CLog.LogError($"Unable to load DB Table {addressablePath}\n{exception}");
            return false;
        }
    }

    /// <returns>Whether the table says that it's valid. Its records are there in any case.</returns>
    private bool Read(string? text)
    {
        try
        {
            if (text is null || PlainJson.Read<TableFile>(text) is not { } table)
            {
                CLog.LogWarningFormat("Unable to load DB Table {0}", addressablePath);
                return false;
            }

            Items = table._items ?? [];
            if (!table.DataValid)
                CLog.LogError("Database invalid at " + addressablePath);
            return table.DataValid;
        }
        catch (JsonReadException exception)
        {
            CLog.LogError($"Unable to load DB Table {addressablePath}\n{exception}");
            return false;
        }
    }

    /// <summary>A table as it stands in its file.</summary>
    public sealed class TableFile
    {
        public bool DataValid;
        public List<T>? _items = [];
    }
}
