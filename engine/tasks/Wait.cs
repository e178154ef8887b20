namespace Engine;

/// <summary>What a <see cref="Routine"/> waits for before its next step.</summary>
public readonly struct Wait
{
    private readonly Func<Runtime, CancellationToken, Task>? _begin;

    private Wait(Func<Runtime, CancellationToken, Task> begin) => _begin = begin;

    private Wait(IEnumerator<Wait> inner) => Inner = inner;

    public static Wait Frame => default;

    internal IEnumerator<Wait>? Inner { get; }

    public static implicit operator Wait(Task task) => new((_, token) => task.WaitAsync(token));

    public static implicit operator Wait(Tween tween) => new((_, token) => tween.WaitAsync(token));

    public static implicit operator Wait(Routine routine) => new((_, token) => routine.WaitAsync(token));

    /// <summary>Scaled game time.</summary>
    public static Wait Seconds(double seconds) => new((runtime, token) => runtime.Waits.Seconds(seconds, token));

    /// <summary>Tests at once, then once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new((runtime, token) => runtime.Waits.Until(condition, token));

    /// <summary>Lets another routine's steps run within this one, and end with it.</summary>
    public static Wait For(IEnumerator<Wait> inner) => new(inner);

    internal Task Begin(Runtime runtime, CancellationToken token) => _begin?.Invoke(runtime, token) ?? runtime.Waits.NextFrame(token);
}
