using Engine;
using Hubline;
using Quillon.Extensions;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Gatewise.Managers;

/// <summary>Fetches downloadable content to the device, and lets the player hear when that fails.</summary>
/// <remarks>Downloads wait under names of their own until all are there, so one that breaks off leaves the old content whole.</remarks>
public sealed class DLCManager(DLCDataManager files, HttpClient http, FrameContext frames, AnalyticsManager analytics)
{
    private const string WAITING = ".download";

    /// <summary>The player is to be told that content could not be fetched.</summary>
    public event Action? OnDLCError;

    /// <summary>The player has been told.</summary>
    public event Action? OnDLCErrorProcessed;

    /// <summary>Fetches one file, as it is encrypted. It waits for <see cref="Install"/>.</summary>
    /// <returns>Whether it was fetched and written.</returns>
    public async Task<bool> DoRetrieveFileSSL(string url, string destination)
    {
        var reply = await new RequestHandler(http, frames, url).PerformGet();
        if (!reply.IsSuccessStatusCode || !files.SaveDLCToFile(destination + WAITING, reply.Text))
            return false;

        analytics.LogEvent("DLCFinishedDownloading");
        return true;
    }

    /// <summary>What the fetched manifest lists; nothing if it can't be read.</summary>
    public IReadOnlyList<ManifestItemData> GetManifestItems()
    {
        var manifest = files.LoadAndDecrypt<JsonHelper.Wrapper<ManifestItemData>>(DLCDataManager.MANIFEST_ASSET_NAME + WAITING);
        return [.. manifest?.Items?.Where(item => item is not null) ?? []];
    }

    /// <summary>Whether the device has the file that the manifest means.</summary>
    public bool IsUpToDate(ManifestItemData item) => files.GetContentMD5(FileOf(item)) == item.md5;

    /// <summary>Fetches one file, unless the right one is in place or waits already.</summary>
    public async Task<bool> RetrieveItem(string endPoint, ManifestItemData item)
    {
        if (!ManifestItemData.IsSafeName(item.file, "json"))
        {
            CLog.LogWarning($"The content file \"{item.file}\" is refused: its name isn't allowed.");
            return false;
        }

        if (IsUpToDate(item) || IsWaiting(item))
            return true;

        CLog.Log($"[Attempting to download item: {item.file}]");
        var isFetched = await DoRetrieveFileSSL($"{endPoint}/{FileOf(item)}", FileOf(item));
        analytics.LogEvent(isFetched ? "LoginCore_DLCDownloadSuccess" : "LoginCore_DLCDownloadFailed", [new("DLCName", item.file)]);
        return isFetched && IsWaiting(item);
    }

    /// <summary>Puts the retrieved files in place, and their manifest last.</summary>
    public bool Install(IEnumerable<ManifestItemData> items) =>
        items.Where(IsWaiting).Select(FileOf).Append(DLCDataManager.MANIFEST_ASSET_NAME)
            .All(name => files.Replace(name, by: name + WAITING));

    public void RegisterDLCError() => OnDLCError?.Invoke();

    public void MarkDLCErrorResolved() => OnDLCErrorProcessed?.Invoke();

    private static string FileOf(ManifestItemData item) => item.file + ".json";

    private bool IsWaiting(ManifestItemData item) =>
        files.IsOnDevice(FileOf(item) + WAITING) && files.GetContentMD5(FileOf(item) + WAITING) == item.md5;
}
