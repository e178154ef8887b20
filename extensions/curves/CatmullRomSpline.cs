using System.Numerics;
using Engine;

namespace Quillon.Extensions;

/// <summary>A smooth curve through all of its points.</summary>
public static class CatmullRomSpline
{
    /// <returns>A point between p1 and p2.</returns>
    public static Vector3 CalculateCatmullRomPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) => 0.5f * (
        (2 * p1)
        + ((p2 - p0) * t)
        + (((2 * p0) - (5 * p1) + (4 * p2) - p3) * t * t)
        + (((3 * p1) - p0 - (3 * p2) + p3) * t * t * t));

    /// <inheritdoc cref="CalculateCatmullRomPoint(float, Vector3, Vector3, Vector3, Vector3)"/>
    public static Vector2 CalculateCatmullRomPoint(float lerp, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3)
    {
        var point = CalculateCatmullRomPoint(lerp, new Vector3(p0, 0), new Vector3(p1, 0), new Vector3(p2, 0), new Vector3(p3, 0));
        return new(point.X, point.Y);
    }

    /// <summary>A point of the piece that begins at one of the objects.</summary>
    public static Vector3 CalculateCatmullRomPoint(float t, int p, IReadOnlyList<Transform> controlPointsList, bool loop)
    {
        return CalculateCatmullRomPoint(t, At(p - 1), controlPointsList[p].Position, At(p + 1), At(p + 2));

        Vector3 At(int i) => controlPointsList[CatmullRomClampListPos(i, controlPointsList.Count, loop)].Position;
    }

    /// <summary>A point of the piece that begins at one of the points.</summary>
    public static Vector2 CalculateCatmullRomPoint(float lerp, int index, IReadOnlyList<Vector2> controlPointsList, bool loop)
    {
        return CalculateCatmullRomPoint(lerp, At(index - 1), controlPointsList[index], At(index + 1), At(index + 2));

        Vector2 At(int i) => controlPointsList[CatmullRomClampListPos(i, controlPointsList.Count, loop)];
    }

    /// <summary>The place of a neighbour that may lie one before or two behind the list.</summary>
    public static int CatmullRomClampListPos(int pos, int length, bool loop)
    {
        if (!loop)
            return Math.Clamp(pos, 0, length - 1);

        return pos < 0 ? length - 1 : pos > length ? 1 : pos == length ? 0 : pos;
    }
}
