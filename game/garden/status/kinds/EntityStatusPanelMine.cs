namespace Amberlea.Garden;

/// <summary>The panel of an obstacle, which takes a tool for each visit.</summary>
public sealed class EntityStatusPanelMine : EntityStatusPanel
{
    protected override ItemAmount? CostIconItemAmount => StageCost;

    protected override string ProgressBarIconSpriteAddress => ((MineController)Entity).MineType switch
    {
        MineType.UNKNOWN or MineType.Rock => "StatusIcon_Rock",
        MineType.Overgrowth => "StatusIcon_Overgrowth",
        MineType.Log => "StatusIcon_Log",
    };

    protected override StatusPanelStates RefreshStatusPanelState() =>
        IsCostHeld ? WithBee(StatusPanelStates.Clear) : StatusPanelStates.MissingItem;
}
