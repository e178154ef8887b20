using SkiaSharp;
using Svg.Skia;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Draws the icon by which Windows shows the program's file.</summary>
public sealed class ProgramIconStep : IContentStep
{
    /// <summary>The running game shows the same one on its window.</summary>
    private const string PICTURE = "icon-hive";

    private static readonly int[] SIZES = [256, 64, 48, 32, 24, 16];

    public string Folder => "program";

    public IReadOnlyList<string> Sources => [$"art/hud/{PICTURE}.svg"];

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        var drawing = PictureLibrary.HandDrawn(content, content.Source(Sources[0]));
        var fingerprint = Fingerprints.Of(
            drawing.Svg, string.Join(' ', SIZES), Fingerprints.OfPrograms(typeof(SKSvg), typeof(SKCanvas)));
        return [new BuiltFile("Amberlea.ico", fingerprint, path => Write(path, drawing))];
    }

    /// <summary>A list of sizes with the place of each picture, and after it the pictures.</summary>
    private static void Write(string path, Drawing drawing)
    {
        const short ICON = 1, COLOUR_PLANES = 1, BITS = 32;
        const int HEAD = 6, ENTRY = 16;
        var pictures = SIZES.Select(size => Draw(drawing, size)).ToList();
        using var file = new BinaryWriter(File.Create(path));
        file.Write((short)0);
        file.Write(ICON);
        file.Write((short)SIZES.Length);
        var place = HEAD + (ENTRY * SIZES.Length);
        foreach (var (size, picture) in SIZES.Zip(pictures))
        {
            // A byte each for width and height, where 0 means 256.
            file.Write((byte)size);
            file.Write((byte)size);
            file.Write((short)0);
            file.Write(COLOUR_PLANES);
            file.Write(BITS);
            file.Write(picture.Length);
            file.Write(place);
            place += picture.Length;
        }

        pictures.ForEach(file.Write);
    }

    private static byte[] Draw(Drawing drawing, int size)
    {
        using var bitmap = Raster.Draw(drawing, size / drawing.Canvas.Width);
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, quality: 100);
        return png.ToArray();
    }
}
