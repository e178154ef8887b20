namespace Amberlea.Expeditions;

/// <summary>A place that explorers visit again and again for materials.</summary>
public sealed record SiteExpeditionData(
    ID ID,
    string Name,
    ID? RequiredDiscoverTokenID,
    string DisplayImageAddress,
    string Description,
    IReadOnlyList<SiteExpeditionLevelData> Levels,
    string? LocationIcon) : BaseData(ID);

/// <param name="ExpeditionTime">Seconds.</param>
/// <param name="ExpeditionsRequired">The visits before the next level; -1 for a level without end.</param>
public readonly record struct SiteExpeditionLevelData(
    int ExpeditionTime,
    int BeePower,
    int BeePowerBonus,
    int ExpeditionsRequired,
    ReadOnlyItemCollection RequiredItems,
    ReadOnlyItemCollection RewardItems,
    ReadOnlyItemCollection? BonusItems);
