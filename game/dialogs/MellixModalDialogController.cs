namespace Amberlea.Dialogs;

/// <summary>The game's queue of dialogs. It makes way for the critical error dialog, also for one that was there before it.</summary>
public sealed class MellixModalDialogController(
    SceneTransitionSceneControllerBase sceneTransitionSceneControllerBase,
    ErrorDialogController errorDialogController,
    IRestartController restartController,
    Input input,
    IWaits waits) : ModalDialogController(sceneTransitionSceneControllerBase, restartController, input, waits), IInitialisable
{
    public void Initialize()
    {
        if (errorDialogController.IsShowingError)
            OnCriticalErrorShowing();
        else
            errorDialogController.OnCriticalErrorShowing += OnCriticalErrorShowing;
    }
}
