using System.Numerics;

namespace Engine;

/// <summary>
/// A flat shape by which its object is tapped or found. It's as far in front as the foremost drawable on its object or
/// below it, else as the nearest above it.
/// </summary>
public abstract class HitShape : Component, IHitTarget
{
    private WorldDrawable? _shown;

    /// <summary>From the object's place to the middle of the shape.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>The smallest upright rectangle around the shape in the world.</summary>
    public Rect Bounds => LocalBounds.Around(Transform.World);

    public DrawKey Key
    {
        get
        {
            if (!_shown.Exists())
                _shown = Object.FindAll<WorldDrawable>(inactiveToo: true).MaxBy(d => d.Key) ?? Object.FindAbove<WorldDrawable>();
            if (_shown is not null)
                return _shown.Key;

            var position = Transform.Position;
            return DrawKey.World(0, 0, position.Z, position.Y, Object.Id);
        }
    }

    protected abstract Rect LocalBounds { get; }

    /// <summary>Its corners, measured from <see cref="Offset"/> in the object's own units.</summary>
    private protected abstract IReadOnlyList<Vector2> Outline { get; }

    SceneObject? IHitTarget.Hit(Vector2 point) => Contains(point) ? Object : null;

    public bool Contains(Vector2 world) =>
        Matrix3x2.Invert(Transform.World, out var back) && ContainsLocal(Vector2.Transform(world, back) - Offset);

    /// <summary>How high up the shape begins straight below a point; nothing if it lies elsewhere.</summary>
    internal float? TopBelow(Vector2 world)
    {
        float? top = null;
        var outline = Outline;
        for (var i = 0; i < outline.Count; i++)
        {
            var (a, b) = (Transform.ToWorld(outline[i] + Offset), Transform.ToWorld(outline[(i + 1) % outline.Count] + Offset));
            if (a.X > world.X == b.X > world.X)
                continue;

            var edge = a.Y + ((b.Y - a.Y) * (world.X - a.X) / (b.X - a.X));
            if (edge <= world.Y && !(edge <= top))
                top = edge;
        }

        return top;
    }

    /// <param name="point">Measured from <see cref="Offset"/>, in the object's own units.</param>
    protected abstract bool ContainsLocal(Vector2 point);

    protected override void OnSwitchedOn()
    {
        Object.Runtime.HitShapes.Add(this);
        Object.Runtime.Input.Add(this);
    }

    protected override void OnSwitchedOff()
    {
        Object.Runtime.HitShapes.Remove(this);
        Object.Runtime.Input.Remove(this);
    }
}

/// <summary>An upright rectangle in its object's space.</summary>
public sealed class BoxShape : HitShape
{
    public Vector2 Size { get; set; } = Vector2.One;

    protected override Rect LocalBounds => new(Offset - (Size / 2), Size);

    private protected override IReadOnlyList<Vector2> Outline =>
        [-Size / 2, new Vector2(-Size.X, Size.Y) / 2, Size / 2, new Vector2(Size.X, -Size.Y) / 2];

    /// <summary>Takes over the rectangle of a picture.</summary>
    public void Fit(Rect local) => (Offset, Size) = (local.Centre, local.Size);

    protected override bool ContainsLocal(Vector2 point) => MathF.Abs(point.X) <= Size.X / 2 && MathF.Abs(point.Y) <= Size.Y / 2;
}

public sealed class CircleShape : HitShape
{
    private const int CORNERS = 24;

    public float Radius { get; set; } = 0.5f;

    protected override Rect LocalBounds => new(Offset - new Vector2(Radius), new(2 * Radius));

    private protected override IReadOnlyList<Vector2> Outline =>
        [.. Enumerable.Range(0,
            CORNERS).Select(i => new Vector2(MathF.Cos(i * MathF.Tau / CORNERS), MathF.Sin(i * MathF.Tau / CORNERS)) * Radius)];

    protected override bool ContainsLocal(Vector2 point) => point.LengthSquared() <= Radius * Radius;
}

/// <summary>A shape with any corners, in either direction.</summary>
public sealed class PolygonShape : HitShape
{
    public IReadOnlyList<Vector2> Corners { get; set; } = [];

    private protected override IReadOnlyList<Vector2> Outline => Corners;

    protected override Rect LocalBounds
    {
        get
        {
            if (Corners.Count == 0)
                return new(Offset, Vector2.Zero);

            var (min, max) = (Corners[0], Corners[0]);
            foreach (var corner in Corners)
                (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
            return Rect.Between(min + Offset, max + Offset);
        }
    }

    protected override bool ContainsLocal(Vector2 point)
    {
        var inside = false;
        for (int i = 0, before = Corners.Count - 1; i < Corners.Count; before = i++)
        {
            var (a, b) = (Corners[i], Corners[before]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < ((b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y)) + a.X)
                inside = !inside;
        }

        return inside;
    }
}
