using System.Numerics;

namespace Amberlea.Tutorials;

/// <summary>The arrow that bounces beside an anchor and stays there when the camera or the window changes. It takes no taps.</summary>
public sealed class TutorialHelperArrow : Component
{
    /// <summary>From the anchor to the arrow's tip: just outside a round button.</summary>
    private const float DISTANCE = 68;
    private const float BOUNCE = 56;
    private const float FADE_DURATION = 0.4f;
    private const float TOP_BAND = 0.85f;

    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly AudioController _audio = null!;
    private Image _arrowImage = null!;
    private float? _rotation;

    public ContextID Target { get; private set; } = null!;

    public bool IsLeaving { get; private set; }

    public static TutorialHelperArrow Build(SceneObject root)
    {
        var arrow = root.AddPanel("TutorialHelperArrow", Layout.Centre(0, 0)).Add<TutorialHelperArrow>();
        arrow._arrowImage = arrow.AddImage("Arrow", "ui-help-arrow", Layout.Right(0, 0).Moved(-DISTANCE, 0));
        arrow._arrowImage.TakesTaps = false;
        arrow._arrowImage.Alpha = 0;
        return arrow;
    }

    /// <param name="rotation">In degrees; 0 points right. Without it the arrow comes from the middle of the screen.</param>
    [Inject]
    public void Init(ContextID target, float? rotation) => (Target, _rotation) = (target, rotation);

    /// <summary>Fades out, then goes.</summary>
    public void SignalDestroy()
    {
        IsLeaving = true;
        Tweens.Kill(this);
        _arrowImage.FadeTo(0, FADE_DURATION).OnCompleted(Object.Destroy);
    }

    protected override void OnStart()
    {
        if (IsLeaving)
            return;

        FollowTarget();
        var (spot, screen) = (Transform.Position, Object.Runtime.Screen.Size);
        Transform.LocalRotation = _rotation ?? (spot.Y > TOP_BAND * screen.Y ? 90 : spot.X < screen.X / 2 ? 180 : 0);

        // Mirrored when it points left, so that its light still comes from above.
        if (Transform.LocalRotation == 180)
            Transform.LocalScale = new(1, -1, 1);
        Tweens.Sequence(this).Append(_arrowImage.FadeTo(1, FADE_DURATION));
        Tweens.Sequence(this)
            .Interval(0.1)
            .Call(Chime)
            .Append(_arrowImage.PunchPosition(new(-BOUNCE, 0), seconds: 2, vibrato: 2, elasticity: 0))
            .Join(_arrowImage.PunchScale(new Vector2(-0.25f), seconds: 2, vibrato: 2, elasticity: 0))
            .Interval(1.5)
            .RepeatForever();
    }

    protected override void OnAfterFrame() => FollowTarget();

    private void FollowTarget()
    {
        if (_anchors.TryGetContext(Target, out var anchor))
            Transform.Position = _anchors.TransformToScreenSpace(anchor).Position;
    }

    private void Chime()
    {
        if (IsOn)
            _audio.FireAndForget("event:/SFX/BasicUI/Tutorial_Bouncy_Arrow");
    }

    public sealed class Factory : Factory<ContextID, float?, TutorialHelperArrow>;
}
