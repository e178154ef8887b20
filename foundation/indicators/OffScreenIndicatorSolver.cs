using System.Numerics;
using Engine;

namespace Quillon.OffScreenIndicators;

/// <summary>Finds where on the border of the view an arrow stands that points at something beyond it.</summary>
public sealed class OffScreenIndicatorSolver
{
    private const float SQUARED_NEARNESS = 0.05f;

    public Vector2 WorldToScreenPoint(Camera camera, Vector3 worldPoint) => camera.ToScreen(worldPoint);

    public bool IsPointOnScreen(Vector2 screenPoint, Rect bounds) =>
        screenPoint.X >= bounds.X && screenPoint.X < bounds.Right && screenPoint.Y >= bounds.Y && screenPoint.Y < bounds.Top;

    /// <returns>
    /// Where the line from the middle of the bounds to the target leaves them, and which way it goes. A target inside keeps its place.
    /// </returns>
    public (Vector2 Position, Vector2 Direction) CalculateIndicator(Vector2 targetScreenPosition, Rect bounds)
    {
        if (bounds.Width <= 0 || bounds.Height <= 0)
            throw new ArgumentException($"The given bounds must have width and height greater than zero!\n{bounds}", nameof(bounds));

        var way = targetScreenPosition - bounds.Centre;
        var beyond = Vector2.Abs(way) / (bounds.Size / 2);
        var place = way / Math.Max(1, Math.Max(beyond.X, beyond.Y));
        return (bounds.Centre + place, place.LengthSquared() > SQUARED_NEARNESS ? Vector2.Normalize(place) : Vector2.UnitY);
    }
}
