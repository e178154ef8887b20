using SkiaSharp;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>A family side by side under its keys, for the eye.</summary>
public static class ContactSheet
{
    private const int LABEL = 18;

    public static void Write(IReadOnlyList<Drawing> drawings, string file, double scale = 1, int columns = 10)
    {
        columns = Math.Min(columns, drawings.Count);
        var cellWidth = (int)(drawings.Max(d => d.Canvas.Width) * scale) + 8;
        var cellHeight = (int)(drawings.Max(d => d.Canvas.Height) * scale) + LABEL + 6;
        using var sheet = new SKBitmap(cellWidth * columns, cellHeight * ((drawings.Count + columns - 1) / columns));
        using (var canvas = new SKCanvas(sheet))
        using (var font = new SKFont(SKTypeface.Default, 10))
        using (var ink = new SKPaint { Color = SKColor.Parse("#5A3442"), IsAntialias = true })
        {
            canvas.Clear(SKColor.Parse("#A9D667"));
            var bitmaps = new SKBitmap[drawings.Count];
            Parallel.For(0, drawings.Count, i => bitmaps[i] = Raster.Draw(drawings[i], scale * 2));
            for (var i = 0; i < drawings.Count; i++)
            {
                var (x, y) = (i % columns * cellWidth, i / columns * cellHeight);
                using var image = SKImage.FromBitmap(bitmaps[i]);
                var (width, height) = (bitmaps[i].Width / 2f, bitmaps[i].Height / 2f);
                canvas.DrawImage(image, SKRect.Create(x + (cellWidth - width) / 2, y + cellHeight - LABEL - height, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                canvas.DrawText(drawings[i].Key, x + cellWidth / 2f, y + cellHeight - 6, SKTextAlign.Center, font, ink);
                bitmaps[i].Dispose();
            }
        }

        using var data = sheet.Encode(SKEncodedImageFormat.Png, 90);
        using var output = File.Create(file);
        data.SaveTo(output);
    }
}
