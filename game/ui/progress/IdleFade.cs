namespace Amberlea.UI;

/// <summary>Fades a countdown that the player has left alone for a while, unless it is nearly over.</summary>
internal sealed class IdleFade(Label text, Graphic icon)
{
    private const double TIME_TO_SHOW_TEXT_AFTER_INTERACTION = 5;
    private const double SECONDS_LEFT_TO_FORCE_SHOW_TEXT = MonetizationManager.FREE_HURRY_THRESHOLD;
    private const float FADE_OUT_DURATION = 1.5f;
    private const float FADE_IN_DURATION = 0.25f;

    private double _lastInteraction;
    private bool _isFaded;
    private Tween? _fade;

    private double Now => text.Object.Runtime.Clock.SecondsSinceStart;

    public void ResetInteractionTimeStamp() => _lastInteraction = Now;

    /// <param name="staysShown">There is something to tap, such as a free hurry.</param>
    public void Update(double secondsRemaining, bool staysShown)
    {
        var fades = !staysShown && secondsRemaining >= SECONDS_LEFT_TO_FORCE_SHOW_TEXT
            && Now - _lastInteraction >= TIME_TO_SHOW_TEXT_AFTER_INTERACTION;
        if (secondsRemaining <= 0 || fades == _isFaded)
            return;

        var (alpha, duration) = fades ? (0, FADE_OUT_DURATION) : (1, FADE_IN_DURATION);
        _isFaded = fades;
        _fade?.Kill();
        _fade = Tweens.Sequence(text).Append(text.FadeTo(alpha, duration)).Join(icon.FadeTo(alpha, duration));
    }
}
