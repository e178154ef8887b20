namespace Engine;

/// <summary>Plays one sound at a time, for those who choose sounds themselves instead of playing the bank's events.</summary>
public sealed class AudioSource : Component
{
    private Sound? _clip;
    private Voice _voice;
    private bool _isHeard;

    /// <summary>What it plays. Another one, or none, ends what plays.</summary>
    public Sound? Clip
    {
        get => _clip;
        set
        {
            if (_clip == value)
                return;

            Stop();
            _clip = value;
        }
    }

    /// <summary>With which others it is turned up and down.</summary>
    public AudioMixerGroup? Output { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>2 is twice as fast, an octave higher. It holds from the next start on.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan { get; set; }

    /// <summary>Seconds of the sound that have been played.</summary>
    public double Position { get; private set; }

    /// <summary>It sounds now; a paused one doesn't.</summary>
    public bool IsPlaying => IsBusy && !_voice.IsPaused;

    /// <summary>It plays or is paused.</summary>
    internal bool IsBusy { get; private set; }

    /// <summary>Plays the clip from its beginning.</summary>
    public void Play()
    {
        Stop();
        if (_clip is null)
            return;

        _voice = new(Object.Runtime.Audio.NextVoice(), _clip, false, false, 0, 0, Pitch);
        (IsBusy, Position, _isHeard) = (true, 0, false);
        Object.Runtime.Audio.Add(this);
    }

    public void Stop()
    {
        if (IsBusy)
            Object.Runtime.Audio.Cut(_voice);
        IsBusy = false;
    }

    public void Pause() => _voice = _voice with { IsPaused = true };

    public void Resume() => _voice = _voice with { IsPaused = false };

    protected override void OnDestroyed() => Stop();

    /// <summary>What is to be heard now. The time since the last call has passed in it.</summary>
    internal Voice Pass(double seconds)
    {
        if (_isHeard && !_voice.IsPaused)
            Position += seconds * _voice.Pitch;
        _isHeard = true;
        IsBusy = Position < _voice.Sound.Seconds;
        return _voice = _voice with { Gain = Volume * (Output?.Gain ?? 1), Pan = Pan };
    }
}
