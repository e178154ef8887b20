/*
 * Plays numbered pictures in an endless loop on one image. Build collects the frames and puts the
 * image and this component on the same object; OnStart shows the first frame and leaves the rest
 * to PlayAsync.
 */
using System.Globalization;

namespace Amberlea.Core;

/// <summary>Plays the pictures of the bee that flies while something loads.</summary>
public sealed class LoadingImageAnimation : Component
{
    private const double SECONDS_PER_FRAME = 0.05;

    private Image _loadingImage = null!;
    private Picture[] _loadingImageSpriteFrames = [];

    public static Image Build(IPlaced parent, Layout layout)
    {
        var pictures = parent.Transform.Object.Runtime.Pictures;
        // Counts up from loading_01 and ends at the first missing number: if 13 is missing, 14
        // isn't looked for.
        var frames = Enumerable.Range(1, 99)
            .Select(i => string.Create(CultureInfo.InvariantCulture, $"loading_{i:00}"))
            .TakeWhile(pictures.Pictures.ContainsKey)
            .Select(pictures.Find);
        var image = parent.AddPanel("Loading", layout).Add<Image>();
        image.Object.Add(new LoadingImageAnimation { _loadingImage = image, _loadingImageSpriteFrames = [.. frames] });
        return image;
    }

    protected override void OnStart()
    {
        _loadingImage.Picture = _loadingImageSpriteFrames[0];
        PlayAsync().Forget();
    }

    private async Task PlayAsync()
    {
        // Begins at 1 because OnStart already shows frame 0. With 12 frames, 11 is followed by 0.
        for (var frame = 1; ; frame = (frame + 1) % _loadingImageSpriteFrames.Length)
        {
            await Seconds(SECONDS_PER_FRAME);
            _loadingImage.Picture = _loadingImageSpriteFrames[frame];
        }
    }
}
