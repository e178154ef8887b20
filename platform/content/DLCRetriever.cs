using Engine;
using Hubline;
using Quillon.Keystrand.Configuration;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.DLC;

/// <summary>
/// Brings the downloadable content on the device up to date: first the manifest, then each file that differs from what
/// the manifest says. A failed download is tried again a few times before the whole retrieval fails.
/// </summary>
public sealed class DLCRetriever(
    DLCDataManager dlcDataManager,
    FoundationConfiguration foundationConfiguration,
    ConnectivityChecker connectivityChecker,
    HttpClient http,
    FrameContext frames)
{
    private Queue<ManifestItemData>? _requiredDLC;
    private bool _hasFailed;

    public event Action? OnBeginRetrieveDLC;

    /// <summary>The name of the next file, and how many are left after it.</summary>
    public event Action<string, int>? OnBeginRetrieveNextDLC;

    /// <summary>Whether everything is up to date.</summary>
    public event Action<bool>? OnResult;

    /// <summary>The address below which the files stand.</summary>
    public string DLCEndPoint
    {
        get;
        set => field = value.EndsWith('/') ? value[..^1] : value;
    } = "";

    public bool InProgress { get; private set; }

    public int TotalFilesToDownload { get; private set; }

    public int Remaining => _requiredDLC?.Count ?? 0;

    public int CurrentDLCIndex => TotalFilesToDownload - Remaining;

    /// <param name="forceAll">Go through all files, not only those that differ at the beginning.</param>
    /// <returns>Whether everything is up to date. Content that was loaded before counts as such.</returns>
    public async Task<bool> RetrieveManifestAndRequiredDLC(bool forceAll)
    {
        if (InProgress)
            throw new InvalidOperationException("Already retrieving");
        if (dlcDataManager.IsManifestLoaded && !_hasFailed)
            return true;
        if (DLCEndPoint.Length == 0)
            throw new InvalidOperationException("DLC end point not set when trying to retrieve DLC");

        InProgress = true;
        _hasFailed = true;
        try
        {
            _requiredDLC = null;
            OnBeginRetrieveDLC?.Invoke();
            _hasFailed = !(connectivityChecker.IsOnline()
                ? await RetrieveManifestAsync() is { } items && await RetrieveRequiredDLC(items, forceAll)
                : foundationConfiguration.CanUseOfflineDLC && IsCompleteOnDevice());
        }
        finally
        {
            InProgress = false;
        }

        OnResult?.Invoke(!_hasFailed);
        return !_hasFailed;
    }

    /// <summary>Has another file fetched, while files are being fetched.</summary>
    public void AddFileToRetrievalQueue(ManifestItemData item)
    {
        if (!InProgress || _requiredDLC is null || !item.IsSafe)
            throw new InvalidOperationException(
                $"\"{item.FullPath}\" can't be fetched: no files are being fetched, or its name isn't allowed.");

        _requiredDLC.Enqueue(item);
    }

    private bool IsCompleteOnDevice() =>
        dlcDataManager.LoadDLCManifest()
        && !dlcDataManager.HasRefusedItems
        && dlcDataManager.DLCManifestItems.Items.TrueForAll(i => dlcDataManager.IsOnDevice(i.FullPath));

    /// <summary>Only a manifest that arrives and can't be read is asked for again.</summary>
    /// <returns>What it lists, or nothing.</returns>
    private async Task<List<ManifestItemData>?> RetrieveManifestAsync()
    {
        for (var errors = 0; errors <= foundationConfiguration.DownloadRetriesPerFile; errors++)
        {
            if (!await DownloadAsync(DLCDataManager.MANIFEST_ASSET_NAME))
                return null;
            if (dlcDataManager.ReadManifest(DLCDataManager.Waiting(DLCDataManager.MANIFEST_ASSET_NAME)) is { } items)
                return items;
        }

        return null;
    }

    private async Task<bool> RetrieveRequiredDLC(List<ManifestItemData> items, bool forceAll)
    {
        _requiredDLC = new(items.Where(i => i.IsSafe && (forceAll || IsRequired(i))));
        TotalFilesToDownload = Remaining;
        var fetched = new List<ManifestItemData>();
        while (_requiredDLC.TryDequeue(out var item))
        {
            CLog.Log("Downloading next DLC:" + item.FullPath);
            OnBeginRetrieveNextDLC?.Invoke(item.FullPath, Remaining);
            if (!await FetchAsync(item))
                return false;
            fetched.Add(item);
        }

        return items.TrueForAll(item => item.IsSafe)
            && dlcDataManager.Install(fetched.Select(item => (item.FullPath, item.md5)))
            && dlcDataManager.LoadDLCManifest();
    }

    private async Task<bool> FetchAsync(ManifestItemData item)
    {
        if (IsUpToDate(item))
            return true;

        for (var errors = 0; errors <= foundationConfiguration.DownloadRetriesPerFile; errors++)
        {
            CLog.Log($"Retrieving DLC {item}");
            if (!await DownloadAsync(item.FullPath))
                continue;

            var waiting = DLCDataManager.Waiting(item.FullPath);
            var sum = dlcDataManager.GetContentMD5(waiting);
            if (sum is not null && (string.IsNullOrEmpty(item.md5) || item.md5.Equals(sum, StringComparison.OrdinalIgnoreCase)))
            {
                item.md5 = sum;
                return true;
            }

            CLog.LogWarning($"DLC item:{item.FullPath} has invalid MD5:{item.md5}=/={sum}");
            CLog.LogWarning($"DLC item:{item.FullPath} enc MD5:{item.md5enc}=/={dlcDataManager.GetStoredMD5(waiting)}");
        }

        return false;
    }

    private bool IsRequired(ManifestItemData item)
    {
        if (IsUpToDate(item))
            return false;

        CLog.Log(item.FullPath + " asset missing locally OR MD5 differs from manifest MD5 - requires download");
        return true;
    }

    private bool IsUpToDate(ManifestItemData item) => dlcDataManager.Has(item.FullPath, item.md5);

    private async Task<bool> DownloadAsync(string name)
    {
        var request = new RequestHandler(http, frames, $"{DLCEndPoint}/{name}")
        {
            TimeOut = TimeSpan.FromMilliseconds(foundationConfiguration.TimeoutMilliseconds),
        };
        var reply = await request.PerformGet();
        if (!reply.IsSuccessStatusCode)
        {
            CLog.LogWarning("Error occured downloading " + name);
            return false;
        }

        CLog.Log(name + " DLC retrieved and saved to file (binary).");
        return dlcDataManager.SaveDLCToFile(DLCDataManager.Waiting(name), reply.Body);
    }
}
