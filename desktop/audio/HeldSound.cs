using Engine;
using NVorbis;

namespace Amberlea.Desktop.Audio;

/// <summary>A short sound, held in memory as a whole.</summary>
internal sealed class HeldSound(Decoding<short> samples, bool isLoop) : SoundSource
{
    private int _at;

    public static Decoding<short> Load(Sound sound) => new(sound, () => Decode(sound));

    public override int Read(Span<float> stereo)
    {
        if (!samples.IsReady(out var held))
            return 0;

        HasEnded |= held.Length == 0;
        var i = 0;
        while (i < stereo.Length && !HasEnded)
        {
            stereo[i++] = held[_at++] / (float)short.MaxValue;
            if (_at < held.Length)
                continue;

            _at = 0;
            HasEnded = !isLoop;
        }

        return i;
    }

    private static short[] Decode(Sound sound)
    {
        var samples = new short[sound.Frames * 2];
        var portion = new float[8192];
        using var file = new VorbisReader(sound.File);
        for (var at = 0; at < samples.Length;)
        {
            var count = file.ReadSamples(portion, 0, Math.Min(portion.Length, samples.Length - at));
            if (count == 0)
                throw new InvalidDataException("It is too short.");

            for (var i = 0; i < count; i++)
                samples[at++] = (short)MathF.Round(Math.Clamp(portion[i], -1, 1) * short.MaxValue);
        }

        return samples;
    }
}
