/*
 * Gathers all drawings into one dictionary, and the order of steps in Read decides who wins.
 * Generated drawings and sketches come first and must not clash, then hand-drawn files replace
 * what has their key. Moving parts are split off only after that, and drawings that serve only as
 * a source of parts are dropped last. HandDrawn reads a single SVG file and also works without a
 * library.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Every drawing by its key: families from their tables, sketches, and hand-drawn files, which win.</summary>
public sealed class PictureLibrary
{
    private PictureLibrary(IReadOnlyDictionary<string, Drawing> drawings) => Drawings = drawings;

    public IReadOnlyDictionary<string, Drawing> Drawings { get; }

    public static PictureLibrary Read(ContentTree content)
    {
        var ramps = new Ramps(Table.Read(content, "art/ramps.tsv"));
        var drawings = new Dictionary<string, Drawing>(StringComparer.Ordinal);
        var sketches = new SketchBook(content, ramps);
        IEnumerable<Drawing>[] families =
        [
            FlowerFamily.Draw(content, ramps),
            CropFamily.Draw(content, ramps, sketches),
            ShrubFamily.Draw(content, ramps, sketches),
            TreeFamily.Draw(content, ramps, sketches),
            BeeFamily.Draw(content, ramps, sketches),
            FriendFamily.Draw(content, ramps, sketches),
            StageFamily.Draw(content, ramps, sketches),
            RecipeFamily.Draw(content, ramps, sketches),
        ];
        var handDrawn = content.Files("art", "*.svg").Select(file => HandDrawn(content, file)).ToList();
        // A list, because the drawings are walked twice below; a lazy sequence would make the
        // families draw everything again.
        var generated = families.SelectMany(f => f).ToList();
        // Among generated drawings a key may occur only once. Hand-drawn ones are not in this
        // loop, so they can take over a key without an error.
        foreach (var drawing in generated.Concat(sketches.Draw(finished: [.. generated, .. handDrawn])))
            if (!drawings.TryAdd(drawing.Key, drawing))
                throw new ContentException("content/art", $"two families draw {drawing.Key}");

        foreach (var drawing in handDrawn)
            drawings[drawing.Key] = drawing;

        // Parts come from the drawings that won above. ToList finishes the walk before the
        // dictionary is changed.
        foreach (var part in drawings.Values.SelectMany(MovingParts.Of).ToList())
            drawings[part.Key] = part;
        foreach (var source in drawings.Values.Where(d => d.OnlyParts).ToList())
            drawings.Remove(source.Key);

        return new PictureLibrary(drawings);
    }

    /// <summary>
    /// A drawing whose key is its file's name and whose page is its folder. <c>data-slice</c> and <c>data-scale</c> may stand on it.
    /// </summary>
    public static Drawing HandDrawn(ContentTree content, string file)
    {
        try
        {
            var text = File.ReadAllText(file);
            var root = XDocument.Parse(text).Root!;
            // A missing attribute gives an empty array. Numbers stand one space apart with a
            // decimal point, whatever the machine's culture; anything else raises a
            // FormatException, which is caught below and reported with the file's name.
            double[] Numbers(string name) => root.Attribute(name) is { } attribute
                ? [.. attribute.Value.Split(' ').Select(n => double.Parse(n, CultureInfo.InvariantCulture))]
                : [];
            var view = Numbers("viewBox");
            if (view.Length != 4)
                throw new ContentException(content.NameOf(file), "needs a viewBox of four numbers; its 0,0 is the pivot");

            var folder = Path.GetFileName(Path.GetDirectoryName(file)!);
            // The scale is 2 unless data-scale holds exactly one number. For data-cut only its
            // presence counts, not its value.
            var canvas = new Canvas(
                view[0],
                view[1],
                view[2],
                view[3],
                Numbers("data-scale") is [var scale] ? scale : 2,
                root.Attribute("data-cut") is not null);
            return new Drawing(
                Path.GetFileNameWithoutExtension(file),
                folder,
                canvas,
                text,
                Border: Numbers("data-slice") is { Length: 4 } border ? border : null);
        }
        catch (Exception wrong) when (wrong is XmlException or FormatException)
        {
            throw new ContentException(content.NameOf(file), wrong.Message, wrong);
        }
    }
}
