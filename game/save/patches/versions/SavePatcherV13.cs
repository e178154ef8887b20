/*
 * Fills the achievement counters of an older save. What the save still shows, such as trees,
 * tokens, friends and bees, is counted; expeditions, merges and orders are estimated from the
 * highest campaign. Lower versions run first, so tokens that SavePatcherV4 and SavePatcherV5 add
 * are counted too.
 */
using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Services;

namespace Amberlea.Save;

/// <summary>Achievements came: their counters are worked out, or estimated, from what the save holds.</summary>
public sealed class SavePatcherV13() : MellixSavePatcher(version: 13)
{
    /// <summary>
    /// Must not be below the last campaign in CHAPTERS, 122, or a finished player would miss that
    /// chapter.
    /// </summary>
    private const int END_OF_STORY = 123;
    private const int EXPEDITIONS_PER_CAMPAIGN = 20;
    private const int MERGES_PER_CAMPAIGN = 50;
    private const int ORDERS_PER_CAMPAIGN = 15;
    /// <summary>
    /// These limits are fixed numbers because patchers run before there is a DataStore to read them
    /// from.
    /// </summary>
    private const int LAST_FRIENDSHIP_LEVEL = 10;
    private const int LAST_BEE_RANK = 5;
    private const int LAST_TREE_STAGE = 4;

    private static readonly ID WATERING_CAN = new("ITEM_001");

    private static readonly (AchievementChannel Channel, int Campaign)[] CHAPTERS =
    [
        (AchievementChannel.COMPLETED_C_045D, 45), (AchievementChannel.COMPLETED_C059, 59),
        (AchievementChannel.COMPLETED_C113, 113), (AchievementChannel.COMPLETED_C122, 122),
    ];

    public override void ApplyPatch(MellixGameData gameData)
    {
        var statistics = Bucket<StatisticsModel>(gameData, "_statisticsModel");
        var counts = statistics.Statistics;
        EstimateFromStory(gameData, counts);
        // Sum throws when the total leaves the int range, so each recipe's number goes through
        // LimitCount first.
        counts[AchievementChannel.ITEMS_CRAFTED] =
            Progression(gameData).RecipeUseStatsModels.Values.Sum(recipe => SaveRestorer.LimitCount(recipe.NumberTimesUsed));

        var garden = Bucket<GardenGridEntityListModel>(gameData, "_gardenGridEntityListModel");
        var cans = Held(gameData, InventoryCategoryType.Item).GetAmount(WATERING_CAN);
        // An estimate that can't be negative: 30 modified tiles and 12 cans give 18.
        counts[AchievementChannel.FLOWERS_WATERED] = Math.Abs(garden.AllModifiedTiles.Count - cans);
        counts[AchievementChannel.TREES_MAXED] = garden.AllTreeModels.Values.Count(tree => tree.CurrentStageIndex >= LAST_TREE_STAGE);

        // Splits the tokens into decor and the rest; a lookup gives an empty group for a missing
        // key, so a save without tokens counts 0.
        var isLandmark = Held(gameData, InventoryCategoryType.UpgradeToken).Keys.ToLookup(token => Has(token, "_DECOR_"));
        counts[AchievementChannel.LANDMARKS_REBUILT] = isLandmark[true].Count();
        counts[AchievementChannel.BUILDINGS_REBUILT] = isLandmark[false].Count(token => Has(token, "_BUILDING_"));

        var friends = Bucket<ForestFriendListModel>(gameData, "_forestFriendListModel").AllForestFriendStates.Values;
        counts[AchievementChannel.FOREST_FRIENDS_MAXED] = friends.Count(friend => friend.FriendshipLevel >= LAST_FRIENDSHIP_LEVEL);
        var bees = Bucket<BeeListModel>(gameData, "_beeListModel").AllBeeModels.Values;
        counts[AchievementChannel.BEES_MAXED] = bees.Count(bee => bee.Rank >= LAST_BEE_RANK);

        // Makes AchievementsController report all counters at the next successful sign-in.
        statistics.InitialAchievementSendComplete = false;
    }

    private static bool Has(ID token, string part) => token.Value.Contains(part, StringComparison.Ordinal);

    private void EstimateFromStory(MellixGameData gameData, Dictionary<AchievementChannel, int> counts)
    {
        // The result is 0 both before the story and after it; the explorer bee tells the two
        // apart.
        var campaigns = FindHighestCampaignNumber(gameData);
        if (campaigns == 0 && HoldsExplorer(gameData))
            campaigns = END_OF_STORY;

        // Campaign 60 gives 1200 expeditions, 3000 merges and 900 orders, and marks the chapters
        // 45 and 59.
        counts[AchievementChannel.EXPEDITIONS_COMPLETED] = EXPEDITIONS_PER_CAMPAIGN * campaigns;
        counts[AchievementChannel.MERGE_TABLE_MERGES] = MERGES_PER_CAMPAIGN * campaigns;
        counts[AchievementChannel.ORDERS_COMPLETED] = ORDERS_PER_CAMPAIGN * campaigns;
        foreach (var (channel, _) in CHAPTERS.Where(chapter => chapter.Campaign <= campaigns))
            counts[channel] = 1;
    }
}
