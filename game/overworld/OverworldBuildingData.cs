using Amberlea.Cutscenes;

namespace Amberlea.Overworld;

/// <summary>A house of the town.</summary>
/// <param name="RequiredDiscoverTokenID">None for a house that is seen as soon as its quarter is open.</param>
/// <param name="UpgradeTokenID">Held once the house is rebuilt; none for one that needs no repair.</param>
/// <param name="RebuildViaCamapign">A story mends it, not materials.</param>
/// <param name="OrderItemTypes">What the people in it ask for.</param>
public sealed record OverworldBuildingData(
    ID ID,
    string Name,
    string LongName,
    string Description,
    ID? RequiredDiscoverTokenID,
    ID? UpgradeTokenID,
    bool RebuildViaCamapign,
    bool CanEnterBuilding,
    ReadOnlyItemCollection? RebuildCost,
    ReadOnlyItemCollection? RebuildReward,
    CutsceneData? DiscoverCutscene,
    CutsceneData? RebuildCutscene,
    IReadOnlyList<ID>? OrderItemTypes,
    string OrderProfileImageAddress,
    ReadOnlyItemCollection? OrderRewardsEasy,
    ReadOnlyItemCollection? OrderRewardsMedium,
    ReadOnlyItemCollection? OrderRewardsHard,
    IReadOnlyList<ID>? StoreItemSpots) : BaseData(ID);
