using Amberlea.Cutscenes;

namespace Amberlea.Friends;

/// <summary>A friend who lives around the town.</summary>
/// <param name="LegalItemTypes">What they may ask for.</param>
/// <param name="PreferredItemTraits">What they love: such presents count twice.</param>
/// <param name="Levels">The steps of the friendship, the first one first.</param>
public sealed record ForestFriendData(
    ID ID,
    string Name,
    string LocationName,
    ID? RequiredDiscoverTokenID,
    CutsceneData? IntroductionCutscene,
    IReadOnlyList<ID> LegalItemTypes,
    IReadOnlyList<ID> PreferredItemTraits,
    IReadOnlyList<QuipData> GiftResponses,
    IReadOnlyList<QuipData> PerfectGiftResponses,
    IReadOnlyList<QuipData> GiftForPlayerQuips,
    string Description,
    IReadOnlyList<FriendshipLevelData> Levels) : BaseData(ID);

/// <summary>A step of a friendship.</summary>
/// <param name="PostCutsceneStorylineRequest">The wish that they have at once.</param>
/// <param name="PostCutsceneCampaignID">The story that begins.</param>
/// <param name="TargetPoints">What leads to the next step.</param>
/// <param name="VisitRewards">One of these lies ready at a visit.</param>
public readonly record struct FriendshipLevelData(
    CutsceneData? IntroCutscene,
    ID? PostCutsceneStorylineRequest,
    ID? PostCutsceneCampaignID,
    ReadOnlyItemCollection? LevelReachedRewards,
    string RelationshipTitle,
    int TargetPoints,
    IReadOnlyList<QuipData> Quips,
    IReadOnlyList<string>? VisitNotes,
    ReadOnlyItemCollection VisitRewards);
