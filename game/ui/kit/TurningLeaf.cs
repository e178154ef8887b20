using System.Numerics;

namespace Amberlea.UI;

/// <summary>A leaf of paper that turns over in an open book. Its rectangle covers both pages.</summary>
public sealed class TurningLeaf : Graphic
{
    private const float DURATION = 0.42f;
    private const float PRINT_FADE_DURATION = 0.15f;
    private const int STRIPS = 14;

    /// <summary>How far the free edge hangs behind the fold.</summary>
    private const float CURL = 0.35f;

    private static readonly Color _lit = Color.Hex("#FFFDF6");
    private static readonly Color _shaded = Color.Hex("#DDB98C");
    private static readonly Color _edge = Color.Hex("#C99A63");
    private static readonly Color _shadow = Palette.INK;

    /// <summary>0 while it lies on the right page, 1 on the left.</summary>
    private float _turn;

    /// <summary>Turns it over once and leaves it out of sight.</summary>
    /// <param name="forwards">From the right to the left.</param>
    /// <param name="print">What stands on the pages. It comes to light, and takes taps, once the leaf lies.</param>
    public void Turn(bool forwards, Group print)
    {
        Tweens.Kill(this);
        Tweens.Kill(print);
        (print.Alpha, print.TakesTaps) = (0, false);
        _turn = forwards ? 0 : 1;
        Tweens.Number(this, () => _turn, t => _turn = t, 1 - _turn, DURATION, Ease.InOutSine).OnCompleted(() =>
        {
            print.TakesTaps = true;
            print.FadeTo(1, PRINT_FADE_DURATION, Ease.OutCubic);
        });
    }

    protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (_turn is <= 0 or >= 1)
            return;

        var rect = Rect.Rect;
        var step = rect.Width / 2 / STRIPS;
        var (at, height) = (new Vector2(rect.Centre.X, 0), 0f);
        Span<Vector2> upper = stackalloc Vector2[STRIPS + 1];
        Span<Vector2> lower = stackalloc Vector2[STRIPS + 1];
        Span<Color> colors = stackalloc Color[STRIPS + 1];
        for (var i = 0; i <= STRIPS; i++)
        {
            var angle = MathF.PI * Math.Clamp((_turn * (1 + CURL)) - (CURL * i / STRIPS), 0, 1);
            (upper[i], lower[i]) = (new(at.X, rect.Top + (height * 0.09f)), new(at.X, rect.Y - (height * 0.09f)));
            colors[i] = Color.Lerp(_lit, _shaded, MathF.Sin(angle) * (angle > MathF.PI / 2 ? 0.45f : 0.9f)).WithAlpha(alpha);
            at.X += MathF.Cos(angle) * step;
            height += MathF.Sin(angle) * step;
        }

        var (end, reach) = (upper[STRIPS].X, height * 0.35f);
        var (dark, clear) = (_shadow.WithAlpha(0.22f * alpha), _shadow.WithAlpha(0));
        foreach (var side in (ReadOnlySpan<float>)[-reach, reach])
            list.Fill(
                new(end, rect.Y), dark, new(end, rect.Top), dark, new(end + side, rect.Top), clear, new(end + side, rect.Y), clear, place);
        for (var i = 0; i < STRIPS; i++)
            list.Fill(lower[i], colors[i], upper[i], colors[i], upper[i + 1], colors[i + 1], lower[i + 1], colors[i + 1], place);
        var edge = _edge.WithAlpha(alpha);
        list.Line(upper, 3, place, edge);
        list.Line(lower, 3, place, edge);
        list.Line([upper[STRIPS], lower[STRIPS]], 4, place, edge);
    }
}
