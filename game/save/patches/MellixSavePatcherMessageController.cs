namespace Amberlea.Save;

/// <summary>Tells the player what has changed in her save, once the game is up.</summary>
public sealed class MellixSavePatcherMessageController(
    MellixSavePatcherDirector savePatcherDirector,
    ModalDialogController modalDialogController,
    GenericModalDialogSceneController genericModalDialogSceneController) : IGameInitialisationCompleteListener
{
    public void OnGameInitialisationCompleted()
    {
        foreach (var message in savePatcherDirector.PatchMessageKeys)
            modalDialogController.Enqueue(new("Player Data Updated", message, [new("OK")], genericModalDialogSceneController));
    }
}
