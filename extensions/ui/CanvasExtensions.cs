using System.Numerics;
using Engine;

namespace Quillon.Extensions;

/// <summary>Where points of the world appear on a canvas, measured from its centre.</summary>
public static class CanvasExtensions
{
    /// <param name="canvasRectTransform">The canvas's own rectangle if it's missing.</param>
    public static Vector2 WorldPointToCanvasPoint(this Canvas canvas, Vector3 worldPoint, UiRect? canvasRectTransform = null) =>
        OnCanvas(Seen(canvas, worldPoint), canvasRectTransform ?? (UiRect)canvas.Transform);

    internal static Camera MainCamera(IPlaced asker) =>
        asker.Transform.Object.Runtime.Drawing.MainCamera ?? throw new InvalidOperationException("No camera looks at the world.");

    /// <summary>The point's share of the main camera's view.</summary>
    internal static Vector2 Seen(IPlaced asker, Vector3 worldPoint) => MainCamera(asker).ToViewport(new(worldPoint.X, worldPoint.Y));

    internal static Vector2 OnCanvas(Vector2 share, UiRect canvas) => (share - new Vector2(0.5f)) * canvas.SizeDelta;
}

public static class TransformExtension
{
    /// <summary>Where a thing of the world appears on a canvas, measured from its centre.</summary>
    /// <param name="clamped">Keeps the point on the canvas.</param>
    public static Vector2 GetPositionOnCanvas(this Transform transform, UiRect canvasRectTransform, bool clamped = false)
    {
        var seen = CanvasExtensions.Seen(transform, transform.Position);
        return CanvasExtensions.OnCanvas(clamped ? Vector2.Clamp(seen, Vector2.Zero, Vector2.One) : seen, canvasRectTransform);
    }
}
