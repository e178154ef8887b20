using System.Numerics;
using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.HUD;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Tutorials;

/// <summary>The card of one step: a title, a sentence, a count and a button for more. Only that button takes taps.</summary>
public class TutorialPanel : Component
{
    public static readonly ContextID TUTORIAL_CONTEXT_ID = new("Tutorial");

    protected const float SLIDE_DURATION = 0.5f;

    /// <summary>Below the panel root, and so below the counters.</summary>
    private const float REST_Y = -110;
    private const float GONE_Y = 300;
    private const float HEAD = 72;
    private const float TICK_DURATION = 0.4f;
    private const float MOUSE_REST = 0.5f;

    private static readonly Color BODYPANEL_FLASHCOLOR = new(0.631f, 1, 0.618f, 1);
    private static readonly Color HEADERPANEL_FLASHCOLOR = new(0.581f, 1, 0.561f, 1);

    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly MoreInfoModalDialogSceneController _moreInfoDialog = null!;
    [Inject] private readonly SceneControllerDirector _screens = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly AnalyticsManager _analytics = null!;
    private Tutorial _tutorial = null!;
    private Label? _titleText;
    private Label _bodyText = null!;
    private SceneObject _progress = null!;
    private Label _progressText = null!;
    private AddressableImage _progressImage = null!;
    private Button _moreInfoButton = null!;
    private Image _checkImage = null!;
    private Image _headerBGImage = null!;
    private Image _bodyBGImage = null!;
    private Tween? _slide;
    private double _quietSeconds;
    private Vector2 _mouse;
    private double _mouseSeconds;
    private bool _hasShownMoreInfo;

    public TutorialStep Step { get; private set; } = null!;

    /// <summary>False from the moment its step is complete.</summary>
    public bool IsCurrent => ReferenceEquals(_tutorial.CurrentStep, Step);

    public bool IsMovedAway { get; private set; }

    [field: Inject]
    protected AudioController Audio { get; } = null!;

    [field: Inject]
    protected GardenPlacementMenuSceneController PlacementMenu { get; } = null!;

    /// <summary>How far the panel dips before it hops out of the picture.</summary>
    protected virtual float HopOvershoot => 8;

    private bool IsPlayerBusy => !_dialogs.CanDisplayDialog || _screens.IsPanelOpen || Object.Runtime.Input.IsInUse
        || (Step.IsGardenersWork && _bees.GardenerBees.Values.Any(bee => bee.BeeModel.HasTask));

    public static TutorialPanel Build(SceneObject root)
    {
        var panel = AddPanelTo<TutorialPanel>(root, "TutorialPanel");
        var place = HUDPlaces.TutorialCard;
        var card = panel.AddPanel("Card", Layout.TopRight(place.SizeDelta.X, height: 0).Moved(place.Position.X, 0));
        card.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = -1 });
        card.Add(new SizeFitter { FitsWidth = false });

        var head = panel._headerBGImage = card.AddImage("Head", "ui-step-head", Layout.TopStrip(HEAD));
        panel._titleText = head.AddLabel("Title", "", TextStyle.Subheading.At(0, 0.5f).OneLine(), Layout.Fill(32, 6, 80, 0));
        panel.AddMoreInfoButton(head, Layout.Right(64, 64).Moved(-12, -2));

        var body = panel._bodyBGImage = card.AddImage("Body", "ui-step-body", Layout.TopStrip(100));
        panel.AddBodyText(body, new Padding(32, 12, 28, 36));
        panel.AddProgress(body, Layout.BottomRight(0, 48).Moved(-34, -16));
        panel.AddCheck(body, Layout.Centre(96, 96).Moved(0, 20));
        head.TakesTaps = body.TakesTaps = false;
        return panel;
    }

    [Inject]
    public void Init(Tutorial tutorial)
    {
        _tutorial = tutorial;
        Step = tutorial.CurrentStep
            ?? throw new InvalidOperationException("Cannot create tutorial panel for a completed tutorial! No step to visualise!");
    }

    /// <summary>Makes way for a screen at the right edge.</summary>
    public virtual void MovePanelAway(float endValue)
    {
        IsMovedAway = true;
        SlideAside(endValue, "event:/SFX/BasicUI/Panel_Slide_In");
    }

    public void MovePanelBack()
    {
        if (!IsMovedAway)
            return;

        IsMovedAway = false;
        SlideAside(x: 0, "event:/SFX/BasicUI/Panel_Slide_Out");
    }

    public virtual async Task AnimateInPanelAsync(Action onFinish)
    {
        Audio.FireAndForget("event:/SFX/BasicUI/Panel_Slide_In");
        await Await(SlideIn(from: 500).With(Ease.OutBack, overshoot: 5));
        onFinish();
    }

    /// <summary>The reward of a step: a tick, and a hop out of the picture.</summary>
    public async Task LeaveAsync()
    {
        _moreInfoButton.Interactable = false;
        await DoCompleteEffectAsync();
        await Await(this.MoveLocalYTo(GONE_Y, 0.4).With(Ease.InBack, HopOvershoot));
    }

    protected static TPanel AddPanelTo<TPanel>(SceneObject root, string name)
        where TPanel : TutorialPanel, new() =>
        root.AddPanel(name, Layout.TopRight(width: 0, height: 0).Moved(0, REST_Y)).Add<TPanel>();

    /// <summary>Makes the paper as high as its text.</summary>
    protected void AddBodyText(Image paper, Padding padding)
    {
        paper.Object.Add(new LineLayout { IsColumn = true, Stretches = true, Padding = padding });
        paper.Object.Add(new SizeFitter { FitsWidth = false });
        _bodyText = paper.AddLabel("Text", "", TextStyle.Body.Balanced(), Layout.TopStrip(0));
        _bodyText.Object.Add(new SizeFitter { FitsWidth = false });
    }

    protected void AddMoreInfoButton(Image parent, Layout layout)
    {
        _moreInfoButton = parent.AddButton("MoreInfo", "", ButtonStyle.Of("icon-help"), layout.Loose());
        _moreInfoButton.OnClicked += () => ShowMoreInfoDialog(autoDisplayed: false);
    }

    protected void AddProgress(Image parent, Layout layout)
    {
        var pill = parent.AddImage("Progress", "ui-counter", layout.Loose());
        pill.TakesTaps = false;
        _progress = pill.Object;
        _progress.Add(new LineLayout { Align = new(0.5f), Padding = new(22, 0, 22, 4), Spacing = 4 });
        _progress.Add(new SizeFitter { FitsHeight = false });
        _progressImage = pill.AddAddressableImage("Icon", Layout.Centre(36, 36));
        _progressImage.TakesTaps = false;
        _progressText = pill.AddLabel("Count", "", TextStyle.Detail with { Wraps = false }, Layout.Centre(0, 0));
        _progressText.Object.Add<SizeFitter>();
    }

    protected void AddCheck(Image parent, Layout layout)
    {
        _checkImage = parent.AddImage("Check", "icon-check", layout.About(0.5f, 0.5f).Loose());
        _checkImage.TakesTaps = false;
        _checkImage.Transform.LocalScale = Vector3.Zero;
    }

    protected override void OnCreated()
    {
        _titleText?.Text = Step.TitleText;
        _bodyText.Text = Step.BodyText;
        _moreInfoButton.Object.Active = !string.IsNullOrEmpty(Step.MoreInfoBodyText);
        _progress.Active = Step.ProgressTarget > 0;
        _progressImage.ShowOrHide(Step.TutorialProgressImage);
        Transform.LocalPosition += new Vector3(Step.PositionOffset, 0);
        UpdateProgressText();
        Observe<Action>(
            h => _tutorial.OnCurrentStepProgressChanged += h, h => _tutorial.OnCurrentStepProgressChanged -= h, UpdateProgressText);
        _anchors.Register(TUTORIAL_CONTEXT_ID, Object, () => new(_progressText.Transform.Position, isWorldSpace: false));
    }

    /// <summary>A player who does nothing for a while is shown how it goes, once.</summary>
    protected override void OnFrame(float delta)
    {
        if (_hasShownMoreInfo || Step.AutoMoreInfoPopupDelay <= 0 || !IsCurrent)
            return;

        _quietSeconds = IsPlayerBusy ? 0 : _quietSeconds + delta;

        // A mouse on its way is about to click something, and the window would get that click.
        var mouse = Object.Runtime.Input.MousePosition;
        _mouseSeconds = mouse == _mouse ? _mouseSeconds + delta : 0;
        _mouse = mouse;
        if (_quietSeconds >= Step.AutoMoreInfoPopupDelay && _mouseSeconds >= MOUSE_REST)
            ShowMoreInfoDialog(autoDisplayed: true);
    }

    protected virtual Task DoCompleteEffectAsync()
    {
        Audio.FireAndForget("event:/SFX/BasicUI/Panel_Slide_Out");
        return Await(Tick()
            .Insert(0, _headerBGImage.TintTo(HEADERPANEL_FLASHCOLOR, 0.15))
            .Insert(0, _bodyBGImage.TintTo(BODYPANEL_FLASHCOLOR, 0.15))
            .Insert(0.15, _headerBGImage.TintTo(Color.White, 0.05))
            .Insert(0.15, _bodyBGImage.TintTo(Color.White, 0.05)));
    }

    protected Sequence Tick() => Tweens.Sequence(this)
        .Append(_checkImage.ScaleTo(2, TICK_DURATION, Ease.InOutSine))
        .Append(_checkImage.ScaleTo(1, TICK_DURATION, Ease.OutBack));

    protected Tween SlideIn(float from)
    {
        _slide?.Kill();
        IsMovedAway = false;
        Transform.LocalPosition = Transform.LocalPosition with { X = from };
        return _slide = this.MoveLocalXTo(Step.PositionOffset.X, SLIDE_DURATION);
    }

    private void SlideAside(float x, string sound)
    {
        if (Object.IsActiveInTree)
            Audio.FireAndForget(sound);
        _slide?.Kill();
        _slide = this.MoveLocalXTo(Step.PositionOffset.X + x, SLIDE_DURATION, Ease.InOutQuart);
    }

    private void UpdateProgressText()
    {
        if (IsCurrent)
            _progressText.Text = $"{_tutorial.CurrentStepProgress}/{Step.ProgressTarget}";
    }

    private void ShowMoreInfoDialog(bool autoDisplayed)
    {
        _hasShownMoreInfo = true;
        _dialogs.Enqueue(new ModalDialog(
            Step.MoreInfoTitleText,
            Step.MoreInfoBodyText!,
            [new("OKAY")],
            _moreInfoDialog,
            ImagePath: "NavigationIcon_Garden",
            BodyImagePath: Step.MoreInfoImagePath,
            Priority: TutorialManager.DIALOG_PRIORITY)
        {
            IsOver = autoDisplayed ? () => !IsCurrent : null,
        });
        Audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        _analytics.LogEvent(autoDisplayed ? "MoreInfoDialogDisplayedAuto" : "MoreInfoDialogDisplayedManual");
    }

    public sealed class Factory : Factory<Tutorial, TutorialPanel>;
}
