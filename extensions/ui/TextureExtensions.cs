using System.Numerics;
using Engine;

namespace Quillon.Extensions;

public enum FilterMode
{
    Point = 0,
    Bilinear = 1,
}

/// <summary>Scaled copies of pictures. The pixels of every picture stand in a file, so the caller names one for the copy.</summary>
public static class TextureExtensions
{
    public static Picture CopyAndScale(this Picture src, int width, int height, string file, FilterMode mode = FilterMode.Bilinear) =>
        src.CopyAndScaleArea(width, height, new(0, 0, src.Width, src.Height), file, mode);

    /// <summary>Scales the pixels in their own file, so only a picture that has its page for itself can be scaled.</summary>
    /// <returns>The picture in its new size. What was known of it before holds no longer.</returns>
    public static Picture Scale(this Picture src, int width, int height, FilterMode mode = FilterMode.Bilinear) =>
        (src.Width, src.Height) == (src.Page.Width, src.Page.Height)
            ? src.CopyAndScale(width, height, src.Page.File, mode)
            : throw new ArgumentException($"The picture \"{src.Key}\" shares its page with others.", nameof(src));

    /// <param name="sourceRect">In pixels from the picture's upper left corner.</param>
    public static Picture CopyAndScaleArea(
        this Picture src, int width, int height, Rect sourceRect, string file, FilterMode mode = FilterMode.Bilinear)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        var page = PicturePageFile.Read(src.Page)[0];
        var pixels = new byte[4 * width * height];
        for (var pixel = 0; pixel < width * height; pixel++)
        {
            var (row, column) = Math.DivRem(pixel, width);
            var x = sourceRect.X + ((column + 0.5f) * sourceRect.Width / width);
            var y = sourceRect.Y + ((row + 0.5f) * sourceRect.Height / height);
            var color = mode == FilterMode.Point ? At(x, y) : Between(x - 0.5f, y - 0.5f);
            for (var channel = 0; channel < 4; channel++)
                pixels[(4 * pixel) + channel] = (byte)MathF.Round(color[channel]);
        }

        PicturePageFile.Write(file, lines: "", [pixels]);
        return new(src.Key, new(file, width, height, Levels: 1), 0, 0, width, height, width / 2f, height / 2f, default, src.PixelsPerUnit);

        Vector4 Between(float x, float y) => Vector4.Lerp(InRow(x, y), InRow(x, y + 1), y - MathF.Floor(y));

        Vector4 InRow(float x, float y) => Vector4.Lerp(At(x, y), At(x + 1, y), x - MathF.Floor(x));

        // Beyond its edge lie its neighbours on the page.
        Vector4 At(float x, float y)
        {
            var (column, row) = ((int)Math.Clamp(x, 0, src.Width - 1), (int)Math.Clamp(y, 0, src.Height - 1));
            var at = 4 * (((src.Y + row) * src.Page.Width) + src.X + column);
            return new(page[at], page[at + 1], page[at + 2], page[at + 3]);
        }
    }
}
