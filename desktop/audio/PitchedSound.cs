namespace Amberlea.Desktop.Audio;

/// <summary>Plays another source faster and higher, or slower and lower.</summary>
internal sealed class PitchedSound(SoundSource source, float pitch) : SoundSource, IDisposable
{
    private readonly float[] _portion = new float[512];
    private int _at;
    private int _filled;

    // The ear is between two frames of the source.
    private float _between = 2;
    private (float Left, float Right) _before;
    private (float Left, float Right) _behind;

    public override int Read(Span<float> stereo)
    {
        for (var i = 0; i < stereo.Length; i += 2)
        {
            for (; _between >= 1; _between--)
                if (!Step())
                    return i;

            stereo[i] = float.Lerp(_before.Left, _behind.Left, _between);
            stereo[i + 1] = float.Lerp(_before.Right, _behind.Right, _between);
            _between += pitch;
        }

        return stereo.Length;
    }

    public void Dispose() => (source as IDisposable)?.Dispose();

    private bool Step()
    {
        if (_at == _filled)
        {
            (_at, _filled) = (0, source.Read(_portion));
            if (_filled == 0)
            {
                HasEnded = source.HasEnded;
                return false;
            }
        }

        (_before, _behind) = (_behind, (_portion[_at], _portion[_at + 1]));
        _at += 2;
        return true;
    }
}
