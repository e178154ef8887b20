using System.Numerics;

namespace Amberlea.Overworld;

/// <summary>The lie of the land, measured from the hive: where lanes and waters run, and what the ground of each quarter is.</summary>
public static class Valley
{
    /// <summary>In the world. Every route ends here.</summary>
    public static readonly Vector2 HIVE = new(8.153f, -1.231f);

    /// <summary>All that the camera may show.</summary>
    public static readonly Rect BOUNDS = Rect.Between(new(-32, -17.5f), new(23, 9.5f));

    /// <summary>Where the cart of an event stops; the snail comes to its upper left.</summary>
    public static readonly Vector2 CART = new(-2.3f, 0.7f);

    /// <summary>Beyond it the woods begin.</summary>
    public static readonly Oval CLEARING = new(new(-8, -4), new(20.5f, 10.2f));

    public static readonly Oval HOME_MEADOW = new(new(-1.4f, 1.3f), new(6, 2.9f));
    public static readonly Oval LANTERN_LANE = new(new(-4.6f, -2.6f), new(5, 2.6f));
    public static readonly Oval GREEN = new(new(-12, 0.9f), new(2.5f, 1.25f));
    public static readonly Oval MARKET = new(new(-12, -6.2f), new(3.1f, 1.3f));
    public static readonly Oval MILLWATER = new(new(-20.4f, -2.4f), new(4.8f, 2.8f));
    public static readonly Oval WHEAT_FIELD = new(new(-17.6f, -8.2f), new(1.9f, 0.8f));
    public static readonly Oval KILN_BANK = new(new(3.4f, -6.4f), new(5, 2.3f));
    public static readonly Oval HILL = new(new(-5.5f, -10.3f), new(5.5f, 2.5f));
    public static readonly Oval HILLTOP = new(new(-5, -8.6f), new(1.9f, 0.85f));
    public static readonly Oval SPRING = new(new(-11.8f, -2.2f), new(1.1f, 0.5f));
    public static readonly Oval ISLAND = new(new(14, -2.1f), new(4.2f, 2.1f));

    /// <summary>From north to south; the sea lies to its right.</summary>
    public static readonly Course COAST = new(0,
    [
        9, 15, 8, 11, 6.5f, 7, 5.4f, 4, 5.7f, 1.5f, 5.3f, -0.8f, 6.4f, -2.6f, 7.9f, -4,
        9.9f, -5.2f, 10.6f, -7, 9.8f, -9, 7.8f, -11, 6.6f, -13.5f, 7, -19, 7.4f, -23,
    ]);

    public static readonly Course RIVER = new(2,
    [
        -19, 15, -20, 11, -22, 7, -21.8f, 3.2f, -23.4f, 0.3f, -26, -1.4f, -26.4f, -3.5f,
        -24.2f, -4.7f, -22, -5.3f, -21.1f, -7.6f, -22.6f, -12, -21, -19, -20.5f, -23,
    ]);

    public static readonly Course BROOK = new(0.62f,
    [
        -11.6f, -2.25f, -9.8f, -2.8f, -8.6f, -3.4f, -7.6f, -4.3f, -6.6f, -5.2f, -5, -5.9f, -3.4f, -6.9f, -1.6f, -7.4f,
        0, -8, 1.4f, -8.5f, 3, -9.1f, 5.4f, -9.1f, 8, -8.4f, 10.6f, -8.7f,
    ]);

    public static readonly IReadOnlyList<Course> LANES =
    [
        // From the hive down Lantern Lane and over the bridge to the market.
        new(0.7f, [0, -0.3f, -0.8f, -1.1f, -2.6f, -1.45f, -4.6f, -1.7f, -6, -2.8f, -7.2f, -3.6f, -8.7f, -4.3f, -9.6f, -5, -11, -5.7f]),

        // To the green, and on to the river.
        new(0.6f, [-5.1f, -2, -6.4f, -1, -7.4f, 0.3f, -9.3f, 0.9f]),
        new(0.6f, [-14.2f, 0.1f, -15.6f, -0.6f, -17.4f, -0.6f, -18.4f, -1.2f, -19.4f, -2.2f, -21, -2.5f, -22.5f, -3.3f, -23.7f, -3.5f]),
        new(0.6f, [-13.4f, -5.6f, -14.9f, -4.7f, -16.4f, -3.5f, -18, -3.1f, -19.4f, -2.25f]),
        new(0.44f, [-20.1f, -2.4f, -20.4f, -3.4f, -20.7f, -4.3f]),
        new(0.44f, [-14.4f, -6.4f, -15.2f, -6.75f, -16, -6.6f]),

        // To Kiln Bank.
        new(0.6f, [-4.3f, -1.7f, -4.1f, -2.8f, -3.1f, -3.9f, -1.4f, -4.6f, 0.6f, -5, 2.4f, -4.85f, 5, -5.3f, 6.6f, -6.2f, 7.9f, -6.5f]),
        new(0.44f, [-3.1f, -3.9f, -3.6f, -4.8f, -4.9f, -5.05f]),
        new(0.44f, [0.7f, -5.9f, -0.6f, -6.6f, -2, -6.6f]),

        // Over the hill and back across the brook.
        new(0.54f,
        [
            -9.8f, -6.6f, -8.3f, -7.1f, -7.7f, -8.2f, -7.5f, -9.6f, -6, -10.4f, -4, -10.7f, -2, -10.7f, 0.2f, -10.2f,
            1.8f, -9.25f, 3.1f, -8.5f, 3.1f, -7.5f, 1.6f, -7, 0.8f, -6, 0.5f, -5,
        ]),
        new(0.44f, [-8.4f, -7.05f, -7.7f, -7.15f, -7, -7.05f]),
    ];

    /// <returns>How far a point lies out at sea; below 0 on land.</returns>
    public static float Offshore(Vector2 point) => point.X - COAST.Points.MinBy(p => MathF.Abs(p.Y - point.Y)).X;
}

/// <summary>A patch of ground, a little out of round.</summary>
public readonly record struct Oval(Vector2 Centre, Vector2 Radius)
{
    private const int CORNERS = 56;

    /// <returns>0 in the middle, about 1 at the edge.</returns>
    public float Reach(Vector2 point) => ((point - Centre) / Radius).Length();

    /// <summary>The same shape with a rim, which is half as wide where it is seen from above.</summary>
    /// <param name="drop">Moves it down, for the face of a bank.</param>
    public Vector2[] Outline(float rim = 0, float drop = 0)
    {
        var outline = new Vector2[CORNERS + 1];
        for (var i = 0; i <= CORNERS; i++)
        {
            var angle = MathF.Tau * i / CORNERS;
            var swell = 1 + (0.045f * MathF.Sin((3 * angle) + Centre.X)) + (0.03f * MathF.Sin((5 * angle) + Centre.Y));
            var radius = (Radius * swell) + new Vector2(rim, rim * Course.SLANT);
            outline[i] = Centre + (new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius) - new Vector2(0, drop);
        }

        return outline;
    }
}

/// <summary>A lane or a water that winds through some points.</summary>
public sealed class Course
{
    /// <summary>How much of the ground's depth is left when it is seen at the map's angle.</summary>
    public const float SLANT = 0.62f;

    private const float STEP = 0.28f;

    /// <param name="through">x and y in turn.</param>
    public Course(float width, float[] through)
    {
        var path = new SmoothPath([.. through.Chunk(2).Select(p => new Vector3(p[0], p[1], 0))]);
        var steps = (int)MathF.Ceiling(path.Length / STEP);
        Width = width;
        Points = [.. Enumerable.Range(0, steps + 1).Select(i => path.At(i / (float)steps).AsVector2())];
    }

    public float Width { get; }

    public IReadOnlyList<Vector2> Points { get; }

    /// <summary>Whether a point lies on it, or no further from its edge than the margin.</summary>
    public bool IsNear(Vector2 point, float margin)
    {
        var reach = (Width / 2) + margin;
        for (var i = 0; i < Points.Count; i++)
        {
            if (((Points[i] - point) / new Vector2(1, SLANT)).LengthSquared() < reach * reach)
                return true;
        }

        return false;
    }

    /// <param name="side">1 for its left bank, -1 for its right.</param>
    /// <inheritdoc cref="Oval.Outline"/>
    public Vector2[] Bank(int side, float rim = 0, float drop = 0) =>
    [
        .. Points.Select((point, i) =>
        {
            var way = Vector2.Normalize((Points[Math.Min(i + 1, Points.Count - 1)] - Points[Math.Max(i - 1, 0)]) / new Vector2(1, SLANT));
            var half = (Width / 2 * (1 + (0.1f * MathF.Sin((i * 0.55f) + side)))) + rim;
            return point + (new Vector2(-way.Y, way.X * SLANT) * half * side) - new Vector2(0, drop);
        }),
    ];
}
