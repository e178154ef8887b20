using System.Numerics;

namespace Engine;

/// <summary>Finds things by their place in the world.</summary>
public sealed class HitShapes
{
    private readonly List<HitShape> _shapes = [];

    /// <summary>All shapes at a point, those in front first.</summary>
    public IReadOnlyList<HitShape> AllAt(Vector2 world) => [.. _shapes.Where(s => s.IsOn && s.Contains(world)).OrderByDescending(s => s.Key)];

    /// <summary>All shapes whose surrounding rectangles touch an area, those in front first.</summary>
    public IReadOnlyList<HitShape> AllIn(Rect world) => [.. _shapes.Where(s => s.IsOn && s.Bounds.Overlaps(world)).OrderByDescending(s => s.Key)];

    internal void Add(HitShape shape) => _shapes.Add(shape);

    internal void Remove(HitShape shape) => _shapes.Remove(shape);
}
