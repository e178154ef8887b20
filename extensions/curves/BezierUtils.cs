/*
 * Evaluates Bézier curves by two routes that agree up to rounding: Point sums the control points
 * with binomial weights, while Mix blends neighbours repeatedly. The methods of fixed degree only
 * pack their arguments into an array for one of these. Whole curves go through Sample, which turns
 * a segment count into values of t, and Spline strings Curve pieces together. The rational curves
 * build a knot vector first and weigh each point by Nip. Nothing is kept between calls.
 */
using System.Numerics;

namespace Quillon.Extensions;

/// <summary>
/// Bézier curves, chains of them, and the rational B-spline of one piece. A curve is sampled at the end of each of its
/// segments, so its first point isn't among the samples and its last one is.
/// </summary>
public static class BezierUtils
{
    /// <summary>
    /// t is not clamped: a value outside 0 to 1 extends the curve past its ends.
    /// </summary>
    public static Vector3 CalculateLinearBezierPoint(float t, Vector3 p0, Vector3 p1) => Point(t, p0, p1);
    public static Vector3 CalculateQuadraticBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2) => Point(t, p0, p1, p2);
    public static Vector3 CalculateCubicBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) => Point(t, p0, p1, p2, p3);
    public static Vector3 CalculateQuarticBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, Vector3 p4) =>
        Point(t, p0, p1, p2, p3, p4);
    public static Vector3 CalculateQuinticBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, Vector3 p4, Vector3 p5) =>
        Point(t, p0, p1, p2, p3, p4, p5);

    /// <returns>The origin for a single point, which makes no curve.</returns>
    public static Vector3 CalculateBezierPoint(float t, IReadOnlyList<Vector3> pts) => pts.Count switch
    {
        0 => throw new ArgumentOutOfRangeException(nameof(pts), "A curve needs points."),
        1 => Vector3.Zero,
        _ => Point(t, [.. pts]),
    };

    public static Vector3[] CalculateLinearBezierCurve(Vector3 startPoint, Vector3 endPoint, int segmentNum) =>
        Curve(segmentNum, startPoint, endPoint);

    public static Vector3[] CalculateQuadraticBezierCurve(Vector3 startPoint, Vector3 controlPoint, Vector3 endPoint, int segmentNum) =>
        Curve(segmentNum, startPoint, controlPoint, endPoint);

    public static Vector3[] CalculateCubicBezierCurve(
        Vector3 startPoint, Vector3 controlPoint1, Vector3 controlPoint2, Vector3 endPoint, int segmentNum) =>
        Curve(segmentNum, startPoint, controlPoint1, controlPoint2, endPoint);

    public static Vector3[] CalculateQuarticBezierCurve(
        Vector3 startPoint, Vector3 controlPoint1, Vector3 controlPoint2, Vector3 controlPoint3, Vector3 endPoint, int segmentNum) =>
        Curve(segmentNum, startPoint, controlPoint1, controlPoint2, controlPoint3, endPoint);

    public static Vector3[] CalculateQuinticBezierCurve(
        Vector3 startPoint,
        Vector3 controlPoint1,
        Vector3 controlPoint2,
        Vector3 controlPoint3,
        Vector3 controlPoint4,
        Vector3 endPoint,
        int segmentNum) =>
        Curve(segmentNum, startPoint, controlPoint1, controlPoint2, controlPoint3, controlPoint4, endPoint);

    /// <summary>
    /// Each sample goes through CalculateBezierPoint, so a single control point yields segmentNum
    /// times the origin, and an empty list throws at the first sample.
    /// </summary>
    public static Vector3[] CalculateBezierCurve(IReadOnlyList<Vector3> controlPts, int segmentNum) =>
        Sample(segmentNum, t => CalculateBezierPoint(t, controlPts));

    /// <summary>
    /// Weighing both ends, instead of adding a share of their difference to a, gives exactly b at t
    /// = 1 for finite points.
    /// </summary>
    public static Vector3 mix(Vector3 a, Vector3 b, float t) => (a * (1 - t)) + (b * t);

    /// <summary>
    /// The params call builds a new array, so Mix can overwrite it without touching anything of the
    /// caller's.
    /// </summary>
    public static Vector3 BezierQuadratic(Vector3 A, Vector3 B, Vector3 C, float t) => Mix(t, A, B, C);
    public static Vector3 BezierCubic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, float t) => Mix(t, A, B, C, D);
    public static Vector3 BezierQuartic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 E, float t) => Mix(t, A, B, C, D, E);
    public static Vector3 BezierQuintic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 E, Vector3 F, float t) =>
        Mix(t, A, B, C, D, E, F);
    public static Vector3 BezierSextic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 E, Vector3 F, Vector3 G, float t) =>
        Mix(t, A, B, C, D, E, F, G);
    public static Vector3 BezierSeptic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 E, Vector3 F, Vector3 G, Vector3 H, float t) =>
        Mix(t, A, B, C, D, E, F, G, H);
    public static Vector3 BezierOctic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 E, Vector3 F, Vector3 G, Vector3 H, Vector3 I,
        float t) => Mix(t, A, B, C, D, E, F, G, H, I);
    public static Vector3 BezierNonic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 E, Vector3 F, Vector3 G, Vector3 H, Vector3 I,
        Vector3 J, float t) => Mix(t, A, B, C, D, E, F, G, H, I, J);
    public static Vector3 BezierDecic(Vector3 A, Vector3 B, Vector3 C, Vector3 D, Vector3 E, Vector3 F, Vector3 G, Vector3 H, Vector3 I,
        Vector3 J, Vector3 K, float t) => Mix(t, A, B, C, D, E, F, G, H, I, J, K);

    public static Vector3[] LinearBezierCurve(Vector3 q0, Vector3 q1, int segmentNum) => MixedCurve(segmentNum, q0, q1);
    public static Vector3[] QuadraticBezierCurve(Vector3 q0, Vector3 q1, Vector3 q2, int segmentNum) => MixedCurve(segmentNum, q0, q1, q2);
    public static Vector3[] CubicBezierCurve(Vector3 q0, Vector3 q1, Vector3 q2, Vector3 q3, int segmentNum) =>
        MixedCurve(segmentNum, q0, q1, q2, q3);
    public static Vector3[] QuarticBezierCurve(Vector3 q0, Vector3 q1, Vector3 q2, Vector3 q3, Vector3 q4, int segmentNum) =>
        MixedCurve(segmentNum, q0, q1, q2, q3, q4);
    public static Vector3[] QuinticBezierCurve(Vector3 q0, Vector3 q1, Vector3 q2, Vector3 q3, Vector3 q4, Vector3 q5, int segmentNum) =>
        MixedCurve(segmentNum, q0, q1, q2, q3, q4, q5);
    public static Vector3[] SexticBezierCurve(
        Vector3 q0,
        Vector3 q1,
        Vector3 q2,
        Vector3 q3,
        Vector3 q4,
        Vector3 q5,
        Vector3 q6,
        int segmentNum) => MixedCurve(segmentNum, q0, q1, q2, q3, q4, q5, q6);
    public static Vector3[] SepticBezierCurve(
        Vector3 q0,
        Vector3 q1,
        Vector3 q2,
        Vector3 q3,
        Vector3 q4,
        Vector3 q5,
        Vector3 q6,
        Vector3 q7,
        int segmentNum) => MixedCurve(segmentNum, q0, q1, q2, q3, q4, q5, q6, q7);
    public static Vector3[] OcticBezierCurve(Vector3 q0, Vector3 q1, Vector3 q2, Vector3 q3, Vector3 q4, Vector3 q5, Vector3 q6, Vector3 q7,
        Vector3 q8, int segmentNum) => MixedCurve(segmentNum, q0, q1, q2, q3, q4, q5, q6, q7, q8);
    public static Vector3[] NonicBezierCurve(Vector3 q0, Vector3 q1, Vector3 q2, Vector3 q3, Vector3 q4, Vector3 q5, Vector3 q6, Vector3 q7,
        Vector3 q8, Vector3 q9, int segmentNum) => MixedCurve(segmentNum, q0, q1, q2, q3, q4, q5, q6, q7, q8, q9);
    public static Vector3[] DecicBezierCurve(Vector3 q0, Vector3 q1, Vector3 q2, Vector3 q3, Vector3 q4, Vector3 q5, Vector3 q6, Vector3 q7,
        Vector3 q8, Vector3 q9, Vector3 q10, int segmentNum) => MixedCurve(segmentNum, q0, q1, q2, q3, q4, q5, q6, q7, q8, q9, q10);

    /// <summary>
    /// With n points there are n - 1 straight pieces, hence (n - 1) * segmentNum samples.
    /// </summary>
    public static List<Vector3> CalculateLinearBezierSpline(IReadOnlyList<Vector3> controlPts, int segmentNum) =>
        Spline(controlPts, 1, segmentNum);
    public static List<Vector3> CalculateQuadraticBezierSpline(IReadOnlyList<Vector3> controlPts, int segmentNum) =>
        Spline(controlPts, 2, segmentNum);
    public static List<Vector3> CalculateCubicBezierSpline(IReadOnlyList<Vector3> controlPts, int segmentNum) =>
        Spline(controlPts, 3, segmentNum);

    /// <returns>The binomial coefficients of a row, exact up to row 33.</returns>
    public static List<int> PascalsTriangleRow(int row)
    {
        // The leading 1 is the whole result for row 0, where the loop doesn't run.
        List<int> coefficients = [1];
        // Each entry comes from the one before: row 4 runs 1, 4, 4 * 3 / 2 = 6, 6 * 2 / 3 = 4, 1.
        // Multiplying before dividing leaves no remainder, and the product needs a long because it
        // can exceed an int whose quotient still fits.
        for (var i = 0; i < row; i++)
            coefficients.Add((int)((long)coefficients[i] * (row - i) / (i + 1)));
        return coefficients;
    }

    /// <returns>The knots of a single piece through all points.</returns>
    public static float[] CalcualteKnotVector(int ContolPointCount) =>
        [.. Enumerable.Repeat(0f, ContolPointCount), .. Enumerable.Repeat(1f, ContolPointCount)];

    /// <returns>Nothing when there are too few points for the degree.</returns>
    public static List<float> CalcualteKnotVector(int Degree, int ContolPointCount, bool IsUniform)
    {
        // With fewer than Degree + 1 points the divisor ContolPointCount - Degree below would be
        // zero or negative.
        if (ContolPointCount == 0 || ContolPointCount < Degree + 1)
            return [];

        // Index of the last knot, as there is one knot for each point and Degree + 1 more.
        var last = Degree + ContolPointCount;
        // Degree 2 with 4 points makes 7 knots: 0, 1/6, 2/6 and so on up to 1 when uniform,
        // otherwise 0, 0, 0, 0.5, 1, 1, 1. There the clamp repeats each end Degree + 1 times,
        // which makes the curve meet its first and last point.
        return [.. Enumerable.Range(0, last + 1).Select(i => IsUniform
            ? i / (float)last
            : Math.Clamp((i - Degree) / (float)(ContolPointCount - Degree), 0, 1))];
    }

    /// <summary>The share that the i-th point has of a B-spline of degree p at t, by the recurrence of Cox and de Boor.</summary>
    public static float Nip(int i, int p, float[] U, float t)
    {
        // Index of the last knot; m - p - 1 is then the index of the last point.
        var m = U.Length - 1;
        // The spans below exclude their upper end, so at the last knot no point would get a share.
        // Here the last point takes all of it.
        if ((i == 0 && t == U[0]) || (i == m - p - 1 && t == U[m]))
            return 1;

        // Outside these p + 2 knots the point has no influence.
        if (t < U[i] || t >= U[i + p + 1])
            return 0;

        // Shares of degree 0: 1 for the span that holds t, 0 for the others. A repeated knot makes
        // an empty span, which stays 0.
        var N = new float[p + 1];
        for (var j = 0; j <= p; j++)
            N[j] = t >= U[i + j] && t < U[i + j + 1] ? 1 : 0;

        // Each round raises the degree by one in place and needs one entry fewer, until N[0] holds
        // the share of degree p.
        for (var k = 1; k <= p; k++)
        {
            // saved carries the left term of the entry about to be written. A zero share skips the
            // division, whose knots may coincide.
            var saved = N[0] == 0 ? 0 : (t - U[i]) * N[0] / (U[i + k] - U[i]);
            for (var j = 0; j <= p - k; j++)
            {
                var (left, right) = (U[i + j + 1], U[i + j + k + 1]);
                // A zero share adds nothing, and its knots may coincide, so only the carried term
                // is stored.
                if (N[j + 1] == 0)
                {
                    (N[j], saved) = (saved, 0);
                    continue;
                }

                // A nonzero share means t lies in a span between left and right, so the divisor is
                // positive.
                var share = N[j + 1] / (right - left);
                N[j] = saved + ((right - t) * share);
                saved = (t - left) * share;
            }
        }

        // For i = 1, p = 2, knots 0, 0, 0, 1, 1, 1 and t = 0.5, N starts as 0, 1, 0, becomes 0.5,
        // 0.5 and ends at 0.25 + 0.25 = 0.5.
        return N[0];
    }

    /// <summary>
    /// The degree is one less than the number of points, so knots needs two entries for each point,
    /// as CalcualteKnotVector(int) makes them. weights needs at least one entry for each point.
    /// </summary>
    public static Vector3 CalculateRationalBSplinePoint(float t, IReadOnlyList<Vector3> pts, IReadOnlyList<float> weights, float[] knots)
    {
        var (sum, total) = (Vector3.Zero, 0f);
        for (var i = 0; i < pts.Count; i++)
        {
            var share = Nip(i, pts.Count - 1, knots, t) * weights[i];
            sum += pts[i] * share;
            total += share;
        }

        // Dividing by the total makes only the ratio of the weights matter: doubling them all
        // leaves the point where it is.
        return pts.Count == 0 ? Vector3.Zero : sum / total;
    }

    public static Vector2 CalculateRationalBSplinePoint(float t, Vector2[] pts, float[] weights, float[] knots)
    {
        // Each axis is summed on its own, so a Z of 0 has no effect on X and Y.
        var point = CalculateRationalBSplinePoint(t, Array.ConvertAll(pts, p => new Vector3(p, 0)), weights, knots);
        return new(point.X, point.Y);
    }

    public static Vector3[] CalculateRationalBSplineCurve(IReadOnlyList<Vector3> controlPts, IReadOnlyList<float> weights, int segmentNum)
    {
        // The knots depend only on the number of points, so one array serves all samples.
        var knots = CalcualteKnotVector(controlPts.Count);
        return Sample(segmentNum, t => CalculateRationalBSplinePoint(t, controlPts, weights, knots));
    }

    public static List<Vector2> CalculateRationalBSplineCurve(Vector2[] controlPts, float[] weights, int segmentNum)
    {
        var knots = CalcualteKnotVector(controlPts.Length);
        return [.. Sample(segmentNum, t => CalculateRationalBSplinePoint(t, controlPts, weights, knots))];
    }

    /// <summary>Weighs all points at once.</summary>
    private static Vector3 Point(float t, params Vector3[] points)
    {
        var degree = points.Length - 1;
        var coefficients = PascalsTriangleRow(degree);
        var sum = Vector3.Zero;
        // At t = 0 the first factor is Pow(0, 0) = 1, so the ends come out as the first and last
        // point.
        for (var i = 0; i <= degree; i++)
            sum += points[i] * (coefficients[i] * MathF.Pow(1 - t, degree - i) * MathF.Pow(t, i));
        return sum;
    }

    /// <summary>Mixes neighbours until one point is left.</summary>
    private static Vector3 Mix(float t, params Vector3[] points)
    {
        // Each round leaves one point fewer. Values 0, 10, 0 at t = 0.5 become 5, 5 and then 5.
        for (var left = points.Length - 1; left > 0; left--)
        {
            // Going upwards matters: points[i + 1] must still hold its value from the previous
            // round.
            for (var i = 0; i < left; i++)
                points[i] = mix(points[i], points[i + 1], t);
        }

        return points[0];
    }

    /// <summary>
    /// Point only reads the array, so all samples can share it.
    /// </summary>
    private static Vector3[] Curve(int segmentNum, params Vector3[] points) => Sample(segmentNum, t => Point(t, points));

    /// <summary>
    /// Mix overwrites its array, so each sample gets a fresh copy; a shared one would spoil the
    /// samples after the first.
    /// </summary>
    private static Vector3[] MixedCurve(int segmentNum, params Vector3[] points) => Sample(segmentNum, t => Mix(t, [.. points]));

    private static List<Vector3> Spline(IReadOnlyList<Vector3> points, int degree, int segmentNum)
    {
        var spline = new List<Vector3>();
        // Neighbouring pieces share an end point, hence the step of degree. Seven points of degree
        // 3 make pieces from 0 and 3; an eighth would be left out, as it can't complete a piece.
        // Since a piece omits its first point, joints aren't doubled.
        for (var first = 0; first + degree < points.Count; first += degree)
            spline.AddRange(Curve(segmentNum, [.. points.Skip(first).Take(degree + 1)]));
        return spline;
    }

    /// <summary>
    /// Four segments give t = 0.25, 0.5, 0.75 and 1. Zero segments give an empty array, a negative
    /// count throws.
    /// </summary>
    private static T[] Sample<T>(int segmentNum, Func<float, T> point) =>
        [.. Enumerable.Range(1, segmentNum).Select(i => point(i / (float)segmentNum))];
}
