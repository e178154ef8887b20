using System.Numerics;

namespace Engine;

/// <summary>
/// The last tap, which tells the second half of a double click from a click of its own. Its times are game time: a click that waits for a
/// slow frame was no slower for that.
/// </summary>
/// <param name="Object">None for bare ground.</param>
/// <param name="FirstTime">When the double click began that it belongs to.</param>
/// <param name="GoneTime">When the scene went in which it hit something: a dialog, say, that slides out before.</param>
internal readonly record struct LastTap(SceneObject? Object, Vector2 Position, double Time, double FirstTime, double? GoneTime = null)
{
    /// <summary>The press is the second half of a double click on one thing.</summary>
    public bool IsRepeatedBy(Pointer pointer, double now, double doubleClickSeconds) =>
        pointer.Pressed == Object && now - FirstTime < doubleClickSeconds;

    /// <summary>The press was meant for what the last tap has hit, and finds what has come there since.</summary>
    public bool IsMeantBy(Pointer pointer, double now, double doubleClickSeconds) =>
        Object is not null && pointer.Pressed != Object && Vector2.Distance(pointer.Position, Position) < Input.DRAG_DISTANCE
        && now - (LayBehind(pointer.Pressed) ? GoneTime ?? Time : Time) < doubleClickSeconds;

    public LastTap Next(SceneObject? hit, Pointer pointer, double now) =>
        new(hit, pointer.PressPosition, now, pointer.IsDoubleClick ? FirstTime : now);

    /// <summary>What was there before is laid bare. What came later, such as the next dialog, was waited for.</summary>
    private bool LayBehind(SceneObject? found) => found?.Id < Object?.Id;
}
