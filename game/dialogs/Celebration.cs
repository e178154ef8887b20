/*
 * Draws a moving backdrop from nothing but its age and fixed pseudo-random numbers. OnFrame adds
 * up the time, and Draw turns it into a fade-in and hands that strength to the glow, the comb and
 * the petals, painted in that order. No cell or petal keeps a state of its own: each frame works
 * its place out afresh from its index and the age.
 */
using System.Numerics;

namespace Amberlea.Dialogs;

/// <summary>What glows and falls behind a dialog that brings something good: a honeycomb in the light, and petals.</summary>
public sealed class Celebration : Graphic
{
    private const int PETALS = 64;
    private const float FALL = 60;
    private const float COMING = 0.5f;

    private static readonly Vector2 HALO = new(2000, 1500);
    private static readonly Color ORANGE = Color.Hex("#E07A2A");
    private static readonly Color HONEY = Color.Hex("#F9A02C");
    private static readonly Color[] PETAL_COLORS =
    [
        Palette.ROSE.Base, Palette.ROSE.Light, Palette.SUN.Base, Palette.VIOLET.Base, Palette.SKY.Base,
    ];

    private bool _hasGlow;
    private float _age;

    /// <summary>Fills the middle of a canvas, dialog and all.</summary>
    /// <param name="hasGlow">False over a backdrop that is bright already.</param>
    public static Celebration Build(IPlaced canvas, bool hasGlow = true) =>
        canvas.AddPanel("Celebration", Layout.Centre(1770, 1320)).Add(new Celebration { _hasGlow = hasGlow });

    protected override void OnFrame(float delta) => _age += delta;

    protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        // Rises from 0 to full in the first half second: at an age of 0.25 it is half the canvas's
        // alpha.
        var strength = alpha * Math.Min(1, _age / COMING);
        if (_hasGlow && Object.Runtime.Pictures.Find("glow") is { } glow)
            list.Picture(glow, new Rect(Rect.Rect.Centre - (HALO / 2), HALO), place, ORANGE.WithAlpha(strength));
        DrawComb(list, place, strength);
        DrawPetals(list, place, strength);
    }

    /// <summary>The same number for the same place, in no order that the eye finds.</summary>
    private static float Chance(int place) => MathF.Abs(MathF.Sin(place * 12.9898f) * 43758.547f) % 1;

    private void DrawComb(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (Object.Runtime.Pictures.Find("ui-cell") is not { } cell)
            return;

        var rect = Rect.Rect;
        for (var row = -8; row <= 8; row++)
        {
            for (var column = -10; column <= 10; column++)
            {
                // Odd rows shift by half a column, 52.5, to interlock. Abs keeps rows below zero
                // shifting the same way, as -3 % 2 is -1.
                var at = new Vector2((column + (Math.Abs(row) % 2 * 0.5f)) * 105, row * 91);
                // Measured against half the size, so 1 is the ellipse that touches the sides.
                // Cells nearer than 0.45 are left out.
                var far = (at / (rect.Size / 2)).Length();
                if (far is > 1 or < 0.45f)
                    continue;

                // 31 is more than the 17 rows, so no two cells share a seed.
                var chance = Chance((column * 31) + row);
                var shine = 1 + (0.25f * MathF.Sin((_age * (0.6f + chance)) + (chance * MathF.Tau)));
                var size = 118 * (0.62f + (0.38f * (1.1f - far)));
                // Falls to nothing at the rim, where far is 1, so the comb has no hard edge.
                var strength = Math.Min(0.8f, (1 - far) * (0.5f + (1.2f * chance)) * shine);
                list.Picture(cell, new Rect(rect.Centre + at - new Vector2(size / 2), new(size)), place, HONEY.WithAlpha(strength * alpha));
            }
        }
    }

    private void DrawPetals(DrawList list, in Matrix3x2 place, float alpha)
    {
        if (Object.Runtime.Pictures.Find("particle-petal") is not { } petal)
            return;

        var height = Rect.Height;
        for (var i = 0; i < PETALS; i++)
        {
            // The offsets 100 to 500 give each trait its own seeds. They stay apart only while
            // PETALS is at most 100.
            var speed = FALL * (0.6f + Chance(i + 400));
            // The remainder sends a petal that has fallen the full height back to the top.
            var fallen = ((Chance(i + 100) * height) + (_age * speed)) % height;
            var sway = 30 * MathF.Sin((_age * 1.3f) + (i * 2));
            // At most 850 + 30 = 880 from the middle, just inside half the panel's 1770.
            var at = new Vector2(((Chance(i) - 0.5f) * 1700) + sway, (height / 2) - fallen);
            var turn = (Chance(i + 300) * MathF.Tau) + (_age * (Chance(i + 500) - 0.5f) * 2);
            var turned = Matrix3x2.CreateScale(
                0.3f + (0.35f * Chance(i + 200))) * Matrix3x2.CreateRotation(turn) * Matrix3x2.CreateTranslation(at);
            // Fades over the first and last 100 units, which hides the jump back to the top.
            var nearEdge = Math.Min(fallen, height - fallen) / 100;
            list.Picture(
                petal, turned * place, PETAL_COLORS[i % PETAL_COLORS.Length].WithAlpha(Math.Min(1, nearEdge) * alpha), petal.CanvasUnit());
        }
    }
}
