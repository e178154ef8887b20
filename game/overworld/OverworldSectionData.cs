namespace Amberlea.Overworld;

/// <summary>A quarter of the town under its own fog, and what it holds.</summary>
/// <param name="UpgradeToken">Clears the fog.</param>
public sealed record OverworldSectionData(
    ID ID,
    ID UpgradeToken,
    IReadOnlyList<ID>? Buildings,
    IReadOnlyList<ID>? ForestFriends,
    IReadOnlyList<ID>? ExpeditionSites,
    IReadOnlyList<ID>? Campaigns,
    IReadOnlyList<ID>? GeneratedExpeditionLocations,
    OverworldSectionType SectionType,
    IReadOnlyList<Vector2Int>? FogCells = null) : BaseData(ID)
{
    public bool Contains(ID locationID) =>
        Buildings?.Contains(locationID) == true || ForestFriends?.Contains(locationID) == true
            || ExpeditionSites?.Contains(locationID) == true;
}

public enum OverworldSectionType
{
    NORMAL = 0,
    PREMIUM = 1,
}
