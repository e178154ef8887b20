using Engine;
using Hubline;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Gatewise.Managers;

/// <summary>Fetches downloadable content to the device, and lets the player hear when that fails.</summary>
public sealed class DLCManager(DLCDataManager files, HttpClient http, FrameContext frames, AnalyticsManager analytics)
{
    /// <summary>The player is to be told that content could not be fetched.</summary>
    public event Action? OnDLCError;

    /// <summary>The player has been told.</summary>
    public event Action? OnDLCErrorProcessed;

    /// <summary>The player has been told in this run of the application, and has had it tried again.</summary>
    public bool HasToldPlayer { get; private set; }

    /// <summary>Fetches one file, as it is encrypted. It waits for <see cref="Install"/>.</summary>
    /// <returns>Whether it was fetched and written.</returns>
    public async Task<bool> DoRetrieveFileSSL(string url, string destination)
    {
        var reply = await new RequestHandler(http, frames, url).PerformGet();
        if (!reply.IsSuccessStatusCode || !files.SaveDLCToFile(DLCDataManager.Waiting(destination), reply.Text))
            return false;

        analytics.LogEvent("DLCFinishedDownloading");
        return true;
    }

    /// <summary>What the fetched manifest lists; nothing if it can't be read.</summary>
    public IReadOnlyList<ManifestItemData> GetManifestItems() =>
        files.ReadManifest(DLCDataManager.Waiting(DLCDataManager.MANIFEST_ASSET_NAME)) ?? [];

    /// <summary>Fetches one file, unless the right one is in place or waits already.</summary>
    public async Task<bool> RetrieveItem(string endPoint, ManifestItemData item)
    {
        if (!ManifestItemData.IsSafeName(item.file, "json"))
        {
            CLog.LogWarning($"The content file \"{item.file}\" is refused: its name isn't allowed.");
            return false;
        }

        var (name, waiting) = (FileOf(item), DLCDataManager.Waiting(FileOf(item)));
        if (files.Has(name, item.md5) || files.Has(waiting, item.md5))
            return true;

        CLog.Log($"[Attempting to download item: {item.file}]");
        var isFetched = await DoRetrieveFileSSL($"{endPoint}/{name}", name);
        analytics.LogEvent(isFetched ? "LoginCore_DLCDownloadSuccess" : "LoginCore_DLCDownloadFailed", [new("DLCName", item.file)]);
        if (isFetched && string.IsNullOrEmpty(item.md5))
            item.md5 = files.GetContentMD5(waiting);
        return isFetched && files.Has(waiting, item.md5);
    }

    /// <summary>Puts the retrieved files in place, and their manifest last.</summary>
    public bool Install(IEnumerable<ManifestItemData> items) => files.Install(items.Select(item => (FileOf(item), item.md5)));

    /// <summary>Goes back to what came with the game, when the server offers nothing else any more.</summary>
    public void Withdraw() => files.Withdraw();

    public void RegisterDLCError() => OnDLCError?.Invoke();

    public void MarkDLCErrorResolved()
    {
        HasToldPlayer = true;
        OnDLCErrorProcessed?.Invoke();
    }

    private static string FileOf(ManifestItemData item) => item.file + ".json";
}
