namespace Amberlea.HUD;

/// <summary>
/// Frames a scripted moment with two bars; all HUDs hide meanwhile. Callers needn't wait: showing and hiding run one after the
/// other, in the order asked.
/// </summary>
public sealed class LetterboxingViewHUDSceneController() : HUDSceneController<LetterboxingViewManager>("LetterboxingViewHUD")
{
    private Task _lastChange = Task.CompletedTask;

    /// <summary>Ends when the bars begin to grow.</summary>
    public Task ShowLetterBoxingAsync() => _lastChange = AfterAsync(_lastChange, () => LoadSceneAsync());

    /// <summary>Ends when the bars are gone; at once if there are none.</summary>
    public Task HideLetterBoxingAsync() => _lastChange = AfterAsync(_lastChange, HideAsync);

    private static async Task AfterAsync(Task before, Func<Task> change)
    {
        await before.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        await change();
    }

    private async Task HideAsync()
    {
        if (!IsLoaded)
            return;

        await TargetComponent.HideBarsAsync();
        await UnloadSceneAsync();
    }
}

[Scene("LetterboxingViewHUD")]
public sealed class LetterboxingViewHUD : SceneDescription
{
    public override void Build(Scene scene) => LetterboxingViewManager.Build(scene.AddCanvas("Canvas", CanvasOrder.LETTERBOX));
}
