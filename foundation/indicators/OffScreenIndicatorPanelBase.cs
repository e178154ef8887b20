using System.Numerics;
using Engine;

namespace Quillon.OffScreenIndicators;

/// <summary>Keeps an arrow for each target that it was told of.</summary>
public abstract class OffScreenIndicatorPanelBase<TView> : Component, IOffScreenIndicatorPanel
    where TView : class, IOffScreenIndicatorView
{
    [Inject] private readonly OffScreenIndicatorSolver _solver = null!;

    private readonly Dictionary<SceneObject, TView> _indicators = [];

    /// <summary>Things within it need no arrow. Arrows stand on its border.</summary>
    public required UiRect BoundsArea { get; init; }

    protected Dictionary<SceneObject, TView>.ValueCollection Indicators => _indicators.Values;

    protected Rect Bounds => BoundsArea.WorldRect;

    /// <summary>Things within it are seen well enough to do without an arrow, which would only cover them.</summary>
    protected virtual Rect Sight => Bounds;

    protected Camera MainCamera =>
        Object.Runtime.Drawing.MainCamera ?? throw new InvalidOperationException($"{GetType().Name} needs a camera that sees the world.");

    public virtual void RegisterIndicatorTarget(SceneObject indicatorTarget)
    {
        if (!indicatorTarget.Exists())
            throw new ArgumentNullException(nameof(indicatorTarget));

        var view = NewIndicator(indicatorTarget);
        _indicators.Add(indicatorTarget, view);
        Update(view, indicatorTarget);
    }

    public void DeregisterIndicatorTarget(SceneObject indicatorTarget)
    {
        if (_indicators.Remove(indicatorTarget, out var view))
            view.CleanUp();
    }

    public bool IsOnScreen(Vector3 worldPosition) => _solver.IsPointOnScreen(_solver.WorldToScreenPoint(MainCamera, worldPosition), Bounds);

    protected bool IsRegistered(SceneObject? indicatorTarget) => indicatorTarget is not null && _indicators.ContainsKey(indicatorTarget);

    protected abstract TView NewIndicator(SceneObject indicatorTarget);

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

    private void Update(TView view, SceneObject target)
    {
        var place = _solver.WorldToScreenPoint(MainCamera, target.Transform.Position);
        var (position, direction) = _solver.CalculateIndicator(place, Bounds);
        view.UpdateIndicator(_solver.IsPointOnScreen(place, Sight), position, direction);
    }
}
