using SkiaSharp;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>A family side by side under its keys, for the eye.</summary>
public static class ContactSheet
{
    private const int LABEL = 18;

    public static void Write(IReadOnlyList<Drawing> drawings, string file, double scale = 1, int width = 1500)
    {
        using var font = new SKFont(SKTypeface.Default, 10);
        var places = new List<(int X, int Y, int Width, int Row)>();
        var rows = new List<(int Y, int Height)>();
        var (x, y, height) = (0, 0, 0);
        foreach (var drawing in drawings)
        {
            var cell = (int)Math.Max(drawing.Canvas.Width * scale, font.MeasureText(drawing.Key)) + 12;
            if (x > 0 && x + cell > width)
            {
                rows.Add((y, height));
                (x, y, height) = (0, y + height, 0);
            }

            places.Add((x, y, cell, rows.Count));
            x += cell;
            height = Math.Max(height, (int)(drawing.Canvas.Height * scale) + LABEL + 6);
        }

        rows.Add((y, height));
        using var sheet = new SKBitmap(width, y + height);
        using (var canvas = new SKCanvas(sheet))
        using (var ink = new SKPaint { Color = SKColor.Parse("#5A3442"), IsAntialias = true })
        {
            canvas.Clear(SKColor.Parse("#A9D667"));
            var bitmaps = new SKBitmap[drawings.Count];
            Parallel.For(0, drawings.Count, i => bitmaps[i] = Raster.Draw(drawings[i], scale * 2));
            for (var i = 0; i < drawings.Count; i++)
            {
                var (left, _, cell, row) = places[i];
                var bottom = rows[row].Y + rows[row].Height;
                using var image = SKImage.FromBitmap(bitmaps[i]);
                var (w, h) = (bitmaps[i].Width / 2f, bitmaps[i].Height / 2f);
                canvas.DrawImage(
                    image,
                    SKRect.Create(left + (cell - w) / 2, bottom - LABEL - h, w, h),
                    new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                canvas.DrawText(drawings[i].Key, left + cell / 2f, bottom - 6, SKTextAlign.Center, font, ink);
                bitmaps[i].Dispose();
            }
        }

        using var data = sheet.Encode(SKEncodedImageFormat.Png, 90);
        using var output = File.Create(file);
        data.SaveTo(output);
    }
}
