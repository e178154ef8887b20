/*
 * Draws the lawn's earth as stacked, rounded diamonds above a soft shadow. Draw asks Outline for
 * the same shape at different reaches and fills the layers from the lowest up, so that each leaves
 * only a rim of the one beneath. Nothing is kept between frames; the shape follows from Cells,
 * which needs at least one column and one row.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The garden's ground as a thick slice of earth with a lit edge, under its painted cells.</summary>
public sealed class Lawn : WorldDrawable
{
    private const int ARC_STEPS = 6;
    private const float ROUNDING = 0.04f;

    private static readonly Color SHADOW = Palette.SHADOW.WithAlpha(0.4f);

    /// <summary>From below: how far down each layer lies, how far it reaches out, and its colour.</summary>
    private static readonly (float Down, float Out, Color Color)[] LAYERS =
    [
        (0.155f, 0.05f, Palette.SOIL.Rim),
        (0.1f, 0.037f, Color.Hex("#A8734F")),
        (0.027f, 0.05f, Color.Hex("#5C9C4B")),
        (0, 0.032f, Color.Hex("#C2E480")),
        (0, 0, Color.Hex("#A9D46A")),
    ];

    /// <summary>Columns and rows of cells, the first at the object's place.</summary>
    public Vector2Int Cells { get; init; }

    protected override void Draw(DrawList list)
    {
        list.Begin(Key);
        var view = Transform.World * list.WorldView;
        // Four corners of 7 points each, 28 in all; Outline counts on this length.
        Span<Vector2> corners = stackalloc Vector2[4 * (ARC_STEPS + 1)];
        Span<Vector2> outer = stackalloc Vector2[corners.Length];

        var below = Matrix3x2.CreateTranslation(0.07f, -0.22f) * view;
        Outline(corners, 0);
        Outline(outer, 0.2f);
        list.Fill(corners, below, SHADOW);
        // A ring of quads fades the shadow from full strength to nothing over 0.2 units. The
        // remainder joins the last point to the first.
        for (var i = 0; i < corners.Length; i++)
        {
            var next = (i + 1) % corners.Length;
            list.Fill(corners[i], SHADOW, outer[i], SHADOW.WithAlpha(0), outer[next], SHADOW.WithAlpha(0), corners[next], SHADOW, below);
        }

        foreach (var (down, reach, color) in LAYERS)
        {
            Outline(corners, reach);
            list.Fill(corners, Matrix3x2.CreateTranslation(0, -down) * view, color);
        }
    }

    /// <summary>The diamond around all cells with round corners, counter-clockwise from the right.</summary>
    private void Outline(Span<Vector2> corners, float reach)
    {
        var layout = CellLayout.Isometric;
        var (width, height) = (Cells.X, Cells.Y);
        ReadOnlySpan<Vector2> sharp =
        [
            layout.CentreOf(new(width - 1, 0)) + new Vector2(0.5f, 0),
            layout.CentreOf(new(width - 1, height - 1)) + new Vector2(0, 0.25f),
            layout.CentreOf(new(0, height - 1)) - new Vector2(0.5f, 0),
            layout.CentreOf(default) - new Vector2(0, 0.25f),
        ];
        for (var i = 0; i < 4; i++)
        {
            var (before, here, after) = (sharp[(i + 3) % 4], sharp[i], sharp[(i + 1) % 4]);
            var (arriving, leaving) = (Vector2.Normalize(here - before), Vector2.Normalize(after - here));
            // Halves the corner and points into the diamond, given the counter-clockwise order.
            var inward = Vector2.Normalize(leaving - arriving);
            // Dividing by the sine of the half angle puts the centre exactly ROUNDING from both
            // edges. At the right corner, with edges rising 1 in 2, that is 0.04 / 0.447, or 0.089
            // inward.
            var centre = here + (inward * (ROUNDING / MathF.Abs((arriving.X * inward.Y) - (arriving.Y * inward.X))));
            // The outward normal of the arriving edge, where the arc begins; turn carries it to
            // that of the leaving edge. The same right corner runs from about -63 to +63 degrees.
            var from = MathF.Atan2(-arriving.X, arriving.Y);
            var turn = MathF.Atan2((arriving.X * leaving.Y) - (arriving.Y * leaving.X), Vector2.Dot(arriving, leaving));
            for (var step = 0; step <= ARC_STEPS; step++)
            {
                var (sin, cos) = MathF.SinCos(from + (turn * step / ARC_STEPS));
                // The centre ignores reach, so a greater reach widens the arc and moves the
                // straight edges out by just that much.
                corners[(i * (ARC_STEPS + 1)) + step] = centre + (new Vector2(cos, sin) * (ROUNDING + reach));
            }
        }
    }
}
