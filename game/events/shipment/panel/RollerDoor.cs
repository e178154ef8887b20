namespace Amberlea.Events;

/// <summary>Drops over the screen and rises again, so that the stall can come or go behind it. It swallows all taps meanwhile.</summary>
public sealed class RollerDoor : Component
{
    [Inject] private readonly AudioController _audio = null!;
    private Image _door = null!;
    private string? _sting;

    public static RollerDoor Build(IPlaced canvas)
    {
        var door = canvas.AddImage("Door", Layout.Fill(), Color.Clear).Object.Add<RollerDoor>();
        door._door = door.AddImage("Slats", "stall-door", Layout.Fill());
        door._door.AddImage("Sign", "ui-round", Layout.Centre(340, 340)).AddImage("Zuduvev", "Character1_Framed", Layout.Fill(44).Moved(0, 9));
        return door;
    }

    /// <param name="stall">Shown or hidden while the door is down.</param>
    public async Task RollAsync(SceneObject stall, bool isEntering)
    {
        (Object.Active, stall.Active) = (true, !isEntering);
        var raised = _door.Rect.Height;
        _door.Rect.AnchoredPosition = new(0, raised);
        if (isEntering)
            _sting = _audio.NewAudioEventBuilder("event:/Stings/Event_Open_Panel").FireAndRetain();
        else
            StopSting();
        _audio.FireAndForget(isEntering ? "event:/SFX/Other/Event_Roller_Door_Enter" : "event:/SFX/Other/Event_Roller_Door_Leave");

        await Await(_door.SlideYTo(0, 0.5, Ease.InOutExpo));
        stall.Active = isEntering;
        await Seconds(0.15);
        await Await(_door.SlideYTo(raised, 0.4, Ease.InQuart));
        Object.Active = false;
    }

    protected override void OnDestroyed() => StopSting();

    private void StopSting()
    {
        if (_sting is not null)
            _audio.StopEvent(_sting);
        _sting = null;
    }
}
