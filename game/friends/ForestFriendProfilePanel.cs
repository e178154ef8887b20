/*
 * Shows a friend's card in a scene of its own. Build makes the frame, the empty texts and the row
 * of hearts once, and SetupPanel fills them from the friend's data and her present level. The
 * scene controller loads the scene first, then sets the panel up, then adds the caller's handler
 * for its closing. That handler is called when the panel is destroyed, unless CloseMenuAsync has
 * removed it before.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Friends;

/// <summary>A friend's card: who she is, and how far the friendship has come.</summary>
public sealed class ForestFriendProfilePanel : SceneAssistant
{
    private const int HEARTS = 5;

    [Inject] private readonly ForestFriendGiftingMenuSceneController _giftingMenu = null!;
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly DataStore _dataStore = null!;

    private readonly List<ForestFriendHeart> _hearts = [];
    private PanelFrame _frame = null!;
    private LocalisedText _levelText = null!;
    private LocalisedText _descriptionText = null!;

    public event Action? OnPanelClose;

    public static ForestFriendProfilePanel Build(Canvas canvas)
    {
        var panel = canvas.Object.Add<ForestFriendProfilePanel>();
        var frame = panel._frame = PanelFrame.Build(canvas, title: "", width: 920, height: 520);
        frame.OnCloseRequested += () => panel._audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        panel._levelText = frame.Body.AddText("Level", "", TextStyle.Name, Layout.TopStrip(70).Moved(0, -10));
        // HEARTS / 2 is the whole number 2, so the five hearts stand at -256, -128, 0, 128 and 256
        // around the middle.
        for (var i = 0; i < HEARTS; i++)
            panel._hearts.Add(ForestFriendHeart.Build(frame.Body, Layout.Top(112, 105).Moved((i - (HEARTS / 2)) * 128, -96)));
        panel._descriptionText = frame.Body.AddText(
            "Description", "", TextStyle.Body.At(0.5f, 0.5f).Fitted().Balanced(), Layout.Fill(50, 220, 50, 16));
        return panel;
    }

    public void SetupPanel(ForestFriend forestFriend)
    {
        _giftingMenu.CloseMenuAsync().Forget();
        var data = _dataStore.Get<ForestFriendData>().Get(forestFriend.EntityID);
        // Works only for a friend of level 1 or more, as level 0 has no record.
        var level = _forestFriendManager.GetLevelData(forestFriend.EntityID);
        _frame.Title.SetKeyAndUpdate(data.Name);
        _levelText.SetKeyAndUpdate(level.RelationshipTitle);
        _descriptionText.SetKeyAndUpdate(data.Description);
        // At level 2 the hearts 0 and 1 are full, heart 2 shows the points against this target,
        // and the rest are empty.
        foreach (var (index, heart) in _hearts.Index())
            heart.Show(index, forestFriend, level.TargetPoints);
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
    }

    protected override void OnDestroyed() => OnPanelClose?.Invoke();
}

public sealed class ForestFriendProfilePanelSceneController()
    : PanelSceneController<ForestFriendProfilePanel>("ForestFriendProfilePanel")
{
    public async Task OpenMenuAsync(ForestFriend forestFriend, Action? onPanelClose = null)
    {
        await LoadSceneAsync();
        TargetComponent.SetupPanel(forestFriend);
        // The component can be reached only once the scene is loaded. Without a handler this adds
        // nothing.
        TargetComponent.OnPanelClose += onPanelClose;
    }

    /// <param name="onPanelClose">Who is not to hear of this closing.</param>
    public Task CloseMenuAsync(Action? onPanelClose)
    {
        // Must come before the closing, since destroying the panel raises the event. When nothing
        // is loaded there is no component to touch.
        if (IsLoaded)
            TargetComponent.OnPanelClose -= onPanelClose;
        return CloseMenuAsync();
    }
}

[Scene("ForestFriendProfilePanel")]
public sealed class ForestFriendProfilePanelScene : SceneDescription
{
    public override void Build(Scene scene) => ForestFriendProfilePanel.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));
}
