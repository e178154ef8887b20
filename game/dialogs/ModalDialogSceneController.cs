namespace Amberlea.Dialogs;

/// <summary>Shows all dialogs of one kind, one at a time, in a scene over the active screen.</summary>
public abstract class ModalDialogSceneController(string sceneAssetID) : PlaceholderSceneController<ModalDialogView>
{
    private ModalDialog _modalDialog = null!;

    public sealed override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public sealed override string SceneAssetID => sceneAssetID;

    internal Task ShowDialogAsync(ModalDialog modalDialog)
    {
        _modalDialog = modalDialog;
        return LoadSceneAsync().CompletesAsync();
    }

    /// <summary>The player's answer; none if the screen below took the dialog away, even before it had come.</summary>
    internal Task<ModalDialogResultType> GetResultAsync(CancellationToken cancellationToken) =>
        IsLoaded ? TargetComponent.GetResultAsync(cancellationToken) : Task.FromResult(ModalDialogResultType.UNKNOWN);

    internal Task CloseDialogAsync() => UnloadSceneAsync();

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        TargetComponent.IsOver = _modalDialog.IsOver;
        TargetComponent.BuildDialog(_modalDialog);
        return Task.CompletedTask;
    }
}
