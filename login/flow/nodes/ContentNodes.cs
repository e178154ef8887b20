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
            RetrieveAsync(endPoint).Forget();
        else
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
            EndActionWithMessage(false, "Manifest download failed");
            return;
        }

        CLog.Log("DLC manifest downloaded successfully.");
        var results = await Task.WhenAll(content.GetManifestItems().Select(item => content.RetrieveItem(endPoint, item)));
        var retrieved = results.Count(isRetrieved => isRetrieved);
        var hasAll = retrieved == results.Length;
        EndActionWithMessage(hasAll, $"DLC retrieved [{retrieved}/{results.Length}] files {(hasAll ? "successfully" : "unsuccessfully")}");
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
