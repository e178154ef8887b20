/*
 * Builds one page: Write has Raster.DrawAll paint the drawings, gives pictures with equal pixels
 * one shared place, and lets Arrange choose the page size and positions. Arrange tries widths and
 * picture orders through Stack and keeps the cheapest result. The pictures are then copied to a
 * sheet, and PicturePageFile.Write gets the index lines and the mip levels that Levels makes by
 * repeated halving. The lists pictures and places run in parallel, so index i means the same
 * picture in both.
 */
using System.Security.Cryptography;
using Engine;
using SkiaSharp;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Lays the pictures of one kind on a page, as tightly as their mip levels allow, and writes it.</summary>
public static class PageBuilder
{
    /// <summary>Goes into the fingerprints: another number builds all pages anew.</summary>
    public const string VERSION = "8";

    /// <summary>
    /// Bounds both the widths that Arrange tries and the heights it accepts.
    /// </summary>
    private const int LARGEST = 4096;

    // Down to an eighth of its size no picture picks up colour from its neighbour.
    private const int GAP = 8;
    /// <summary>
    /// Counts the full size too: 1, 1/2, 1/4 and 1/8. GAP is 2 to the power of LEVELS - 1, so that
    /// one pixel of gap is left on the last level; raise one and the other must follow.
    /// </summary>
    private const int LEVELS = 4;

    public static void Write(string path, string file, IReadOnlyList<Drawing> drawings)
    {
        var pictures = Raster.DrawAll(drawings);

        // Some parts look the same on many figures: these share their place.
        var looks = pictures.GroupBy(LookOf).Select(g => g.First()).ToList();
        // The places come back in the order of looks, which the next line relies on when it pairs
        // them by index.
        var (looked, width, height) = Arrange([.. looks.Select(p => p.Area.Size)], file);
        var placeOf = looks.Select((p, i) => (Look: LookOf(p), Place: looked[i])).ToDictionary(l => l.Look, l => l.Place);
        var places = pictures.Select(p => placeOf[LookOf(p)]).ToList();
        var page = new PicturePage(file, width, height, LEVELS);
        using var sheet = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        // Src replaces pixels instead of blending them. Pictures that share a place are drawn
        // there more than once, and with blending their half-transparent edges would grow denser
        // each time.
        using (var canvas = new SKCanvas(sheet))
        using (var copy = new SKPaint { BlendMode = SKBlendMode.Src })
        {
            canvas.Clear(SKColors.Transparent);
            for (var i = 0; i < pictures.Count; i++)
                canvas.DrawBitmap(
                    pictures[i].Bitmap,
                    pictures[i].Area,
                    SKRect.Create(places[i].X, places[i].Y, pictures[i].Area.Width, pictures[i].Area.Height),
                    SKSamplingOptions.Default,
                    copy);
        }

        using var lines = new StringWriter();
        // One drawing may have several keys. Each gets an entry of its own that points at the same
        // place.
        PictureIndex.WritePage(lines, file, page, pictures.SelectMany((picture, i) => picture.Drawing.Keys
            .Select(key => Entry(key, page, picture, places[i]))));
        // Levels is lazy and reads the sheet as it is walked, so the sheet has to live until this
        // call is done, while the canvas is already closed.
        PicturePageFile.Write(path, lines.ToString(), Levels(sheet));
        foreach (var picture in pictures)
            picture.Dispose();
    }

    /// <summary>
    /// Two pictures look the same if size and pixels inside their areas agree. The size belongs to
    /// the text because the same bytes could form 2 by 8 or 4 by 4 pixels. Rows are hashed one by
    /// one, since an area may be only part of a bitmap's row.
    /// </summary>
    private static string LookOf(RasterPicture picture)
    {
        var (bitmap, area) = (picture.Bitmap, picture.Area);
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        for (var y = area.Top; y < area.Bottom; y++)
            hash.AppendData(bitmap.GetPixelSpan().Slice((y * bitmap.RowBytes) + (4 * area.Left), 4 * area.Width));
        return $"{area.Width} {area.Height} {Convert.ToHexString(hash.GetHashAndReset())}";
    }

    private static Picture Entry(string key, PicturePage page, RasterPicture picture, SKPointI place)
    {
        var scale = picture.Drawing.Canvas.Scale;
        // Borders are given in units of the drawing and stored in whole pixels; the cast drops the
        // fraction, so 3.3 at scale 2 becomes 6.
        var border = picture.Drawing.Border is { } b
            ? new PictureBorder((int)(b[0] * scale), (int)(b[1] * scale), (int)(b[2] * scale), (int)(b[3] * scale))
            : default;
        return new Picture(key, page, place.X, place.Y, picture.Area.Width, picture.Area.Height, (float)picture.PivotX,
            (float)picture.PivotY, border, (float)(128 * scale));
    }

    /// <summary>Tries pages of many widths and takes the smallest.</summary>
    private static (SKPointI[] Places, int Width, int Height) Arrange(IReadOnlyList<SKSizeI> sizes, string file)
    {
        // A lone picture has no neighbour and needs no gap.
        if (sizes.Count == 1)
            return ([new SKPointI(0, 0)], sizes[0].Width, sizes[0].Height);

        // No single order packs best for every set, so four are tried. Ties fall to the height and
        // then to the index, which keeps the result the same from run to run.
        Func<SKSizeI, int>[] firsts = [s => s.Height, s => s.Width, s => s.Width * s.Height, s => Math.Max(s.Width, s.Height)];
        var orders = firsts.Select(first => Enumerable.Range(0,
            sizes.Count).OrderByDescending(i => first(sizes[i])).ThenByDescending(i => sizes[i].Height).ThenBy(i => i).ToList()).ToList();
        (SKPointI[] Places, int Width, int Height)? best = null;
        // Starts at the narrowest page that holds the widest picture with a gap on both sides: 100
        // pixels give 116, aligned to 120, then 152, 184 and so on.
        for (var width = Aligned(sizes.Max(p => p.Width) + (2 * GAP)); width <= LARGEST; width += 32)
        {
            var lowest = LARGEST;
            foreach (var order in orders)
            {
                var (places, height) = Stack(sizes, order, width);
                // The page's width follows from the rightmost picture, not from the width tried,
                // so unused space on the right costs nothing.
                var used = Aligned(places.Select((p, i) => p.X + sizes[i].Width).Max() + GAP);
                lowest = Math.Min(lowest, height);
                if (height <= LARGEST && (best is null || Cost(used, height) < Cost(best.Value.Width, best.Value.Height)))
                    best = (places, used, height);
            }

            // Once the lowest stack is under half the width, wider pages are not tried: at width
            // 1024, a height below 512 ends the search.
            if (lowest < width / 2)
                break;
        }

        return best ?? throw new ContentException(
            file, $"{sizes.Count} pictures don't fit on a page of {LARGEST} pixels; give some of them a page of their own");
    }

    /// <summary>Puts each picture where it comes to lie highest on what is there already.</summary>
    private static (SKPointI[] Places, int Height) Stack(IReadOnlyList<SKSizeI> sizes, List<int> order, int width)
    {
        // How far down each column of GAP pixels is filled.
        var filled = new int[(width / GAP) - 1];
        Array.Fill(filled, GAP);
        var places = new SKPointI[sizes.Count];
        foreach (var i in order)
        {
            // The picture and one gap, rounded up to whole columns: 20 pixels wide gives 35 / 8 =
            // 4.
            var columns = (sizes[i].Width + (2 * GAP) - 1) / GAP;
            var (bestAt, bestY) = (0, int.MaxValue);
            // The last column of a picture holds only gap. It may hang over the tracked columns by
            // one, hence the + 1 here and the Math.Min in both loops.
            for (var at = 0; at + columns <= filled.Length + 1; at++)
            {
                var y = 0;
                // The picture rests on the deepest column below it. The loop stops as soon as this
                // spot can't beat the best; on a tie the leftmost stays.
                for (var column = at; column < Math.Min(at + columns, filled.Length) && y < bestY; column++)
                    y = Math.Max(y, filled[column]);
                if (y < bestY)
                    (bestAt, bestY) = (at, y);
            }

            places[i] = new SKPointI((bestAt + 1) * GAP, bestY);
            // Filled depths stay multiples of GAP, so every place does too and falls on a whole
            // pixel even at an eighth of the size. At y 8 a height of 20 fills down to 36, aligned
            // to 40.
            for (var column = bestAt; column < Math.Min(bestAt + columns, filled.Length); column++)
                filled[column] = Aligned(bestY + sizes[i].Height + GAP);
        }

        return (places, filled.Max());
    }

    // Long narrow pages are a little smaller, and not every graphics card takes them.
    private static double Cost(int width, int height) =>
        (double)width * height * Math.Pow((double)Math.Max(width, height) / Math.Min(width, height), .12);

    /// <summary>
    /// Rounds up to a multiple of GAP: 17 becomes 24, and 24 stays.
    /// </summary>
    private static int Aligned(int size) => (size + GAP - 1) / GAP * GAP;

    private static IEnumerable<byte[]> Levels(SKBitmap sheet)
    {
        var (pixels, width, height) = (sheet.GetPixelSpan().ToArray(), sheet.Width, sheet.Height);
        yield return pixels;
        for (var level = 1; level < LEVELS; level++)
        {
            var (w, h) = (PicturePageFile.SizeOfLevel(sheet.Width, level), PicturePageFile.SizeOfLevel(sheet.Height, level));
            // Each level is made from the one before, in a new array, so levels already handed out
            // don't change.
            pixels = Half(pixels, width, height, w, h);
            (width, height) = (w, h);
            yield return pixels;
        }
    }

    /// <summary>
    /// Each pixel is the mean of a 2 by 2 block, and the + 2 rounds it: 255, 255, 0 and 0 give 512
    /// / 4 = 128. Colours are premultiplied, so they can be averaged without weighing them by
    /// alpha. Rows must be packed, with 4 * width bytes each.
    /// </summary>
    private static byte[] Half(byte[] pixels, int width, int height, int w, int h)
    {
        var half = new byte[4 * w * h];
        for (var y = 0; y < h; y++)
            for (var x = 0; x < w; x++)
            {
                // With an odd size the last block would reach over the edge, so it takes the last
                // column or row twice.
                var (x1, y1) = (Math.Min(2 * x + 1, width - 1), Math.Min(2 * y + 1, height - 1));
                for (var c = 0; c < 4; c++)
                    half[4 * (y * w + x) + c] = (byte)((pixels[4 * (2 * y * width + 2 * x) + c] + pixels[4 * (2 * y * width + x1) + c] + pixels[4 * (y1 * width + 2 * x) + c] + pixels[4 * (y1 * width + x1) + c] + 2) / 4);
            }

        return half;
    }
}
