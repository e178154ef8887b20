namespace Engine;

/// <summary>
/// Shows what a <see cref="DialogueRunner"/> lets people say. Each call reports its end once; the runner waits for all views.
/// </summary>
public abstract class DialogueViewBase : Component
{
    /// <summary>Asks the runner to cut the present line short. The runner sets it while there is a line.</summary>
    public Action? RequestInterrupt { get; internal set; }

    /// <summary>Presents a line. Report its end only if the script is to go on by itself.</summary>
    public virtual void RunLine(LocalisedLine dialogueLine, Action onDialogueLineFinished) => onDialogueLineFinished();

    /// <summary>Shows the whole line at once.</summary>
    public virtual void InterruptLine(LocalisedLine dialogueLine, Action onInterruptLineFinished) => onInterruptLineFinished();

    public virtual void DismissLine(Action onDismissalComplete) => onDismissalComplete();

    /// <summary>The script is at its end.</summary>
    public virtual void DialogueComplete()
    {
    }

    /// <summary>The player wants to go on.</summary>
    public virtual void UserRequestedViewAdvancement() => RequestInterrupt?.Invoke();
}
