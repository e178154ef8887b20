using System.Numerics;

namespace Engine;

/// <summary>Finds things by their place in the world.</summary>
public sealed class HitShapes
{
    private readonly List<HitShape> _shapes = [];

    /// <summary>All shapes at a point, those in front first.</summary>
    public IReadOnlyList<HitShape> AllAt(Vector2 world) =>
        [.. _shapes.Where(s => s.IsOn && s.Contains(world)).OrderByDescending(s => s.Key)];

    /// <summary>The shape at a point, or the first one that something would meet that falls from there.</summary>
    public HitShape? FindBelow(Vector2 world) =>
        AllAt(world) is [var around, ..]
            ? around
            : _shapes.Where(s => s.IsOn).Select(s => (Shape: s, Top: s.TopBelow(world))).Where(s => s.Top is not null)
                .OrderByDescending(s => (s.Top, s.Shape.Key)).FirstOrDefault().Shape;

    internal void Add(HitShape shape) => _shapes.Add(shape);

    internal void Remove(HitShape shape) => _shapes.Remove(shape);
}
