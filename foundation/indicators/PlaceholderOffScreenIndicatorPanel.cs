using System.Numerics;
using Engine;

namespace Quillon.OffScreenIndicators;

/// <summary>Arrows for a game that has no panel of its own yet. Whoever binds the factory says what an arrow looks like.</summary>
public sealed class PlaceholderOffScreenIndicatorPanel : OffScreenIndicatorPanelBase<PlaceholderOffScreenIndicatorView>
{
    [Inject] private readonly PlaceholderOffScreenIndicatorView.Factory _indicatorViewFactory = null!;

    [Inject]
    public void Init()
    {
        if (Bounds is not { Width: > 0, Height: > 0 })
            throw new InvalidOperationException("The provided bounds are invalid! Both width and height must be greater than zero.");
    }

    public override void RegisterIndicatorTarget(SceneObject indicatorTarget)
    {
        if (IsRegistered(indicatorTarget))
            throw new ArgumentException(
                "An indicator already exists for this game object! Only one indicator per target is allowed.", nameof(indicatorTarget));

        base.RegisterIndicatorTarget(indicatorTarget);
    }

    protected override PlaceholderOffScreenIndicatorView NewIndicator(SceneObject indicatorTarget) => _indicatorViewFactory.Create();
}

/// <summary>Turns its object, which is drawn pointing right, towards a target out of sight, and hides it otherwise.</summary>
public sealed class PlaceholderOffScreenIndicatorView : Component, IOffScreenIndicatorView
{
    public void CleanUp() => Object.Destroy();

    public void UpdateIndicator(bool isOnScreen, Vector2 newScreenPosition, Vector2 facingDirection)
    {
        Transform.Position = new(newScreenPosition, 0);
        Transform.Rotation = MathF.Atan2(facingDirection.Y, facingDirection.X) * 180 / MathF.PI;
        Object.Active = !isOnScreen;
    }

    public sealed class Factory : Factory<PlaceholderOffScreenIndicatorView>;
}
