using Engine;
using Quillon.Keystrand.Interfaces;

namespace Quillon.Keystrand.UI;

/// <summary>The root component of a UI scene: measures its canvas by the window's height, on a narrow upright one by its width.</summary>
public abstract class UIViewBase : Component, IView
{
    private const float TABLET = 0.65f;

    /// <summary>Leaves the device's back key to others.</summary>
    public virtual bool IgnoreBackButton => false;

    public virtual Task CleanupSelf() => Task.CompletedTask;

    public virtual void RefreshUI()
    {
    }

    public virtual void OnHideSelf()
    {
    }

    protected override void OnStart() => FitCanvas();

    protected override void OnResized() => FitCanvas();

    private void FitCanvas()
    {
        if (Object.Get<Canvas>() is not { } canvas)
            return;

        var window = Object.Runtime.Screen.Size;
        var isWide = window.X > window.Y || Math.Min(window.X, window.Y) / Math.Max(window.X, window.Y) > TABLET;
        canvas.Match = isWide ? 1 : 0;
    }
}

/// <summary>Writes the game's version into the label beside it.</summary>
public sealed class VersionDisplay : Component
{
    protected override void OnCreated() => Object.Get<Label>()!.Text = Object.Runtime.Device.ApplicationVersion;
}
