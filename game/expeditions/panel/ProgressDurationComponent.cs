/*
 * Shows the time left as text and the time gone as the bee's place along the way. Setup takes the
 * timer and starts the bee's bobbing; OnFrame then calls UpdateTimerText, which writes only when
 * the whole second has changed and leaves the last state standing once the timer is complete.
 */
using System.Numerics;

namespace Amberlea.Expeditions;

/// <summary>Counts down to the bees' return, above a dotted way on which one of them flies from the map to the hive.</summary>
public sealed class ProgressDurationComponent : Component
{
    private const int DOTS = 15;

    [Inject] private readonly TimeHelper _timeHelper = null!;

    private Label _timeRemainingText = null!;
    private AddressableImage _bee = null!;
    private Timer? _timer;
    private int _secondsShown;

    public static ProgressDurationComponent Build(SceneObject card)
    {
        var progress = card.Add<ProgressDurationComponent>();
        card.AddCardCaption("EXPEDITION_IN_PROGRESS");
        progress._timeRemainingText = card.AddLabel(
            "Remaining", "", TextStyle.Name.OneLine(), Layout.TopStrip(64, margin: 30).Moved(0, -56));
        card.AddImage("From", "icon-map", Layout.BottomLeft(80, 80).Moved(22, 22)).KeepsShape = true;
        card.AddImage("To", "icon-hive", Layout.BottomRight(80, 80).Moved(-22, 22)).KeepsShape = true;
        var way = card.AddPanel("Way", Layout.BottomStrip(80, margin: 130).Moved(0, 20));
        // Dividing by 14, one less than the dots, puts the first at 0 and the last at 1; the f
        // keeps it from being an integer division.
        for (var dot = 0; dot < DOTS; dot++)
            way.AddImage("Dot", "ui-soft", Layout.At(dot / (DOTS - 1f), 0.4f, 12, 12)).Color = Palette.WAX.Rim;
        progress._bee = way.AddAddressableImage("Bee", Layout.Centre(112, 112));
        return progress;
    }

    public void Setup(Timer timer, string? beePicture)
    {
        _timer = timer;
        _bee.ShowOrHide(beePicture);
        _bee.SlideYTo(10, 0.55, Ease.InOutSine).RepeatForever(backAndForth: true);
        UpdateTimerText();
    }

    protected override void OnFrame(float delta) => UpdateTimerText();

    private void UpdateTimerText()
    {
        if (_timer is not { IsComplete: false } || (int)_timer.SecondsRemaining == _secondsShown)
            return;

        _secondsShown = (int)_timer.SecondsRemaining;
        _timeRemainingText.Text = _timeHelper.GetPreviewTimeString(_timer.TimeRemaining, includeSeconds: true);
        // After 30 of 120 seconds the bee stands at 0.25. Only the anchors move here, so the
        // bobbing set up by SlideYTo goes on.
        _bee.Rect.AnchorMin = _bee.Rect.AnchorMax = new Vector2((float)(_timer.SecondsElapsed / _timer.Duration), 0.5f);
    }
}
