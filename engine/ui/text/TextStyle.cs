using System.Numerics;

namespace Engine;

/// <summary>How a label looks. Sizes are units of a canvas.</summary>
public sealed record TextStyle(string Font, float Size, Color Color)
{
    private static readonly Color INK = Color.Hex("#5A3442");
    private static readonly Color EDGE = Color.Hex("#5A3442");

    /// <summary>On the ribbon of a dialog.</summary>
    public static TextStyle Title { get; } = new("Fredoka-Bold", 48, Color.White) { Edge = 7, EdgeColor = Color.Hex("#1D5549") };

    public static TextStyle Heading { get; } = new("Fredoka-SemiBold", 36, INK);

    public static TextStyle Button { get; } = new("Fredoka-SemiBold", 38, INK);

    public static TextStyle Counter { get; } = new("Fredoka-SemiBold", 33, INK);

    public static TextStyle Body { get; } = new("Fredoka-Medium", 30, INK) { Align = new(0, 1) };

    public static TextStyle Caption { get; } = new("Fredoka-Medium", 26, Color.Hex("#8A5F50"));

    public static TextStyle Small { get; } = new("Fredoka-Medium", 23, Color.Hex("#8A5F50"));

    /// <summary>On items and progress bars.</summary>
    public static TextStyle Amount { get; } = new("Fredoka-Bold", 30, Color.White) { Edge = 6, EdgeColor = EDGE };

    /// <summary>The width of a rim around the letters. White text always has one.</summary>
    public float Edge { get; init; }

    public Color EdgeColor { get; init; } = EDGE;

    /// <summary>Where the text stands in its rectangle: (0, 0) lower left, (0.5, 0.5) middle, (1, 1) upper right.</summary>
    public Vector2 Align { get; init; } = new(0.5f);

    /// <summary>From line to line, against what the font wants.</summary>
    public float LineHeight { get; init; } = 1;

    /// <summary>Breaks lines that are too long.</summary>
    public bool Wraps { get; init; } = true;

    /// <summary>Makes the lines of a short text about equally long, so that no word stands alone in the last one.</summary>
    public bool IsBalanced { get; init; }

    /// <summary>The smallest size to which text shrinks that doesn't fit; 0 to keep the size.</summary>
    public float MinSize { get; init; }

    public TextStyle In(Color color) => this with { Color = color };

    public TextStyle At(float x, float y) => this with { Align = new(x, y) };
}
