/*
 * Paints a PNG with one row for each animation of a figure and eight moments side by side. Write
 * first collects the parts of all poses through Pose, because Frame needs them together to find
 * one box and one scale for the whole sheet, which keeps the cells comparable. Only then does Draw
 * place each part in its cell.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>The animations of a figure as rows of moments, for the eye.</summary>
public static class MotionSheet
{
    /// <summary>
    /// Moments lie at 0/8 to 7/8 of the length, so the very end is not shown: 1.6 seconds give 0,
    /// .2 and so on up to 1.4.
    /// </summary>
    private const int MOMENTS = 8;
    private const int LABEL = 120;
    private const float PIXELS_PER_UNIT = 128;
    /// <summary>
    /// Bitmaps are made this much larger, and Draw shrinks them by the same factor.
    /// </summary>
    private const float DETAIL = 2;

    /// <summary>
    /// Needs at least one animation that shows a part, as Frame starts from the first, and a
    /// drawing for each picture key.
    /// </summary>
    public static void Write(SkeletonData figure, string skin, IReadOnlyDictionary<string, Drawing> drawings, string file, float size)
    {
        // A part recurs in many cells but is rasterised once, so the bitmaps are released only
        // after the last row.
        var parts = new Dictionary<string, SKBitmap>(StringComparer.Ordinal);
        var rows = figure.Animations.Values.Select(
            animation => Enumerable.Range(0, MOMENTS).Select(moment => Pose(figure, skin, animation, moment)).ToList()).ToList();
        var (upper, lower) = Frame([.. rows.SelectMany(row => row).SelectMany(pose => pose)], drawings);
        // The longer side fills 96 hundredths of a cell: a box of 256 by 320 in a cell of 200
        // gives a scale of .6.
        var scale = size / Math.Max(lower.X - upper.X, lower.Y - upper.Y) * .96f;
        using var sheet = new SKBitmap(LABEL + (int)(MOMENTS * size), (int)(figure.Animations.Count * size));
        using (var canvas = new SKCanvas(sheet))
        using (var font = new SKFont(SKTypeface.Default, 12))
        using (var ink = new SKPaint { Color = SKColor.Parse("#5A3442"), IsAntialias = true })
        {
            canvas.Clear(SKColor.Parse("#A9D667"));
            foreach (var (row, animation) in figure.Animations.Values.Index())
            {
                canvas.DrawText(animation.Name, 6, (row + .5f) * size, SKTextAlign.Left, font, ink);
                for (var moment = 0; moment < MOMENTS; moment++)
                {
                    // Puts the middle of the common box on the middle of the cell.
                    var origin = new Vector2(LABEL + ((moment + .5f) * size), (row + .5f) * size) - ((upper + lower) / 2 * scale);
                    foreach (var (picture, place, color) in rows[row][moment])
                    {
                        var drawing = drawings[picture.Key];
                        if (!parts.TryGetValue(picture.Key, out var bitmap))
                            parts[picture.Key] = bitmap = Raster.Draw(drawing, DETAIL);
                        Draw(canvas, bitmap, drawing.Canvas, place, color.A, scale, origin);
                    }
                }
            }
        }

        foreach (var part in parts.Values)
            part.Dispose();
        using var data = sheet.Encode(SKEncodedImageFormat.Png, 90);
        using var output = File.Create(file);
        data.SaveTo(output);
    }

    private static List<(Picture Picture, Matrix3x2 Place, Color Color)> Pose(
        SkeletonData figure, string skin, SkeletonAnimation animation, int moment)
    {
        // Nobody waits for an animation here.
        var skeleton = new Skeleton(figure, null!);
        skeleton.Wear(skin);
        skeleton.Play(animation.Name).Time = animation.Seconds * moment / MOMENTS;
        // A step of no length, to bring the parts to the time just set.
        skeleton.Advance(0);
        return [.. skeleton.Parts];
    }

    /// <summary>The canvas on which the figure is drawn, and as much around it as its parts fly away.</summary>
    private static (Vector2 Upper, Vector2 Lower) Frame(
        IReadOnlyList<(Picture Picture, Matrix3x2 Place, Color Color)> shown, IReadOnlyDictionary<string, Drawing> drawings)
    {
        var first = shown[0].Picture.Key;
        // For "fox/arm" this takes the canvas of "fox", or that of the part if there is no whole
        // drawing.
        var canvas = (drawings.GetValueOrDefault(first.Split('/')[0]) ?? drawings[first]).Canvas;
        var upper = new Vector2((float)canvas.Left, (float)canvas.Top);
        var lower = upper + new Vector2((float)canvas.Width, (float)canvas.Height);
        var margin = new Vector2(24);
        // Only the turning points are measured, hence the margin around them. A place at (.5, 1)
        // becomes (64, -128).
        foreach (var place in shown.Select(s => s.Place.Translation * new Vector2(PIXELS_PER_UNIT, -PIXELS_PER_UNIT)))
            (upper, lower) = (Vector2.Min(upper, place - margin), Vector2.Max(lower, place + margin));
        return (upper, lower);
    }

    /// <param name="place">In units of the world, y running up; drawings have it running down.</param>
    private static void Draw(SKCanvas canvas, SKBitmap bitmap, Canvas drawn, Matrix3x2 place, float alpha, float scale, Vector2 centre)
    {
        // Applied from left to right: bitmap to drawing, pivot to zero, into the world, the pose,
        // and back to pixels. Both flips of y are needed, or the pose would turn the wrong way.
        var matrix = Matrix3x2.CreateScale(1 / DETAIL) * Matrix3x2.CreateTranslation((float)drawn.Left, (float)drawn.Top)
            * Matrix3x2.CreateScale(1 / PIXELS_PER_UNIT, -1 / PIXELS_PER_UNIT) * place
            * Matrix3x2.CreateScale(PIXELS_PER_UNIT * scale, -PIXELS_PER_UNIT * scale) * Matrix3x2.CreateTranslation(centre);
        canvas.Save();
        // Skia wants the matrix transposed, so M21 comes second.
        canvas.SetMatrix(new SKMatrix(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1));
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(alpha * 255)) };
        using var image = SKImage.FromBitmap(bitmap);
        canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        canvas.Restore();
    }
}
