using Gatewise.Managers;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Core;

/// <summary>Stops a game that has failed: nothing is saved any more, and the player's one way on is to start again.</summary>
public sealed class ErrorDialogController(
    IRestartController restartController,
    IPersistenceManager persistenceManager,
    AnalyticsManager analyticsManager,
    Scenes scenes) : IGlobalRestartable
{
    /// <summary>Raised once for each error, before its dialog comes.</summary>
    public event Action? OnCriticalErrorShowing;

    /// <summary>From the error until the game has begun to start again.</summary>
    public bool IsShowingError { get; private set; }

    /// <summary>
    /// Ends when the player has chosen to start again. What fails in a game that is being taken down is of no consequence.
    /// </summary>
    /// <param name="stackTraceText">What went wrong, for developers.</param>
    public async Task ShowCriticalErrorDialogAsync(string? stackTraceText)
    {
        if (IsShowingError || restartController.IsRestarting)
            return;

        IsShowingError = true;
        persistenceManager.StopSaveLoop();
        persistenceManager.BlockSaving(this);
        OnCriticalErrorShowing?.Invoke();

        var dialog = scenes.Load(ErrorDialog.KEY);
        await dialog.Loaded;
        var view = dialog.Scene.Find<ErrorDialogView>() ?? throw new InvalidOperationException("The error dialog's scene has no view!");
        await view.ShowErrorAndWaitForResponseAsync(stackTraceText);
        scenes.Unload(dialog).Forget();
        RestartAsync().Forget();
    }

    public void Restart()
    {
        OnCriticalErrorShowing = null;
        IsShowingError = false;
    }

    private async Task RestartAsync()
    {
        await restartController.RestartGameAsync();
        persistenceManager.UnblockSaving(this);
        analyticsManager.LogEvent("GameReloadedFromError");
    }
}
