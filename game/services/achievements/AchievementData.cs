namespace Amberlea.Services;

/// <summary>An achievement: reached when its counter arrives at the target.</summary>
/// <param name="GooglePlayId">Its id at the platform's game service.</param>
public sealed record AchievementData(
    ID ID,
    string GooglePlayId,
    string Name,
    string Description,
    AchievementChannel Channel,
    int TargetValue) : BaseData(ID);

/// <summary>What the game counts for achievements.</summary>
public enum AchievementChannel
{
    EXPEDITIONS_COMPLETED = 0,
    MERGE_TABLE_MERGES = 1,
    ITEMS_CRAFTED = 2,
    FLOWERS_WATERED = 3,
    ORDERS_COMPLETED = 4,
    LANDMARKS_REBUILT = 5,
    BUILDINGS_REBUILT = 6,
    FOREST_FRIENDS_MAXED = 7,
    BEES_MAXED = 8,
    TREES_MAXED = 9,
    COMPLETED_C_045D = 10,
    COMPLETED_C059 = 11,
    COMPLETED_C113 = 12,
    COMPLETED_C122 = 13,
}
