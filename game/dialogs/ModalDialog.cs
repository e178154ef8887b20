using Quillon.Lists;

namespace Amberlea.Dialogs;

public delegate void ModalDialogResult(ModalDialogResultType result);

public enum ModalDialogResultType
{
    /// <summary>The dialog went away without an answer; no callback hears of it.</summary>
    UNKNOWN = -1,
    DECLINED = 0,
    ACCEPTED = 1,
    DISMISSED = 2,
}

/// <summary>What a dialog says and asks. Kinds of dialogs with more to say derive from it.</summary>
/// <param name="Buttons">In display order; the first one accepts, a second one declines.</param>
/// <param name="SceneController">Shows dialogs of this kind.</param>
/// <param name="TargetID">What the dialog is about, for views that need to know.</param>
/// <param name="Priority">The lowest of those that wait is shown first.</param>
public record ModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? BodyImagePath = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default) : IPrioritizable
{
    /// <summary>For a dialog that nobody has asked for: it goes, or never comes, once there is no more need for it.</summary>
    public Func<bool>? IsOver { get; init; }

    /// <summary>Nothing brings back what a yes takes away, so the no stands out and has the yes's place.</summary>
    public bool IsIrrevocable { get; init; }
}
