using Engine;
using Hubline;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.Data;

/// <summary>One independent part of a save.</summary>
public interface IDataBucket
{
    /// <summary>Goes back to what a new player has.</summary>
    void Clear();

    /// <summary>Runs after every load; it may run more than once for the same data.</summary>
    void PostDeserialise()
    {
    }
}

/// <summary>
/// A save made of data buckets: one JSON document. Kept in a file of the device's own, or handed as text to whoever keeps it.
/// Only marked members are written.
/// </summary>
[SavedObject]
public abstract class UserGameDataBase : IServerGameData
{
    private readonly Device _device;
    private readonly bool _disableSave;
    private List<IDataBucket>? _dataBuckets;
    private int _pauseLevel;
    private bool _loadComplete;

    /// <summary>What stands in the file.</summary>
    private string? _written;

    protected UserGameDataBase(Device device, bool disableSave = false)
    {
        _device = device;
        _disableSave = disableSave;
    }

    /// <summary>A load from the file has ended well, or the file had been read before.</summary>
    public event Action? OnDataLoaded;

    public virtual bool DataWipedPreload { get; set; }

    public virtual bool DataCleared { get; set; } = true;

    public virtual bool DataValid { get; private set; } = true;

    /// <summary>Something is to be written.</summary>
    public bool SaveQueued { get; set; }

    public string SavePath => Path.Combine(_device.DataFolder, SAVE_FILE_NAME);

    /// <summary>Filled at its first use, when the container has given the save its buckets.</summary>
    protected List<IDataBucket> DataBuckets
    {
        get
        {
            if (_dataBuckets is null)
            {
                _dataBuckets = [];
                AddDataBuckets();
            }

            return _dataBuckets;
        }
    }

    /// <summary>The file has been read; the next load doesn't read it again.</summary>
    protected bool IsLoaded { get; set; }

    protected string SAVE_FILE_NAME { get; init; } = "Default.json";

    private string Tag => $"[{GetType().Name}]";

    public bool LoadState()
    {
        try
        {
            if (!IsLoaded)
            {
                _loadComplete = false;
                ReadFile();
            }

            OnDataLoaded?.Invoke();
            return DataValid;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonReadException)
        {
            CLog.LogError($"{Tag} Failed to load state: {exception.Message}");
            return false;
        }
    }

    /// <summary>Allows saving, once everybody has taken what was loaded.</summary>
    public void SetLoadComplete() => _loadComplete = true;

    public virtual void SaveState(bool forceImmediate)
    {
        SaveQueued = true;
        if (forceImmediate)
            SaveStateQueued();
    }

    /// <returns>False when the file could not be written; the save stays queued then.</returns>
    public bool SaveStateQueued()
    {
        if (!SaveQueued || _disableSave || _pauseLevel > 0 || !_loadComplete)
            return true;

        try
        {
            DataValid = true;
            var json = ToJson();
            if (json != _written)
                SafeFile.Write(SavePath, json);
            (_written, SaveQueued) = (json, false);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CLog.Log(exception.Message);
            return false;
        }
    }

    public void PauseSaving(bool isPaused)
    {
        _pauseLevel += isPaused ? 1 : -1;
        CLog.LogFormat("Pause Saving = {0} ({1})", _pauseLevel > 0, _pauseLevel);
    }

    public virtual string ToJson() => Json.Write(this);

    public virtual void FromJsonOverwrite(string json, Action<string>? onError = null)
    {
        CLog.Log($"{Tag} Overwritting data with {json}");
        Json.Fill(this, json, onError is null ? null : new() { OnError = onError });
        IsLoaded = DataValid;
    }

    public virtual void ResetState()
    {
        DeleteState();
        GenerateDefaultState();
        DataValid = true;
    }

    public void DeleteState()
    {
        if (_disableSave)
            return;

        SafeFile.Delete(SavePath);
        (IsLoaded, _written) = (false, null);
    }

    public virtual void PostDeserialise()
    {
    }

    public virtual void GenerateDefaultState()
    {
        CLog.Log($"{Tag} GenerateDefaultState - wiping data buckets.");
        foreach (var bucket in DataBuckets)
            bucket.Clear();
    }

    protected abstract void AddDataBuckets();

    private void ReadFile()
    {
        if (File.Exists(SavePath))
        {
            CLog.Log($"{Tag} Loading saved data from {SavePath}");
            FromJsonOverwrite(_written = File.ReadAllText(SavePath));
            return;
        }

        CLog.Log($"{Tag} Data file doesn't exist: {SavePath}");
        FromJsonOverwrite("{}");
        DataValid = true;
    }
}
