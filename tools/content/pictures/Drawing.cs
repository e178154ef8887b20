using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>One finished drawing under its key.</summary>
/// <param name="Family">
/// Which contact sheet shows it, and what it shares its page with unless <paramref name="Page"/> says otherwise.
/// </param>
/// <param name="Border">The nine-slice in pixels of the drawing: left, top, right, bottom.</param>
/// <param name="OtherKeys">Further keys that show the same picture.</param>
/// <param name="CutWith">Drawings with one name here are cut to the same edges, so that they also lie on each other on a canvas.</param>
/// <param name="Tint">A colour, and after a comma how far all colours go towards it: for things that are locked or far.</param>
/// <param name="IsStill">Its parts never move by themselves, although they could.</param>
/// <param name="OnlyParts">It gives a skeleton its parts, and nobody ever sees them together.</param>
/// <param name="PartsPage">Where its moving parts lie, if not beside it.</param>
public sealed record Drawing(string Key, string Family, Canvas Canvas, string Svg, string Page = "", IReadOnlyList<double>? Border = null,
    string CutWith = "", IReadOnlyList<string>? OtherKeys = null, string Tint = "", bool IsStill = false, bool OnlyParts = false,
    string PartsPage = "")
{
    /// <summary>Draws one picture of a family for a line of its table. What can't be drawn is told with that line.</summary>
    public static Drawing Of(Row row, string key, string family, Canvas canvas, string page, Ramps ramps, Action<Art> draw)
    {
        try
        {
            var art = new Art(ramps);
            draw(art);
            return new Drawing(key, family, canvas, art.ToSvg(canvas), page);
        }
        catch (FormatException wrong)
        {
            throw new ContentException(row.Place, wrong.Message, wrong);
        }
    }

    public IEnumerable<string> Keys => (OtherKeys ?? []).Prepend(Key);

    /// <summary>One of the pieces into which a moving figure is cut.</summary>
    public bool IsPart => Key.Contains('/', StringComparison.Ordinal);

    public string PageName => Page.Length > 0 ? Page : Family;
}
