/*
 * Builds the path from the thing's current place through the given points and sets the place at
 * each share of its length.
 */
using System.Numerics;

namespace Engine;

/// <summary>Takes a thing along a <see cref="SmoothPath"/> that starts where the thing is.</summary>
internal sealed class PathTween(object owner, Func<Vector3> get, Action<Vector3> set, IReadOnlyList<Vector3> points, Pace pace, Ease ease)
    : Tween(owner, ease)
{
    private SmoothPath? _path;
    private double _duration;

    private protected override double Duration => _duration;

    private protected override bool Moves => true;

    private protected override void Begin() => _path = PathFromHere();

    /// <summary>
    /// Before Begin has run, a path is built only to be measured, so the length reflects where the
    /// thing is now.
    /// </summary>
    private protected override void FixDuration() => _duration = pace.SecondsFor((_path ?? PathFromHere()).Length);

    private protected override void Show(float progress, int run, bool isBack) => set(_path!.At(progress));

    private SmoothPath PathFromHere() => new([get(), .. points]);
}
