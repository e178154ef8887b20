namespace Amberlea.Garden;

/// <summary>A fruit tree with its five stages.</summary>
public sealed record TreeData(
    ID ID,
    string Name,
    string SciName,
    string Description,
    string Plural,
    ID FruitReward,
    IReadOnlyList<NurtureStageData> Stages,
    ID FootprintID,
    string GrowingMoundSpriteAddressable,
    string ActiveMoundSpriteAddressable) : BaseData(ID);

/// <param name="NurtureSteps">The visits that complete the stage; -1 for a stage without end.</param>
/// <param name="NurtureCooldown">Seconds between two visits.</param>
/// <param name="NumFruit">What each visit yields.</param>
public readonly record struct NurtureStageData(int NurtureSteps, int NurtureCooldown, int NumFruit);
