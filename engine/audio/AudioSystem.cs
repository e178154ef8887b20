using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Decides what is heard and how loud: events by path, on buses, with the bank's rules for variations, crowds and
/// stepping back. It follows the frame clock and knows no sound card, so a test can ask what plays.
/// </summary>
public sealed class AudioSystem
{
    private const int MOST_EFFECTS = 24;
    private const float GIVING_WAY_SECONDS = 0.05f;
    private const float CLIMB_SECONDS = 2.5f;
    private const float STEP_BACK_SECONDS = 0.2f;
    private const float STEP_FORWARD_SECONDS = 1;

    /// <summary>The end of a sound is only its echo; what stepped back may return in it.</summary>
    private const float ECHO_SECONDS = 0.5f;

    /// <summary>So much of a piece's section counts as having heard it.</summary>
    private const float HEARD_SECONDS = 8;

    /// <summary>Decibels at which a bus that stepped back waits instead of playing on unheard.</summary>
    private const float SILENCE = -60;

    private readonly IRandom _looks;
    private readonly Dictionary<string, Bus> _buses;
    private readonly Dictionary<string, (SoundParameter Effect, Bus Bus)> _parameters;
    private readonly Dictionary<SoundEvent, Choice> _choices = [];
    private readonly List<SoundInstance> _playing = [];
    private readonly List<AudioSource> _sources = [];
    private readonly List<Voice> _cut = [];
    private readonly List<Voice> _voices = [];
    private Ramp _stepBack;
    private double _time;
    private int _lastVoice;

    /// <param name="looks">Chooses variations.</param>
    public AudioSystem(SoundBank bank, IRandom looks)
    {
        (Bank, _looks) = (bank, looks);
        _buses = bank.Buses.ToDictionary(b => b.Path, b => new Bus(b), StringComparer.Ordinal);
        _parameters = bank.Parameters.ToDictionary(p => p.Name, p => (p, _buses[p.Bus]), StringComparer.Ordinal);
    }

    public SoundBank Bank { get; }

    /// <summary>Makes it audible; without one the sounds only pass.</summary>
    public IAudioOutput? Output { get; set; }

    /// <summary>What is heard now or about to be, oldest first.</summary>
    public IReadOnlyList<SoundInstance> Playing => _playing;

    /// <summary>What the output was told last.</summary>
    public ReadOnlySpan<Voice> Voices => CollectionsMarshal.AsSpan(_voices);

    /// <summary>Prepares one play of an event. When there is no such event, the instance is an invalid one.</summary>
    public AudioResult Create(string path, out SoundInstance instance)
    {
        var isKnown = Bank.Events.TryGetValue(path, out var found);
        instance = isKnown ? new(this, found) : SoundInstance.Invalid;
        return isKnown ? AudioResult.Ok : AudioResult.NotFound;
    }

    /// <summary>Plays an event once and forgets it.</summary>
    public AudioResult PlayOnce(string path)
    {
        var result = Create(path, out var instance);
        instance.Start();
        instance.Release();
        return result;
    }

    /// <param name="bus">As in "bus:/Music".</param>
    public AudioResult SetBusVolume(string bus, float volume)
    {
        if (!_buses.TryGetValue(bus, out var found))
            return AudioResult.NotFound;

        found.Volume = Math.Clamp(volume, 0, 1);
        return AudioResult.Ok;
    }

    public AudioResult SetParameter(string name, float value)
    {
        if (!_parameters.TryGetValue(name, out var found))
            return AudioResult.NotFound;

        found.Bus.ParameterGain = float.Lerp(found.Effect.AtZero, found.Effect.AtOne, Math.Clamp(value, 0, 1));
        return AudioResult.Ok;
    }

    /// <summary>Lets time pass for all that plays, and tells the output.</summary>
    /// <param name="seconds">Real seconds: sound doesn't slow down with the game.</param>
    public void Advance(double seconds)
    {
        _time += seconds;
        StepBack((float)seconds);
        _voices.Clear();
        for (var i = 0; i < _playing.Count; i++)
            if (!Pass(_playing[i], (float)seconds))
                _playing[i].IsPlaying = false;
        _playing.RemoveAll(static s => !s.IsPlaying);
        foreach (var source in _sources)
            if (source.IsBusy)
                _voices.Add(source.Pass(seconds));
        _sources.RemoveAll(static s => !s.IsBusy);
        _voices.AddRange(_cut);
        _cut.Clear();
        Output?.Play(Voices);
    }

    internal int NextVoice() => ++_lastVoice;

    internal void Add(AudioSource source)
    {
        if (!_sources.Contains(source))
            _sources.Add(source);
    }

    /// <summary>Ends a voice that would otherwise play out.</summary>
    internal void Cut(in Voice voice) => _cut.Add(voice with { Gain = 0 });

    internal void Start(SoundInstance instance)
    {
        var played = instance.Event;
        if (!_choices.TryGetValue(played, out var choice))
            _choices[played] = choice = new() { Left = FirstPlaceIn(played) };
        if (!played.IsLoop && (_time - choice.Time < played.Apart || !FindRoom(instance)))
            return;

        if (_playing.Remove(instance))
            Cut(new(instance.Voice, instance.Sound, played.IsLoop, false, 0));

        var bus = _buses[played.Bus];
        var isFollowing = played.IsLoop && _playing.Exists(s => s.Event.IsLoop && s.Event.Bus == played.Bus);
        instance.Sound = choice.Next(played, _time, _looks);
        instance.Voice = NextVoice();
        instance.Position = instance.From = choice.EntryOf(instance.Sound);
        instance.Wait = isFollowing ? bus.Rules.Wait : 0;
        instance.IsStopping = false;
        instance.IsNew = true;
        instance.Fade = new(played.IsLoop && bus.Rules.FadeIn > 0 ? 0 : 1);
        instance.Fade.MoveTo(1, bus.Rules.FadeIn);
        instance.IsPlaying = true;
        _playing.Add(instance);
    }

    internal void Stop(SoundInstance instance, bool fades)
    {
        _choices[instance.Event].Left = instance.Position;
        Stop(instance, fades ? _buses[instance.Event.Bus].Rules.FadeOut : 0);
    }

    private static void Stop(SoundInstance instance, float seconds)
    {
        if (instance.IsStopping && seconds > 0)
            return;

        instance.IsStopping = true;
        instance.Fade.MoveTo(0, seconds);
    }

    private static float Decibels(float gain) => 20 * MathF.Log10(MathF.Max(gain, 1e-6f));

    /// <summary>
    /// The first piece of all begins with its first bar. The others begin with any section, or players who visit them for a minute at a
    /// time would never come to their ends.
    /// </summary>
    private float FirstPlaceIn(SoundEvent played) =>
        _choices.Keys.Any(e => e.Sounds[0].Entries.Count > 0) ? _looks.Range(0, (float)played.Sounds[0].Seconds) : 0;

    private float LoudnessOf(SoundInstance instance, float loudness) =>
        loudness + Decibels(instance.Volume * _buses[instance.Event.Bus].Gain);

    /// <summary>In a crowd the quietest gives way, the oldest of equals first.</summary>
    /// <returns>False when the new one is the quietest.</returns>
    private bool FindRoom(SoundInstance newcomer)
    {
        var crowd = _playing.Where(s => !s.Event.IsLoop && !s.IsStopping && s != newcomer).ToList();
        if (crowd.Count < MOST_EFFECTS)
            return true;

        var quietest = crowd.MinBy(s => LoudnessOf(s, s.Sound.Loudness))!;
        if (LoudnessOf(quietest, quietest.Sound.Loudness) > LoudnessOf(newcomer, newcomer.Event.Sounds[0].Loudness))
            return false;

        Stop(quietest, GIVING_WAY_SECONDS);
        return true;
    }

    private void StepBack(float seconds)
    {
        var goal = 0f;
        foreach (var s in _playing)
        {
            var isHeard = !s.IsStopping && !s.IsPaused && s.Volume * _buses[s.Event.Bus].Volume > 0;
            if (isHeard && (s.Event.IsLoop || s.Sound.Seconds - s.Position > ECHO_SECONDS))
                goal = Math.Min(goal, s.Event.Duck);
        }

        if (goal != _stepBack.Goal)
            _stepBack.MoveTo(goal, goal < _stepBack.Value ? STEP_BACK_SECONDS : STEP_FORWARD_SECONDS);
        _stepBack.Advance(seconds);
    }

    /// <returns>False when it is over.</returns>
    private bool Pass(SoundInstance s, float seconds)
    {
        var bus = _buses[s.Event.Bus];
        var isHeld = s.IsPaused || (bus.Rules.StepsBack && _stepBack.Value <= SILENCE);
        if (isHeld || s.IsNew)
            seconds = 0;
        s.IsNew = false;

        // A piece begins behind a sting, not under it: its first notes are what one knows it by.
        var isUnderSting = s.Position == s.From && bus.Rules.StepsBack && _stepBack.Value < 0;
        if (s.Wait > 0 || isUnderSting)
        {
            s.Wait -= seconds;
            return !s.IsStopping;
        }

        s.Fade.Advance(seconds);
        s.Position += seconds;
        if (s.Event.IsLoop)
            s.Position %= s.Sound.Seconds;
        else if (s.Position >= s.Sound.Seconds)
            return false;

        var isGone = s.IsStopping && (isHeld || s.Fade.IsDone);
        var gain = isHeld || isGone ? 0 : s.Volume * bus.Gain * MathF.Sin(s.Fade.Value * MathF.PI / 2);
        if (bus.Rules.StepsBack)
            gain *= MathF.Pow(10, _stepBack.Value / 20);
        _voices.Add(new(s.Voice, s.Sound, s.Event.IsLoop, isHeld, gain, From: s.From));
        return !isGone;
    }

    private sealed class Bus(SoundBus rules)
    {
        public SoundBus Rules { get; } = rules;

        public float Volume { get; set; } = 1;

        public float ParameterGain { get; set; } = 1;

        public float Gain => Volume * ParameterGain;
    }

    /// <summary>Remembers which file of an event came last, when, and where it was left.</summary>
    private sealed class Choice
    {
        private int _last = -1;

        public double Time { get; private set; } = double.NegativeInfinity;

        public double Left { get; set; }

        /// <summary>The entry behind where it was left, or the one before when only its first moments were heard.</summary>
        public double EntryOf(Sound sound) => sound.Entries.FirstOrDefault(entry => entry > Left - HEARD_SECONDS);

        public Sound Next(SoundEvent played, double time, IRandom looks)
        {
            var count = played.Sounds.Count;
            _last = played.Pick switch
            {
                SoundPick.One => 0,
                SoundPick.Shuffle => _last < 0 ? looks.Range(0, count) : (_last + looks.Range(1, count)) % count,
                SoundPick.Climb when time - Time > CLIMB_SECONDS => _last == 0 && count > 1 ? 1 : 0,
                SoundPick.Climb => _last + 1 < count ? _last + 1 : Math.Max(0, count - 3),
            };
            Time = time;
            return played.Sounds[_last];
        }
    }
}
