using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Friends;

/// <summary>
/// Lets a character say one line: she slides in from the left, the line is typed, and a tap ends it. Dialogs wait meanwhile.
/// </summary>
public sealed class ForestFriendChatPanel : Component
{
    private const float SLIDE_SECONDS = 0.5f;
    private const float BUBBLE_FADE_SECONDS = 0.25f;
    private const float TEXT_FADE_SECONDS = 0.15f;
    private const float SECONDS_PER_CHARACTER = 0.02f;
    private const float PORTRAIT = 290;
    private const float GAP = 36;

    [Inject] private readonly ModalDialogController _modalDialogManager = null!;
    [Inject] private readonly FullScreenInputBlocker.Factory? _inputBlockerFactory = null;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    private UiRect _rootTransform = null!;
    private SceneObject _portraitFrame = null!;
    private AddressableImage _forestFriendImage = null!;
    private Group _speechBubble = null!;
    private Label _speechBubbleText = null!;
    private SceneObject _tapToContinueObject = null!;

    private InputBlocker? _inputBlocker;
    private Routine? _showing;
    private bool _isTapped;

    /// <summary>The player has tapped the line away; nothing has faded yet.</summary>
    public event Action? OnChatPanelCloseStart;

    /// <summary>How much the screen behind is dimmed.</summary>
    public float Dimming { get; set; } = 0.5f;

    /// <summary>The line is typed, and a tap ends it.</summary>
    public bool IsWaitingForTap => _tapToContinueObject.Active && !_isTapped;

    /// <summary>Also while the character slides out.</summary>
    public bool IsOnScreen => _rootTransform.Object.Active;

    /// <summary>Wherever the panel stands, this puts it beyond the left edge of the screen.</summary>
    private Vector2 OffScreenPosition => new(-100 - (((UiRect)Transform).WorldRect.Right / Object.FindAbove<Canvas>()!.Scale), 0);

    /// <param name="place">Portrait and bubble stand on its lower edge.</param>
    public static ForestFriendChatPanel Build(IPlaced parent, Layout place)
    {
        var panel = parent.AddPanel("Chat", place).Add<ForestFriendChatPanel>();
        var root = panel.AddPanel("Root", Layout.Fill());
        panel._rootTransform = (UiRect)root.Transform;
        var frame = panel._portraitFrame = root.AddImage("Frame", "ui-round", Layout.BottomLeft(PORTRAIT, PORTRAIT)).Object;
        panel._forestFriendImage = frame.AddAddressableImage("Portrait", Layout.Fill(PORTRAIT * 0.13f).Moved(0, 8));

        var bubble = root.AddPanel("Bubble", BubblePlace(left: PORTRAIT + GAP));
        bubble.Add(new LineLayout { IsColumn = true, Stretches = true, Padding = new(48, 36, 72, 48), Align = new(0.5f) });
        bubble.Add(new SizeFitter { FitsWidth = false, MinSize = new(0, 200) });
        panel._speechBubble = bubble.Add(new Group { Alpha = 0 });
        bubble.AddImage("Paper", "ui-speech", Layout.Fill().Loose());
        bubble.AddImage("Tail", "ui-speech-tail", Layout.BottomLeft(0, 0).About(0.5f, 0.5f).Moved(0, 100).Loose());
        panel._speechBubbleText = bubble.AddLabel("Line", "", TextStyle.Speech.Balanced(), Layout.Centre(0, 0));
        panel._speechBubbleText.Object.Add(new SizeFitter { FitsWidth = false });
        panel._tapToContinueObject = bubble.AddImage(
            "Continue", "icon-arrow-down", Layout.BottomRight(52, 52).Moved(-26, 26).Loose()).Object;
        panel._tapToContinueObject.Active = bubble.Active = root.Active = false;
        return panel;
    }

    /// <summary>Moves the panel; a narrow place has room for the bubble alone.</summary>
    public void SetPlace(Layout place, bool showsPortrait)
    {
        ((UiRect)Transform).Apply(place);
        ((UiRect)_speechBubble.Transform).Apply(BubblePlace(left: showsPortrait ? PORTRAIT + GAP : GAP));
        _portraitFrame.Active = showsPortrait;
    }

    /// <summary>Shows a line. One that is still shown gives way, and its callback is never called.</summary>
    /// <param name="image">The key of the speaker's portrait.</param>
    /// <param name="chatText">A key, or a finished text.</param>
    /// <param name="inputBlockerParent">
    /// Inside a panel: what is dimmed, and holds this. Without it the scene must bind the full-screen blocker.
    /// </param>
    /// <param name="callback">Called when the panel begins to slide out.</param>
    public void Show(string image, string chatText, int inputBlockerSortOrder, IPlaced? inputBlockerParent = null, Action? callback = null)
    {
        if (string.IsNullOrEmpty(image))
            throw new ArgumentNullException(nameof(image));

        _showing?.Stop();
        foreach (var moving in new object[] { _rootTransform, _speechBubble, _speechBubbleText })
            Tweens.Kill(moving);
        if (!_rootTransform.Object.Active)
            _rootTransform.AnchoredPosition = OffScreenPosition;
        _rootTransform.Object.Active = _speechBubble.Object.Active = true;
        _tapToContinueObject.Active = false;

        Enabled = true;
        _modalDialogManager.AddDialogStash(this);
        _inputBlocker ??= CreateInputBlocker(inputBlockerSortOrder, inputBlockerParent);
        _forestFriendImage.LoadSpriteAsyncVoid(image + "_Framed");
        _showing = StartRoutine(Say(_localisationProvider.GetString(chatText), callback));
    }

    /// <returns>False while the line is still being typed.</returns>
    public bool TryEndLine()
    {
        if (!IsWaitingForTap)
            return false;

        _isTapped = true;
        OnChatPanelCloseStart?.Invoke();
        return true;
    }

    protected override void OnStart() => _tapToContinueObject.ScaleTo(1.2f, 0.5, Ease.InOutSine).RepeatForever(backAndForth: true);

    protected override void OnTapped() => TryEndLine();

    /// <summary>Without a line the panel is switched off, or its rectangle would swallow the taps of what lies behind.</summary>
    protected override void OnCreated() => Enabled = false;

    protected override void OnDestroyed() => EndShowing();

    private static Layout BubblePlace(float left) => Layout.BottomStrip(0, margin: left / 2).Moved(left / 2, 40);

    private InputBlocker CreateInputBlocker(int sortOrder, IPlaced? parent)
    {
        if (parent is null)
            return _inputBlockerFactory!.Create(Dimming, sortOrder, OnTapped);

        var blocker = Object.Scene.Container.Assemble(() => InputBlocker.Build(parent, Dimming));
        blocker.OnTapped += OnTapped;
        Object.SiblingIndex = int.MaxValue;
        return blocker;
    }

    private IEnumerator<Wait> Say(string line, Action? callback)
    {
        (_speechBubbleText.Text, _speechBubbleText.VisibleCharacters, _speechBubbleText.Alpha) = (line, 0, 1);
        yield return Wait.Frame;
        yield return _rootTransform.SlideTo(Vector2.Zero, SLIDE_SECONDS, Ease.OutBack);
        yield return _speechBubble.FadeTo(1, BUBBLE_FADE_SECONDS);
        yield return Tweens.Number(
            _speechBubbleText,
            () => 0,
            typed => _speechBubbleText.VisibleCharacters = (int)typed,
            _speechBubbleText.ShownText.Length,
            line.Length * SECONDS_PER_CHARACTER,
            Ease.Linear);

        (_isTapped, _tapToContinueObject.Active) = (false, true);
        yield return Wait.Until(() => _isTapped);

        _tapToContinueObject.Active = false;
        _speechBubble.FadeTo(0, BUBBLE_FADE_SECONDS);
        yield return _speechBubbleText.FadeTo(0, TEXT_FADE_SECONDS);

        _rootTransform.SlideTo(OffScreenPosition, SLIDE_SECONDS, Ease.InBack).OnCompleted(() => _rootTransform.Object.Active = false);
        _speechBubble.Object.Active = false;
        EndShowing();
        callback?.Invoke();
    }

    private void EndShowing()
    {
        if (_showing is null)
            return;

        if (_inputBlocker.Exists())
            _inputBlocker.Close().Forget();
        (_showing, _inputBlocker, Enabled) = (null, null, false);
        _modalDialogManager.RemoveDialogStash(this);
    }
}
