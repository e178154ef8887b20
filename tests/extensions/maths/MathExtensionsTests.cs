/*
 * Checks the helpers for rounding, weighting curves, spring motion, points and colours against
 * fixed numbers. The weighting curves go through one table that pins their start, middle and end.
 */
using System.Numerics;
using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public class MathExtensionsTests
{
    /// <summary>
    /// 10 lies midway between 8 and 12: 10 / 4 = 2.5 goes up to 3 steps, which is 12. A step of 0
    /// gives 0 and does not divide by zero.
    /// </summary>
    [Theory]
    [InlineData(7, 5, 5)]
    [InlineData(8, 5, 10)]
    [InlineData(-8, 5, -10)]
    [InlineData(10, 4, 12)]
    [InlineData(10, 0, 0)]
    public void Numbers_are_rounded_to_a_step(int number, int step, int expected) =>
        Assert.Equal(expected, MathExtensions.RoundIntByStep(number, step));

    [Fact]
    public void Curves_begin_and_end_where_they_should()
    {
        // Positions outside 0 to 1 are held at the ends, yet in between the spring swings past its
        // goal of 6.
        Assert.Equal((2f, 6f), (MathExtensions.Spring(2, 6, -1), MathExtensions.Spring(2, 6, 2)));
        Assert.True(MathExtensions.Spring(2, 6, 0.6f) > 6);

        (Func<float, float> Curve, float Start, float Half, float End)[] curves =
        [
            (MathExtensions.WeightLow, 0, 0.75f, 1),
            (MathExtensions.WeightHigh, 0, 0.25f, 1),
            (MathExtensions.WeightLowTri, 0, 0.5f, 1),
            (MathExtensions.WeightHighTri, 0, 0.5f, 1),
            (MathExtensions.WeightLowInverseTri, 1, 0.5f, 0),
            (MathExtensions.WeightHighInverseTri, 1, 0.5f, 0),
        ];
        foreach (var (curve, start, half, end) in curves)
            Assert.Equal((start, half, end), (curve(0), curve(0.5f), curve(1)));

        Assert.Equal(9, MathExtensions.LimitExtreme(2, 10), 3);
    }

    [Fact]
    public void Points_and_colours_are_compared()
    {
        // The angle is in degrees. The tolerance is needed because the cosine of 90 degrees is not
        // exactly 0 in floating point.
        Assert.True(Vector2.Distance(new(0, 2), MathExtensions.GetPointInDirection(2, 90)) < 1e-5);
        // The point is exactly 5 away, so the rim does not belong to the circle.
        Assert.False(MathExtensions.IsPointInCircle(new(3, 4), Vector2.Zero, 5));
        Assert.True(new Color(0.5f, 0, 0).IsApproximately(new(0.501f, 0, 0)));
        Assert.False(new Color(0.5f, 0, 0).IsApproximately(new(0.51f, 0, 0)));
    }
}
