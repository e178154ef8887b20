using System.Numerics;
using Engine;
using Quillon.OffScreenIndicators;

namespace Amberlea.Preproduction.OffScreenIndicators;

/// <summary>Lets an arrow at the border of the view point at everything in the world that wants the player and isn't seen.</summary>
public sealed class OffScreenIndicatorPanel : Component, IOffScreenIndicatorPanel
{
    private readonly Dictionary<SceneObject, OffScreenIndicatorView> _indicators = [];
    private OffScreenIndicatorSolver _solver = null!;
    private OffScreenIndicatorView.Factory _indicatorViewFactory = null!;
    private Drawing _drawing = null!;
    private bool _showIndicators = true;

    /// <summary>Things within it need no arrow. Arrows stand on its border.</summary>
    public required UiRect BoundsArea { get; init; }

    private Rect Bounds => BoundsArea.WorldRect;

    private Camera MainCamera => _drawing.MainCamera ?? throw new InvalidOperationException("OffScreenIndicatorPanel needs a camera that sees the world.");

    /// <summary>Adds the panel to a canvas of a world, free of the displays at its edges.</summary>
    public static OffScreenIndicatorPanel Build(Canvas canvas)
    {
        var area = canvas.AddPanel("Arrows", Layout.Fill(190, 190, 190, 150));
        return area.Add(new OffScreenIndicatorPanel { BoundsArea = (UiRect)area.Transform });
    }

    /// <summary>Binds the panel of a world's scene, so that all things in it can register.</summary>
    public static void Install(Bindings bindings, OffScreenIndicatorPanel panel)
    {
        bindings.Bind<OffScreenIndicatorSolver>();
        bindings.Instance(panel).As<IOffScreenIndicatorPanel>();
        bindings.Factory<OffScreenIndicatorView.Factory>().From(panel.Object, OffScreenIndicatorView.Build);
    }

    [Inject]
    public void Init(OffScreenIndicatorSolver solver, OffScreenIndicatorView.Factory indicatorViewFactory, Drawing drawing) =>
        (_solver, _indicatorViewFactory, _drawing) = (solver, indicatorViewFactory, drawing);

    public void RegisterIndicatorTarget(SceneObject indicatorTarget)
    {
        if (!indicatorTarget.Exists())
            throw new ArgumentNullException(nameof(indicatorTarget));

        if (_indicators.ContainsKey(indicatorTarget))
            return;

        var view = _indicatorViewFactory.Create(indicatorTarget, !_showIndicators);
        _indicators.Add(indicatorTarget, view);
        Update(view, indicatorTarget);
    }

    public void DeregisterIndicatorTarget(SceneObject indicatorTarget)
    {
        if (_indicators.Remove(indicatorTarget, out var view))
            view.CleanUp();
    }

    public void HideAllIndicators() => SetShown(false);

    public void ShowAllIndicators() => SetShown(true);

    public bool IsOnScreen(Vector3 worldPosition) => _solver.IsPointOnScreen(_solver.WorldToScreenPoint(MainCamera, worldPosition), Bounds);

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

    // After everything has moved, or the arrows would lag behind the camera.
    protected override void OnAfterFrame()
    {
        foreach (var (target, view) in _indicators)
        {
            if (target.Exists())
                Update(view, target);
            else
                DeregisterIndicatorTarget(target);
        }
    }

    private Rect ScreenRect() => new(Vector2.Zero, Object.Runtime.Screen.Size);

    private void Update(OffScreenIndicatorView view, SceneObject target)
    {
        var place = _solver.WorldToScreenPoint(MainCamera, target.Transform.Position);
        var (position, direction) = _solver.CalculateIndicator(place, Bounds);
        view.UpdateIndicator(_solver.IsPointOnScreen(place, Bounds), position, direction);
    }

    private void SetShown(bool shown)
    {
        _showIndicators = shown;
        foreach (var view in _indicators.Values)
            view.HideIndicator = !shown;
    }
}
