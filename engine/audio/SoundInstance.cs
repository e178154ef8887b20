namespace Engine;

/// <summary>
/// One play of an event, kept by whoever made it: started, paused, turned up and down, stopped. Once it is released it
/// goes by itself when it has ended; that may be asked for while it still plays.
/// </summary>
public sealed class SoundInstance
{
    private readonly AudioSystem? _system;
    private readonly SoundEvent? _event;
    private bool _isReleased;

    internal SoundInstance(AudioSystem? system, SoundEvent? soundEvent) => (_system, _event) = (system, soundEvent);

    /// <summary>An instance of an event that doesn't exist: every call is harmless.</summary>
    public static SoundInstance Invalid { get; } = new(null, null);

    public bool IsValid => _event is not null && (!_isReleased || IsPlaying);

    /// <summary>The path of its event; empty when there is none.</summary>
    public string Path => _event?.Path ?? "";

    /// <summary>Whether it sounds, waits to, or is fading out. A paused one still plays.</summary>
    public bool IsPlaying { get; internal set; }

    public bool IsPaused { get; set; }

    /// <summary>From 0 to 1, before the volume of its bus.</summary>
    public float Volume { get; set; } = 1;

    internal SoundEvent Event => _event!;

    internal Sound Sound { get; set; } = null!;

    internal int Voice { get; set; }

    /// <summary>Seconds until it is first heard.</summary>
    internal float Wait { get; set; }

    /// <summary>Where in the sound it began.</summary>
    internal double From { get; set; }

    internal double Position { get; set; }

    internal bool IsStopping { get; set; }

    /// <summary>Whether the output hasn't heard of it yet.</summary>
    internal bool IsNew { get; set; }

    internal Ramp Fade;

    /// <summary>Plays from the beginning; a piece with sections from one of them.</summary>
    public AudioResult Start()
    {
        if (!IsValid)
            return AudioResult.InvalidInstance;

        _system!.Start(this);
        return AudioResult.Ok;
    }

    /// <summary>Lets it fade out as its bus does, or ends it at once.</summary>
    public void Stop(bool fades = true)
    {
        if (IsPlaying)
            _system!.Stop(this, fades);
    }

    public void Release() => _isReleased = true;
}
