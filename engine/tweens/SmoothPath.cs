using System.Numerics;

namespace Engine;

/// <summary>A smooth way through some points (a Catmull-Rom spline), walked at an even speed.</summary>
public sealed class SmoothPath
{
    private readonly Vector3[] _samples;
    private readonly float[] _distances;

    /// <param name="points">At least two, the first is the start.</param>
    /// <param name="samples">Straight pieces between two neighbouring points.</param>
    public SmoothPath(IReadOnlyList<Vector3> points, int samples = 10)
    {
        if (points.Count < 2)
            throw new ArgumentException("A path needs at least two points.", nameof(points));

        _samples = new Vector3[((points.Count - 1) * samples) + 1];
        _distances = new float[_samples.Length];
        _samples[0] = points[0];
        for (var i = 1; i < _samples.Length; i++)
        {
            var piece = (i - 1) / samples;
            _samples[i] = Between(points, piece, (i - (piece * samples)) / (float)samples);
            _distances[i] = _distances[i - 1] + Vector3.Distance(_samples[i - 1], _samples[i]);
        }
    }

    public float Length => _distances[^1];

    /// <summary>The place after a share of the way. Below 0 and above 1 the path goes on straight.</summary>
    public Vector3 At(float share)
    {
        if (Length <= 0)
            return _samples[0];

        var way = share * Length;
        var next = Array.BinarySearch(_distances, way);
        next = Math.Clamp(next < 0 ? ~next : next, 1, _samples.Length - 1);
        while (next > 1 && _distances[next] <= _distances[next - 1])
            next--;
        while (next < _samples.Length - 1 && _distances[next] <= _distances[next - 1])
            next++;

        var (from, to) = (_distances[next - 1], _distances[next]);
        return Vector3.Lerp(_samples[next - 1], _samples[next], (way - from) / (to - from));
    }

    private static Vector3 Between(IReadOnlyList<Vector3> points, int piece, float share)
    {
        var (a, b) = (points[piece], points[piece + 1]);
        var before = piece > 0 ? points[piece - 1] : a + a - b;
        var after = piece + 2 < points.Count ? points[piece + 2] : b + b - a;
        var (t, t2, t3) = (share, share * share, share * share * share);
        return 0.5f * ((2 * a) + ((b - before) * t)
            + (((2 * before) - (5 * a) + (4 * b) - after) * t2)
            + (((3 * a) - before - (3 * b) + after) * t3));
    }
}
