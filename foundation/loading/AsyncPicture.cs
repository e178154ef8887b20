using Engine;

namespace Quillon.Keystrand.UI;

/// <summary>Loads pictures by key for what shows them beside it. Of several loads the one that ends last is shown; a failed one changes nothing.</summary>
public abstract class AsyncPicture : Component
{
    private Utilities.AssetLoader _assetLoader = null!;
    private AssetHandle<Picture>? _handle;

    /// <summary>What is shown. Setting it gives the last load back.</summary>
    public Picture? Sprite
    {
        get => Shown;
        set
        {
            Shown = value;
            ReleaseHandle();
        }
    }

    protected abstract Picture? Shown { get; set; }

    [Inject]
    public void Initialize(Utilities.AssetLoader assetLoader) => _assetLoader = assetLoader;

    /// <summary>Loads a picture and shows it, as long as this component lives and its caller wants it.</summary>
    public async Task LoadSpriteAsync(string addressableKey, CancellationToken token = default)
    {
        using var either = CancellationTokenSource.CreateLinkedTokenSource(token, Destroyed);
        var handle = await _assetLoader.LoadSpriteAsync(addressableKey, either.Token);
        Sprite = handle.Result;
        _handle = handle;
    }

    public void LoadSpriteAsyncVoid(string addressableKey, CancellationToken token = default) => LoadSpriteAsync(addressableKey, token).Forget();

    public void ReleaseHandle() => _handle?.Dispose();

    protected override void OnDestroyed() => ReleaseHandle();
}

/// <summary>Shows loaded pictures on the image of its object.</summary>
public sealed class AsyncImage : AsyncPicture
{
    public Image Image => field ??= Object.Get<Image>() ?? Object.Add<Image>();

    protected override Picture? Shown
    {
        get => Image.Picture;
        set => Image.Picture = value;
    }
}

/// <summary>Shows loaded pictures with the sprite renderer of its object.</summary>
public sealed class AsyncSpriteRenderer : AsyncPicture
{
    public SpriteRenderer SpriteRenderer => field ??= Object.Get<SpriteRenderer>() ?? Object.Add<SpriteRenderer>();

    protected override Picture? Shown
    {
        get => SpriteRenderer.Picture;
        set => SpriteRenderer.Picture = value;
    }
}
