using System.Numerics;

namespace Engine;

/// <summary>Moves a value about where it stands and brings it back: a knock or a tremble.</summary>
internal sealed class SwingTween(object owner, Func<Vector3> get, Action<Vector3> set, double seconds, Vector3[] swings)
    : Tween(owner, Ease.Linear)
{
    private Vector3 _rest;

    private protected override double Duration => seconds;

    private protected override bool Moves => true;

    /// <summary>Out to the strength and back; each further swing is weaker.</summary>
    /// <param name="elasticity">How far it swings to the other side, from 0 to 1.</param>
    public static Vector3[] Punch(Vector3 strength, double seconds, int vibrato, float elasticity)
    {
        var swings = new Vector3[Math.Max(2, (int)(vibrato * seconds))];
        for (var i = 0; i < swings.Length - 1; i++)
            swings[i] = strength * (i % 2 == 0 ? 1 : -elasticity) * (1 - (i / (float)swings.Length));
        return swings;
    }

    /// <param name="randomness">Degrees by which the direction strays from the opposite of the one before.</param>
    public static Vector3[] Shake(IRandom random, Vector3 strength, double seconds, int vibrato, float randomness, bool fades)
    {
        var swings = new Vector3[Math.Max(2, (int)(vibrato * seconds))];
        var angle = random.Range(0f, 360f);
        for (var i = 0; i < swings.Length - 1; i++)
        {
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            swings[i] = new Vector3(cos, sin, cos) * strength * (fades ? 1 - (i / (float)swings.Length) : 1);
            angle += 180 + random.Range(-randomness, randomness);
        }

        return swings;
    }

    private protected override void Begin() => _rest = get();

    private protected override void Show(float progress, int run, bool isBack)
    {
        var at = Math.Clamp(progress, 0, 1) * swings.Length;
        var i = Math.Min((int)at, swings.Length - 1);
        var from = i == 0 ? Vector3.Zero : swings[i - 1];
        set(_rest + Vector3.Lerp(from, swings[i], Ease.InOutSine.At(at - i)));
    }
}
