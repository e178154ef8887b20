/*
 * Builds path strings for SVG from numbers: polygons with rounded corners, from which hexagons and
 * stars are made, and irregular patches. Patch takes its wobble from Dice, whose every draw moves
 * the state on, so the same seed gives the same shape only with the same order of calls.
 */
namespace Amberlea.ContentBuild.Pictures;

/// <summary>Paths that are counted rather than drawn.</summary>
public static class Outlines
{
    /// <summary>A polygon with soft corners.</summary>
    public static string Polygon(IReadOnlyList<(double X, double Y)> points, double corner)
    {
        var path = "";
        for (var i = 0; i < points.Count; i++)
        {
            var (x, y) = points[i];
            string Towards((double X, double Y) other)
            {
                var length = Math.Sqrt((other.X - x) * (other.X - x) + (other.Y - y) * (other.Y - y));
                // At most half the edge, so that two corners meet in its middle and don't cross:
                // an edge of 10 with a corner of 8 gives .5. Neighbouring points must differ, as
                // their distance divides.
                var part = Math.Min(corner, length / 2) / length;
                return $"{Art.Number(x + (other.X - x) * part)} {Art.Number(y + (other.Y - y) * part)}";
            }

            path += $"{(i == 0 ? "M" : "L")}{Towards(points[(i + points.Count - 1) % points.Count])}Q{Art.Number(x)} {Art.Number(y)} {Towards(points[(i + 1) % points.Count])}";
        }

        return path + "Z";
    }

    /// <summary>A soft honeycomb cell that stands on its tip.</summary>
    public static string Hexagon(double radius, double corner, double x = 0, double y = 0) =>
        Polygon(
            [.. Enumerable.Range(0, 6).Select(i => (x + radius * Math.Sin(i * Math.PI / 3), y - radius * Math.Cos(i * Math.PI / 3)))],
            corner);

    /// <summary>
    /// Corners alternate between outer and inner radius, starting with a tip at the top. Five
    /// points give ten corners, 36 degrees apart.
    /// </summary>
    public static string Star(double outer, double inner, double corner, int points = 5) =>
        Polygon([.. Enumerable.Range(0, 2 * points).Select(i =>
    {
        var radius = i % 2 == 0 ? outer : inner;
        return (radius * Math.Sin(i * Math.PI / points), -radius * Math.Cos(i * Math.PI / points));
    })], corner);

    /// <summary>A soft closed shape through wobbling points.</summary>
    public static string Patch(double x, double y, double radiusX, double radiusY, Dice dice, int points = 9)
    {
        // The list is essential: read lazily, each access would roll the dice again and the curves
        // would no longer join.
        var p = Enumerable.Range(0, points).Select(i =>
            (
                X: x + radiusX * dice.Between(.78, 1.16) * Math.Cos(2 * Math.PI * i / points),
                Y: y + radiusY * dice.Between(.78, 1.16) * Math.Sin(2 * Math.PI * i / points))).ToList();
        string Middle(int a, int b) => $"{Art.Number((p[a].X + p[b].X) / 2)} {Art.Number((p[a].Y + p[b].Y) / 2)}";
        // The curve runs through the middles between points and only bends towards the points,
        // which keeps the joints smooth.
        return $"M{Middle(points - 1, 0)}" + string.Concat(
            p.Select((q, i) => $"Q{Art.Number(q.X)} {Art.Number(q.Y)} {Middle(i, (i + 1) % points)}")) + "Z";
    }
}

/// <summary>Random numbers that are the same on every machine and in every version, so that pictures never change by themselves.</summary>
public sealed class Dice(uint seed)
{
    /// <summary>
    /// The 1 keeps seed 0 from giving state 0, which the shifts could never leave.
    /// </summary>
    private uint _state = seed * 2654435761 + 1;

    public double Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return _state / (double)uint.MaxValue;
    }

    public double Between(double low, double high) => low + (high - low) * Next();

    /// <summary>
    /// Next can return exactly 1, which for three choices would give index 3, so it is held at 2.
    /// The list must not be empty.
    /// </summary>
    public T Pick<T>(params IReadOnlyList<T> choices) => choices[Math.Min(choices.Count - 1, (int)(Next() * choices.Count))];
}
