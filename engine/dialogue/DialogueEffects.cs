namespace Engine;

/// <summary>Cuts effects short that run with it, one after the other.</summary>
public sealed class InterruptToken
{
    private enum State
    {
        Idle,
        Running,
        Interrupted,
        Complete,
    }

    private State _state;

    public bool CanInterrupt => _state == State.Running;

    public bool WasInterrupted => _state == State.Interrupted;

    public void Start() => _state = State.Running;

    public void Interrupt()
    {
        if (CanInterrupt)
            _state = State.Interrupted;
    }

    public void Complete() => _state = State.Complete;
}

/// <summary>How lines come and go, as steps for a <see cref="Routine"/>. An interrupted effect stops where it is.</summary>
public static class DialogueEffects
{
    /// <summary>Fades evenly from one opacity to another.</summary>
    public static IEnumerator<Wait> Fade(Group group, float from, float to, float seconds, InterruptToken? stop = null)
    {
        stop?.Start();
        group.Alpha = from;
        for (var passed = 0f; passed < seconds; passed += group.Object.Runtime.Clock.Delta)
        {
            group.Alpha = from + ((to - from) * passed / seconds);
            yield return Wait.Frame;
            if (stop is { WasInterrupted: true })
                yield break;
        }

        group.Alpha = to;
        stop?.Complete();
    }

    /// <summary>Reveals a label's text letter by letter.</summary>
    /// <param name="lettersPerSecond">0 shows all at once.</param>
    /// <param name="onTyped">Called for each letter that appears.</param>
    public static IEnumerator<Wait> Typewriter(Label label, float lettersPerSecond, Action? onTyped = null, InterruptToken? stop = null)
    {
        stop?.Start();
        label.VisibleCharacters = 0;
        yield return Wait.Frame;
        var count = label.ShownText.Length;
        if (lettersPerSecond <= 0)
            label.VisibleCharacters = count;

        for (var typed = 0f; label.VisibleCharacters < count;)
        {
            if (stop is { WasInterrupted: true })
                yield break;

            typed += lettersPerSecond * label.Object.Runtime.Clock.Delta;
            while (label.VisibleCharacters < Math.Min(count, (int)typed))
            {
                label.VisibleCharacters++;
                onTyped?.Invoke();
            }

            if (label.VisibleCharacters < count)
                yield return Wait.Frame;
        }

        stop?.Complete();
    }
}
