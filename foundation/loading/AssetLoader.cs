using Engine;

namespace Quillon.Keystrand.Utilities;

/// <summary>
/// Loads assets for owners who give the handle back themselves. Cancelling never shortens a load: it ends first, then its
/// handle is given back.
/// </summary>
public sealed class AssetLoader(IAssets assets)
{
    public async Task<AssetHandle<T>> LoadAssetAsync<T>(string addressableKey, CancellationToken cancellationToken)
        where T : class
    {
        var handle = assets.Load<T>(addressableKey);
        await handle.Done;
        if (!cancellationToken.IsCancellationRequested && handle.Error is null)
            return handle;

        handle.Dispose();
        cancellationToken.ThrowIfCancellationRequested();
        throw new AssetNotLoadedException<T>(addressableKey, handle.Error!.ToString());
    }

    public Task<AssetHandle<Picture>> LoadSpriteAsync(string addressableKey, CancellationToken cancellationToken) =>
        LoadAssetAsync<Picture>(addressableKey, cancellationToken);

    /// <summary>Loads all of them, or none: a failure gives the others back.</summary>
    public async Task<IReadOnlyList<AssetHandle<T>>> LoadAssetsAsync<T>(
        IReadOnlyCollection<string> addressableKeys, CancellationToken cancellationToken)
        where T : class
    {
        var handles = addressableKeys.Select(assets.Load<T>).ToArray();
        foreach (var handle in handles)
            await handle.Done;

        var failed = Array.Find(handles, h => h.Error is not null);
        if (!cancellationToken.IsCancellationRequested && failed is null)
            return handles;

        foreach (var handle in handles)
            handle.Dispose();
        cancellationToken.ThrowIfCancellationRequested();
        throw new AssetNotLoadedException<T>(addressableKeys, failed!.Error!.ToString());
    }

    public Task<IReadOnlyList<AssetHandle<Picture>>> LoadSpritesAsync(
        IReadOnlyCollection<string> addressableKeys, CancellationToken cancellationToken) =>
        LoadAssetsAsync<Picture>(addressableKeys, cancellationToken);

    /// <summary>Makes an object from a template. It gives the load back when it's destroyed, unless its template says otherwise.</summary>
    /// <param name="instantiateInWorldSpace">Its place is one in the world, not one seen from the parent.</param>
    public async Task<SceneObject> InstantiateAsync(
        string addressableKey, SceneObject parent, bool instantiateInWorldSpace, CancellationToken cancellationToken)
    {
        var handle = await LoadAssetAsync<Template>(addressableKey, cancellationToken);
        var instance = parent.Scene.Container.Assemble(() => handle.Result!.Build(parent)).Object;
        if (instantiateInWorldSpace)
            instance.Transform.Position = instance.Transform.LocalPosition;
        var lifetime = instance.Get<AsyncOperationLifetimeHandler>() ?? instance.Add<AsyncOperationLifetimeHandler>();
        lifetime.SetHandle(handle, AddressableReleaseType.Instance);
        return instance;
    }
}

/// <summary>An asset that was asked for by key can't be had.</summary>
public sealed class AssetNotLoadedException<T> : AssetNotLoadedException
{
    public AssetNotLoadedException(string key, string exceptionMessage)
        : base($"Could not load asset of type {typeof(T).FullName} from provided key {key}. Please check that provided ID is correct, and that the asset is marked as addressable.\n{exceptionMessage}")
    {
    }

    public AssetNotLoadedException(IEnumerable<string> keys, string exceptionMessage)
        : base($"Could not load assets of type {typeof(T).FullName} from provided keys. Please check the provided IDs are correct, and that the assets are marked as addressable.\nKeys: {string.Join(", ", keys)}\n{exceptionMessage}")
    {
    }
}
