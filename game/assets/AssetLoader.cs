using Quillon.Keystrand.Utilities;

namespace Amberlea.Assets;

/// <summary>
/// Loads pictures and figures for the running game. The handle that a load gives belongs to its caller, who gives it back.
/// What is fetched ahead of time is held until it's loaded in earnest.
/// </summary>
public sealed class AssetLoader(IAssets assets, Quillon.Keystrand.Utilities.AssetLoader loader) : IDisposable
{
    private readonly Dictionary<string, AssetHandle> _preloadedAssets = [];

    /// <returns>Nothing when it was cancelled meanwhile. The load itself always runs to its end.</returns>
    /// <exception cref="AssetNotLoadedException{T}"/>
    public async Task<AssetHandle<T>?> LoadAssetAsync<T>(string addressableKey, CancellationToken cancellationToken)
        where T : class
    {
        try
        {
            return await loader.LoadAssetAsync<T>(addressableKey, cancellationToken);
        }
        catch (OperationCanceledException)
        {
            return null;
        }
        finally
        {
            TryReleasePreloadedAsset(addressableKey);
        }
    }

    /// <inheritdoc cref="LoadAssetAsync{T}"/>
    public Task<AssetHandle<Picture>?> LoadSpriteAsync(string addressableKey, CancellationToken cancellationToken) =>
        LoadAssetAsync<Picture>(addressableKey, cancellationToken);

    /// <summary>Loads all of them, or none.</summary>
    /// <returns>A handle for each key, in order; none when it was cancelled meanwhile.</returns>
    /// <exception cref="AssetNotLoadedException{T}"/>
    public async Task<IReadOnlyList<AssetHandle<T>>> LoadAssetsAsync<T>(
        IReadOnlyCollection<string> addressableKeys, CancellationToken cancellationToken)
        where T : class
    {
        try
        {
            return await loader.LoadAssetsAsync<T>(addressableKeys, cancellationToken);
        }
        catch (OperationCanceledException)
        {
            return [];
        }
    }

    /// <inheritdoc cref="LoadAssetsAsync{T}"/>
    public Task<IReadOnlyList<AssetHandle<Picture>>> LoadSpritesAsync(
        IReadOnlyCollection<string> addressableKeys, CancellationToken cancellationToken) =>
        LoadAssetsAsync<Picture>(addressableKeys, cancellationToken);

    /// <summary>Fetches what will soon be loaded, so that it's there at once then.</summary>
    public void PreloadAsset<T>(string addressableKey)
        where T : class
    {
        if (!_preloadedAssets.ContainsKey(addressableKey))
            _preloadedAssets.Add(addressableKey, assets.Load<T>(addressableKey));
    }

    /// <inheritdoc cref="PreloadAsset{T}"/>
    public void PreloadSprite(string addressableKey) => PreloadAsset<Picture>(addressableKey);

    public void TryReleasePreloadedAsset(string addressableKey)
    {
        if (_preloadedAssets.Remove(addressableKey, out var handle))
            handle.Dispose();
    }

    public void Dispose()
    {
        foreach (var handle in _preloadedAssets.Values)
            handle.Dispose();
        _preloadedAssets.Clear();
    }
}
