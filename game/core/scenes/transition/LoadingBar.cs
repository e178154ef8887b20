/*
 * Shows how far the login has come, as a bar with a line of text. Build puts the component on the
 * parent's object and the visible parts under a root panel, so hiding the root leaves the
 * component's own object alone. Loading events reach HandleMarker, which raises a target; OnFrame
 * moves the shown value towards it, and Show writes it to the slider. With ShouldFakeProgress the
 * target is 1 from the start and no event is listened to.
 */
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Core;

/// <summary>Fills as the login gets on, and tells what the colony is doing meanwhile.</summary>
public sealed class LoadingBar : Component
{
    private const int LOAD_MARKER_COUNT_MAX = 8;
    /// <summary>
    /// The texts go on after the bar's target is full: marker 8 sets the target to 1, markers 9 to
    /// 12 still bring new words, and later ones keep text 12.
    /// </summary>
    private const int LAST_TEXT = 12;
    private const float FILL_RATE_NORMAL = 0.1f;

    /// <summary>Between two questions of the login it is hardly there before it goes again.</summary>
    private const float FADE_DURATION = 0.5f;

    [Inject] private readonly EventBus _eventBus = null!;

    private Slider _bar = null!;
    private LocalisedText _loadingText = null!;
    private SceneObject _rootObject = null!;
    private Group _group = null!;
    private float _currentPercentage;
    private float _currentTargetPercentage;
    private int _currentLoadMilestone;

    /// <summary>Fills steadily, whatever the login does.</summary>
    public bool ShouldFakeProgress { get; init; }

    public static LoadingBar Build(IPlaced parent, Layout layout)
    {
        var bar = parent.Transform.Object.Add<LoadingBar>();
        var root = parent.AddPanel("LoadingBar", layout);
        bar._rootObject = root;
        bar._group = root.Add<Group>();
        bar._bar = root.AddProgress("Bar", Layout.TopStrip(44));
        bar._loadingText = root.AddText(
            "Text", "", TextStyle.Heading.In(Color.White) with { Edge = 6, EdgeColor = Palette.INK }, Layout.BottomStrip(60));
        return bar;
    }

    protected override void OnStart()
    {
        Show(0);
        if (ShouldFakeProgress)
        {
            _currentTargetPercentage = 1;
            return;
        }

        _rootObject.Active = false;
        _eventBus.AddListener(GlobalEventType.IncrementLoadingProgress, HandleMarker, Destroyed);
        // Hides the panel but keeps the count, so the next marker carries on from there, whereas
        // Reset goes back to zero.
        _eventBus.AddListener(GlobalEventType.LoginUIActive, () => _rootObject.Active = false, Destroyed);
        _eventBus.AddListener(GlobalEventType.ErrorDialogueActive, Reset, Destroyed);
    }

    protected override void OnFrame(float delta)
    {
        if (_currentPercentage < _currentTargetPercentage)
            Show(Math.Min(_currentPercentage + (FILL_RATE_NORMAL * delta), 1));
    }

    private void HandleMarker()
    {
        if (!_rootObject.Active)
            FadeIn();
        _currentLoadMilestone++;
        var before = _currentTargetPercentage;
        _currentTargetPercentage = Math.Min(1, _currentLoadMilestone / (float)LOAD_MARKER_COUNT_MAX);
        _loadingText.SetKeyAndUpdate($"LOADING_TEXT_{Math.Min(_currentLoadMilestone, LAST_TEXT)}");
        // A bar that lags behind first jumps to the old target: at the third marker it goes to
        // 0.25, then fills towards 0.375 in about 1.25 seconds.
        if (before > _currentPercentage)
            Show(before);
    }

    private void FadeIn()
    {
        _rootObject.Active = true;
        Tweens.Kill(_group);
        _group.Alpha = 0;
        _group.FadeTo(1, FADE_DURATION, Ease.InQuad);
    }

    private void Reset()
    {
        _currentLoadMilestone = 0;
        _currentTargetPercentage = 0;
        _rootObject.Active = false;
        Show(0);
    }

    private void Show(float percentage)
    {
        _currentPercentage = percentage;
        _bar.Value = percentage;
        // The full bar disappears, while the text stays because it hangs on the root.
        _bar.Object.Active = percentage < 1;
    }
}
