using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>What a drawing lies on: its view and how it is baked. The origin is the pivot.</summary>
/// <param name="Scale">Pixels of the page for one pixel of the drawing.</param>
/// <param name="Cut">Whether empty edges go away; then only the pivot places the picture.</param>
public sealed record Canvas(double Left, double Top, double Width, double Height, double Scale = 2, bool Cut = false)
{
    public static readonly IReadOnlyDictionary<string, Canvas> KINDS = new Dictionary<string, Canvas>
    {
        ["ground"] = new(-72, -40, 144, 88),
        ["plant"] = new(-80, -160, 160, 192, 1.75, true),
        ["wide"] = new(-144, -176, 288, 248, 1.5, true),
        ["tall"] = new(-80, -192, 160, 224, Cut: true),
        ["tree"] = new(-144, -304, 288, 336, 1.5, true),
        ["building"] = new(-160, -304, 320, 384, 1.5, true),
        ["bee"] = new(-72, -72, 144, 144),
        ["item"] = new(-64, -64, 128, 128, 1.5),
        ["icon"] = new(-32, -32, 64, 64),
        ["friend"] = new(-128, -248, 256, 256, 1.5),
    };
}

/// <summary>One drawing as SVG, made with the strokes that give all pictures the same hand.</summary>
public sealed class Art(Ramps ramps)
{
    private readonly Dictionary<string, string> _defs = [];
    private readonly Dictionary<string, string> _shapes = [];
    private readonly StringBuilder _body = new();
    private int _groupsOfHalo;

    public Ramps Ramps => ramps;

    public static string Text(FormattableString text) => FormattableString.Invariant(text);

    public static string Number(double value) => Math.Round(value, 2).ToString(CultureInfo.InvariantCulture);

    /// <summary>Where a part lies: <c>translate rotate scale</c>, leaving out what changes nothing.</summary>
    public static string Place(double x, double y, double rotation = 0, double scaleX = 1, double? scaleY = null)
    {
        var text = x != 0 || y != 0 ? $"translate({Number(x)} {Number(y)})" : "";
        if (rotation != 0)
            text += $" rotate({Number(rotation)})";
        if (scaleX != 1 || (scaleY ?? scaleX) != 1)
            text += $" scale({Number(scaleX)} {Number(scaleY ?? scaleX)})";
        return text.Trim();
    }

    /// <param name="kind">d: lit from the upper left; r: a round body; v: top to bottom, also from a petal's tip to its root.</param>
    public string Gradient(string ramp, string kind = "d")
    {
        var id = $"{ramp}-{kind}";
        if (!_defs.ContainsKey(id))
        {
            var r = ramps[ramp];
            var stops = $"<stop offset=\"0\" stop-color=\"{r.Light}\"/><stop offset=\"{(kind == "v" ? ".45" : ".5")}\" stop-color=\"{r.Base}\"/><stop offset=\"1\" stop-color=\"{r.Shade}\"/>";
            _defs[id] = kind switch
            {
                "d" => $"<linearGradient id=\"{id}\" x1=\".15\" y1=\"0\" x2=\".75\" y2=\"1\">{stops}</linearGradient>",
                "r" => $"<radialGradient id=\"{id}\" cx=\".34\" cy=\".24\" r=\".85\">{stops}</radialGradient>",
                "v" => $"<linearGradient id=\"{id}\" x1=\".5\" y1=\"0\" x2=\".5\" y2=\"1\">{stops}</linearGradient>",
                _ => throw new FormatException($"a gradient is d, r or v, not \"{kind}\""),
            };
        }

        return $"url(#{id})";
    }

    public string Define(string id, string element)
    {
        _defs[id] = element;
        return $"url(#{id})";
    }

    /// <summary>Puts a path into the definitions once and returns its id.</summary>
    public string Shape(string path)
    {
        if (!_shapes.TryGetValue(path, out var id))
        {
            _shapes[path] = id = $"s{_shapes.Count + 1}";
            _defs[id] = $"<path id=\"{id}\" d=\"{path}\"/>";
        }

        return id;
    }

    public Art Add(string element)
    {
        _body.Append(element).Append('\n');
        return this;
    }

    /// <summary>The recipe for every form: the rim underneath, moved away from the light, and a gradient on top.</summary>
    public string Form(
        string path,
        string ramp,
        string kind = "d",
        string at = "",
        double width = 4.5,
        string? rim = null,
        double offX = 1,
        double offY = 2)
    {
        var shape = Shape(path);
        var colour = rim ?? ramps[ramp].Rim;
        Add($"<use href=\"#{shape}\" transform=\"translate({Number(offX)} {Number(offY)}) {at}\" fill=\"{colour}\" stroke=\"{colour}\" stroke-width=\"{Number(width)}\" stroke-linejoin=\"round\"/>");
        Add($"<use href=\"#{shape}\"{Transform(at)} fill=\"{Gradient(ramp, kind)}\"/>");
        return shape;
    }

    public void Line(string path, string colour, double width, double opacity = 1, string at = "") =>
        Add($"<path d=\"{path}\" fill=\"none\" stroke=\"{colour}\" stroke-width=\"{Number(width)}\" stroke-linecap=\"round\" stroke-linejoin=\"round\"{Opacity(opacity)}{Transform(at)}/>");

    public void Blob(string path, string colour, double opacity = 1, string at = "") =>
        Add($"<path d=\"{path}\" fill=\"{colour}\"{Opacity(opacity)}{Transform(at)}/>");

    public void Oval(double x, double y, double radiusX, double radiusY, string colour, double opacity = 1, string at = "") =>
        Add($"<ellipse cx=\"{Number(x)}\" cy=\"{Number(y)}\" rx=\"{Number(radiusX)}\" ry=\"{Number(radiusY)}\" fill=\"{colour}\"{Opacity(opacity)}{Transform(at)}/>");

    public void Begin(string at = "", double opacity = 1, string more = "")
    {
        if (_groupsOfHalo > 0)
            _groupsOfHalo++;
        Add($"<g{Transform(at)}{Opacity(opacity)}{(more.Length > 0 ? " " + more : "")}>");
    }

    /// <summary>Begins a group that shows only what lies inside a path.</summary>
    public void BeginInside(string path)
    {
        // The renderer cuts nothing within a filter, so a halo would grow round what should have been cut off.
        if (_groupsOfHalo > 0)
        {
            Begin(more: "display=\"none\"");
            return;
        }

        var shape = Shape(path);
        _defs["in-" + shape] = $"<clipPath id=\"in-{shape}\"><use href=\"#{shape}\"/></clipPath>";
        Add($"<g clip-path=\"url(#in-{shape})\">");
    }

    /// <summary>Begins a group of which only the silhouette is seen, in a warm white and grown on all sides.</summary>
    public void BeginHalo(double width, double opacity)
    {
        // A blur that is cut off where it has nearly faded grows a shape with round corners.
        var id = $"halo{(int)(width * 10)}";
        var filter = Define(id, $"""
            <filter id="{id}" filterUnits="userSpaceOnUse" x="-400" y="-400" width="800" height="800" color-interpolation-filters="sRGB">
            <feGaussianBlur stdDeviation="{Number(width / 1.5)}"/>
            <feComponentTransfer result="grown"><feFuncA type="linear" slope="14" intercept="-0.5"/></feComponentTransfer>
            <feFlood flood-color="{ramps["wax"].Light}"/><feComposite in2="grown" operator="in"/></filter>
            """);
        Begin(opacity: opacity, more: $"filter=\"{filter}\"");
        _groupsOfHalo = Math.Max(1, _groupsOfHalo);
    }

    /// <summary>Draws a finished picture about its pivot. Its IDs get a prefix, and its parts no longer move.</summary>
    public void Embed(Drawing drawing)
    {
        var svg = drawing.Svg;
        var start = svg.IndexOf('>', svg.IndexOf("<svg", StringComparison.Ordinal)) + 1;
        var inside = Regex.Replace(svg[start..svg.LastIndexOf("</svg>", StringComparison.Ordinal)], " data-pivot=\"[^\"]*\"", "");
        Add(Regex.Replace(inside, " id=\"|href=\"#|url\\(#", $"$0e{_body.Length}-"));
    }

    public void End()
    {
        if (_groupsOfHalo > 0)
            _groupsOfHalo--;
        Add("</g>");
    }

    public string ToSvg(Canvas canvas)
    {
        var view = Text($"{canvas.Left} {canvas.Top} {canvas.Width} {canvas.Height}");
        return Text($"<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{canvas.Width}\" height=\"{canvas.Height}\" viewBox=\"{view}\">\n<defs>{string.Concat(_defs.Values)}</defs>\n{_body}</svg>\n");
    }

    private static string Transform(string at) => at.Length > 0 ? $" transform=\"{at}\"" : "";

    private static string Opacity(double opacity) => opacity < 1 ? $" opacity=\"{Number(opacity)}\"" : "";
}
