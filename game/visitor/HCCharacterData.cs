using Amberlea.Cutscenes;
using Amberlea.Friends;

namespace Amberlea.Visitor;

/// <summary>The guest who stayed at the hive and pays her rent in amber. Times are seconds.</summary>
/// <param name="GiftPool">One of these is each small present.</param>
/// <param name="MaxRewardGracePeriodDays">So many missed days are paid at once.</param>
public sealed record HCCharacterData(
    ID ID,
    string NameKey,
    string DescriptionKey,
    ReadOnlyItemCollection DailyRewards,
    ReadOnlyItemCollection GiftPool,
    IReadOnlyList<QuipData> Quips,
    IReadOnlyList<ProgressionCutsceneData> ProgressionCutscenes,
    int RewardDayDuration,
    int MaxRewardGracePeriodDays,
    int RandomGiftTimerDuration) : BaseData(ID);

/// <summary>A scene that is due from a certain day of her stay on.</summary>
public readonly record struct ProgressionCutsceneData(int DayToShowCutscene, CutsceneData CutsceneData);
