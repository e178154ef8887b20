using Engine;

namespace Quillon.Extensions.Managers;

/// <content>Takes assets out of the bundles.</content>
public sealed partial class AssetBundleManager
{
    /// <returns>Null, with a warning, when the bundle isn't loaded or has no such asset.</returns>
    public T? GetAssetFromBundle<T>(string bundleId, string assetName, bool dontWarnIfMissing = false)
        where T : class
    {
        if (GetAssetBundle(bundleId) is not { Bundle: { } bundle } definition)
        {
            Log.Warning($"Attempt to access Asset \"{assetName}\" from BundleID {Id(bundleId)}, but bundle wasn't loaded");
            return null;
        }

        if (!bundle.Contains(assetName))
        {
            if (!dontWarnIfMissing)
                Log.Warning($"Asset \"{assetName}\" not found in BundleID {Id(bundleId)}");
            return null;
        }

        var asset = bundle.Load<T>(assetName);
        if (asset is null)
        {
            if (!dontWarnIfMissing)
                Log.Warning($"Unable to find asset named {assetName} with type = {typeof(T).FullName}");
            return null;
        }

        if (definition.AutoUnloadAfterUse)
            UnloadAssetBundle(bundleId);
        return asset;
    }

    /// <summary>Loads the bundle first if it must.</summary>
    public IEnumerator<Wait> GetAssetFromBundleRoutine<T>(
        string bundleId, string assetName, Action<T?> onLoadAction, bool dontWarnIfMissing = false)
        where T : class
    {
        yield return Wait.For(BlockOnManifestLoading());
        if (!IsBundleLoaded(bundleId))
            yield return Wait.For(LoadAssetBundleRoutine(bundleId));
        onLoadAction(GetAssetFromBundle<T>(bundleId, assetName, dontWarnIfMissing));
    }

    public void GetAssetFromBundleAsync<T>(string bundleId, string assetName, Action<T?> onLoadAction, bool dontWarnIfMissing = false)
        where T : class =>
        Start(GetAssetFromBundleRoutine(bundleId, assetName, onLoadAction, dontWarnIfMissing));

    /// <summary>Every asset of a kind; none, with a warning, when the bundle isn't loaded.</summary>
    public IEnumerator<Wait> GetAllAssetsFromBundleRoutine<T>(string bundleId, Action<List<T>>? onLoadAction)
        where T : class
    {
        yield return Wait.Frame;
        var bundle = GetLoadedAssetBundle(bundleId);
        if (bundle is null)
            Log.Warning($"Attempt to access all assets from BundleID {Id(bundleId)}, but bundle wasn't loaded");
        onLoadAction?.Invoke([.. (bundle?.AssetNames ?? []).Select(name => bundle!.Load<T>(name)).OfType<T>()]);
    }

    public void GetAllAssetsFromBundleAsync<T>(string bundleId, Action<List<T>>? onLoadAction)
        where T : class =>
        WhenLoaded(bundleId, () => Start(GetAllAssetsFromBundleRoutine(bundleId, onLoadAction)));

    public List<string> GetAllAssetNamesFromBundle(string bundleId)
    {
        if (GetLoadedAssetBundle(bundleId) is not { } bundle)
        {
            Log.Error($"Attempt to access BundleID {Id(bundleId)}, but bundle wasn't loaded");
            return [];
        }

        foreach (var name in bundle.AssetNames)
            Log.Info($"Found asset {name}");
        return [.. bundle.AssetNames];
    }

    public void GetAllAssetNamesFromBundleAsync(string bundleId, Action<List<string>> onLoadAction) =>
        WhenLoaded(bundleId, () => onLoadAction(GetAllAssetNamesFromBundle(bundleId)));

    public Picture? GetSpriteFromAtlas(string bundleId, string spriteAtlasName, string spriteName) =>
        SpriteOf(GetAssetFromBundle<SpriteAtlas>(bundleId, spriteAtlasName), spriteAtlasName, spriteName);

    public IEnumerator<Wait> GetSpriteFromAtlasRoutine(
        string bundleId, string spriteAtlasName, string spriteName, Action<Picture?> onLoadAction) =>
        GetAssetFromBundleRoutine<SpriteAtlas>(
            bundleId, spriteAtlasName, atlas => onLoadAction(SpriteOf(atlas, spriteAtlasName, spriteName)));

    public void GetSpriteFromAtlasAsync(string bundleId, string spriteAtlasName, string spriteName, Action<Picture?> onLoadAction) =>
        Start(GetSpriteFromAtlasRoutine(bundleId, spriteAtlasName, spriteName, onLoadAction));

    public void GetSpriteFromAtlasIntoImage(string bundleId, string spriteAtlasName, string spriteName, Image targetImage) =>
        GetSpriteFromAtlasAsync(bundleId, spriteAtlasName, spriteName, sprite => targetImage.Picture = sprite);

    private static Picture? SpriteOf(SpriteAtlas? atlas, string spriteAtlasName, string spriteName)
    {
        var sprite = atlas?.GetSprite(spriteName);
        if (atlas is null)
            Log.Warning($"Unable to find SpriteAtlas {spriteAtlasName} for Sprite ({spriteName})");
        else if (sprite is null)
            Log.Warning($"Unable to find Sprite ({spriteName}) in SpriteAtlas {spriteAtlasName}");
        return sprite;
    }

    private void WhenLoaded(string bundleId, Action action)
    {
        if (IsBundleLoaded(bundleId))
            action();
        else
            LoadAssetBundle(bundleId, action);
    }
}
