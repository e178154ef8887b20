namespace Amberlea.Core;

/// <summary>Colours by name. The first of a name counts.</summary>
public sealed class ColorPalette(params IReadOnlyList<ColorPalette.ColorEntry> colors)
{
    public Color this[string key] => colors.First(c => c.ID == key).Color;

    public readonly record struct ColorEntry(string ID, Color Color);
}
