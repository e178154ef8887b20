using System.Numerics;
using Engine;

namespace Quillon.Extensions;

/// <summary>Takes rectangles from one space to another.</summary>
public static class RectTransformExtensions
{
    /// <summary>Anchors the rectangle at an area of the window, given in pixels.</summary>
    public static void Resize(this UiRect rectTransform, Rect area)
    {
        var screen = rectTransform.Object.Runtime.Screen.Size;
        (rectTransform.AnchorMin, rectTransform.AnchorMax) = (area.Min / screen, area.Max / screen);
    }

    /// <summary>The scale that the object has within its canvas.</summary>
    public static Vector3 CanvaslessLossyScale(this Transform transform)
    {
        var scale = Vector3.One;
        for (var at = transform; at is not null && at.Object.Get<Canvas>() is null; at = at.Parent)
            scale *= at.LocalScale;
        return scale;
    }

    /// <returns>The rectangle's size on the screen, about its position.</returns>
    public static Rect ToScreenSpaceRect(this UiRect rectTransform)
    {
        var size = rectTransform.Size * rectTransform.WorldScale;
        return new(Flat(rectTransform.Position) - (size / 2), size);
    }

    /// <returns>The anchored position that puts one rectangle over another.</returns>
    public static Vector2 TransformAnchoredPositionOnSameCanvas(this UiRect to, UiRect from) =>
        to.AnchoredPosition + to.ToLocal(Flat(from.Position));

    /// <returns>The rectangle's centre on a canvas of another size.</returns>
    public static Vector2 GetPositionOnOtherCanvas(
        this UiRect rectTransform, UiRect parentCanvasRectTransform, UiRect targetCanvasRectTransform) =>
        parentCanvasRectTransform.ToLocal(
            rectTransform.ToWorld(rectTransform.Rect.Centre)) / parentCanvasRectTransform.Size * targetCanvasRectTransform.Size;

    /// <returns>The world position that looks the same on a canvas of the other kind, on the screen or in the world.</returns>
    public static Vector3 TransformPositionToOtherCanvas(this UiRect rectTransform, Canvas originalCanvas, Canvas targetCanvas)
    {
        var position = rectTransform.Position;
        if (originalCanvas.IsInWorld == targetCanvas.IsInWorld)
            return position;

        var camera = CanvasExtensions.MainCamera(originalCanvas);
        return targetCanvas.IsInWorld ? new(camera.ToWorld(Flat(position)), position.Z) : new(camera.ToScreen(position), 0);
    }

    public static UiRect FindOrBuildPanel(this IPlaced parentNode, string childName) =>
        (UiRect)(parentNode.SearchForNamedChild(childName) ?? parentNode.Transform.Object.AddChild(childName, new UiRect()).Transform);

    private static Vector2 Flat(Vector3 position) => new(position.X, position.Y);
}
