using Engine;

namespace Quillon.Keystrand.Utilities;

/// <summary>Loads assets for code that wants the asset and no handle. What can't be loaded is nothing, without a word.</summary>
public static class AddressableUtility
{
    /// <param name="release">Give the load back at once; otherwise the asset is held for the rest of the run.</param>
    /// <param name="ignoreWarning">A cancellation answers with nothing instead of failing.</param>
    public static async Task<T?> GetAssetAsync<T>(
        this IAssets assets, string assetName, bool release, CancellationToken cancellationToken, bool ignoreWarning = false)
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

    /// <summary>Shows a picture by its key, or nothing if it can't be loaded.</summary>
    public static async Task SetSpriteAsync(
        this IAssets assets, SpriteRenderer spriteRenderer, string spriteName, CancellationToken cancellationToken, bool release = true) =>
        spriteRenderer.Picture = await assets.GetAssetAsync<Picture>(spriteName, release, cancellationToken);

    /// <inheritdoc cref="SetSpriteAsync(IAssets, SpriteRenderer, string, CancellationToken, bool)"/>
    public static async Task SetSpriteAsync(
        this IAssets assets, Image image, string spriteName, CancellationToken cancellationToken, bool release = true) =>
        image.Picture = await assets.GetAssetAsync<Picture>(spriteName, release, cancellationToken);

    /// <summary>Loads all that can be loaded, for a caller who gives it back with <see cref="ReleaseBulkLoadedAssets"/>.</summary>
    public static async Task<IReadOnlyDictionary<string, AssetHandle<T>>> BulkAssetLoad<T>(this IAssets assets, IEnumerable<string> keys)
        where T : class
    {
        var handles = keys.Distinct().Select(assets.Load<T>).ToArray();
        foreach (var handle in handles)
        {
            await handle.Done;
            if (handle.Error is not null)
                handle.Dispose();
        }

        return handles.Where(h => h.Error is null).ToDictionary(h => h.Key);
    }

    public static void ReleaseBulkLoadedAssets<T>(IReadOnlyDictionary<string, AssetHandle<T>> operations)
        where T : class
    {
        foreach (var handle in operations.Values)
            handle.Dispose();
    }
}
