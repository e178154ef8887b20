namespace Amberlea.Garden;

/// <summary>The colours in which an entity's bar fills.</summary>
public sealed record EntityStatusPanelColours
{
    public Color Nurture { get; init; } = Palette.DEEP.Light;

    public Color Harvest { get; init; } = Palette.HONEY.Base;

    public Color Refresh { get; init; } = Palette.SKY.Base;
}
