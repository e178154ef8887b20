namespace Amberlea.Items;

/// <summary>Who holds it has found a place or a person.</summary>
public sealed record DiscoveryTokenData(
    ID ID,
    string Name,
    string Description,
    string? SpecialIconAddressable = null) : BaseData(ID);

/// <summary>Who holds it has opened or rebuilt something for good.</summary>
public sealed record UpgradeTokenData(
    ID ID,
    string Name,
    string Description,
    string? SpecialIconAddressable = null,
    UpgradeSequenceType UpgradeSequenceType = UpgradeSequenceType.NONE) : BaseData(ID);

/// <summary>What a token unlocks, and so how the map celebrates it.</summary>
public enum UpgradeSequenceType
{
    NONE = 0,
    CLEARFOG = 1,
    OVERWORLD_REBUILD = 2,
    HIVE_REBUILD = 3,
    FORESTFRIEND_001_REBUILD = 4,
    FORESTFRIEND_002_REBUILD = 5,
    FORESTFRIEND_003_REBUILD = 6,
    FORESTFRIEND_004_REBUILD = 7,
    FORESTFRIEND_005_REBUILD = 8,
    FORESTFRIEND_010_REBUILD = 9,
    RECIPEGROUP = 10,
}
