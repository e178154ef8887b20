using System.Numerics;

namespace Amberlea.Core;

/// <summary>Fits its rectangle, once, into the part of the screen that no notch hides.</summary>
public sealed class CanvasResizer : Component
{
    /// <param name="area">In pixels of the window.</param>
    public void ResizeCanvas(Rect area)
    {
        var (rect, screen) = ((UiRect)Transform, Object.Runtime.Screen.Size);
        rect.AnchorMin = new Vector2(area.X, area.Y) / screen;
        rect.AnchorMax = new Vector2(area.X + area.Width, area.Y + area.Height) / screen;
    }

    protected override void OnCreated() => ResizeCanvas(Object.Runtime.Screen.SafeArea);
}
