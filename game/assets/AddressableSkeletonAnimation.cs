namespace Amberlea.Assets;

/// <summary>Loads moving figures by key for the skeleton renderer on its object.</summary>
public sealed class AddressableSkeletonAnimation : Component
{
    [Inject] private readonly AssetLoader _assetLoader = null!;

    private readonly ShownAsset<SkeletonData> _shown = new();

    public SkeletonRenderer SkeletonAnimation => field ??= Object.Get<SkeletonRenderer>() ?? Object.Add<SkeletonRenderer>();

    /// <summary>Loads a figure and shows it at rest, as long as this component lives and its caller wants it.</summary>
    /// <param name="shouldEnableRendererOnceLoaded">Off: the figure is hidden once it's there, even if another one was to be seen.</param>
    /// <exception cref="AssetNotLoadedException">It shows what it showed before.</exception>
    public Task LoadSkeletonDataAssetAsync(
        string addressableKey, string skinName, bool shouldEnableRendererOnceLoaded = true, CancellationToken token = default) =>
        _shown.LoadAsync(
            ending => _assetLoader.LoadAssetAsync<SkeletonData>(addressableKey, ending),
            figure => Show(figure, skinName, shouldEnableRendererOnceLoaded),
            Destroyed,
            token);

    public void LoadSkeletonDataAssetAsyncVoid(
        string addressableKey, string skinName, bool shouldEnableRendererOnceLoaded = true, CancellationToken token = default) =>
        LoadSkeletonDataAssetAsync(addressableKey, skinName, shouldEnableRendererOnceLoaded, token).Forget();

    protected override void OnDestroyed()
    {
        SkeletonAnimation.Show(null);
        _shown.Dispose();
    }

    private void Show(SkeletonData figure, string skin, bool enable)
    {
        SkeletonAnimation.Show(figure, skin);
        SkeletonAnimation.Enabled = enable;
    }
}
