using System.Numerics;

namespace Engine;

/// <summary>How a widget lies in its parent, for building code: <c>Layout.TopRight(120, 64).Moved(-24, -24)</c>.</summary>
public readonly record struct Layout(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Position, Vector2 SizeDelta)
{
    /// <summary>The layout group of the parent, if it has one, passes it over.</summary>
    public bool IsLoose { get; init; }

    /// <summary>As large as the parent, less a margin on all sides.</summary>
    public static Layout Fill(float margin = 0) => Fill(margin, margin, margin, margin);

    /// <summary>As large as the parent, less a margin on each side.</summary>
    public static Layout Fill(float left, float top, float right, float bottom) =>
        new(Vector2.Zero, Vector2.One, new(0.5f), new((left - right) / 2, (bottom - top) / 2), new(-left - right, -top - bottom));

    public static Layout Centre(float width, float height) => At(0.5f, 0.5f, width, height);

    public static Layout Left(float width, float height) => At(0, 0.5f, width, height);

    public static Layout Right(float width, float height) => At(1, 0.5f, width, height);

    public static Layout Top(float width, float height) => At(0.5f, 1, width, height);

    public static Layout Bottom(float width, float height) => At(0.5f, 0, width, height);

    public static Layout TopLeft(float width, float height) => At(0, 1, width, height);

    public static Layout TopRight(float width, float height) => At(1, 1, width, height);

    public static Layout BottomLeft(float width, float height) => At(0, 0, width, height);

    public static Layout BottomRight(float width, float height) => At(1, 0, width, height);

    /// <summary>Held at a point of the parent, from (0, 0) lower left to (1, 1) upper right, by the same point of its own.</summary>
    public static Layout At(float x, float y, float width, float height) =>
        new(new(x, y), new(x, y), new(x, y), Vector2.Zero, new(width, height));

    /// <summary>A strip along the upper edge.</summary>
    public static Layout TopStrip(float height, float margin = 0) =>
        new(new(0, 1), Vector2.One, new(0.5f, 1), Vector2.Zero, new(-2 * margin, height));

    /// <summary>A strip along the lower edge.</summary>
    public static Layout BottomStrip(float height, float margin = 0) =>
        new(Vector2.Zero, new(1, 0), new(0.5f, 0), Vector2.Zero, new(-2 * margin, height));

    /// <summary>A strip along the left edge.</summary>
    public static Layout LeftStrip(float width, float margin = 0) =>
        new(Vector2.Zero, new(0, 1), new(0, 0.5f), Vector2.Zero, new(width, -2 * margin));

    /// <summary>A strip along the right edge.</summary>
    public static Layout RightStrip(float width, float margin = 0) =>
        new(new(1, 0), Vector2.One, new(1, 0.5f), Vector2.Zero, new(width, -2 * margin));

    /// <summary>The same, further right and up.</summary>
    public Layout Moved(float x, float y) => this with { Position = Position + new Vector2(x, y) };

    /// <summary>The same, passed over by the parent's layout group.</summary>
    public Layout Loose() => this with { IsLoose = true };

    /// <summary>The same rectangle about another pivot.</summary>
    public Layout About(float x, float y)
    {
        var pivot = new Vector2(x, y);
        return this with { Pivot = pivot, Position = Position + ((pivot - Pivot) * SizeDelta) };
    }
}
