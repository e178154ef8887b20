/*
 * Puts pictures loaded by key on a sprite renderer, and lets the newest request win. Each load
 * goes through ShownAsset, which keeps the handle of the picture on show and calls Show when a new
 * one is ready. Clearing or destroying the component empties the renderer and gives that handle
 * back.
 */
namespace Amberlea.Assets;

/// <summary>Loads pictures by key for the sprite renderer on its object.</summary>
public sealed class AddressableSpriteRenderer : Component
{
    [Inject] private readonly AssetLoader _assetLoader = null!;

    private readonly ShownAsset<Picture> _shown = new();

    /// <inheritdoc cref="AddressableImage.EnableImageOnCreation"/>
    public bool EnableImageOnCreation { get; init; } = true;

    public SpriteRenderer SpriteRenderer => field ??= Object.Get<SpriteRenderer>() ?? Object.Add<SpriteRenderer>();

    /// <inheritdoc cref="AddressableImage.LoadSpriteAsync"/>
    public Task LoadSpriteAsync(string addressableKey, bool shouldEnableOnceLoaded = true, CancellationToken token = default) =>
        _shown.LoadAsync(
            ending => _assetLoader.LoadSpriteAsync(addressableKey, ending),
            picture => Show(picture, shouldEnableOnceLoaded),
            Destroyed,
            token);

    public void LoadSpriteAsyncVoid(string addressableKey, bool shouldEnableOnceLoaded = true, CancellationToken token = default) =>
        LoadSpriteAsync(addressableKey, shouldEnableOnceLoaded, token).Forget();

    public void PreloadSprite(string addressableKey) => _assetLoader.PreloadSprite(addressableKey);

    /// <inheritdoc cref="AddressableImage.Clear"/>
    public void Clear()
    {
        // The renderer lets go of the picture before its handle is given back. Disposing also
        // outdates loads still running, so they can't bring a picture back.
        SpriteRenderer.Picture = null;
        _shown.Dispose();
    }

    protected override void OnCreated() => SpriteRenderer.Enabled &= EnableImageOnCreation;

    protected override void OnDestroyed() => Clear();

    private void Show(Picture picture, bool enable)
    {
        SpriteRenderer.Picture = picture;
        // Only ever switches on: a load told not to enable leaves a visible renderer visible.
        SpriteRenderer.Enabled |= enable;
    }
}
