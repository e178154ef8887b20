namespace Amberlea.Dialogs;

/// <summary>The root component of a dialog's scene: shows what the dialog says and waits for one answer.</summary>
public abstract class ModalDialogView : Component
{
    private readonly TaskCompletionSource<ModalDialogResultType> _result = new();
    private readonly List<(Button Button, ModalDialogResultType Result)> _answers = [];

    protected AudioController AudioController { get; private set; } = null!;

    /// <inheritdoc cref="ModalDialog.IsOver"/>
    internal Func<bool>? IsOver { get; set; }

    /// <summary>What the back key taps: a no, or the only button.</summary>
    protected Button? WayOut =>
        _answers.Find(a => a.Result == ModalDialogResultType.DECLINED).Button ?? (_answers is [var only] ? only.Button : null);

    [Inject]
    public void Init(AudioController audioController) => AudioController = audioController;

    /// <summary>Fills the view, before anything of it is drawn.</summary>
    public abstract void BuildDialog(ModalDialog modalDialog);

    internal Task<ModalDialogResultType> GetResultAsync(CancellationToken cancellationToken) => _result.Task.WaitAsync(cancellationToken);

    /// <summary>Only the first answer counts.</summary>
    protected void SetResult(ModalDialogResultType result) => _result.TrySetResult(result);

    protected virtual Task AnimateOutAsync() => Task.CompletedTask;

    /// <summary>Answers when a button is tapped and the dialog has gone from the screen.</summary>
    protected async Task WaitForButtonAsync(Button button, ModalDialogResultType result)
    {
        _answers.Add((button, result));
        await button.Clicked(Destroyed);
        AudioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        button.Enabled = false;
        await AnimateOutAsync();
        SetResult(result);
    }

    protected override void OnDestroyed() => SetResult(ModalDialogResultType.UNKNOWN);
}
