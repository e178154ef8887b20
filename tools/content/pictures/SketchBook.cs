/*
 * Reads pictures and parts from text files and turns each picture into an SVG drawing. The
 * constructor parses all files into sketches, each a head line with the strokes below it, and
 * draws nothing yet. The public Draw and Use hand a sketch to Run, which fills in its $ names
 * stroke by stroke and passes each stroke to the private Draw, where the first word picks the call
 * on Art. A "use" stroke goes back into Run one level deeper, or embeds a drawing that was given
 * to the public Draw.
 */
using System.Globalization;
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>
/// Pictures written down stroke by stroke, in files that end in <c>.sketch</c>. <c>content/art/README.md</c> lists the
/// strokes. Every picture, and every part, can be used in others.
/// </summary>
public sealed class SketchBook
{
    /// <summary>
    /// File and Line serve the error messages only. Word is the first word of the line and Words
    /// holds those after it, so Words[0] is the first argument; Path is empty when the line has
    /// none.
    /// </summary>
    private sealed record Stroke(string File, int Line, string Word, string[] Words, Dictionary<string, string> Options, string Path);

    /// <summary>
    /// Head is the picture or part line itself: its Words[0] is the name, and its Options double as
    /// the sketch's parameters with their defaults. Strokes starts empty and grows while Read goes
    /// down the file.
    /// </summary>
    private sealed record Sketch(Stroke Head, string Family, string Page, List<Stroke> Strokes);

    private readonly Ramps _ramps;
    private readonly IReadOnlyDictionary<string, Row> _flowers;
    /// <summary>
    /// Pictures and parts of all files share this one set of names, and case counts.
    /// </summary>
    private readonly Dictionary<string, Sketch> _sketches = new(StringComparer.Ordinal);
    /// <summary>
    /// Filled once Draw is enumerated, and read by the "use" stroke for names that no sketch has.
    /// </summary>
    private readonly Dictionary<string, Drawing> _finished = new(StringComparer.Ordinal);

    public SketchBook(ContentTree content, Ramps ramps)
    {
        _ramps = ramps;
        // ToDictionary throws on a repeated Key, so a flower can stand in the table only once.
        _flowers = Table.Read(content, "art/flowers.tsv").Rows.ToDictionary(r => r["Key"]);
        foreach (var file in content.Files("art", "*.sketch"))
            Read(file, content.NameOf(file));
    }

    /// <param name="finished">Drawings from tables and files, which sketches can use too.</param>
    public IEnumerable<Drawing> Draw(IEnumerable<Drawing> finished)
    {
        // As an iterator, this method does nothing until the caller enumerates it; then it stores
        // all given drawings before it draws the first picture. Of two drawings with the same Key,
        // the later one stays.
        foreach (var drawing in finished)
            _finished[drawing.Key] = drawing;

        foreach (var (key, sketch) in _sketches.Where(s => s.Value.Head.Word == "picture"))
        {
            var head = sketch.Head;
            // A second word names a ready canvas, as in "picture NAME friend". Without one, or
            // with an unknown one, Own looks for view= instead.
            var canvas = head.Words.Length == 2 && Canvas.KINDS.TryGetValue(head.Words[1], out var kind) ? kind : Own(head);
            var art = new Art(_ramps);
            // The head's options are passed as if a caller had set them, so each parameter takes
            // its default.
            Run(art, sketch, head.Options, 0);
            var border = head.Options.TryGetValue("slice", out var slice) ? Numbers(head, slice) : null;
            // The flags still and parts count by being there, whatever their value.
            yield return new Drawing(key, sketch.Family, canvas, art.ToSvg(canvas), head.Options.GetValueOrDefault("page", sketch.Page),
                border, head.Options.GetValueOrDefault("edges", ""), head.Options.GetValueOrDefault("also")?.Split(','),
                head.Options.GetValueOrDefault("tint", ""), head.Options.ContainsKey("still"), head.Options.ContainsKey("parts"));
        }
    }

    /// <summary>Draws a part, or a whole picture, into another one.</summary>
    public void Use(Art art, string part, string at = "", IReadOnlyDictionary<string, string>? options = null)
    {
        // Looks among the sketches only, not among the drawings given to Draw. There is no stroke
        // here to take a file and line from, hence the plain FormatException.
        if (!_sketches.TryGetValue(part, out var sketch))
            throw new FormatException($"there is no part \"{part}\"");

        art.Begin(at);
        // Without options each parameter keeps its default. Options that the part's head doesn't
        // declare have no effect.
        Run(art, sketch, options ?? new Dictionary<string, string>(), 0);
        art.End();
    }

    public bool Has(string part) => _sketches.ContainsKey(part);

    private void Read(string path, string name)
    {
        var family = Path.GetFileNameWithoutExtension(path);
        var page = family;
        Sketch? sketch = null;
        // Lines are numbered before blank ones and # comments drop out, so messages show the
        // number an editor shows.
        var lines = File.ReadLines(path).Select((text, i) => (Text: text.Trim(), Number: i + 1));
        foreach (var (text, line) in lines.Where(l => l.Text.Length > 0 && l.Text[0] != '#'))
        {
            var stroke = Parse(name, line, text);
            if (stroke.Word == "page")
            {
                // Holds for the sketches below, up to the next page line; those above keep the
                // page they were made with.
                page = stroke.Words.Length == 1 ? stroke.Words[0] : throw Wrong(stroke, "page needs one name");
            }
            else if (stroke.Word is "picture" or "part")
            {
                if (stroke.Words.Length == 0)
                    throw Wrong(stroke, $"{stroke.Word} needs a name");
                sketch = new Sketch(stroke, family, page, []);
                // The sketch is stored before its strokes are read. That works because the
                // dictionary holds the same object that the following lines add to.
                if (!_sketches.TryAdd(stroke.Words[0], sketch))
                    throw Wrong(stroke, $"\"{stroke.Words[0]}\" is drawn twice");
            }
            else
            {
                (sketch ?? throw Wrong(stroke, "strokes belong below a picture or a part")).Strokes.Add(stroke);
            }
        }
    }

    /// <summary>
    /// Cuts a line at its blanks. "line leaf 3 o=.5 M0 0L10 5" gives the Word line, the Words leaf
    /// and 3, the option o with .5, and the Path "M0 0L10 5".
    /// </summary>
    private static Stroke Parse(string file, int line, string text)
    {
        var words = new List<string>();
        var options = new Dictionary<string, string>();
        var path = "";
        var rest = text;
        while (rest.Length > 0)
        {
            // A path comes last and may hold blanks: it begins with M and a number, or is a shape such as hex(…).
            if (words.Count > 0 && (rest.Length > 1 && rest[0] == 'M' && (char.IsAsciiDigit(rest[1]) || rest[1] is '-' or '.') || rest.Split(' ')[0].Contains('(', StringComparison.Ordinal)))
            {
                // Takes all that is left, so options must stand before the path; after it they
                // would become part of it.
                path = rest;
                break;
            }

            var end = rest.IndexOf(' ', StringComparison.Ordinal);
            var word = end < 0 ? rest : rest[..end];
            rest = end < 0 ? "" : rest[end..].TrimStart();
            // The first = parts name from value, so a value may hold more of them. A word that
            // begins with = has no name and stays a plain word.
            var equals = word.IndexOf('=', StringComparison.Ordinal);
            if (equals > 0)
                options[word[..equals]] = word[(equals + 1)..];
            else
                words.Add(word);
        }

        return new Stroke(file, line, words[0], [.. words.Skip(1)], options, path);
    }

    private void Run(Art art, Sketch sketch, IReadOnlyDictionary<string, string> options, int depth)
    {
        // Levels 0 to 12 may run. This stops a part that uses itself, directly or through others,
        // before the call stack runs out, but also ends any longer chain of uses.
        if (depth > 12)
            throw Wrong(sketch.Head, "uses itself");

        string Fill(string text)
        {
            if (!text.Contains('$', StringComparison.Ordinal))
                return text;
            // Longest names first, or a short name would eat the start of a longer one: with w=4
            // and wide=9, "$wide" must become 9 and not "4ide". Only names from the head are
            // replaced, by the caller's value if there is one.
            foreach (var (name, value) in sketch.Head.Options.OrderByDescending(o => o.Key.Length))
                text = text.Replace("$" + name, options.GetValueOrDefault(name, value), StringComparison.Ordinal);
            return text;
        }

        var open = 0;
        foreach (var written in sketch.Strokes)
        {
            // Works on a filled copy, since the sketch must keep its $ names for the next use.
            // Word is left as written, so an option can't choose which stroke is drawn.
            var stroke = written with
            {
                Words = [.. written.Words.Select(Fill)],
                Options = written.Options.ToDictionary(o => o.Key, o => Fill(o.Value)),
                Path = Fill(written.Path),
            };
            try
            {
                // Each sketch has to close its own groups: a used part counts in its own Run, and
                // "use" opens and closes its group by itself.
                open += stroke.Word is "group" or "inside" ? 1 : stroke.Word == "end" ? -1 : 0;
                Draw(art, stroke, depth);
            }
            catch (Exception wrong) when (wrong is FormatException or IndexOutOfRangeException or KeyNotFoundException)
            {
                // A missing word shows up as an index past the end of an array, so it gets a
                // readable reason here. Other messages are kept and gain the file and line.
                throw Wrong(stroke, wrong is IndexOutOfRangeException ? $"{stroke.Word} needs more words" : wrong.Message);
            }
        }

        if (open != 0)
            throw Wrong(sketch.Head, "has a group without an end, or an end too many");
    }

    private void Draw(Art art, Stroke s, int depth)
    {
        var w = s.Words;
        // Worked out ahead of the switch, so a bad at= or o= fails even for strokes that make no
        // use of it.
        var at = Place(s);
        var opacity = Option(s, "o", 1);
        switch (s.Word)
        {
            case "form":
                var offset = s.Options.TryGetValue("off", out var off) ? Numbers(s, off) : [1, 2];
                art.Form(
                    Outline(s),
                    w[0],
                    w.Length > 1 ? w[1] : "d",
                    at,
                    Option(s, "w", 4.5),
                    s.Options.TryGetValue("rim", out var rim) ? _ramps.Colour(rim) : null,
                    offset[0],
                    offset[1]);
                break;
            case "line":
                art.Line(Outline(s), _ramps.Colour(w[0]), Number(w[1]), opacity, at);
                break;
            case "blob":
                art.Blob(Outline(s), _ramps.Colour(w[0]), opacity, at);
                break;
            case "oval":
                art.Oval(Number(w[0]), Number(w[1]), Number(w[2]), Number(w[3]), _ramps.Colour(w[4]), opacity, at);
                break;
            case "ball":
                Ball(art, Number(w[0]), Number(w[1]), Number(w[2]), w[3], Option(s, "w", 4));
                break;
            case "dots":
                // COLOUR RADIUS, then one x,y pair for each dot, with no blank inside a pair. With
                // radius 6 and flat=.5 each oval is 6 wide and 3 high from its centre.
                foreach (var dot in w.Skip(2).Select(d => Numbers(s, d)))
                    art.Oval(dot[0], dot[1], Number(w[1]), Number(w[1]) * Option(s, "flat", 1), _ramps.Colour(w[0]), opacity);
                break;
            case "leaf":
                // A negative scale mirrors the leaf: -1.2 draws it at 1.2 with left and right
                // swapped.
                art.Leaf(
                    w[0], Number(w[1]), Number(w[2]), Number(w[3]), Math.Abs(Number(w[4])), w.Length > 5 ? w[5] : "leaf", Number(w[4]) < 0);
                break;
            case "stem":
                art.Stem(Outline(s), Number(w[0]), at);
                break;
            case "flower":
                // The casts cut fractions off, so a count of 5.9 gives 5 petals.
                art.Head(Number(w[0]), Number(w[1]), Number(w[2]), w[3], (int)Number(w[4]), w[5],
                    s.Options.GetValueOrDefault("eye", "honey"), (int)Option(s, "rings", 1), Option(s, "turn", 0),
                    inner: s.Options.GetValueOrDefault("inner", ""));
                break;
            case "bloom":
                FlowerFamily.Flower(
                    art,
                    _flowers.GetValueOrDefault(w[0]) ?? throw new FormatException($"there is no flower \"{w[0]}\""),
                    Number(w[1]),
                    Number(w[2]),
                    Number(w[3]),
                    w.Length > 4 ? Number(w[4]) : 0);
                break;
            case "blossom":
                art.Blossom(Number(w[0]), Number(w[1]), Number(w[2]), w.Length > 3 ? w[3] : "cream");
                break;
            case "bud":
                art.Bud(Number(w[0]), Number(w[1]), Number(w[2]), Number(w[3]), w[4]);
                break;
            case "bell":
                art.Bell(Number(w[0]), Number(w[1]), Number(w[2]), Number(w[3]), w[4]);
                break;
            case "tuft":
                art.Tuft(Number(w[0]), Number(w[1]), w.Length > 2 ? Number(w[2]) : 1);
                break;
            case "canopy":
                art.Canopy(
                    Number(w[0]),
                    Number(w[1]),
                    Number(w[2]),
                    Number(w[3]),
                    w[4],
                    Option(s, "size", 18),
                    (uint)Option(s, "seed", 1),
                    Option(s, "shade", 0));
                break;
            case "light":
                Light(art, Number(w[0]), Number(w[1]), Number(w[2]), _ramps.Colour(w[3]), opacity);
                break;
            case "fade":
                // Slope and colours make up the id, so equal fades share a name and different ones
                // don't collide. The # of a colour is replaced because the id itself is referred
                // to as url(#id).
                var id = $"fade{Art.Number(Option(s, "slope", 0))}{string.Concat(w.Select(_ramps.Colour)).Replace('#', '-')}";
                // Spreads the colours evenly from top to bottom: three of them stand at 0, .5 and
                // 1. A slope moves the end point sideways and tilts the fade.
                art.Define(id, $"<linearGradient id=\"{id}\" x1=\"0\" y1=\"0\" x2=\"{Art.Number(Option(s, "slope", 0))}\" y2=\"1\">{string.Concat(w.Select((c, i) => $"<stop offset=\"{Art.Number((double)i / (w.Length - 1))}\" stop-color=\"{_ramps.Colour(c)}\"/>"))}</linearGradient>");
                art.Blob(Outline(s), $"url(#{id})", opacity, at);
                break;
            case "patches" or "grass" or "cells":
                // The first five words must be numbers, and all later ones are colours to pick
                // from.
                Scatter(art, s, [.. w.Take(5).Select(Number)], [.. w.Skip(5).Select(_ramps.Colour)], opacity);
                break;
            case "group" when s.Options.ContainsKey("halo"):
                // Must stand before the plain group case, which would match too. The option counts
                // by being there, so halo=0 also comes here, and at, id and pivot have no effect
                // on such a group.
                art.BeginHalo(Option(s, "halo", 0), opacity);
                break;
            case "group":
                // Named groups turn by themselves in a skeleton.
                art.Begin(at, opacity, s.Options.TryGetValue("id", out var name) ? $"id=\"{name}\" data-pivot=\"{string.Join(' ', Numbers(s, s.Options.GetValueOrDefault("pivot", "0,0")).Select(Art.Number))}\"" : "");
                break;
            case "inside":
                art.BeginInside(Outline(s));
                break;
            case "end":
                art.End();
                break;
            case "use":
                art.Begin(at, opacity);
                // A sketch wins over a finished drawing of the same name. The options were filled
                // by the outer Run, so tone=$main hands the outer value down to the part.
                if (_sketches.TryGetValue(w[0], out var sketch))
                    Run(art, sketch, s.Options, depth + 1);
                else
                    art.Embed(_finished.GetValueOrDefault(w[0]) ?? throw new FormatException($"there is no part \"{w[0]}\""));
                art.End();
                break;
            default:
                throw new FormatException($"there is no stroke \"{s.Word}\"");
        }
    }

    /// <summary>A round fruit or pearl, with its gloss.</summary>
    private static void Ball(Art art, double x, double y, double radius, string ramp, double width)
    {
        // The rim goes first and the fruit covers its middle. With radius 10 and width 4 the rim's
        // radius is 12, and the shift leaves more of it showing at the lower right.
        art.Oval(x + .8, y + 1.8, radius + width / 2, radius + width / 2, art.Ramps[ramp].Rim);
        art.Oval(x, y, radius, radius, art.Gradient(ramp, "r"));
        // The gloss sits to the upper left and turns about its own centre; without that point in
        // rotate it would swing around the origin.
        art.Oval(
            x - radius * .36,
            y - radius * .42,
            radius * .26,
            radius * .18,
            "#FFFFFF",
            .85,
            $"rotate(-24 {Art.Number(x - radius * .36)} {Art.Number(y - radius * .42)})");
    }

    /// <summary>
    /// Fills a rectangle with soft patches, tufts of grass or honeycomb, each a little different: COUNT X Y WIDTH HEIGHT COLOUR….
    /// </summary>
    private static void Scatter(Art art, Stroke s, double[] n, string[] colours, double opacity)
    {
        // All chance comes from this one Dice, in the order of the calls below. One call more, or
        // two swapped, changes the values that follow and so the look of existing pictures.
        var dice = new Dice((uint)Option(s, "seed", 1));
        var (x, y, width, height) = (n[1], n[2], n[3], n[4]);
        if (s.Word == "cells")
        {
            // For cells the first number is the radius of a cell, not a count. Columns are the
            // square root of 3 radii apart and rows 1.5, the grid of hexagons that stand on a
            // corner.
            var (radius, step) = (n[0], n[0] * Math.Sqrt(3));
            var cell = art.Shape(Outlines.Hexagon(radius * .93, radius * .2));
            // Both limits reach past the rectangle so its far edges are covered. Radius 10 in 100
            // by 100 gives 8 rows of 7 cells; odd rows are shifted by half a column to fit between
            // their neighbours.
            for (var row = 0; row * radius * 1.5 < height + radius; row++)
                for (var column = 0; column * step < width + step; column++)
                    art.Add($"<use href=\"#{cell}\" transform=\"{Art.Place(x + ((column + (row % 2 * .5)) * step), y + (row * radius * 1.5))}\" fill=\"{dice.Pick(colours)}\" opacity=\"{Art.Number(dice.Between(.35, 1) * opacity)}\"/>");
            return;
        }

        // The count may be a fraction: 2.5 draws three.
        for (var i = 0; i < n[0]; i++)
        {
            // Only this point is kept inside the rectangle; what is drawn around it can reach over
            // the edge.
            var (px, py) = (x + dice.Between(0, width), y + dice.Between(0, height));
            if (s.Word == "patches")
                art.Blob(
                    Outlines.Patch(px, py, width * dice.Between(.05, .13), height * dice.Between(.05, .1), dice),
                    dice.Pick(colours),
                    opacity);
            else
                art.Tuft(px, py, dice.Between(.7, 1.5), dice.Pick(colours), dice.Pick(colours));
        }
    }

    private static void Light(Art art, double x, double y, double radius, string colour, double opacity)
    {
        // The colour alone names the gradient, as radius and opacity belong to the oval. Lights of
        // one colour can therefore share it.
        var id = "light" + colour.TrimStart('#');
        art.Define(id, $"<radialGradient id=\"{id}\"><stop offset=\"0\" stop-color=\"{colour}\" stop-opacity=\".9\"/><stop offset=\".5\" stop-color=\"{colour}\" stop-opacity=\".4\"/><stop offset=\"1\" stop-color=\"{colour}\" stop-opacity=\"0\"/></radialGradient>");
        art.Oval(x, y, radius, radius, $"url(#{id})", opacity);
    }

    /// <summary>
    /// Takes view= with exactly four numbers; any other count ends in the same message as no view
    /// at all.
    /// </summary>
    private static Canvas Own(Stroke head) =>
        head.Options.TryGetValue("view", out var view) && Numbers(head, view) is [var left, var top, var width, var height]
        ? new Canvas(left, top, width, height, Option(head, "scale", 2), head.Options.ContainsKey("cut"))
        : throw Wrong(head, $"needs one of the canvases {string.Join(", ", Canvas.KINDS.Keys)}, or view=left,top,width,height");

    private static string Place(Stroke s)
    {
        // Slanted things stand along the cells' edges.
        var slant = s.Options.TryGetValue("slant", out var angle) ? $" skewY({angle})" : "";
        // Without at= the slant stands alone, or the result is an empty string for no transform.
        if (!s.Options.TryGetValue("at", out var text))
            return slant.Trim();
        var at = Numbers(s, text);
        // Reads x, y, turn, scale and vertical scale, of which only x is required. A negative
        // scale alone mirrors sideways: at=10,20,0,-1.5 scales by -1.5 across and 1.5 down, so the
        // thing stays upright.
        return Art.Place(
            at[0],
            at.Length > 1 ? at[1] : 0,
            at.Length > 2 ? at[2] : 0,
            at.Length > 3 ? at[3] : 1,
            at.Length > 4 ? at[4] : at.Length > 3 ? Math.Abs(at[3]) : null) + slant;
    }

    private static string Outline(Stroke s)
    {
        if (s.Path.Length == 0)
            throw new FormatException($"{s.Word} needs a path");

        // Text without a bracket is SVG path data already and goes out unchanged.
        var bracket = s.Path.IndexOf('(', StringComparison.Ordinal);
        if (bracket < 0)
            return s.Path;

        // Drops the last character as the closing bracket, so nothing may follow it. Too few
        // numbers end as an index error, which Run reports.
        var n = Numbers(s, s.Path[(bracket + 1)..^1]);
        // For the numbers a shape can do without. In poly the rounding comes first and then the
        // corners: poly(3,0,0,10,0,10,8) is a triangle rounded by 3.
        double Or(int i, double value) => n.Length > i ? n[i] : value;
        return s.Path[..bracket] switch
        {
            "hex" => Outlines.Hexagon(n[0], n[1], Or(2, 0), Or(3, 0)),
            "star" => Outlines.Star(n[0], n[1], n[2], (int)Or(3, 5)),
            "box" => Outlines.Polygon([(n[0], n[1]), (n[0] + n[2], n[1]), (n[0] + n[2], n[1] + n[3]), (n[0], n[1] + n[3])], Or(4, 4)),
            "poly" => Outlines.Polygon([.. Enumerable.Range(0, (n.Length - 1) / 2).Select(i => (n[2 * i + 1], n[2 * i + 2]))], n[0]),
            "round" => Art.Text($"M{n[0] - n[2]:0.##} {n[1]:0.##}a{n[2]:0.##} {Or(3, n[2]):0.##} 0 1 0 {2 * n[2]:0.##} 0a{n[2]:0.##} {Or(3, n[2]):0.##} 0 1 0 {-2 * n[2]:0.##} 0Z"),
            var other => throw new FormatException($"there is no shape \"{other}\"; there are hex, star, box, poly and round"),
        };
    }

    private static double Option(Stroke s, string name, double otherwise) =>
        s.Options.TryGetValue(name, out var text) ? Number(text) : otherwise;

    /// <summary>
    /// The invariant culture reads .5 the same on a machine that writes decimals with a comma.
    /// </summary>
    private static double Number(string text) => double.TryParse(text, CultureInfo.InvariantCulture, out var number)
        ? number
        : throw new FormatException($"\"{text}\" is no number");

    private static double[] Numbers(Stroke s, string text)
    {
        // Adds file and line right here, because slice= and view= are read outside of Run, where
        // nothing else would add them.
        try
        {
            return [.. text.Split(',').Select(Number)];
        }
        catch (FormatException wrong)
        {
            throw Wrong(s, wrong.Message);
        }
    }

    private static ContentException Wrong(Stroke stroke, string reason) => new($"{stroke.File}, line {stroke.Line}", reason);
}
