namespace Amberlea.UI;

/// <summary>A tool of the heads-up display, with a cross on it while its menu is open.</summary>
public sealed class ToolButton : Component
{
    public required Image CloseToggleImage { get; init; }

    public void SetCloseImageActive(bool value) => CloseToggleImage.Object.Active = value;

    protected override void OnStart() => SetCloseImageActive(false);
}
