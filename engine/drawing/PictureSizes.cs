namespace Engine;

/// <summary>How large a picture is where it's shown.</summary>
public static class PictureSizes
{
    internal const float CANVAS_UNITS_PER_WORLD_UNIT = 192;

    /// <summary>The size of one pixel of the page, in units of the world.</summary>
    public static float WorldUnit(this Picture picture) => 1 / picture.PixelsPerUnit;

    /// <summary>The size of one pixel of the page, in units of a canvas.</summary>
    public static float CanvasUnit(this Picture picture) => CANVAS_UNITS_PER_WORLD_UNIT / picture.PixelsPerUnit;

    /// <summary>The picture's rectangle about its pivot, in units of the world.</summary>
    public static Rect WorldBounds(this Picture picture)
    {
        var unit = picture.WorldUnit();
        return new(-picture.PivotX * unit, (picture.PivotY - picture.Height) * unit, picture.Width * unit, picture.Height * unit);
    }
}
