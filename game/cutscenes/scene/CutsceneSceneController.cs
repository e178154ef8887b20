namespace Amberlea.Cutscenes;

/// <summary>The one door to cutscenes. While one plays, no dialog is shown.</summary>
public sealed class CutsceneSceneController(
    ICutsceneUserData iCutsceneUserData,
    ModalDialogController modalDialogController,
    IRestartCancellationTokenProvider restart,
    IWaits waits,
    Input input) : PlaceholderSceneController<CutsceneSceneAssistant>
{
    private string _sceneID = "";
    private bool _displayAsOverlay;
    private TaskCompletionSource? _closing;

    public delegate void OnCutsceneChangedHandler(string cutsceneID);

    /// <summary>
    /// The player has come to a cutscene. Something may stand before it, but it's hers from now on, even if the game is closed under that.
    /// </summary>
    public event OnCutsceneChangedHandler? OnCutsceneReached;

    /// <summary>A cutscene will be shown; its scene isn't there yet.</summary>
    public event OnCutsceneChangedHandler? OnCutsceneStarted;

    /// <summary>A cutscene is over, by its end or by the player's wish, and its scene has gone.</summary>
    public event OnCutsceneChangedHandler? OnCutsceneEnded;

    public override SceneControllerMode Mode => _displayAsOverlay ? SceneControllerMode.Overlay : SceneControllerMode.Standard;

    public override string SceneAssetID => "CutsceneScene";

    public bool CutscenesEnabled
    {
        get => iCutsceneUserData.CutscenesEnabled;
        set => iCutsceneUserData.CutscenesEnabled = value;
    }

    public bool ForceSubtitlesForEnglish
    {
        get => iCutsceneUserData.ForceSubtitlesForEnglish;
        set => iCutsceneUserData.ForceSubtitlesForEnglish = value;
    }

    /// <summary>For a cutscene that waits for something else, such as a dialog: tells of it now.</summary>
    /// <returns>What starts it when its turn has come.</returns>
    public Action Announce(CutsceneData? cutscene)
    {
        if (cutscene is null)
            return static () => { };

        if (CutscenesEnabled)
            OnCutsceneReached?.Invoke(cutscene.CutsceneID);
        return () => StartCutsceneAsync(cutscene).Forget();
    }

    /// <inheritdoc cref="StartCutsceneAsync(string, bool)"/>
    public Task StartCutsceneAsync(CutsceneData cutscene) => StartCutsceneAsync(cutscene.CutsceneID, cutscene.DisplayCutsceneAsOverlay);

    /// <summary>
    /// Ends when the cutscene has begun. <see cref="OnCutsceneEnded"/> tells of its end, unless the player has switched cutscenes off.
    /// </summary>
    /// <param name="displayAsOverlay">Keep the open screen below it.</param>
    public async Task StartCutsceneAsync(string sceneID, bool displayAsOverlay = false)
    {
        if (!CutscenesEnabled)
        {
            Log.Info("Cutscenes Disabled. Would have played cutscene " + sceneID);
            return;
        }

        OnCutsceneReached?.Invoke(sceneID);
        await WaitForTurnAsync();

        // Until the scene stands and holds the dialogs back itself; a load that is given up leaves no scene to let them go.
        using var stash = modalDialogController.CreateDialogStashScope(new object());
        _sceneID = sceneID;
        var isShown = IsLoadingOrLoaded;
        if (!isShown)
            _displayAsOverlay = displayAsOverlay;
        OnCutsceneStarted?.Invoke(sceneID);
        await (isShown ? GetLoadingAwaiter() : LoadSceneAsync());
    }

    /// <summary>Starts a cutscene and waits until its scene has gone. While cutscenes are switched off, that is at once.</summary>
    /// <returns>False if it never came to its end, as when the player has left the screen below it.</returns>
    public async Task<bool> WatchCutsceneAsync(CutsceneData cutscene)
    {
        if (!CutscenesEnabled)
            return true;

        // Else it would take the end of another one for its own.
        if (!await WaitForTurnAsync().CompletesAsync())
            return false;

        var over = new TaskCompletionSource<bool>();
        OnSceneUnloaded += End;
        if (!await StartCutsceneAsync(cutscene).CompletesAsync())
            over.TrySetResult(false);
        var hasEnded = await over.Task;
        OnSceneUnloaded -= End;
        return hasEnded;

        void End() => over.TrySetResult(_closing is not null);
    }

    /// <summary>Takes the cutscene down. While it is already going, nothing happens.</summary>
    public async Task CloseCutsceneAsync()
    {
        if (_closing is not null)
            return;

        var closing = _closing = new();
        try
        {
            // Where it has no stage, or is skipped, it still dims or hides the screen below.
            if (Mode == SceneControllerMode.Overlay && IsLoaded)
                await TargetComponent.FadeOutAsync().CompletesAsync();
            await UnloadSceneAsync();

            // Who clicks through the lines clicks once more before she sees that they are over.
            input.IgnoreTaps();
            OnCutsceneEnded?.Invoke(_sceneID);
        }
        finally
        {
            _closing = null;
            closing.SetResult();
        }
    }

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        TargetComponent.PlayCutscene(_sceneID, _displayAsOverlay);
        return Task.CompletedTask;
    }

    private async Task WaitForTurnAsync()
    {
        // A dialog that came first would cover the cutscene, and may bring one of its own.
        if (modalDialogController.IsAwaitingAnswer)
            await waits.Until(() => !modalDialogController.IsShowingDialog && !IsLoadingOrLoaded, restart.CancellationToken);
        while (_closing is { } closing)
            await closing.Task;
    }
}
