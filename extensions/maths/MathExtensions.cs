using System.Numerics;

namespace Quillon.Extensions;

/// <summary>Curves over 0 to 1, and points on a plane. Angles are in radians unless the name says degrees.</summary>
public static class MathExtensions
{
    private const float DEGREE = 0.017453292f;

    /// <summary>Rises from 0 towards the maximum and never reaches it.</summary>
    public static float LimitExtreme(float value, float maximum) => (1 - MathF.Pow(10, -value / 2)) * maximum;

    public static Vector2 RadianToVector2(float radian) => new(MathF.Cos(radian), MathF.Sin(radian));

    public static Vector2 RadianToVector2(float radian, float length) => RadianToVector2(radian) * length;

    public static Vector2 DegreeToVector2(float degree) => RadianToVector2(degree * DEGREE);

    public static Vector2 DegreeToVector2(float degree, float length) => DegreeToVector2(degree) * length;

    public static Vector2 GetPointInDirection(float length, float degree) => DegreeToVector2(degree, length);

    /// <summary>An ease that shoots past its end and settles there.</summary>
    public static float Spring(float from, float to, float time)
    {
        var t = Math.Clamp(time, 0, 1);
        var swing = MathF.Sin(MathF.PI * t * (0.2f + (2.5f * t * t * t)));
        var share = (t + (MathF.Pow(1 - t, 2.2f) * swing)) * (1 + (1.2f * (1 - t)));
        return from + ((to - from) * share);
    }

    public static float EvaluateBinomial(float a, float b, float c, float x) => (((a * x) + b) * x) + c;

    public static float EvaluateTrinomial(float a, float b, float c, float d, float x) => (((((a * x) + b) * x) + c) * x) + d;

    public static float WeightLow(float x) => EvaluateBinomial(-1, 2, 0, x);

    public static float WeightHigh(float x) => x * x;

    public static float WeightLowTri(float x) => EvaluateTrinomial(2, -3, 2, 0, x);

    public static float WeightHighTri(float x) => EvaluateTrinomial(-2, 3, 0, 0, x);

    public static float WeightLowInverseTri(float x) => EvaluateTrinomial(2, -3, 0, 1, x);

    public static float WeightHighInverseTri(float x) => EvaluateTrinomial(-2, 3, -2, 1, x);

    /// <summary>A point on the circle itself is outside.</summary>
    public static bool IsPointInCircle(Vector2 point, Vector2 origin, float radius) =>
        Vector2.DistanceSquared(point, origin) < radius * radius;

    public static float CosAngleBetweenVectors(Vector2 a, Vector2 b) => Vector2.Dot(a, b) / (a.Length() * b.Length());

    /// <returns>The nearest multiple of the step, halves away from 0.</returns>
    public static int RoundIntByStep(int num, int step) =>
        step == 0 ? 0 : (num < 0 ? num - (step / 2) : num + (step / 2)) / step * step;
}
