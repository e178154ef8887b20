using static Amberlea.ContentBuild.Sounds.Units;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>
/// Where all tones of one sound meet: left, right, and what goes to the room. A loop is a circle: what rings past its end is heard at its
/// beginning.
/// </summary>
internal sealed class Mix(double seconds, bool isLoop)
{
    private readonly float[] _room = new float[(int)(seconds * RATE)];

    public float[] Left { get; } = new float[(int)(seconds * RATE)];

    public float[] Right { get; } = new float[(int)(seconds * RATE)];

    /// <summary>Adds a mono sound. Pan runs from -1 (left) to 1 (right) and may move from one place to another.</summary>
    public void Add(float[] sound, double at, double gain, double pan, double panTo, double room)
    {
        var n = Left.Length;
        var j = (int)(at * RATE);
        j = isLoop ? ((j % n) + n) % n : Math.Max(0, j);
        var send = (float)(gain * room);
        float left = 0, right = 0;
        for (var i = 0; i < sound.Length; i++, j++)
        {
            if (j >= n)
            {
                if (!isLoop)
                    break;
                j -= n;
            }

            if (i % 256 == 0)
            {
                var angle = (1 + pan + ((panTo - pan) * i / sound.Length)) * Math.PI / 4;
                (left, right) = ((float)(gain * 1.414 * Math.Cos(angle)), (float)(gain * 1.414 * Math.Sin(angle)));
            }

            Left[j] += sound[i] * left;
            Right[j] += sound[i] * right;
            _room[j] += sound[i] * send;
        }
    }

    /// <summary>Lets the room answer. In a loop it has already heard the end when the beginning starts.</summary>
    public void AddRoom(double seconds)
    {
        var room = new Room(seconds);
        var n = Left.Length;
        var before = isLoop ? Math.Min(n, (int)(seconds * 1.3 * RATE)) : 0;
        for (var i = -before; i < n; i++)
        {
            var (left, right) = room.Answer(_room[i < 0 ? i + n : i]);
            if (i < 0)
                continue;

            Left[i] += left;
            Right[i] += right;
        }
    }

    /// <summary>Brings the sound to its loudness and bends the few peaks that would pass the ceiling.</summary>
    public void Level(double loudness, double ceiling)
    {
        RemoveRumble();
        var gain = Gain(loudness - Measure());
        var knee = ceiling * .7;
        foreach (var side in new[] { Left, Right })
            for (var i = 0; i < side.Length; i++)
            {
                var x = side[i] * gain;
                var size = Math.Abs(x);
                if (size > knee)
                    x = Math.Sign(x) * (knee + ((ceiling - knee) * Math.Tanh((size - knee) / (ceiling - knee))));
                side[i] = (float)x;
            }
    }

    /// <summary>Its loudness now, in LUFS.</summary>
    public double Measure() => Loudness.Measure(Left, Right, !isLoop);

    /// <summary>Cuts off what is silence behind a one-shot, with a last small fade.</summary>
    /// <returns>How many frames are left.</returns>
    public int Trim(double below)
    {
        if (isLoop)
            return Left.Length;

        var last = Left.Length - 1;
        while (last > 0 && Math.Abs(Left[last]) < below && Math.Abs(Right[last]) < below)
            last--;
        var length = Math.Min(Left.Length, last + 400);
        for (var i = Math.Max(0, length - 400); i < length; i++)
        {
            Left[i] *= (length - 1 - i) / 400f;
            Right[i] *= (length - 1 - i) / 400f;
        }

        return length;
    }

    /// <summary>Nothing below 35 Hz: small speakers only waste it.</summary>
    private void RemoveRumble()
    {
        foreach (var side in new[] { Left, Right })
        {
            var low = new Filter(35, .7);
            if (isLoop)
                foreach (var x in side.AsSpan(Math.Max(0, side.Length - 8000)))
                    low.High(x);
            for (var i = 0; i < side.Length; i++)
                side[i] = (float)low.High(side[i]);
        }
    }
}
