using System.Globalization;
using System.Xml.Linq;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>
/// Cuts a drawing into the parts that a skeleton moves: every group with a <c>data-pivot</c> becomes a picture
/// "drawing/group" of its own, which turns about that point.
/// </summary>
public static class MovingParts
{
    private const string PIVOT = "data-pivot";

    public static IEnumerable<Drawing> Of(Drawing whole)
    {
        if (whole.IsStill || !whole.Svg.Contains(PIVOT, StringComparison.Ordinal))
            yield break;

        var root = XDocument.Parse(whole.Svg).Root!;
        foreach (var group in root.Descendants().Where(e => e.Attribute(PIVOT) is not null))
        {
            var name = group.Attribute("id")?.Value
                ?? throw new ContentException($"picture {whole.Key}", $"a group with {PIVOT} needs an id");
            var pivot = group.Attribute(PIVOT)!.Value.Split(' ').Select(n => double.Parse(n, CultureInfo.InvariantCulture)).ToArray();
            yield return whole with
            {
                Key = $"{whole.Key}/{name}",
                Family = $"{whole.Family}-parts",
                Page = whole.PartsPage.Length > 0 ? whole.PartsPage : whole.PageName,
                Svg = Alone(root, name).ToString(SaveOptions.DisableFormatting),
                Canvas = whole.Canvas with { Left = whole.Canvas.Left - pivot[0], Top = whole.Canvas.Top - pivot[1], Cut = true },
                Border = null,
                OnlyParts = false,
                OtherKeys = null,
                CutWith = "",
            };
        }
    }

    /// <summary>The drawing with one part only: neither what lies beside it nor the parts within it.</summary>
    private static XElement Alone(XElement root, string name)
    {
        var copy = new XElement(root);
        var group = copy.Descendants().First(e => e.Attribute("id")?.Value == name && e.Attribute(PIVOT) is not null);
        group.Descendants().Where(e => e.Attribute(PIVOT) is not null).Remove();
        for (var at = group; at.Parent is { } parent; at = parent)
            parent.Elements().Where(e => e != at && e.Name.LocalName is not ("defs" or "style")).Remove();
        return copy;
    }
}
