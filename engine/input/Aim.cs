using System.Numerics;

namespace Engine;

/// <summary>
/// Tells what a press was meant for: the player aims at what she sees, and that may have gone when she clicks. Its times are game time. A
/// click that waits for a slow frame was no slower for that.
/// </summary>
internal sealed class Aim(IClock clock)
{
    private LastTap _last;
    private double _ignoresUntil;
    private Rect? _ignoredArea;

    /// <inheritdoc cref="Input.DoubleClickSeconds"/>
    public double DoubleClickSeconds { get; set; }

    /// <summary>Marks a new press that is the second half of a double click, or that finds something else than what it was meant for.</summary>
    public void Judge(Pointer pointer)
    {
        pointer.IsDoubleClick = pointer.Pressed == _last.Object && IsRecent(_last.FirstTime);
        pointer.IsStray = IsIgnored(pointer.Position) || HasMissed(pointer);
    }

    /// <param name="hit">Nothing for bare ground: it brings nothing, and what wasn't hit there may be tried again.</param>
    public void Remember(SceneObject? hit, Pointer pointer) =>
        _last = new(hit, pointer.PressPosition, clock.GameSeconds, pointer.IsDoubleClick ? _last.FirstTime : clock.GameSeconds);

    /// <summary>For as long as a double click may take, each press is a stray one.</summary>
    /// <param name="area">In pixels of the window; everywhere without it.</param>
    public void Ignore(Rect? area = null) => (_ignoresUntil, _ignoredArea) = (clock.GameSeconds + DoubleClickSeconds, area);

    /// <summary>A scene has gone. What it has laid bare where the last tap hit it may take no other one at once.</summary>
    public void Leave(Scene scene)
    {
        if (_last.Object?.Scene == scene)
            _last = _last with { GoneTime = clock.GameSeconds };
    }

    private bool IsRecent(double time) => clock.GameSeconds - time < DoubleClickSeconds;

    private bool IsIgnored(Vector2 position) => clock.GameSeconds < _ignoresUntil && _ignoredArea?.Contains(position) != false;

    /// <summary>It was meant for what the last tap has hit, and finds what has come there since.</summary>
    private bool HasMissed(Pointer pointer)
    {
        if (_last.Object is not { } hit || pointer.Pressed == hit
            || Vector2.Distance(pointer.Position, _last.Position) >= Input.DRAG_DISTANCE)
            return false;

        // What was there before is laid bare. What came later, such as the next dialog, was waited for.
        var layBehind = pointer.Pressed?.Id < hit.Id;
        return IsRecent(layBehind ? _last.GoneTime ?? _last.Time : _last.Time);
    }

    /// <param name="FirstTime">When the double click began that it belongs to.</param>
    /// <param name="GoneTime">When the scene went in which it hit something: a dialog, say, that slides out before.</param>
    private readonly record struct LastTap(SceneObject? Object, Vector2 Position, double Time, double FirstTime, double? GoneTime = null);
}
