using Engine;
using SkiaSharp;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Lays the pictures of one kind on a page, as tightly as their mip levels allow, and writes it.</summary>
public static class PageBuilder
{
    /// <summary>Goes into the fingerprints: another number builds all pages anew.</summary>
    public const string VERSION = "4";

    private const int LARGEST = 4096;

    // Down to an eighth of its size no picture picks up colour from its neighbour.
    private const int GAP = 8;
    private const int LEVELS = 4;

    public static void Write(string path, string file, IReadOnlyList<Drawing> drawings)
    {
        var pictures = Raster.DrawAll(drawings);
        var (places, width, height) = Arrange(pictures, file);
        var page = new PicturePage(file, width, height, LEVELS);
        using var sheet = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(sheet))
        using (var copy = new SKPaint { BlendMode = SKBlendMode.Src })
        {
            canvas.Clear(SKColors.Transparent);
            for (var i = 0; i < pictures.Count; i++)
                canvas.DrawBitmap(pictures[i].Bitmap, pictures[i].Area, SKRect.Create(places[i].X, places[i].Y, pictures[i].Area.Width, pictures[i].Area.Height), SKSamplingOptions.Default, copy);
        }

        using var lines = new StringWriter();
        PictureIndex.WritePage(lines, file, page, pictures.SelectMany((picture, i) => picture.Drawing.Keys
            .Select(key => Entry(key, page, picture, places[i]))));
        PicturePageFile.Write(path, lines.ToString(), Levels(sheet));
        foreach (var picture in pictures)
            picture.Dispose();
    }

    private static Picture Entry(string key, PicturePage page, RasterPicture picture, SKPointI place)
    {
        var scale = picture.Drawing.Canvas.Scale;
        var border = picture.Drawing.Border is { } b ? new PictureBorder((int)(b[0] * scale), (int)(b[1] * scale), (int)(b[2] * scale), (int)(b[3] * scale)) : default;
        return new Picture(key, page, place.X, place.Y, picture.Area.Width, picture.Area.Height, (float)picture.PivotX, (float)picture.PivotY, border, (float)(128 * scale));
    }

    /// <summary>Shelves of pictures of like height, on the width that gives the smallest page.</summary>
    private static (SKPointI[] Places, int Width, int Height) Arrange(IReadOnlyList<RasterPicture> pictures, string file)
    {
        if (pictures.Count == 1)
            return ([new SKPointI(0, 0)], pictures[0].Area.Width, pictures[0].Area.Height);

        var order = Enumerable.Range(0, pictures.Count).OrderByDescending(i => pictures[i].Area.Height).ThenBy(i => i).ToList();
        var widest = pictures.Max(p => p.Area.Width) + 2 * GAP;
        (SKPointI[] Places, int Width, int Height)? best = null;
        for (var width = Aligned(widest); width <= LARGEST; width += 64)
        {
            var places = new SKPointI[pictures.Count];
            var (x, y, shelf, used) = (GAP, GAP, 0, 0);
            foreach (var i in order)
            {
                var area = pictures[i].Area;
                if (x + area.Width + GAP > width)
                    (x, y, shelf) = (GAP, y + shelf, 0);
                places[i] = new SKPointI(x, y);
                x += Aligned(area.Width + GAP);
                used = Math.Max(used, x);
                shelf = Math.Max(shelf, Aligned(area.Height + GAP));
            }

            var (w, h) = (Aligned(Math.Min(used, width)), Aligned(y + shelf));
            if (h <= LARGEST && (best is null || Cost(w, h) < Cost(best.Value.Width, best.Value.Height)))
                best = (places, w, h);
        }

        return best ?? throw new ContentException(file, $"{pictures.Count} pictures don't fit on a page of {LARGEST} pixels; give some of them a page of their own");
    }

    // Long narrow pages are a little smaller, and not every graphics card takes them.
    private static double Cost(int width, int height) => (double)width * height * Math.Pow((double)Math.Max(width, height) / Math.Min(width, height), .12);

    private static int Aligned(int size) => (size + GAP - 1) / GAP * GAP;

    private static IEnumerable<byte[]> Levels(SKBitmap sheet)
    {
        var (pixels, width, height) = (sheet.GetPixelSpan().ToArray(), sheet.Width, sheet.Height);
        yield return pixels;
        for (var level = 1; level < LEVELS; level++)
        {
            var (w, h) = (PicturePageFile.SizeOfLevel(sheet.Width, level), PicturePageFile.SizeOfLevel(sheet.Height, level));
            pixels = Half(pixels, width, height, w, h);
            (width, height) = (w, h);
            yield return pixels;
        }
    }

    private static byte[] Half(byte[] pixels, int width, int height, int w, int h)
    {
        var half = new byte[4 * w * h];
        for (var y = 0; y < h; y++)
            for (var x = 0; x < w; x++)
            {
                var (x1, y1) = (Math.Min(2 * x + 1, width - 1), Math.Min(2 * y + 1, height - 1));
                for (var c = 0; c < 4; c++)
                    half[4 * (y * w + x) + c] = (byte)((pixels[4 * (2 * y * width + 2 * x) + c] + pixels[4 * (2 * y * width + x1) + c] + pixels[4 * (y1 * width + 2 * x) + c] + pixels[4 * (y1 * width + x1) + c] + 2) / 4);
            }

        return half;
    }
}
