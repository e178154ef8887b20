namespace Amberlea.UI;

/// <summary>A small, calm pill that tells how long something lasts. It goes when the time is over.</summary>
public sealed class Countdown : Component
{
    private const float HEIGHT = 52;

    private SceneObject _pill = null!;
    private Label _text = null!;
    private Func<TimeSpan>? _remaining;
    private Func<TimeSpan, string> _format = null!;
    private long _shownSeconds;

    /// <summary>Builds it hidden. Only the layout's width counts, which stays whatever the text.</summary>
    public static Countdown Build(IPlaced parent, Layout layout, bool showsClock = true)
    {
        var text = Layout.Fill(showsClock ? 46 : 12, 0, 12, 5);
        var countdown = Build(parent, layout with { SizeDelta = layout.SizeDelta with { Y = HEIGHT } }, text);
        if (showsClock)
            countdown._pill.AddImage("Clock", "icon-clock", Layout.Left(44, 44).Moved(5, 2)).TakesTaps = false;
        return countdown;
    }

    /// <summary>Hangs a narrow one from the lower edge of a round button, which gets its taps.</summary>
    public static Countdown BuildBelow(Button button)
    {
        var countdown = Build(button, Layout.Bottom(140, 44).Moved(0, -24), text: Layout.Fill(6, 0, 6, 5));
        countdown._pill.Get<Image>()!.TakesTaps = true;
        return countdown;
    }

    /// <param name="remaining">Asked every frame.</param>
    /// <param name="format">Asked once a second.</param>
    public void Follow(Func<TimeSpan> remaining, Func<TimeSpan, string> format)
    {
        (_remaining, _format, _shownSeconds) = (remaining, format, 0);
        Refresh();
    }

    public void Hide() => (_remaining, _pill.Active) = (null, false);

    protected override void OnFrame(float delta) => Refresh();

    private static Countdown Build(IPlaced parent, Layout layout, Layout text)
    {
        var countdown = parent.AddPanel("Countdown", layout).Add<Countdown>();
        var pill = countdown.AddImage("Pill", "ui-counter", Layout.Fill());
        countdown._text = pill.AddLabel("Text", "", TextStyle.Detail.OneLine(), text);
        (countdown._pill, pill.TakesTaps, pill.Object.Active) = (pill.Object, false, false);
        return countdown;
    }

    private void Refresh()
    {
        var remaining = _remaining?.Invoke() ?? TimeSpan.Zero;
        var seconds = (long)Math.Ceiling(remaining.TotalSeconds);
        _pill.Active = seconds > 0;
        if (seconds <= 0 || seconds == _shownSeconds)
            return;

        _shownSeconds = seconds;
        _text.Text = _format(remaining);
    }
}
