/*
 * Holds colours that the UI shares, as read-only fields that are set once when the class is first
 * used. Single colours are parsed from hex strings, some with an opacity added, while materials
 * get four tones through Ramp. Code such as the cost widget copies values from here into its own
 * fields, so a change here reaches it without an edit there.
 */
namespace Amberlea.UI;

/// <summary>The four tones of a material, as in <c>content/art/ramps.tsv</c>.</summary>
public readonly record struct ColorRamp(Color Light, Color Base, Color Shade, Color Rim);

/// <summary>The game's colours.</summary>
public static class Palette
{
    // Text
    public static readonly Color INK = Color.Hex("#5A3442");
    public static readonly Color INK_SOFT = Color.Hex("#8A5F50");
    /// <summary>
    /// The cost widget writes its number in this colour when the player has enough, and in the next
    /// one when not. Both must stay readable on its pale green and pale red backings.
    /// </summary>
    public static readonly Color AFFORDABLE = Color.Hex("#2A6F43");
    public static readonly Color UNAFFORDABLE = Color.Hex("#BC2846");

    // Paper, wax and inset cards
    public static readonly Color PAPER = Color.Hex("#FFFBF0");
    public static readonly Color PAPER_SHADE = Color.Hex("#FFF1D6");
    public static readonly Color WAX_EDGE = Color.Hex("#8E4F2E");
    public static readonly Color CARD = Color.Hex("#FCE6BE");
    public static readonly Color CARD_LINE = Color.Hex("#EBC58A");

    // Laid over other things
    public static readonly Color DIM = Color.Hex("#241C48");
    public static readonly Color LOCKED = Color.Hex("#AEB6D6");
    /// <summary>
    /// The hex string gives only the hue; the opacity is set apart, so what lies below shows
    /// through.
    /// </summary>
    public static readonly Color SLEEP = Color.Hex("#D6D4FF").WithAlpha(0.45f);
    public static readonly Color LISTENER = Color.Hex("#D2C8DC");
    public static readonly Color SHADOW = Color.Hex("#1F4A5C");
    public static readonly Color SUNLIGHT = Color.Hex("#FFF2A8");
    public static readonly Color DUSK = Color.Hex("#1D4A5E");
    public static readonly Color VEIL = Color.Hex("#5FA676");
    /// <summary>
    /// The three cell colours share the opacity 0.55 and differ only in hue. Change them together,
    /// or one will cover the ground more than the others.
    /// </summary>
    public static readonly Color CELL_ALLOWED = Color.Hex("#C9F08A").WithAlpha(0.55f);
    public static readonly Color CELL_FORBIDDEN = Color.Hex("#FF8A7B").WithAlpha(0.55f);
    public static readonly Color CELL_CHOSEN = Color.Hex("#FFD04A").WithAlpha(0.55f);

    // Ground and air
    public static readonly Color GRASS = Color.Hex("#B6DD72");
    /// <summary>
    /// Darker than the near grass, as MEADOW_FAR is darker than MEADOW.
    /// </summary>
    public static readonly Color GRASS_FAR = Color.Hex("#A3CF62");
    public static readonly Color MEADOW = Color.Hex("#93C56B");
    public static readonly Color MEADOW_FAR = Color.Hex("#5A9F74");
    public static readonly Color SAND = Color.Hex("#F1DDBF");
    public static readonly Color WATER = Color.Hex("#74D0D3");
    public static readonly Color WATER_EDGE = Color.Hex("#3D9FB4");
    public static readonly Color WATER_LIGHT = Color.Hex("#9BE4DC");
    public static readonly Color FOG_SHADE = Color.Hex("#CFC8EA");

    // Materials
    public static readonly ColorRamp LEAF = Ramp("#B9E06A", "#72BA50", "#3F9555", "#28654B");
    /// <summary>
    /// The four strings run from light to dark: light, base, shade, rim. All are strings, so a
    /// swapped pair still compiles and shows only on screen.
    /// </summary>
    public static readonly ColorRamp DEEP = Ramp("#8FD069", "#4BA35B", "#2C7B5C", "#1D5549");
    public static readonly ColorRamp MOSS = Ramp("#D3E86F", "#A5CB4E", "#74A244", "#4A743C");
    public static readonly ColorRamp SOIL = Ramp("#C08A62", "#A06E4D", "#7E5244", "#573640");
    public static readonly ColorRamp WOOD = Ramp("#E8B77C", "#C68A55", "#96603F", "#633A38");
    public static readonly ColorRamp STONE = Ramp("#E9E2E6", "#BDB4C6", "#8D83A6", "#584C74");
    public static readonly ColorRamp HONEY = Ramp("#FFEB9C", "#FFC73F", "#F2922C", "#A8561E");
    public static readonly ColorRamp WAX = Ramp("#FFFDF3", "#FFF0CF", "#F3D49D", "#B5834C");
    public static readonly ColorRamp CREAM = Ramp("#FFFFFF", "#FFF4DE", "#F0D3C0", "#A8797C");
    public static readonly ColorRamp ROSE = Ramp("#FFD9D6", "#FF9DB4", "#EC5F8E", "#A3356A");
    public static readonly ColorRamp CORAL = Ramp("#FFD3A8", "#FF9270", "#EC5A5C", "#A13050");
    public static readonly ColorRamp BERRY = Ramp("#FF9E8C", "#F2545B", "#CC2F55", "#85204B");
    /// <summary>
    /// Its base tone is also written out in CELL_CHOSEN and in the legendary sparkles. Neither
    /// refers to this field, so a new tone here leaves them as they are.
    /// </summary>
    public static readonly ColorRamp SUN = Ramp("#FFF3A6", "#FFD04A", "#F59B2F", "#AD5C1D");
    public static readonly ColorRamp SKY = Ramp("#DDF4FF", "#8FCDF6", "#5290E0", "#33569E");
    public static readonly ColorRamp TEAL = Ramp("#D2F7E4", "#74D3BE", "#34A09E", "#1D6672");
    public static readonly ColorRamp VIOLET = Ramp("#EBDCFF", "#BA98F2", "#8259D2", "#52348F");

    /// <summary>
    /// Uses nothing but its arguments, so the order of the fields above doesn't matter. It runs
    /// while they are being set: an exception here would surface as a TypeInitializationException
    /// at the first use of the class, whichever colour was asked for.
    /// </summary>
    private static ColorRamp Ramp(string light, string middle, string shade, string rim) =>
        new(Color.Hex(light), Color.Hex(middle), Color.Hex(shade), Color.Hex(rim));
}
