namespace Amberlea.Expeditions;

/// <summary>The colours by which the screens tell the kinds and states of expeditions apart.</summary>
public sealed class ExpeditionColours
{
    public Color AbleToStart { get; set; } = Palette.AFFORDABLE;

    public Color UnableToStart { get; set; } = Palette.UNAFFORDABLE;

    public Color InProgress { get; set; } = Palette.HONEY.Base;

    public Color ProgressBarEmpty { get; set; } = Palette.WAX.Shade;

    public Color ProgressBarNormal { get; set; } = Palette.LEAF.Light;

    public Color ProgressBarBonus { get; set; } = Palette.HONEY.Base;

    public Color ProgressBarBorderColour { get; set; } = Palette.WAX_EDGE;

    public Color ProgressPowerBonusColor { get; set; } = Palette.HONEY.Shade;

    public Color ExpeditionDiscoveryBG { get; set; } = Palette.SKY.Base;

    public Color ExpeditionSiteBG { get; set; } = Palette.LEAF.Base;

    public Color ExpeditionStoryBG { get; set; } = Palette.CORAL.Base;

    public Color GetBackground(ExpeditionType type) => type switch
    {
        ExpeditionType.STORY => ExpeditionStoryBG,
        ExpeditionType.DISCOVERY => ExpeditionDiscoveryBG,
        ExpeditionType.SITE or ExpeditionType.GENERATED => ExpeditionSiteBG,
        ExpeditionType.Unknown => throw new ArgumentOutOfRangeException($"Error! Expedition cannot be of type {type}"),
    };
}
