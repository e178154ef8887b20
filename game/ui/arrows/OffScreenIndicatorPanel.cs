using System.Numerics;
using Quillon.OffScreenIndicators;

namespace Amberlea.UI;

/// <summary>Lets an arrow at the border of the view point at everything in the world that wants the player and isn't seen.</summary>
public sealed class OffScreenIndicatorPanel : OffScreenIndicatorPanelBase<OffScreenIndicatorView>
{
    [Inject] private readonly OffScreenIndicatorView.Factory _indicatorViewFactory = null!;

    private readonly List<OffScreenIndicatorView> _standing = [];
    private bool _showIndicators = true;

    public required UiRect SightArea { get; init; }

    protected override Rect Sight => SightArea.WorldRect;

    /// <summary>Adds the panel to a canvas of a world, free of the HUDs at its edges.</summary>
    public static OffScreenIndicatorPanel Build(Canvas canvas)
    {
        var area = canvas.AddPanel("Arrows", Layout.Fill(210, 190, 210, 210));
        var sight = canvas.AddPanel("Sight", Layout.Fill(140, 120, 140, 0));
        return area.Add(new OffScreenIndicatorPanel { BoundsArea = (UiRect)area.Transform, SightArea = (UiRect)sight.Transform });
    }

    /// <summary>Binds the panel of a world's scene, so that all things in it can register.</summary>
    public static void Install(Bindings bindings, OffScreenIndicatorPanel panel)
    {
        bindings.Bind<OffScreenIndicatorSolver>();
        bindings.Instance(panel).As<IOffScreenIndicatorPanel>();
        bindings.Factory<OffScreenIndicatorView.Factory>().From(panel.Object, OffScreenIndicatorView.Build);
    }

    public override void RegisterIndicatorTarget(SceneObject indicatorTarget)
    {
        if (!IsRegistered(indicatorTarget))
            base.RegisterIndicatorTarget(indicatorTarget);
    }

    /// <summary>Registers a target or deregisters it.</summary>
    public void SetIndicated(SceneObject indicatorTarget, bool isIndicated)
    {
        if (isIndicated)
            RegisterIndicatorTarget(indicatorTarget);
        else
            DeregisterIndicatorTarget(indicatorTarget);
    }

    public void HideAllIndicators() => SetShown(false);

    public void ShowAllIndicators() => SetShown(true);

    /// <summary>An area of the world in pixels of the window.</summary>
    public Rect WorldBoundsToScreenRect(Rect worldBounds)
    {
        var corner = MainCamera.ToScreen(worldBounds.Min);
        return new(corner, MainCamera.ToScreen(worldBounds.Max) - corner);
    }

    public bool IsCompletelyInsidePanel(Rect worldBounds) => IsCompletelyInside(WorldBoundsToScreenRect(worldBounds), Bounds);

    public bool IsCompletelyOnScreen(Rect worldBounds) => IsCompletelyInside(WorldBoundsToScreenRect(worldBounds), ScreenRect());

    public bool IsCompletelyOffScreen(Rect worldBounds) => IsCompletelyOutside(WorldBoundsToScreenRect(worldBounds), ScreenRect());

    public static bool IsCompletelyInside(Rect a, Rect b) => a.X >= b.X && a.Right < b.Right && a.Y >= b.Y && a.Top < b.Top;

    public static bool IsCompletelyOutside(Rect a, Rect b) => !(a.Right >= b.X && a.X < b.Right && a.Top >= b.Y && a.Y < b.Top);

    protected override OffScreenIndicatorView NewIndicator(SceneObject indicatorTarget) =>
        _indicatorViewFactory.Create(indicatorTarget, !_showIndicators);

    /// <summary>One arrow does for all that lie the same way.</summary>
    protected override void OnAfterFrame()
    {
        base.OnAfterFrame();
        _standing.Clear();
        foreach (var view in Indicators)
        {
            view.IsCrowdedOut = IsCrowded(view);
            if (view is { IsCrowdedOut: false, Object.Active: true })
                _standing.Add(view);
        }
    }

    private bool IsCrowded(OffScreenIndicatorView view)
    {
        foreach (var other in _standing)
        {
            if (view.IsNear(other))
                return true;
        }

        return false;
    }

    private Rect ScreenRect() => new(Vector2.Zero, Object.Runtime.Screen.Size);

    private void SetShown(bool shown)
    {
        _showIndicators = shown;
        foreach (var view in Indicators)
            view.HideIndicator = !shown;
    }
}
