/*
 * Opens an overlay scene in which a character says one line, and takes it down again. The
 * controller keeps the line while the scene loads, then passes it to the assistant, which shows it
 * in the chat panel. A tap or the back key ends the line; the panel then calls back, and the
 * assistant asks the controller to unload.
 */
using Amberlea.HUD;

namespace Amberlea.Friends;

/// <summary>Shows one line over a screen that has no chat panel of its own.</summary>
public sealed class QuipSceneController : PlaceholderSceneController<QuipSceneAssistant>
{
    /// <summary>
    /// Must be set before the load begins, because PostSceneLoadAsync gets no data of its own and
    /// reads it here.
    /// </summary>
    private QuipData _quipData;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "QuipScene";

    public Task OpenSceneAsync(QuipData quipData)
    {
        _quipData = quipData;
        return LoadSceneAsync();
    }

    public Task CloseSceneAsync() => UnloadSceneAsync();

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        TargetComponent.ShowPanel(_quipData);
        return Task.CompletedTask;
    }
}

public sealed class QuipSceneAssistant : SceneAssistant
{
    /// <summary>
    /// One below the HUD canvas that holds the panel, so the dimming lies behind the character and
    /// not over her.
    /// </summary>
    private const int BLOCKER_ORDER = CanvasOrder.HUD - 1;

    [Inject] private readonly QuipSceneController _quipSceneController = null!;
    private BackNavigationComponent _backKey = null!;

    public required ForestFriendChatPanel ChatPanel { get; init; }

    public void ShowPanel(QuipData quipData) =>
        ChatPanel.Show(quipData.ImageAddress, quipData.QuipText, BLOCKER_ORDER, callback: CloseScene);

    protected override void OnCreated() => _backKey = Object.Add(new BackNavigationComponent { BackEvent = HandleBackKey });

    /// <summary>
    /// While the line is still being typed TryEndLine returns false, and the key is told to listen
    /// again so that a later press can end the line.
    /// </summary>
    private void HandleBackKey()
    {
        if (!ChatPanel.TryEndLine())
            _backKey.HearAgain();
    }

    private void CloseScene() => CloseSceneAsync().Forget();

    /// <summary>The scene stands until the character has slid out of it.</summary>
    private async Task CloseSceneAsync()
    {
        // The panel calls back as the slide out begins, so the key is silenced before the wait for
        // its end.
        _backKey.StopHearing();
        await Until(() => !ChatPanel.IsOnScreen);
        await _quipSceneController.CloseSceneAsync();
    }
}

[Scene("QuipScene")]
public sealed class QuipScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas", CanvasOrder.HUD);
        canvas.Object.Add(new QuipSceneAssistant { ChatPanel = ForestFriendChatPanel.Build(canvas, HUDPlaces.Speech) });
    }

    public override void Bind(Bindings bindings) => FullScreenInputBlocker.Install(bindings);
}
