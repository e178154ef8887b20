using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>The four colours of a material, from the lit side to the rim.</summary>
public sealed record Ramp(string Name, string Light, string Base, string Shade, string Rim)
{
    /// <summary>A colour between lit (0) and in shade (1).</summary>
    public string Tone(double shade)
    {
        shade = Math.Clamp(shade, 0, 1);
        return shade < .5 ? Mix(Light, Base, shade * 2) : Mix(Base, Shade, shade * 2 - 1);
    }

    public static string Mix(string from, string to, double part)
    {
        int Channel(int at)
        {
            var (a, b) = (Convert.ToInt32(from.Substring(at, 2), 16), Convert.ToInt32(to.Substring(at, 2), 16));
            return (int)Math.Round(a + (b - a) * part);
        }

        return $"#{Channel(1):X2}{Channel(3):X2}{Channel(5):X2}";
    }
}

/// <summary>All materials, by name.</summary>
public sealed class Ramps
{
    private readonly Dictionary<string, Ramp> _ramps;

    public Ramps(Table table) =>
        _ramps = table.Rows.ToDictionary(r => r["Ramp"], r => new Ramp(r["Ramp"], r["Light"], r["Base"], r["Shade"], r["Rim"]));

    public Ramp this[string name] => _ramps.GetValueOrDefault(name) ?? throw new FormatException($"there is no ramp \"{name}\"");

    /// <summary>
    /// A colour as text: <c>#rrggbb</c> as it is, or <c>ramp.light</c>, <c>ramp.base</c>, <c>ramp.shade</c>, <c>ramp.rim</c>.
    /// </summary>
    public string Colour(string text)
    {
        var dot = text.IndexOf('.', StringComparison.Ordinal);
        if (dot < 0)
            return text;

        var ramp = this[text[..dot]];
        return text[(dot + 1)..] switch
        {
            "light" => ramp.Light,
            "base" => ramp.Base,
            "shade" => ramp.Shade,
            "rim" => ramp.Rim,
            var other => throw new FormatException($"a ramp has light, base, shade and rim, not \"{other}\""),
        };
    }
}
