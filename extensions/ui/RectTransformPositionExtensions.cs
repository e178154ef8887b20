using System.Numerics;
using Engine;

namespace Quillon.Extensions;

/// <summary>Spreads rectangles over their parent or along its edges.</summary>
public static class RectTransformPositionExtensions
{
    private static readonly Vector2 TOP_LEFT = new(0, 1);

    /// <summary>Sets the anchored position; the pivot stays.</summary>
    public static UiRect SetPivot(this UiRect rectTransform, float x, float y)
    {
        rectTransform.AnchoredPosition = new(x, y);
        return rectTransform;
    }

    /// <param name="right">How far it reaches beyond the parent's right edge; the other margins lie within.</param>
    public static UiRect ExpandRectFull(this UiRect rectTransform, float bottom = 0, float left = 0, float top = 0, float right = 0) =>
        rectTransform.Place(Vector2.Zero, Vector2.One, new(left, bottom), new(right, -top));

    /// <inheritdoc cref="ExpandRectFull"/>
    public static UiRect ExpandRectTop(this UiRect rectTransform, float left, float top, float right, float height) =>
        rectTransform.Place(TOP_LEFT, Vector2.One, new(left, -top - height), new(right, -top));

    /// <summary>Hangs from the upper edge too, in spite of its name.</summary>
    public static UiRect ExpandRectBottom(this UiRect rectTransform, float left, float height, float right) =>
        rectTransform.Place(TOP_LEFT, Vector2.One, new(left, -height), new(right, 0));

    /// <summary>Keeps its height.</summary>
    public static UiRect ExpandRectMiddle(this UiRect rectTransform, float left, float right) =>
        rectTransform.Place(new(0, 0.5f), new(1, 0.5f), new(left, rectTransform.OffsetMin.Y), new(right, rectTransform.OffsetMax.Y));

    private static UiRect Place(this UiRect rect, Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax)
    {
        rect.LocalScale = new(1, 1, 0);
        (rect.AnchorMin, rect.AnchorMax) = (anchorMin, anchorMax);
        (rect.OffsetMin, rect.OffsetMax) = (offsetMin, offsetMax);
        return rect;
    }
}
