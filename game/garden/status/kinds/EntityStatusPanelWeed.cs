using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Garden;

/// <summary>The panel of a weed, which any free gardener pulls for nothing.</summary>
public sealed class EntityStatusPanelWeed : EntityStatusPanel
{
    protected override ItemAmount? CostIconItemAmount => null;

    protected override string ProgressBarIconSpriteAddress => "StatusIcon_Weed";

    protected override float ProgressBarAmount => 1;

    protected override StatusPanelStates RefreshStatusPanelState() => WithBee(StatusPanelStates.Clear);

    protected override bool TryGetEntityNameKey([NotNullWhen(true)] out string? key)
    {
        key = "WEED";
        return true;
    }
}
