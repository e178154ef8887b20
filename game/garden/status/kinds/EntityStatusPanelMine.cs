using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Garden;

/// <summary>The panel of an obstacle, which takes a tool for each visit.</summary>
public sealed class EntityStatusPanelMine : EntityStatusPanel
{
    [Inject] private readonly DataStore _dataStore = null!;

    protected override ItemAmount? CostIconItemAmount => StageCost;

    protected override string ProgressBarIconSpriteAddress => ((MineController)Entity).MineType switch
    {
        MineType.UNKNOWN or MineType.Rock => "StatusIcon_Rock",
        MineType.Overgrowth => "StatusIcon_Overgrowth",
        MineType.Log => "StatusIcon_Log",
    };

    protected override StatusPanelStates RefreshStatusPanelState() =>
        IsCostHeld ? WithBee(StatusPanelStates.Clear) : StatusPanelStates.MissingItem;

    protected override bool TryGetEntityNameKey([NotNullWhen(true)] out string? key)
    {
        key = _dataStore.Get<MineData>().Get(Entity.ItemID).Name;
        return true;
    }
}
