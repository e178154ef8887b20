using System.Collections.Concurrent;
using Engine;

namespace Amberlea.Desktop.Audio;

/// <summary>Adds the game's voices up to what the sound card plays.</summary>
internal sealed class VoiceMixer : IAudioOutput
{
    /// <summary>Sounds up to this length stay in memory.</summary>
    private const double LONGEST_HELD_SECONDS = 10;

    /// <summary>Above it the sum is bent instead of cut off.</summary>
    private const float KNEE = 0.8f;

    private readonly ConcurrentDictionary<string, Decoding<short>> _held = new(StringComparer.Ordinal);
    private readonly Dictionary<int, Track> _tracks = [];
    private readonly List<Track> _sounding = [];

    /// <summary>Decodes all short sounds, one after the other, so that even the first play of each comes at once.</summary>
    public async Task HoldAsync(SoundBank bank)
    {
        foreach (var sound in bank.Events.Values.SelectMany(e => e.Sounds).Where(IsHeld))
            await Hold(sound).End;
    }

    public void Play(ReadOnlySpan<Voice> voices)
    {
        lock (_tracks)
        {
            foreach (var track in _tracks.Values)
                track.IsForgotten = true;
            foreach (ref readonly var voice in voices)
            {
                if (!_tracks.TryGetValue(voice.Id, out var track))
                    _tracks[voice.Id] = track = new(Open(voice), voice);
                (track.Voice, track.IsForgotten) = (voice, false);
            }
        }
    }

    /// <summary>Fills a stretch of time with sound. One thread calls it, over and over.</summary>
    /// <param name="stereo">Left and right in turn.</param>
    public void Mix(Span<float> stereo)
    {
        _sounding.Clear();
        lock (_tracks)
        {
            foreach (var (id, track) in _tracks)
                if (track.IsOver)
                {
                    _tracks.Remove(id);
                    track.Dispose();
                }

            _sounding.AddRange(_tracks.Values);
        }

        stereo.Clear();
        foreach (var track in _sounding)
            track.AddTo(stereo);
        foreach (ref var x in stereo)
            if (MathF.Abs(x) > KNEE)
                x = MathF.CopySign(KNEE + ((1 - KNEE) * MathF.Tanh((MathF.Abs(x) - KNEE) / (1 - KNEE))), x);
    }

    private static bool IsHeld(Sound sound) => sound.Seconds <= LONGEST_HELD_SECONDS;

    private Decoding<short> Hold(Sound sound) => _held.GetOrAdd(sound.File, _ => HeldSound.Load(sound));

    private SoundSource Open(in Voice voice)
    {
        SoundSource source = IsHeld(voice.Sound)
            ? new HeldSound(Hold(voice.Sound), voice.IsLoop)
            : new StreamedSound(voice.Sound, voice.IsLoop, voice.From);
        return voice.Pitch == 1 ? source : new PitchedSound(source, voice.Pitch);
    }
}
