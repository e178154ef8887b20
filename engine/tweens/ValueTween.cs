using System.Numerics;

namespace Engine;

/// <summary>What a tween must be able to do with a kind of value.</summary>
internal sealed record Blend<T>(Func<T, T, float, T> Mix, Func<T, T, T> Add, Func<T, T, float> Distance);

internal static class Blends
{
    public static readonly Blend<float> Number = new((a, b, t) => a + ((b - a) * t), (a, b) => a + b, (a, b) => MathF.Abs(b - a));

    public static readonly Blend<Vector2> Flat = new((a, b, t) => a + ((b - a) * t), (a, b) => a + b, Vector2.Distance);

    public static readonly Blend<Vector3> Deep = new((a, b, t) => a + ((b - a) * t), (a, b) => a + b, Vector3.Distance);

    /// <summary>Two corners that move together; the longer way counts.</summary>
    public static readonly Blend<(Vector2 Min, Vector2 Max)> Span = new(
        (a, b, t) => (a.Min + ((b.Min - a.Min) * t), a.Max + ((b.Max - a.Max) * t)),
        (a, b) => (a.Min + b.Min, a.Max + b.Max),
        (a, b) => Math.Max(Vector2.Distance(a.Min, b.Min), Vector2.Distance(a.Max, b.Max)));

    public static readonly Blend<Color> Tint = new(
        Color.Lerp,
        (a, b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A),
        (a, b) => Vector4.Distance(new(a.R, a.G, a.B, a.A), new(b.R, b.G, b.B, b.A)));

    /// <summary>Degrees, by the shorter way round.</summary>
    public static readonly Blend<float> Turn = new(
        (a, b, t) => a + (Shorter(a, b) * t), (a, b) => a + b, (a, b) => MathF.Abs(Shorter(a, b)));

    private static float Shorter(float from, float to) => MathF.IEEERemainder(to - from, 360);
}

/// <summary>Takes one value from what it is at the start to another.</summary>
internal sealed class ValueTween<T>(object owner, Blend<T> blend, Func<T> get, Action<T> set, T to, Pace pace, Ease ease)
    : Tween(owner, ease)
{
    private T _from = default!;
    private T _end = default!;
    private double _duration;

    /// <summary>Whether the value is given as a difference to the start.</summary>
    public bool IsRelative { get; init; }

    /// <summary>Whether it changes the object's place, turn or size.</summary>
    public bool IsMove { get; init; }

    private protected override double Duration => _duration;

    private protected override bool Moves => IsMove;

    private protected override void Begin()
    {
        _from = get();
        _end = EndFrom(_from);
    }

    private protected override void FixDuration()
    {
        var start = get();
        _duration = pace.SecondsFor(blend.Distance(start, EndFrom(start)));
    }

    private protected override void Show(float progress, int run, bool isBack) => set(blend.Mix(_from, _end, progress));

    private T EndFrom(T start) => IsRelative ? blend.Add(start, to) : to;
}
