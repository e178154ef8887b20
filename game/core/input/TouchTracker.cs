namespace Amberlea.Core;

/// <summary>Remembers up to two pointers that somebody has taken. The left mouse button counts as the first finger.</summary>
public sealed class TouchTracker
{
    private const int MAX_TOUCH_COUNT = 2;

    private readonly Pointer?[] _touches = new Pointer?[MAX_TOUCH_COUNT];

    public int CurrentTouchCount { get; private set; }

    /// <summary>Takes a second pointer while the first is down.</summary>
    public bool AllowMultitouchTracking { get; set; } = true;

    public bool TryAddTouch(Pointer pointer, string caller = "UNKNOWN")
    {
        var index = GetTouchIndex(pointer);
        if (index is < 0 or >= MAX_TOUCH_COUNT || (!AllowMultitouchTracking && CurrentTouchCount > 0))
            return false;

        // On a touch screen with a mouse, a finger and a button can ask for the same place.
        if (_touches[index] is { } other)
            return other.Id == pointer.Id ? throw new InvalidOperationException($"Already tracking touch at index {index}!") : false;

        _touches[index] = pointer;
        CurrentTouchCount++;
        Log.Info($"Added tracked touch {index}. Added by {caller}");
        return true;
    }

    public bool TryRemoveTouch(Pointer pointer, string caller = "UNKNOWN")
    {
        var index = GetTouchIndex(pointer);
        if (index is < 0 or >= MAX_TOUCH_COUNT || _touches[index]?.Id != pointer.Id)
            return false;

        _touches[index] = null;
        CurrentTouchCount--;
        Log.Info($"Removed tracked touch {index}. Removed by {caller}");
        return true;
    }

    public bool TryGetFirstTouch([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out Pointer? pointer) =>
        (pointer = _touches.FirstOrDefault(t => t is not null)) is not null;

    public void ClearAllTouches()
    {
        Array.Clear(_touches);
        CurrentTouchCount = 0;
    }

    private static int GetTouchIndex(Pointer pointer) => pointer.Id switch
    {
        >= 0 => pointer.Id,
        -1 => 0,
        -2 => 1,
        -3 => -3,
        _ => throw new ArgumentOutOfRangeException(nameof(pointer), $"Unsupported touch index {pointer.Id}"),
    };
}
