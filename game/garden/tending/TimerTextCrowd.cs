using System.Numerics;

namespace Amberlea.Garden;

/// <summary>
/// When the garden opens, every rest shows its time for a moment. Where one would lie on a marker or on another time, the one that ends
/// later is left out, and so is one that a button of the HUD would cut off.
/// </summary>
public sealed class TimerTextCrowd : Component
{
    private readonly List<ProgressableEntityUI> _entities = [];
    private readonly List<TimerTextDisplay> _timers = [];
    private readonly List<Rect> _taken = [];

    public void Add(ProgressableEntityUI entity) => _entities.Add(entity);

    public void Remove(ProgressableEntityUI entity) => _entities.Remove(entity);

    protected override void OnAfterFrame()
    {
        _timers.Clear();
        foreach (var entity in _entities)
        {
            if (entity.TimerText is { WantsRoom: true } timer)
                _timers.Add(timer);
        }

        if (_timers.Count == 0)
            return;

        _taken.Clear();
        foreach (var entity in _entities)
        {
            if (entity.EntityActionMarker.IsShowing)
                _taken.Add(entity.EntityActionMarker.Bounds);
        }

        _timers.Sort(static (a, b) => a.SecondsRemaining.CompareTo(b.SecondsRemaining));
        foreach (var timer in _timers)
        {
            var bounds = timer.Bounds;
            timer.HasRoom = IsFree(bounds) && !IsUnderHUD(bounds.X, bounds) && !IsUnderHUD(bounds.Right, bounds);
            if (timer.HasRoom)
                _taken.Add(bounds);
        }
    }

    private bool IsFree(Rect place)
    {
        foreach (var taken in _taken)
        {
            if (taken.Overlaps(place))
                return false;
        }

        return true;
    }

    private bool IsUnderHUD(float end, Rect place) =>
        Object.Runtime.Canvases.Hit(Object.Runtime.Drawing.MainCamera!.ToScreen(new Vector2(end, place.Centre.Y))) is not null;
}
