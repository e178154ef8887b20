/*
 * LoadAllDataAsync goes through _initialisation to LoadFilesAsync, which lets the subclass ask for
 * its files in LoadAllData and then waits for the tasks gathered in _loadTasks. Each task fetches
 * a text, has the delegate from GetDataLoader turn it into records and puts them in the DataStore.
 * Dispose cancels the token that these steps share, which ends the waiting and keeps late files
 * out of the store.
 */
namespace Amberlea.Data;

/// <summary>Fills a store from one file for each kind of record.</summary>
public abstract class DataStoreLoader : IDisposable
{
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly IAssets _assets = null!;
    [Inject] private readonly IWaits _waits = null!;
    [Inject] private readonly FrameContext _frames = null!;

    private readonly CancellationTokenSource _disposedCancellationTokenSource = new();
    private readonly Initialisation _initialisation;
    private readonly List<Task> _loadTasks = [];

    protected DataStoreLoader() => _initialisation = new(LoadFilesAsync);

    /// <summary>Turns a file's whole text into records; on another thread, beside the other files.</summary>
    protected delegate IEnumerable<TData> DataLoader<TData>(string text);

    /// <summary>Ends when everything is loaded; cancelled when that failed or the game restarts.</summary>
    public Task InitialisationAwaiter => _initialisation.Awaiter;

    public bool IsInitialised => _initialisation.IsDone;

    /// <summary>Loads every file, once. Whoever calls while that runs waits for it.</summary>
    public Task LoadAllDataAsync() => _initialisation.RunAsync();

    public void Dispose()
    {
        // The token source also serves as the mark of being disposed. Its IsCancellationRequested
        // can still be read after disposal, while a second Cancel would throw.
        if (_disposedCancellationTokenSource.IsCancellationRequested)
            return;

        _disposedCancellationTokenSource.Cancel();
        _disposedCancellationTokenSource.Dispose();
        _initialisation.Cancel();
        GC.SuppressFinalize(this);
    }

    /// <summary>Asks for one file after the other.</summary>
    protected abstract void LoadAllData();

    protected abstract DataLoader<TData> GetDataLoader<TData>()
        where TData : BaseData;

    /// <summary>
    /// The type's name is the address, so ItemData is looked for under "ItemData" and renaming the
    /// type means renaming its file.
    /// </summary>
    protected void LoadDataFile<TData>()
        where TData : BaseData => LoadDataFile<TData>(typeof(TData).Name);

    protected void LoadDataFile<TData>(string fileAddress)
        where TData : BaseData
    {
        // This has to come before Token is read, because a disposed source throws when asked for
        // its token.
        if (_disposedCancellationTokenSource.IsCancellationRequested)
        {
            Log.Info($"Ignoring LoadDataFile for file {fileAddress}. DataType: {typeof(TData).Name}");
            return;
        }

        // The load starts here without being awaited. If it fails, the task holds the exception
        // until LoadFilesAsync waits for it.
        _loadTasks.Add(LoadDataFileAsync<TData>(fileAddress, _disposedCancellationTokenSource.Token));
    }

    /// <returns>The text of one file, or nothing when it isn't there.</returns>
    protected virtual async Task<string?> LoadRawTextFromFileAsync(string fileAddress, CancellationToken cancellationToken)
    {
        using var asset = _assets.Load<TextAsset>(fileAddress);
        await asset.Done;
        // Null stands for a missing asset and for a cancelled load alike, and LoadDataFileAsync
        // throws on either.
        return cancellationToken.IsCancellationRequested ? null : asset.Result?.Text;
    }

    private async Task LoadFilesAsync()
    {
#pragma warning disable VSTHRD103 // It only starts the loads.
        LoadAllData();
#pragma warning restore VSTHRD103
        // LoadAllData must have added its tasks by now. The token ends this wait on Dispose even
        // if a load is still running.
        await _waits.All(_loadTasks).WaitAsync(_disposedCancellationTokenSource.Token);
    }

    private async Task LoadDataFileAsync<TData>(string fileAddress, CancellationToken cancellationToken)
        where TData : BaseData
    {
        Log.Info($"Loading data file: {fileAddress}");
        var text = await LoadRawTextFromFileAsync(fileAddress, cancellationToken)
            ?? throw new InvalidOperationException(
                $"Error loading data blob with address \"{fileAddress}\" of data type {typeof(TData).Name}.\nMake sure it's been added to the addressable group and its address is \"{fileAddress}\"");

        IEnumerable<TData> records;
        try
        {
            // The delegate should finish its work before it returns. A lazy sequence would only be
            // read in Populate, outside this try, and its errors would lose the file's name.
            records = await _frames.Outside(() => Task.FromResult(GetDataLoader<TData>()(text)));
        }
        catch (Exception wrong)
        {
            throw new InvalidOperationException(
                $"An item in {fileAddress} has an invalid ID. Please check the file and resolve any issues.", wrong);
        }

        // The loader may have been disposed during the parsing. Populate stays out of the part
        // that runs beside other files, because the store's plain Dictionary doesn't bear writes
        // from several threads.
        cancellationToken.ThrowIfCancellationRequested();
        _dataStore.Populate(records);
    }
}
