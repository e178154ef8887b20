using Engine;
using Quillon.Extensions.Managers;

namespace Quillon.Keystrand.UI;

/// <summary>
/// Loads pictures by key for what shows them beside it. Of several loads the one that ends last is shown; a failed one
/// changes nothing. Whoever has atlases tells the asset store how they are found.
/// </summary>
public abstract class AsyncPicture : Component
{
    [Inject] private readonly Utilities.AssetLoader _assetLoader = null!;

    private AssetHandle? _handle;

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

    /// <summary>Loads a picture and shows it, as long as this component lives and its caller wants it.</summary>
    public async Task LoadSpriteAsync(string addressableKey, CancellationToken token = default)
    {
        using var either = CancellationTokenSource.CreateLinkedTokenSource(token, Destroyed);
        var handle = await _assetLoader.LoadSpriteAsync(addressableKey, either.Token);
        Show(handle.Result!, handle);
    }

    public void LoadSpriteAsyncVoid(string addressableKey, CancellationToken token = default) =>
        LoadSpriteAsync(addressableKey, token).Forget();

    public void ReleaseHandle() => _handle?.Dispose();

    protected override void OnDestroyed() => ReleaseHandle();

    /// <returns>Whether the atlas has the picture; otherwise the one before stays.</returns>
    protected async Task<bool> TryLoadFromAtlasAsync(string atlasKey, string spriteName, CancellationToken token)
    {
        using var either = CancellationTokenSource.CreateLinkedTokenSource(token, Destroyed);
        var handle = await _assetLoader.LoadAssetAsync<SpriteAtlas>(atlasKey, either.Token);
        if (handle.Result!.GetSprite(spriteName) is not { } sprite)
        {
            handle.Dispose();
            return false;
        }

        Show(sprite, handle);
        return true;
    }

    private void Show(Picture sprite, AssetHandle handle)
    {
        Sprite = sprite;
        _handle = handle;
    }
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

    /// <summary>Shows a picture out of an atlas, which must have it.</summary>
    public async Task LoadSpriteFromAtlasAsync(string atlasAddressablePath, string spriteName, CancellationToken token = default)
    {
        if (!await TryLoadFromAtlasAsync(atlasAddressablePath, spriteName, token))
            throw new ArgumentException(
                $"Sprite with name: ({spriteName}) not found in atlas at addressable path: ({atlasAddressablePath})");
    }

    public void LoadSpriteFromAtlasAsyncVoid(string atlasAddressablePath, string spriteName, CancellationToken token = default) =>
        LoadSpriteFromAtlasAsync(atlasAddressablePath, spriteName, token).Forget();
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

    /// <summary>Shows a picture out of an atlas. If the atlas doesn't have it, the one before stays.</summary>
    public Task LoadSpriteFromAtlasAsync(string addressableAtlasKey, string spriteName, CancellationToken token = default) =>
        TryLoadFromAtlasAsync(addressableAtlasKey, spriteName, token);
}
