using Amberlea.Cutscenes;
using Newtonsoft.Json;

namespace Amberlea.Bees;

/// <summary>A bee of the colony.</summary>
/// <param name="Levels">One entry for each rank, the first rank first.</param>
public sealed record BeeData(
    ID ID,
    string Name,
    string FullName,
    string HouseholdName,
    string SciName,
    string Description,
    BeeJob Job,
    string SkeletonSkin,
    string PortraitAddress,
    string HUDPortraitAddress,
    string Quip,
    IReadOnlyList<BeeRankLevelData> Levels) : BaseData(ID)
{
    /// <summary>The ID under which a chore's progress is saved and reported, such as "NURTURE_FLOWER_COMMON".</summary>
    public static ID GenerateIDForChore(ID choreID, string? detail) => string.IsNullOrEmpty(detail) ? choreID : new($"{choreID}_{detail}");
}

public enum BeeJob
{
    Gardener = 0,
    Explorer = 1,
    Crafter = 2,
}

/// <summary>A rank of a bee, and the chores that lead to the next.</summary>
public readonly record struct BeeRankLevelData(
    CutsceneData? IntroCutsceneData,
    string RankName,
    IReadOnlyList<BeeChoreData> BeeChoreDataList);

/// <summary>Something to do so many times.</summary>
/// <param name="DetailArg">Narrows the chore to a rarity, an item, a kind of expedition or one expedition.</param>
public readonly record struct BeeChoreData(ID ChoreID, ID? DetailArg, int Target)
{
    [JsonIgnore]
    public string GeneratedID => BeeData.GenerateIDForChore(ChoreID, DetailArg).Value;
}
