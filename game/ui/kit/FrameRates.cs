namespace Amberlea.UI;

/// <summary>The values for <see cref="Screen.TargetFrameRate"/>.</summary>
public static class FrameRates
{
    /// <summary>Left to the device.</summary>
    public const int DEFAULT = -1;

    /// <summary>While something follows the pointer.</summary>
    public const int DRAGGING = 60;
}
