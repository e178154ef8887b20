/*
 * Turns drawings from SVG into premultiplied RGBA pixels and finds the part of each that goes on a
 * page. DrawAll makes a RasterPicture of every drawing, refuses those that touch the edge of their
 * canvas, and then gives pictures with the same CutWith a common area. Whoever receives a bitmap
 * or a RasterPicture has to dispose of it.
 */
using System.Globalization;
using SkiaSharp;
using Svg.Skia;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>A drawing as pixels, and the part of them that goes on the page.</summary>
public sealed class RasterPicture : IDisposable
{
    public RasterPicture(Drawing drawing)
    {
        Drawing = drawing;
        Bitmap = Raster.Draw(drawing, drawing.Canvas.Scale);
        // Needs Bitmap to be set already, as both branches read it.
        Area = drawing.Canvas.Cut ? Raster.Filled(Bitmap) : Whole;
    }

    public Drawing Drawing { get; }

    public SKBitmap Bitmap { get; }

    /// <summary>
    /// DrawAll may widen it after construction; both pivots are worked out from it on each call and
    /// follow.
    /// </summary>
    public SKRectI Area { get; set; }

    /// <summary>It reaches the edge of its canvas. Parts may: they end at the frame in which their figure is seen.</summary>
    public bool IsCutOff => Drawing.Canvas.Cut && !Drawing.IsPart && Area is not { Width: 1, Height: 1 }
        && (Area.Left == 0 || Area.Top == 0 || Area.Right == Whole.Right || Area.Bottom == Whole.Bottom);

    private SKRectI Whole => new(0, 0, Bitmap.Width, Bitmap.Height);

    /// <summary>
    /// The drawing's 0,0 in pixels, counted from the left of Area. With Left -32, scale 2 and
    /// Area.Left 10 it is 64 - 10 = 54.
    /// </summary>
    public double PivotX => 0 - (Drawing.Canvas.Left * Drawing.Canvas.Scale) - Area.Left;

    public double PivotY => 0 - (Drawing.Canvas.Top * Drawing.Canvas.Scale) - Area.Top;

    public void Dispose() => Bitmap.Dispose();
}

public static class Raster
{
    /// <summary>
    /// Tint, Filled and PageBuilder count on this layout: four bytes a pixel, with alpha last. The
    /// size is only a filler for WithSize.
    /// </summary>
    private static readonly SKImageInfo COLOURS = new(1, 1, SKColorType.Rgba8888, SKAlphaType.Premul);

    public static SKBitmap Draw(Drawing drawing, double scale)
    {
        using var svg = new SKSvg();
        using var picture = Parse(svg, drawing);
        // Rounded up, so that a fraction of a pixel at the right or bottom still has room: 33.3 at
        // scale 2 takes 67.
        var bitmap = new SKBitmap(
            COLOURS.WithSize((int)Math.Ceiling(drawing.Canvas.Width * scale), (int)Math.Ceiling(drawing.Canvas.Height * scale)));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Scale((float)scale);
        canvas.DrawPicture(picture);
        canvas.Flush();
        // Tint is written as colour, comma, part. Text without a comma gives a single piece and
        // leaves the picture as it is.
        if (drawing.Tint.Split(',') is [var colour, var part])
            Tint(bitmap, SKColor.Parse(colour), double.Parse(part, CultureInfo.InvariantCulture));
        return bitmap;
    }

    /// <summary>
    /// Mixes towards the colour and leaves alpha alone. The colour is weighed by the pixel's alpha
    /// because the pixels are premultiplied: red 100 at alpha 128, tinted half with red 255, gives
    /// 50 + 64 = 114.
    /// </summary>
    private static void Tint(SKBitmap bitmap, SKColor colour, double part)
    {
        var pixels = bitmap.GetPixelSpan();
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var alpha = pixels[i + 3] * part / 255;
            pixels[i] = (byte)(pixels[i] * (1 - part) + colour.Red * alpha);
            pixels[i + 1] = (byte)(pixels[i + 1] * (1 - part) + colour.Green * alpha);
            pixels[i + 2] = (byte)(pixels[i + 2] * (1 - part) + colour.Blue * alpha);
        }
    }

    private static SKPicture Parse(SKSvg svg, Drawing drawing)
    {
        try
        {
            return svg.FromSvg(drawing.Svg) ?? throw new ContentException($"picture {drawing.Key}", "is no drawing");
        }
        catch (Exception wrong) when (wrong is System.Xml.XmlException or FormatException or ArgumentException)
        {
            throw new ContentException($"picture {drawing.Key}", wrong.Message, wrong);
        }
    }

    /// <summary>Draws all and cuts away the empty edges where the canvas wants it.</summary>
    public static IReadOnlyList<RasterPicture> DrawAll(IReadOnlyList<Drawing> drawings)
    {
        var pictures = new RasterPicture[drawings.Count];
        // Each turn writes only its own slot, so no lock is needed and the pictures keep the order
        // of the drawings.
        Parallel.For(0, pictures.Length, i => pictures[i] = new(drawings[i]));
        if (Array.FindAll(pictures, p => p.IsCutOff) is { Length: > 0 } cut)
            throw new ContentException(
                "picture " + string.Join(", ", cut.Select(p => p.Drawing.Key)),
                "reaches over the edge of its canvas and would be cut off; draw it smaller or give it more room");

        // Layers that lie over each other get one area, and with it the same size and pivot. Their
        // canvases must match, since the union is applied to every bitmap of the group.
        foreach (var group in pictures.Where(p => p.Drawing.CutWith.Length > 0).GroupBy(p => p.Drawing.CutWith))
        {
            // An area of 1 by 1 marks an empty picture; counted in, it would stretch the union to
            // the corner at 0,0.
            var union = group.Select(p => p.Area).Where(a => a is not { Width: 1, Height: 1 }).Aggregate(SKRectI.Union);
            foreach (var picture in group)
                picture.Area = union;
        }

        return pictures;
    }

    /// <summary>
    /// Finds the smallest rectangle around all pixels with alpha above 2; fainter ones don't widen
    /// it. Right and bottom are exclusive, hence the + 1: pixels from x 3 to 9 give 3 and 10.
    /// </summary>
    public static SKRectI Filled(SKBitmap bitmap)
    {
        var (left, top, right, bottom) = (bitmap.Width, bitmap.Height, -1, -1);
        var pixels = bitmap.GetPixelSpan();
        for (var y = 0; y < bitmap.Height; y++)
        {
            var row = pixels.Slice(y * bitmap.RowBytes, bitmap.Width * 4);
            for (var x = 0; x < bitmap.Width; x++)
                if (row[4 * x + 3] > 2)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x), y);
        }

        return right < 0 ? new SKRectI(0, 0, 1, 1) : new SKRectI(left, top, right + 1, bottom + 1);
    }
}
