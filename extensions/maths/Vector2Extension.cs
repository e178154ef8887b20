/*
 * Small helpers for two-dimensional vectors, each working on its arguments alone.
 */
using System.Numerics;

namespace Quillon.Extensions;

public static class Vector2Extension
{
    public static Vector3 ToVector3(this Vector2 vector2, float z) => new(vector2, z);

    /// <summary>
    /// Allows var (x, y) = vector.
    /// </summary>
    public static void Deconstruct(this Vector2 vector2, out float x, out float y) => (x, y) = (vector2.X, vector2.Y);

    /// <param name="degrees">Counter-clockwise.</param>
    public static Vector2 Rotate(this Vector2 v, float degrees)
    {
        // Turns (1, 0) by 90 degrees into (0, 1), up to rounding.
        var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 180));
        return new((v.X * cos) - (v.Y * sin), (v.X * sin) + (v.Y * cos));
    }
}

public static class Vector2Ex
{
    /// <summary>
    /// Compare it with a squared length: (0, 0) to (3, 4) gives 25.
    /// </summary>
    public static float SquaredDistance(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b);
}
