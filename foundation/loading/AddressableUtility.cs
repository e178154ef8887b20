using Engine;

namespace Quillon.Keystrand.Utilities;

/// <summary>Loads assets for code that wants the asset and no handle. What can't be loaded is nothing, without a word.</summary>
public static class AddressableUtility
{
    /// <param name="release">Give the load back at once; otherwise the asset is held for the rest of the run.</param>
    /// <param name="ignoreWarning">A cancellation answers with nothing instead of failing.</param>
    public static async Task<T?> GetAssetAsync<T>(this IAssets assets, string assetName, bool release, CancellationToken cancellationToken, bool ignoreWarning = false)
        where T : class
    {
        var handle = assets.Load<T>(assetName);
        await handle.Done;
        if (release || handle.Error is not null || cancellationToken.IsCancellationRequested)
            handle.Dispose();

        if (!cancellationToken.IsCancellationRequested)
            return handle.Result;

        return ignoreWarning ? null : throw new OperationCanceledException("Cancellation requested during asset load.", cancellationToken);
    }
}
