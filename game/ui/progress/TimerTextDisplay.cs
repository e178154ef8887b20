using System.Numerics;
using Amberlea.Levels;

namespace Amberlea.UI;

/// <summary>The time left on a timer, attached to something in the world, with a hurry button if it is given an action for one.</summary>
public sealed class TimerTextDisplay : Component
{
    private const float COST_ICON_SIZE = 54;
    private const float ICON_OVERLAP = 12;

    private static readonly Vector2 SIZE = new(300, 56);

    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private Canvas _canvas = null!;
    private Label _timerText = null!;
    private Button _freeHurryButton = null!;
    private Button _costHurryButton = null!;
    private IdleFade _fade = null!;
    private Transform _target = null!;
    private Vector3 _positionOffset;
    private ReadOnlyTimerBase? _timer;
    private int _levelToShowHurryIcons;
    private string? _additionalText;
    private Action? _hurryButtonAction;
    private Func<string>? _customTextStringFormatting;
    private bool _showTimer = true;
    private bool _showHurryIcons = true;
    private bool _textFadeOut = true;
    private double _shownSeconds = double.NaN;

    public bool IsTimerDisplaying => HasRoom && _timerText.Alpha > 0.01f;

    /// <summary>Off where it would lie on something that matters more. A free hurry stands there all the same.</summary>
    public bool HasRoom
    {
        get => _canvas.Object.Active;
        set => _canvas.Object.Active = value || _freeHurryButton.Object.Active;
    }

    /// <summary>The timer runs, and its text has not faded.</summary>
    public bool WantsRoom => _showTimer && _timerText.Alpha > 0 && _timer is { IsValid: true, SecondsRemaining: > 0 };

    public double SecondsRemaining => _timer?.SecondsRemaining ?? 0;

    /// <summary>What text and icon cover in the world.</summary>
    public Rect Bounds
    {
        get
        {
            var text = _timerText.Measure();
            return new Rect(-text.X / 2, -text.Y / 2, text.X, text.Y + COST_ICON_SIZE - ICON_OVERLAP).Around(_canvas.Transform.World);
        }
    }

    public static TimerTextDisplay Build(SceneObject root, int sortingLayer)
    {
        var display = root.Add<TimerTextDisplay>();
        var canvas = display._canvas = root.AddWorldCanvas("Canvas", Vector2.Zero, SIZE, sortingLayer: sortingLayer);
        display._timerText = canvas.AddLabel("Time", "", TextStyle.Outlined with { Wraps = false });
        display._freeHurryButton = AddHurry("Hurry", "ui-round", size: 72);
        display._freeHurryButton.AddImage("Icon", "icon-skip", Layout.Centre(46, 46).Moved(0, 3)).KeepsShape = true;
        display._costHurryButton = AddHurry("Hurry for amber", "HC-Hurry", COST_ICON_SIZE);
        display._fade = new(display._timerText, display._costHurryButton.Object.Get<Image>()!);
        return display;

        Button AddHurry(string name, string picture, float size)
        {
            var place = Layout.Centre(size, size).Moved(0, (SIZE.Y + size - ICON_OVERLAP) / 2);
            var button = canvas.AddButton(name, "", ButtonStyle.Of(picture), place);
            button.OnClicked += display.HurryButtonTapped;
            button.Object.Active = false;
            return button;
        }
    }

    [Inject]
    public void Init(
        Transform entityTransform,
        Vector3 positionOffset,
        ReadOnlyTimerBase? timer,
        int levelToShowTimer,
        string? additionalText,
        Action? hurryButtonAction)
    {
        (_target, _positionOffset, _timer) = (entityTransform, positionOffset, timer);
        (_levelToShowHurryIcons, _additionalText, _hurryButtonAction) = (levelToShowTimer, additionalText, hurryButtonAction);
    }

    public void HideTimerAndIcons() => _showTimer = _showHurryIcons = false;

    public void ShowTimerAndIcons() => _showTimer = _showHurryIcons = true;

    public void ShowTimer(bool showTimer) => _showTimer = showTimer;

    public void ShowHurryIcons(bool showIcons) => _showHurryIcons = showIcons;

    public void SetLocalScale(float newScale) => Transform.LocalScale = new(newScale);

    /// <param name="formatting">Is asked whenever the seconds have changed.</param>
    public void ChangeTextStringFormatting(Func<string> formatting) =>
        (_customTextStringFormatting, _shownSeconds) = (formatting, double.NaN);

    /// <summary>Whether the text may fade while it is left alone.</summary>
    public void TextFadeOut(bool fadeOut) => _textFadeOut = fadeOut;

    public void ChangeTextColour(Color customColour) => _timerText.Color = customColour;

    /// <summary>Shows the text again for a while.</summary>
    public void ResetInteractionTimeStamp() => _fade.ResetInteractionTimeStamp();

    protected override void OnStart()
    {
        Object.SetParent(_target.Object, keepPlace: false);
        Transform.LocalPosition = _positionOffset + new Vector3(0, 0, -0.01f);
        ResetInteractionTimeStamp();
    }

    protected override void OnAfterFrame()
    {
        var seconds = _showTimer && _timer is { IsValid: true } ? Math.Max(0, _timer.SecondsRemaining) : 0;
        if (IsTimerDisplaying && seconds != _shownSeconds)
            (_shownSeconds, _timerText.Text) = (seconds, seconds > 0 ? Describe(seconds) : "");

        var canHurry = seconds > 0 && _showHurryIcons && _hurryButtonAction is not null
            && _milestoneManager.PlayerLevel >= _levelToShowHurryIcons;
        var isFree = MonetizationManager.GetHurryHCCostForNormalCooldown(seconds) == 0;
        _freeHurryButton.Object.Active = canHurry && isFree;
        _costHurryButton.Object.Active = canHurry && !isFree && IsTimerDisplaying;
        if (_textFadeOut)
            _fade.Update(seconds, staysShown: _freeHurryButton.Object.Active);
    }

    private string Describe(double seconds)
    {
        var time = _customTextStringFormatting?.Invoke()
            ?? _timeHelper.GetPreviewTimeString(TimeSpan.FromSeconds(Math.Ceiling(seconds)), includeSeconds: true);
        return string.IsNullOrEmpty(_additionalText) ? time : $"{time}\n{_additionalText}";
    }

    private void HurryButtonTapped()
    {
        _hurryButtonAction?.Invoke();
        _audioController.FireAndForget("event:/SFX/GardenScene/Flower_Select");
    }

    /// <summary>
    /// Takes what it is attached to, its offset from there, the timer, the level from which the hurry button shows, a second line, and
    /// what the hurry button does.
    /// </summary>
    public sealed class Factory : Factory<Transform, Vector3, ReadOnlyTimerBase?, int, string?, Action?, TimerTextDisplay>;
}
