using Amberlea.Cutscenes;

namespace Amberlea.Items;

/// <summary>A level of the player: "LEVEL_007" for level 7.</summary>
/// <param name="XPToLevelUp">The star dust that the step to the next level takes.</param>
/// <param name="RewardItems">Given on arriving at this level.</param>
public sealed record LevelUpRewardData(
    ID ID,
    int XPToLevelUp,
    ReadOnlyItemCollection? RewardItems,
    CutsceneData? CutsceneData) : BaseData(ID);
