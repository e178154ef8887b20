using System.Numerics;
using Quillon.OffScreenIndicators;

namespace Amberlea.UI;

/// <summary>An arrow that pulses towards something beyond the border of the view.</summary>
public sealed class OffScreenIndicatorView : Component, IOffScreenIndicatorView
{
    private const float SIZE = 96;
    private const float PULSE_SIZE = 1.2f;

    /// <summary>Nearer ones point the same way, for a player who only wants to know where to look next.</summary>
    private const float LEAST_DISTANCE = 400;
    private const float PULSE_DURATION = 0.5f;

    private Image _arrowImage = null!;
    private Tween? _pulseSequence;

    /// <summary>Hides the arrow wherever its target is.</summary>
    public bool HideIndicator { get; set; }

    /// <summary>Another arrow stands in its place.</summary>
    public bool IsCrowdedOut
    {
        get => !_arrowImage.Enabled;
        set => _arrowImage.Enabled = !value;
    }

    public static OffScreenIndicatorView Build(SceneObject parent)
    {
        var view = parent.AddPanel("Arrow", Layout.Centre(SIZE, SIZE)).Add<OffScreenIndicatorView>();
        view._arrowImage = view.AddImage("Image", "icon-forward", Layout.Fill());
        view._arrowImage.TakesTaps = false;
        return view;
    }

    public bool IsNear(OffScreenIndicatorView other) =>
        Vector3.Distance(Transform.Position, other.Transform.Position) < LEAST_DISTANCE * Transform.WorldScale.X;

    public void CleanUp() => Object.Destroy();

    public void UpdateIndicator(bool isOnScreen, Vector2 newScreenPosition, Vector2 facingDirection)
    {
        if (isOnScreen && HideIndicator)
        {
            _pulseSequence?.Kill();
            (_pulseSequence, _arrowImage.Transform.LocalScale) = (null, Vector3.One);
            Object.Active = false;
            return;
        }

        Transform.Position = new(newScreenPosition, 0);
        Transform.Rotation = MathF.Atan2(facingDirection.Y, facingDirection.X) * 180 / MathF.PI;
        _pulseSequence ??= Tweens.Sequence(this)
            .Append(_arrowImage.ScaleTo(PULSE_SIZE, PULSE_DURATION, Ease.InOutSine))
            .Append(_arrowImage.ScaleTo(1, PULSE_DURATION, Ease.InOutSine))
            .RepeatForever();
        Object.Active = !isOnScreen && !HideIndicator;
    }

    public sealed class Factory : Factory<OffScreenIndicatorView>
    {
        /// <param name="hideIndicator">Made while all arrows are hidden.</param>
        public OffScreenIndicatorView Create(SceneObject indicatorTarget, bool hideIndicator)
        {
            var view = Create();
            view.Object.Name = $"Indicator ➡️ {indicatorTarget.Name}";
            view.HideIndicator = hideIndicator;
            return view;
        }
    }
}
