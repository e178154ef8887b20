using Engine;

namespace Quillon.Extensions.Managers;

/// <summary>Loads assets one after the other, in the order in which they were added.</summary>
public sealed class AssetBundleBulkLoader<T>(AssetBundleManager assetBundleManager)
    where T : class
{
    private readonly Queue<AssetLoadItem> _loadItems = new();
    private Action? _onCompleteAction;

    /// <param name="onCompleteAction">Takes the place of the one given before.</param>
    public void AddItem(string bundleID, string assetID, Action<T?> onLoadedAction, Action? onCompleteAction)
    {
        _loadItems.Enqueue(new(bundleID, assetID, onLoadedAction));
        _onCompleteAction = onCompleteAction;
    }

    public void LoadAllItems()
    {
        if (!_loadItems.TryDequeue(out var item))
        {
            _onCompleteAction?.Invoke();
            return;
        }

        assetBundleManager.GetAssetFromBundleAsync<T>(item.BundleID, item.AssetID, asset =>
        {
            item.OnLoadAction(asset);
            LoadAllItems();
        });
    }

    private readonly record struct AssetLoadItem(string BundleID, string AssetID, Action<T?> OnLoadAction);
}

/// <summary>Takes many pictures out of one atlas, which stays loaded meanwhile.</summary>
public sealed class SpriteAtlasBulkLoader(AssetBundleManager assetBundleManager, string assetBundleName, string spriteAtlasName)
{
    private readonly Queue<SpriteAtlasLoadItem> _loadItems = new();
    private bool _loadInProgress;

    public void AddLoadItem(string spriteName, Action<Picture?> onLoadAction) => _loadItems.Enqueue(new(spriteName, onLoadAction));

    /// <summary>Serves everything that is added before the atlas arrives. Without the atlas every picture is missing.</summary>
    public void LoadAllItems(Action? onBulkLoadComplete)
    {
        if (_loadInProgress)
        {
            Log.Error($"Bulk atlas load already in progress for atlas {spriteAtlasName}");
            return;
        }

        _loadInProgress = true;
        assetBundleManager.PreserveAssetBundle(assetBundleName);
        assetBundleManager.GetAssetFromBundleAsync<SpriteAtlas>(assetBundleName, spriteAtlasName, atlas =>
        {
            while (_loadItems.TryDequeue(out var item))
                item.OnLoadAction(atlas?.GetSprite(item.SpriteName));
            assetBundleManager.ReleaseAssetBundle(assetBundleName);
            _loadInProgress = false;
            onBulkLoadComplete?.Invoke();
        });
    }

    private readonly record struct SpriteAtlasLoadItem(string SpriteName, Action<Picture?> OnLoadAction);
}
