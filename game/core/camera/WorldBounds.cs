using System.Numerics;

namespace Amberlea.Core;

/// <summary>The part of a world that its camera may show, about the object's place.</summary>
public sealed class WorldBounds : Component
{
    public Vector2 Size { get; set; } = Vector2.One;

    public Vector2 Position => new(Transform.Position.X, Transform.Position.Y);

    public Vector2 Extents => Size / 2;

    /// <summary>The nearest place at which something fits inside. What is too large stands in the middle.</summary>
    /// <param name="objectSize">Half of its width and height.</param>
    public Vector2 GetClosestInBoundsPoint(Vector2 targetPoint, Vector2 objectSize = default)
    {
        var room = Vector2.Max(Vector2.Zero, Extents - objectSize);
        return Vector2.Clamp(targetPoint, Position - room, Position + room);
    }

    /// <summary>The largest zoom at which the camera sees nothing else.</summary>
    /// <param name="optimizedValue">Is taken off the result.</param>
    public float GetMaxSizeInBounds(float cameraAspect, float initialOrthographicSize, float optimizedValue) =>
        (MathF.Min(Extents.Y, Extents.X / cameraAspect) / initialOrthographicSize) - optimizedValue;

    public Vector2 GetBoundsTopLeft() => Position + new Vector2(-Extents.X, Extents.Y);

    public Vector2 GetBoundsBottomRight() => Position + new Vector2(Extents.X, -Extents.Y);

    public bool IsPointInBounds(Vector2 point) => new Rect(Position - Extents, Size).Contains(point);

    public Vector2 GetRandomPointInBounds()
    {
        var random = Object.Runtime.Random;
        return Position + new Vector2(random.Range(-Extents.X, Extents.X), random.Range(-Extents.Y, Extents.Y));
    }
}
