namespace Amberlea.HUD;

/// <summary>A button with a loud badge that waits beyond the left edge of the screen and slides in.</summary>
public sealed class AlertButton : Component
{
    private const float HIDDEN_X = -250;
    private const float SAFETY_MARGIN = 10;
    private const float SLIDE_DURATION = 0.5f;

    public HUDButton Button { get; private set; } = null!;

    public bool IsShown { get; private set; }

    private float HiddenX => HIDDEN_X - (Object.Runtime.Screen.SafeArea.X + SAFETY_MARGIN);

    /// <param name="place">Where it stands while it is shown.</param>
    public static AlertButton Build(IPlaced place, string name, string icon, bool isPortrait = false)
    {
        var alert = place.AddPanel("Root", Layout.Fill()).Add<AlertButton>();
        alert.Button = HUDButton.Build(alert, name, icon, Layout.Centre(HUDPlaces.BUTTON, HUDPlaces.BUTTON), isPortrait);
        return alert;
    }

    public void SetShown(bool isShown)
    {
        if (isShown == IsShown)
            return;

        IsShown = isShown;
        Tweens.Kill(Transform);
        this.SlideXTo(isShown ? 0 : HiddenX, SLIDE_DURATION, Ease.InOutBack);
    }

    protected override void OnCreated() => ((UiRect)Transform).AnchoredPosition = new(HiddenX, 0);

    protected override void OnStart() => Button.Badge.SetAttentionBadgeLevel(AttentionLevel.High);
}
