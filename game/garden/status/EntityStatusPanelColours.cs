namespace Amberlea.Garden;

/// <summary>The colours in which an entity's bar fills.</summary>
public sealed record EntityStatusPanelColours
{
    public Color Nurture { get; init; } = Color.Hex("#8FD069");

    public Color Harvest { get; init; } = Color.Hex("#FFC73F");

    public Color Refresh { get; init; } = Color.Hex("#8FCDF6");
}
