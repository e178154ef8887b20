/*
 * Turns a mono sound, one sample at a time, into the left and right answer of a room. Each call of
 * Answer filters the sample, keeps it for the early echoes, blurs it and feeds it into eight delay
 * paths, whose mixed outputs flow back into them. All its memory lies in ring buffers that share
 * the clock _time, so samples must come in order and each sound needs an instance of its own.
 */
using System.Runtime.Intrinsics;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>A small room with wooden walls: a few early echoes, then eight paths that feed one another. High notes fade first.</summary>
internal sealed class Room(double seconds)
{
    /// <summary>
    /// Ring sizes must be powers of two, because positions wrap by a mask, and larger than the
    /// longest delay read from them: 1249, 2053 and 431.
    /// </summary>
    private const int EARLY = 2048;
    private const int LATE = 4096;
    private const int BLURRED = 512;

    private static readonly int[] PATHS = [887, 1031, 1201, 1361, 1523, 1693, 1867, 2053];
    private static readonly int[] ECHOES = [307, 419, 613, 761, 997, 1249];
    private static readonly int[] BLUR = [149, 211, 337, 431];
    private static readonly Vector256<float> LEFT = Vector256.Create(.5f, 0, -.5f, 0, .5f, 0, -.5f, 0);
    private static readonly Vector256<float> RIGHT = Vector256.Create(0, .5f, 0, -.5f, 0, .5f, 0, -.5f);

    // All eight paths lie side by side, one moment after the other.
    private readonly float[] _paths = new float[LATE * 8];
    private readonly float[] _blur = new float[BLURRED * BLUR.Length];
    private readonly float[] _early = new float[EARLY];
    /// <summary>
    /// Within the given seconds a sound passes a path of n samples seconds * RATE / n times. These
    /// factors then multiply to 10^-3, so short and long paths fade by 60 dB in the same time.
    /// </summary>
    private readonly Vector256<float> _keep = Vector256.Create<float>(
        [.. PATHS.Select(n => (float)Math.Pow(10, -3.0 * n / (seconds * Units.RATE)))]);
    private readonly Filter _floor = new(170, .6);
    private readonly Filter _wood = new(4200, .6);
    private Vector256<float> _wall;
    private int _time;

    public (float Left, float Right) Answer(double sound)
    {
        var x = (float)_wood.Low(_floor.High(sound));
        _early[_time & (EARLY - 1)] = x;
        float left = 0, right = 0;
        for (var i = 0; i < ECHOES.Length; i += 2)
        {
            left += _early[(_time - ECHOES[i]) & (EARLY - 1)] * (.5f - (.055f * i));
            right += _early[(_time - ECHOES[i + 1]) & (EARLY - 1)] * (.445f - (.055f * i));
        }

        // Blurs each tone, so that no single echo sticks out.
        for (var i = 0; i < BLUR.Length; i++)
        {
            // The old value is fed back with + .6 and the new one taken off with - .6. This
            // pairing smears a tone in time but leaves all pitches equally strong.
            var old = _blur[(i * BLURRED) + ((_time - BLUR[i]) & (BLURRED - 1))];
            var now = x + (old * .6f);
            _blur[(i * BLURRED) + (_time & (BLURRED - 1))] = now;
            x = old - (now * .6f);
        }

        var heard = Vector256.Create(Past(0), Past(1), Past(2), Past(3), Past(4), Past(5), Past(6), Past(7));
        _wall += (heard - _wall) * .42f; // wood swallows the high notes
        var kept = _wall * _keep;
        left += Vector256.Dot(kept, LEFT);
        right += Vector256.Dot(kept, RIGHT);

        // Everything reaches every path.
        kept = Cross(kept, Vector256.Create(1, 0, 3, 2, 5, 4, 7, 6), Vector256.Create(1f, -1, 1, -1, 1, -1, 1, -1));
        kept = Cross(kept, Vector256.Create(2, 3, 0, 1, 6, 7, 4, 5), Vector256.Create(1f, 1, -1, -1, 1, 1, -1, -1));
        // Three rounds of sums and differences give every path a share of all eight and raise the
        // energy eightfold. The factor .35355 below is 1/sqrt(8) and takes that back, so only
        // _keep and _wall drain the loop.
        kept = Cross(kept, Vector256.Create(4, 5, 6, 7, 0, 1, 2, 3), Vector256.Create(1f, 1, 1, 1, -1, -1, -1, -1));
        ((kept * .35355f) + Vector256.Create(x * .5f)).CopyTo(_paths, (_time & (LATE - 1)) * 8);
        _time++;
        return (left, right);
    }

    private static Vector256<float> Cross(Vector256<float> paths, Vector256<int> partners, Vector256<float> signs) =>
        (paths * signs) + Vector256.Shuffle(paths, partners);

    private float Past(int path) => _paths[(((_time - PATHS[path]) & (LATE - 1)) * 8) + path];
}
