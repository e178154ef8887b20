using Amberlea.Cutscenes;

namespace Amberlea.Expeditions;

/// <summary>One expedition of a story, made once. Its name is the story's.</summary>
/// <param name="ExpeditionTime">Seconds.</param>
/// <param name="BeePower">With so much it can't fail.</param>
public sealed record StoryExpeditionData(
    ID ID,
    ExpeditionType ExpeditionType,
    int ExpeditionTime,
    ID LocationID,
    CutsceneData? CompleteCutscene,
    int BeePower,
    int BeePowerBonus,
    ReadOnlyItemCollection RequiredItems,
    ReadOnlyItemCollection RewardItems,
    ReadOnlyItemCollection? BonusItems,
    string? LocationIcon) : BaseData(ID);
