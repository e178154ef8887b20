using System.Globalization;

namespace Engine;

/// <summary>One atlas of pictures that belong together. It is loaded with the first of them that is asked for.</summary>
/// <param name="File">Its pixels, a <see cref="PicturePageFile"/>.</param>
/// <param name="Levels">How many mip levels are stored, the full size included.</param>
public sealed record PicturePage(string File, int Width, int Height, int Levels) : IAtlas;

/// <summary>The parts of a picture that keep their size when it is stretched, in pixels of the page.</summary>
public readonly record struct PictureBorder(int Left, int Top, int Right, int Bottom)
{
    public bool IsEmpty => Left == 0 && Top == 0 && Right == 0 && Bottom == 0;
}

/// <summary>Where a picture lies on its page and how it is placed.</summary>
/// <param name="X">Left edge on the page; y runs down.</param>
/// <param name="PivotX">
/// The point that stands at the object's position, in pixels right of the picture's left edge. It may lie outside.
/// </param>
/// <param name="PivotY">The same in pixels below its upper edge.</param>
/// <param name="PixelsPerUnit">Pixels of the page for one unit of the world. On a canvas 192 units are one unit of the world.</param>
public sealed record Picture(string Key, PicturePage Page, int X, int Y, int Width, int Height, float PivotX, float PivotY,
    PictureBorder Border, float PixelsPerUnit);

/// <summary>Every picture of the game by its key, as the content build lists them.</summary>
public sealed class PictureIndex
{
    public const string FILE = "index.tsv";

    private readonly Dictionary<string, Picture> _pictures = new(StringComparer.Ordinal);
    private readonly HashSet<string> _missed = [];

    /// <summary>Is shown in place of a picture that doesn't exist.</summary>
    public static Picture Missing { get; } = new("", new PicturePage("", 64, 64, 1), 0, 0, 64, 64, 32, 32, default, 128);

    public IReadOnlyDictionary<string, Picture> Pictures => _pictures;

    /// <summary>A picture by its key. A missing one is logged once and replaced by <see cref="Missing"/>.</summary>
    public Picture Find(string key)
    {
        if (_pictures.TryGetValue(key, out var picture))
            return picture;

        if (_missed.Add(key))
            Log.Warning($"There is no picture \"{key}\".");
        return Missing;
    }

    public void Add(Picture picture) => _pictures.Add(picture.Key, picture);

    /// <summary>Reads the index in a folder. Pages are only named here, not loaded.</summary>
    public static PictureIndex Read(string folder)
    {
        var index = new PictureIndex();
        var file = Path.Combine(folder, FILE);
        if (!File.Exists(file))
            return index;

        PicturePage? page = null;
        foreach (var line in File.ReadLines(file))
        {
            var cells = line.Split('\t');
            if (cells[0] == "page")
            {
                page = new PicturePage(Path.Combine(folder, cells[1]), Whole(cells[2]), Whole(cells[3]), Whole(cells[4]));
                continue;
            }

            var border = cells[8].Length == 0 ? default : Border(cells[8].Split(' '));
            index.Add(new Picture(cells[0], page!, Whole(cells[1]), Whole(cells[2]), Whole(cells[3]), Whole(cells[4]), Number(cells[5]),
                Number(cells[6]), border, Number(cells[7])));
        }

        return index;
    }

    /// <summary>Writes the lines of one page and its pictures.</summary>
    public static void WritePage(TextWriter output, string file, PicturePage page, IEnumerable<Picture> pictures)
    {
        output.Write(Line("page", file, page.Width, page.Height, page.Levels));
        foreach (var p in pictures)
            output.Write(Line(p.Key, p.X, p.Y, p.Width, p.Height, p.PivotX, p.PivotY, p.PixelsPerUnit,
                p.Border.IsEmpty
                    ? ""
                    : string.Create(CultureInfo.InvariantCulture, $"{p.Border.Left} {p.Border.Top} {p.Border.Right} {p.Border.Bottom}")));
    }

    private static string Line(params object[] cells) =>
        string.Join('\t', cells.Select(c => Convert.ToString(c, CultureInfo.InvariantCulture))) + "\n";

    private static PictureBorder Border(string[] sides) => new(Whole(sides[0]), Whole(sides[1]), Whole(sides[2]), Whole(sides[3]));

    private static int Whole(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
