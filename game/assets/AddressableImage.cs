using System.Numerics;

namespace Amberlea.Assets;

/// <summary>An image whose picture is loaded by key. Until it's there, it goes on showing what it showed before, or nothing.</summary>
public class AddressableImage : Image
{
    [Inject] private readonly AssetLoader _assetLoader = null!;

    private readonly ShownAsset<Picture> _shown = new();

    /// <summary>Off: it's switched on by the first load that is told to.</summary>
    public bool EnableImageOnCreation { get; init; } = true;

    /// <summary>Loads a picture and shows it, as long as the image lives and its caller wants it.</summary>
    /// <exception cref="AssetNotLoadedException">The image shows what it showed before.</exception>
    public Task LoadSpriteAsync(string addressableKey, bool shouldEnableOnceLoaded = true, CancellationToken token = default) =>
        _shown.LoadAsync(
            ending => _assetLoader.LoadSpriteAsync(addressableKey, ending),
            picture => Show(picture, shouldEnableOnceLoaded),
            Destroyed,
            token);

    public void LoadSpriteAsyncVoid(string addressableKey, bool shouldEnableOnceLoaded = true, CancellationToken token = default) =>
        LoadSpriteAsync(addressableKey, shouldEnableOnceLoaded, token).Forget();

    public void PreloadSprite(string addressableKey) => _assetLoader.PreloadSprite(addressableKey);

    /// <summary>Shows nothing, and nothing of what is still being loaded.</summary>
    public void Clear()
    {
        Picture = null;
        _shown.Dispose();
    }

    protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (Picture is not null)
            base.Draw(list, place, alpha);
    }

    protected override void OnCreated() => Enabled &= EnableImageOnCreation;

    protected override void OnDestroyed() => _shown.Dispose();

    private void Show(Picture picture, bool enable)
    {
        Picture = picture;
        Enabled |= enable;
    }
}

public static class AddressableImageBuilding
{
    /// <summary>Adds a place for pictures of any shape. Taps on them go to what lies behind.</summary>
    public static AddressableImage AddAddressableImage(this IPlaced parent, string name, Layout layout) =>
        parent.AddPanel(name, layout).Add(new AddressableImage { KeepsShape = true, TakesTaps = false });
}
