using System.Globalization;

namespace Engine;

/// <summary>Red, green, blue and opacity from 0 to 1. Values above 1 are allowed while a tween overshoots.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White { get; } = new(1, 1, 1);

    public static Color Black { get; } = new(0, 0, 0);

    public static Color Clear { get; } = new(0, 0, 0, 0);

    /// <summary>Reads "#B9E06A", or with opacity "#B9E06A80".</summary>
    public static Color Hex(string text) =>
        TryHex(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour such as \"#B9E06A\".");

    /// <inheritdoc cref="Hex"/>
    public static bool TryHex(ReadOnlySpan<char> text, out Color color)
    {
        color = default;
        if (text.Length is not (7 or 9) || text[0] != '#'
            || !uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;

        if (text.Length == 7)
            value = (value << 8) | 0xFF;
        color = new((value >> 24) / 255f, ((value >> 16) & 0xFF) / 255f, ((value >> 8) & 0xFF) / 255f, (value & 0xFF) / 255f);
        return true;
    }

    public static Color Lerp(Color from, Color to, float share) => new(
        from.R + ((to.R - from.R) * share),
        from.G + ((to.G - from.G) * share),
        from.B + ((to.B - from.B) * share),
        from.A + ((to.A - from.A) * share));

    public static Color operator *(Color left, Color right) => new(left.R * right.R, left.G * right.G, left.B * right.B, left.A * right.A);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>The four bytes that a vertex carries: multiplied by opacity, red lowest.</summary>
    public uint Premultiplied()
    {
        var a = Math.Clamp(A, 0, 1);
        return Byte(R * a) | (Byte(G * a) << 8) | (Byte(B * a) << 16) | (Byte(a) << 24);
    }

    /// <summary>As <see cref="Premultiplied"/>, but adding light to what lies behind instead of covering it.</summary>
    public uint Glowing() => Premultiplied() & 0xFFFFFF;

    private static uint Byte(float value) => (uint)((Math.Clamp(value, 0, 1) * 255) + 0.5f);
}
