/*
 * Precomputes a coarse grid of translucent colours once and stretches it over the window in each
 * draw. OnCreated fills _light through At, and Draw only reads it, so the light stays fixed to the
 * window while the world moves beneath.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Warm light from the upper left and cool far corners, over everything in the world.</summary>
public sealed class Daylight : WorldDrawable
{
    private const int COLUMNS = 20;
    private const int ROWS = 12;

    private static readonly Color SUN = Palette.SUNLIGHT;
    private static readonly Color DUSK = Palette.DUSK;

    /// <summary>
    /// Corner points, one more than the cells each way: 21 by 13, stored row by row from the
    /// bottom.
    /// </summary>
    private readonly Color[] _light = new Color[(COLUMNS + 1) * (ROWS + 1)];

    protected override void OnCreated()
    {
        // The row is a whole-number division: i = 22 gives column 1, row 1, so (0.05, 0.083).
        for (var i = 0; i < _light.Length; i++)
            _light[i] = At(new(i % (COLUMNS + 1) / (float)COLUMNS, i / (COLUMNS + 1) / (float)ROWS));
    }

    protected override void Draw(DrawList list)
    {
        list.Begin(Key);
        var window = list.Clip;
        var place = Matrix3x2.CreateScale(window.Width / COLUMNS, window.Height / ROWS);
        for (var row = 0; row < ROWS; row++)
        {
            for (var column = 0; column < COLUMNS; column++)
            {
                var i = (row * (COLUMNS + 1)) + column;
                var (a, b, c, d) = (_light[i], _light[i + COLUMNS + 1], _light[i + COLUMNS + 2], _light[i + 1]);
                if (a.A + b.A + c.A + d.A > 0)
                    list.Fill(new(column, row), a, new(column, row + 1), b, new(column + 1, row + 1), c, new(column + 1, row), d, place);
            }
        }
    }

    /// <param name="share">From the lower left to the upper right corner of the window.</param>
    private static Color At(Vector2 share)
    {
        var point = share * new Vector2(1280, 720);
        var sun = Vector2.Distance(point, new(240, 840)) / 900;
        // Both branches give 0.08 at 0.55, so no seam shows; the second reaches 0 at 1.
        var warm = sun < 0.55f ? 0.26f + ((0.08f - 0.26f) * sun / 0.55f) : Math.Max(0, 0.08f * (1 - ((sun - 0.55f) / 0.45f)));
        var corner = Vector2.Distance(point, new(600, 400)) / 860;
        var cool = 0.38f * Math.Clamp((corner - 0.6f) / 0.4f, 0, 1);

        // The warm light lies over the cool one.
        var alpha = warm + (cool * (1 - warm));
        // Returning early at zero alpha keeps warm / alpha from dividing by zero.
        return alpha <= 0 ? Color.Clear : Color.Lerp(DUSK, SUN, warm / alpha).WithAlpha(alpha);
    }
}
