using Quillon.Lists;

namespace Amberlea.Dialogs;

/// <summary>Shows the game's dialogs one at a time, whenever nothing more important is going on.</summary>
public abstract class ModalDialogController(
    SceneTransitionSceneControllerBase sceneTransitionSceneControllerBase,
    IRestartController restartController,
    Input input,
    IWaits waits) : IDisposable
{
    private readonly CancellationTokenSource _cancellationTokenSource = new();
    private readonly PriorityQueue<ModalDialog> _dialogQueue = new();
    private readonly HashSet<object> _dialogStashes = [];
    private ModalDialog? _shownDialog;
    private bool _isInitialised;
    private bool _isWaiting;

    public event Action? OnAnyDialogOpened;

    /// <summary>A dialog is on its way, on the screen or being answered. Stays so for good after a critical error.</summary>
    public bool IsShowingDialog { get; private set; }

    /// <summary>A dialog is on its way or on the screen. While its answer is told to whoever has asked, that is over already.</summary>
    public bool IsAwaitingAnswer => _shownDialog is not null;

    public bool IsShowingError { get; private set; }

    /// <summary>How many wait, the one on the screen included.</summary>
    public int DialogQueueLength => _dialogQueue.Count;

    public bool CanDisplayDialog =>
        _isInitialised
        && !IsShowingDialog
        && _dialogStashes.Count == 0
        && !sceneTransitionSceneControllerBase.IsLoadingOrLoaded
        && !restartController.IsRestarting;

    /// <summary>
    /// Shows a dialog when its turn comes. During a restart or a critical error it's dropped, and when the game that asks is over.
    /// </summary>
    public void Enqueue(ModalDialog modalDialog)
    {
        if (_cancellationTokenSource.IsCancellationRequested || restartController.IsRestarting)
            return;

        _dialogQueue.Enqueue(modalDialog);
        ShowNextDialogAsync().Forget();
    }

    /// <summary>Lets dialogs be shown from now on.</summary>
    public void PostGameStarted() => _isInitialised = true;

    /// <summary>Makes room for the error dialog, for as long as this game runs.</summary>
    public void OnCriticalErrorShowing()
    {
        if (IsShowingError)
            return;

        IsShowingError = true;
        _cancellationTokenSource.Cancel();
        if (_shownDialog?.SceneController is { IsLoaded: true } shown)
            shown.CloseDialogAsync().Forget();
        _dialogQueue.Clear();
        IsShowingDialog = true;
    }

    /// <summary>Holds back all dialogs until the same object gives them free. One that is on the screen stays.</summary>
    public void AddDialogStash(object stashingObject)
    {
        ArgumentNullException.ThrowIfNull(stashingObject);
        _dialogStashes.Add(stashingObject);
    }

    public void RemoveDialogStash(object stashingObject)
    {
        ArgumentNullException.ThrowIfNull(stashingObject);
        if (!_dialogStashes.Remove(stashingObject) && _isInitialised)
            throw new InvalidOperationException($"Cannot remove dialog stash ({stashingObject}); not in the stash set!");
    }

    /// <summary>Holds back all dialogs until the scope is disposed.</summary>
    public DialogStashScope CreateDialogStashScope(object blockingObject) => new(this, blockingObject);

    public Task WaitUntilDialogsClosed() => waits.Until(() => !IsShowingDialog);

    public void Dispose()
    {
        _cancellationTokenSource.Cancel();
        _cancellationTokenSource.Dispose();
        GC.SuppressFinalize(this);
    }

    private async Task ShowNextDialogAsync()
    {
        if (_isWaiting || IsShowingDialog || _dialogQueue.IsEmpty)
            return;

        var token = _cancellationTokenSource.Token;
        _isWaiting = true;

        // Whatever the player holds would be dropped behind the dialog.
        await waits.Until(() => CanDisplayDialog && input.Pointers.Count == 0, token);
        _isWaiting = false;

        while (!_dialogQueue.IsEmpty && _dialogQueue.Peek().IsOver?.Invoke() == true)
            _dialogQueue.Dequeue();
        if (_dialogQueue.IsEmpty)
            return;

        var dialog = _shownDialog = _dialogQueue.Peek();
        IsShowingDialog = true;
        await dialog.SceneController.ShowDialogAsync(dialog);
        if (IsShowingError)
        {
            dialog.SceneController.CloseDialogAsync().Forget();
            return;
        }

        OnAnyDialogOpened?.Invoke();
        var result = await dialog.SceneController.GetResultAsync(token);
        _shownDialog = null;
        if (result == ModalDialogResultType.UNKNOWN)
        {
            // The screen changed below the dialog: it comes back once the new one stands.
            IsShowingDialog = false;
            await waits.Frames(2, token);
        }
        else
        {
            dialog.SceneController.CloseDialogAsync().Forget();
            dialog.Callback?.Invoke(result);
            _dialogQueue.Remove(dialog);
            IsShowingDialog = false;
        }

        ShowNextDialogAsync().Forget();
    }

    public static class ModalDialogPriority
    {
        public const int Default = 0;
        public const int NonCriticalError = 9999;
    }

    /// <summary>Holds back all dialogs while it lasts.</summary>
    public sealed class DialogStashScope : IDisposable, IAsyncDisposable
    {
        private readonly ModalDialogController _modalDialogController;
        private readonly object _stashingObject;

        public DialogStashScope(ModalDialogController modalDialogController, object stashingObject)
        {
            (_modalDialogController, _stashingObject) = (modalDialogController, stashingObject);
            modalDialogController.AddDialogStash(stashingObject);
        }

        public void Dispose() => _modalDialogController.RemoveDialogStash(_stashingObject);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
