using Engine;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Gatewise.Nodes;

/// <summary>Brings the downloadable content for this build to the device, if there is any.</summary>
public sealed class GetDLC : BaseNode
{
    protected override void OnExecute()
    {
        CountProgress();
        if (Services.Settings.GetDLCEndPoint(Services.Build.BuildNumber) is { } endPoint)
        {
            RetrieveAsync(endPoint).Forget();
            return;
        }

        Services.Content.Withdraw();
        EndActionWithMessage(true, "This build has no DLC.");
    }

    private async Task RetrieveAsync(string endPoint)
    {
        const string MANIFEST = DLCDataManager.MANIFEST_ASSET_NAME;
        var content = Services.Content;
        CLog.Log($"Downloading DLC manifest {endPoint}/{MANIFEST}.");
        var hasManifest = await content.DoRetrieveFileSSL($"{endPoint}/{MANIFEST}", MANIFEST);
        Tell(hasManifest ? "DLCDownloadSuccess" : "DLCDownloadFailed", new EventParameter("DLCName", MANIFEST));
        if (!hasManifest)
        {
            CLog.Log("DLC Download Failed");
            EndWithout("Manifest download failed");
            return;
        }

        CLog.Log("DLC manifest downloaded successfully.");
        var items = content.GetManifestItems();
        var results = await Task.WhenAll(items.Select(item => content.RetrieveItem(endPoint, item)));
        var retrieved = results.Count(isRetrieved => isRetrieved);
        var hasAll = retrieved == results.Length && content.Install(items);
        if (hasAll)
            EndActionWithMessage(true, $"DLC retrieved [{retrieved}/{results.Length}] files successfully");
        else
            EndWithout($"DLC retrieved [{retrieved}/{results.Length}] files unsuccessfully");
    }

    /// <summary>Who has had it tried again in vain goes on with what the device has: nothing of it was touched.</summary>
    private void EndWithout(string message) => EndActionWithMessage(Services.Content.HasToldPlayer, message);
}

/// <summary>Bound by a game that loads downloaded content before it starts.</summary>
public interface IDLCAssetLoader
{
    Task LoadAllAssetsAsync(CancellationToken cancellationToken);
}

/// <summary>Waits for the game's <see cref="IDLCAssetLoader"/>, if it has one. Stopping it cancels the load.</summary>
public sealed class LoadAssets : BaseNode
{
    private Action? _cancel;

    protected override void OnExecute()
    {
        if (Services.AssetLoader is { } loader)
            LoadAsync(loader).Forget();
        else
            EndActionWithMessage(true, "<color=red>No assets to load - did you forget to inject an IDLCAssetLoader?</color>");
    }

    protected override void OnStop() => _cancel?.Invoke();

    private async Task LoadAsync(IDLCAssetLoader loader)
    {
        var loading = new CancellationTokenSource();
        _cancel = loading.Cancel;
        await loader.LoadAllAssetsAsync(loading.Token);
        if (!loading.IsCancellationRequested)
            EndActionWithMessage(true, "Assets loaded");
    }
}

/// <summary>Has the player told that content is missing, and then fails, so that the flow fetches it again.</summary>
public sealed class ShowDLCError : BaseNode
{
    protected override void OnExecute()
    {
        Services.Content.OnDLCErrorProcessed += HandleErrorProcessed;
        Services.Content.RegisterDLCError();
    }

    protected override void OnStop() => Services.Content.OnDLCErrorProcessed -= HandleErrorProcessed;

    private void HandleErrorProcessed()
    {
        Tell("OnDLCErrorProcessed");
        EndActionWithMessage(false, "Force node failure after DLC error so DLC retrieval flow repeats.");
    }
}
