/*
 * Checks Bézier and Catmull-Rom curves, easing functions and the interpolators that move a value
 * towards a goal. Several curves are computed in two ways and compared through AssertClose, which
 * allows for rounding. The others are held against numbers that can be worked out by hand. The
 * tests that need many points share POINTS and only read it.
 */
using System.Numerics;
using Quillon.Extensions;
using Quillon.Extensions.Animation;

namespace Amberlea.Tests.Extensions;

public class CurvesTests
{
    /// <summary>
    /// Eleven points are what a curve of degree ten needs. The remainder makes the middle
    /// coordinate jump, so the points do not lie on one line: i = 3 gives (3, 2, 7).
    /// </summary>
    private static readonly Vector3[] POINTS = [.. Enumerable.Range(0, 11).Select(i => new Vector3(i, i * i % 7, 10 - i))];

    [Fact]
    public void Both_ways_to_reckon_a_curve_agree()
    {
        var p = POINTS;
        AssertClose(
            BezierUtils.CalculateCubicBezierCurve(p[0], p[1], p[2], p[3], 4), BezierUtils.CubicBezierCurve(p[0], p[1], p[2], p[3], 4));
        AssertClose(
            BezierUtils.CalculateBezierCurve(p, 8),
            BezierUtils.DecicBezierCurve(p[0], p[1], p[2], p[3], p[4], p[5], p[6], p[7], p[8], p[9], p[10], 8));

        // With equal weights the rational curve is the plain one; a heavy point draws it near.
        AssertClose(BezierUtils.CalculateBezierCurve(p[..4], 5), BezierUtils.CalculateRationalBSplineCurve(p[..4], [2, 2, 2, 2], 5));
        // The first of two samples lies at t = 0.5, where the weights are 0.25, 250 and 0.25. That
        // gives x = 250.5 / 250.5 = 1 and y = 2250 / 250.5, about 8.98, close to the heavy point.
        Assert.True(Vector2.Distance(new(1, 9),
            BezierUtils.CalculateRationalBSplineCurve([new(0, 0), new(1, 9), new(2, 0)], [1, 500, 1], 2)[0]) < 0.1f);
        // A single point makes no curve: the result is zero, not the point (1, 1, 9).
        Assert.Equal(Vector3.Zero, BezierUtils.CalculateBezierPoint(0.5f, p[1..2]));
    }

    [Fact]
    public void Curves_are_sampled_at_the_ends_of_their_segments()
    {
        // Four segments give four points, at t = 1/4 to 1. The start is left out, so pieces can be
        // strung together without doubled points.
        Assert.Equal(
            [0.25f, 0.5f, 0.75f, 1], BezierUtils.CalculateLinearBezierCurve(Vector3.Zero, Vector3.UnitX, 4).Select(point => point.X));

        var spline = BezierUtils.CalculateQuadraticBezierSpline(POINTS[..6], 2); // the sixth point completes no piece
        // The pieces share a point: index 2 ends the first and begins the second.
        AssertClose(
            [.. BezierUtils.CalculateBezierCurve(POINTS[..3], 2), .. BezierUtils.CalculateBezierCurve(POINTS[2..5], 2)], [.. spline]);
        Assert.Empty(BezierUtils.CalculateCubicBezierSpline(POINTS[..3], 2));
    }

    [Fact]
    public void Knots_and_coefficients()
    {
        Assert.Equal([1, 4, 6, 4, 1], BezierUtils.PascalsTriangleRow(4));
        // This still fits an int, but 30! overflows even a long, so the row cannot be built from
        // plain integer factorials.
        Assert.Equal(155117520, BezierUtils.PascalsTriangleRow(30)[15]);
        Assert.Equal([0, 0, 0, 1, 1, 1], BezierUtils.CalcualteKnotVector(3));
        // Degree 2 with 4 points needs 4 + 2 + 1 = 7 knots. The closed ends repeat 0 and 1 three
        // times; the uniform form below spreads the knots evenly, so index 5 is 5/6. Two points
        // are too few for degree 2 and give no knots.
        Assert.Equal([0, 0, 0, 0.5f, 1, 1, 1], BezierUtils.CalcualteKnotVector(2, 4, false));
        Assert.Equal(5 / 6f, BezierUtils.CalcualteKnotVector(2, 4, true)[5]);
        Assert.Empty(BezierUtils.CalcualteKnotVector(2, 2, true));
    }

    [Fact]
    public void A_smooth_line_passes_its_points_and_can_close()
    {
        Vector2[] square = [new(0, 0), new(2, 0), new(2, 2), new(0, 2)];
        Assert.Equal(square[3], CatmullRomSpline.CalculateCatmullRomPoint(0, 3, square, true));
        Assert.Equal(square[0], CatmullRomSpline.CalculateCatmullRomPoint(1, 3, square, true));
        // Segment 3 runs from the last point back to the first, with (2, 2) and (2, 0) as outer
        // neighbours. Halfway the formula gives x = (-2 - 2) / 16 = -0.25 and y = (-2 + 9 * 2) /
        // 16 = 1.
        Assert.Equal(new(-0.25f, 1), CatmullRomSpline.CalculateCatmullRomPoint(0.5f, 3, square, true));
        // With looping, positions wrap around the five entries: -1 becomes 4 and 6 becomes 1.
        // Without it, 7 is held at the last index, 4.
        Assert.Equal([4, 0, 1, 4], [
            CatmullRomSpline.CatmullRomClampListPos(-1, 5, true), CatmullRomSpline.CatmullRomClampListPos(5, 5, true),
            CatmullRomSpline.CatmullRomClampListPos(6, 5, true), CatmullRomSpline.CatmullRomClampListPos(7, 5, false)]);
    }

    [Fact]
    public void Every_ease_goes_from_nothing_to_all()
    {
        (Func<float, float> Ease, float Quarter)[] eases =
        [
            (Easing.Quadratic.InOut, 0.125f), (Easing.Cubic.In, 0.015625f), (Easing.Quartic.Out, 0.68359375f),
            (Easing.Quintic.InOut, 0.015625f),
            (Easing.Sinusoidal.Out, 0.38268343f), (Easing.Exponential.In, 0.005524272f), (Easing.Circular.In, 0.031754162f),
            (Easing.Elastic.In, 0.0039062f), (Easing.Elastic.Out, 1.125f), (Easing.Elastic.InOut, 0),
            (Easing.Back.In, -0.06413656f), (Easing.Bounce.Out, 0.47265625f),
        ];
        foreach (var (ease, quarter) in eases)
        {
            Assert.Equal(0, ease(0), 3);
            // The value at a quarter tells the curves apart, since they agree at both ends. It may
            // leave the range from 0 to 1: Elastic.Out reaches 1.125 and Back.In falls below 0.
            Assert.Equal(quarter, ease(0.25f), 4);
            Assert.Equal(1, ease(1), 3);
        }
    }

    /// <summary>
    /// With 0.1 the value covers two fifths of the gap: 0 to 10 gives 4, and 10 to 0 gives 6. The
    /// two tiny gaps are closed in one step.
    /// </summary>
    [Theory]
    [InlineData(0, 10, 4)]
    [InlineData(9.99f, 10, 10)]
    [InlineData(0, 0.001f, 0.001f)]
    [InlineData(10, 0, 6)]
    public void A_number_nears_its_goal_and_never_passes_it(float current, float goal, float expected)
    {
        ValueInterpolator.Interpolate(() => goal, () => current, value => Assert.Equal(expected, value, 4), 0.1f);
        ValueInterpolator.Interpolate(() => new(0, goal, 0), () => new(0, current, 0), value => Assert.Equal(expected, value.Y, 2), 0.1f);
    }

    [Fact]
    public void An_angle_takes_the_shorter_way()
    {
        // Across the turn from 360 to 0 the gap is only 20, and two fifths of it are 8: 350 + 8 =
        // 358, and the other way 10 - 8 = 2.
        ValueInterpolator.InterpolateLooped(() => 10, () => 350, value => Assert.Equal(358, value, 3), 360, 0.1f);
        ValueInterpolator.InterpolateLooped(() => 350, () => 10, value => Assert.Equal(2, value, 3), 360, 0.1f);

        // Two fifths of the gap would lead to 9.94, but the least step of 10 / 50 = 0.2 is wider
        // than the gap of 0.1, so the value stops at the goal.
        var interpolator = new ValueInterpolator { GoalValue = 10, CurrentValue = 9.9f };
        Assert.Equal(10, interpolator.Update(0.1f), 4); // at least a fiftieth of the goal
        Assert.Equal(9.9f, interpolator.LastValue);
    }

    private static void AssertClose(Vector3[] expected, Vector3[] actual)
    {
        // Zip ends with the shorter array, so without this check missing points would go
        // unnoticed.
        Assert.Equal(expected.Length, actual.Length);
        Assert.All(expected.Zip(actual), pair => Assert.True(Vector3.Distance(pair.First, pair.Second) < 1e-3, $"{pair}"));
    }
}
