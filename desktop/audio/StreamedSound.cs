using Engine;
using NVorbis;

namespace Amberlea.Desktop.Audio;

/// <summary>A long sound, decoded on other threads a little ahead of the ear. A loop goes on without a seam.</summary>
internal sealed class StreamedSound : SoundSource, IDisposable
{
    private const int PORTION = Sound.RATE / 2;

    private readonly Sound _sound;
    private readonly bool _isLoop;
    private VorbisReader? _file;
    private Decoding<float> _next;
    private float[] _current = [];
    private float[] _spare = [];
    private int _at;
    private int _decoded;

    /// <param name="from">The second at which it begins.</param>
    public StreamedSound(Sound sound, bool isLoop, double from = 0)
    {
        (_sound, _isLoop, _decoded) = (sound, isLoop, (int)(from * Sound.RATE));
        _next = new(sound, Decode);
    }

    public override int Read(Span<float> stereo)
    {
        var done = 0;
        while (done < stereo.Length && (_at < _current.Length || TurnOver()))
        {
            var count = Math.Min(stereo.Length - done, _current.Length - _at);
            _current.AsSpan(_at, count).CopyTo(stereo[done..]);
            _at += count;
            done += count;
        }

        return done;
    }

    public void Dispose() => _ = _next.End.ContinueWith(_ => _file?.Dispose(), TaskScheduler.Default);

    /// <returns>False when the next portion isn't ready, or there is none.</returns>
    private bool TurnOver()
    {
        if (!_next.IsReady(out var next))
            return false;

        HasEnded = next.Length == 0;
        if (HasEnded)
            return false;

        (_spare, _current, _at) = (_current, next, 0);
        _next = new(_sound, Decode);
        return true;
    }

    private VorbisReader Open()
    {
        var file = new VorbisReader(new MemoryStream(File.ReadAllBytes(_sound.File)));
        if (_decoded > 0)
            file.SeekTo(_decoded);
        return file;
    }

    private float[] Decode()
    {
        // The file is small; in memory no slow disk can interrupt the music.
        _file ??= Open();
        var length = 2 * (_isLoop ? PORTION : Math.Min(PORTION, _sound.Frames - _decoded));
        var portion = _spare.Length == length ? _spare : new float[length];
        for (var at = 0; at < length;)
        {
            var count = _file.ReadSamples(portion, at, Math.Min(length - at, 2 * (_sound.Frames - _decoded)));
            if (count == 0)
                throw new InvalidDataException("It is too short.");

            at += count;
            _decoded += count / 2;
            if (_isLoop && _decoded == _sound.Frames)
            {
                _file.SeekTo(0);
                _decoded = 0;
            }
        }

        return portion;
    }
}
