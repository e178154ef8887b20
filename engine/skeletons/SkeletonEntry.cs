namespace Engine;

/// <summary>One animation on a track of a <see cref="Skeleton"/>.</summary>
public sealed class SkeletonEntry
{
    private readonly IWaits _waits;

    internal SkeletonEntry(SkeletonAnimation animation, bool loops, IWaits waits) => (Animation, Loops, _waits) = (animation, loops, waits);

    /// <summary>
    /// The animation reaches its end for the first time, whether it loops or not. Not when something else takes its place.
    /// </summary>
    public event Action? OnCompleted;

    public SkeletonAnimation Animation { get; }

    public bool Loops { get; }

    public bool IsCompleted { get; private set; }

    /// <summary>Seconds since its start, or since that of the present run.</summary>
    public float Time { get; set; }

    /// <summary>Waits for the end of the first run.</summary>
    public Task WaitAsync(CancellationToken token = default) => _waits.Until(() => IsCompleted, token);

    internal void Advance(float seconds)
    {
        var length = Animation.Seconds;
        Time += seconds;
        if (Time < length)
            return;

        Time = Loops && length > 0 ? Time % length : length;
        if (IsCompleted)
            return;

        IsCompleted = true;
        OnCompleted?.Invoke();
    }
}
