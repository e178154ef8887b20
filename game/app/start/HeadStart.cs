using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Save;
using Amberlea.Tutorials;

namespace Amberlea.App;

/// <summary>
/// Lets a new player begin behind the tutorials at a level, with what the levels have brought: for tests, pictures and
/// the gallery. It writes her save before any feature has read it, so nothing is announced.
/// </summary>
public sealed class HeadStart(
    MellixGameData save, MellixAccountProvider account, DataStore dataStore, Inventory inventory, TimeController time)
{
    private const double QUIET_SECONDS = 600;

    private static readonly InventoryCategoryType[] IN_THE_GARDEN =
        [InventoryCategoryType.Flower, InventoryCategoryType.Tree, InventoryCategoryType.Decoration];

    /// <summary>Gives the head start, unless the player has begun already.</summary>
    public void Give(int level)
    {
        var progress = SavePatcherHelper.GetDataBucket<PlayerProgressionModel>(save, "_playerProgressionModel")!;
        if (progress.PlayerLevel > 0)
            return;

        level = Math.Min(level, dataStore.Get<LevelUpRewardData>().Items.Count - 1);
        account.PublicData.Level = progress.PlayerLevel = level;
        var garden = SavePatcherHelper.GetDataBucket<GardenGridEntityListModel>(save, "_gardenGridEntityListModel")!;
        var levels = Enumerable.Range(1, level).Select(l => dataStore.Get<LevelUpRewardData>().Get(MilestoneManager.GetLevelIDForLevel(l)));
        foreach (var reward in levels.SelectMany(l => l.RewardItems ?? new([])))
            Add(reward);
        if (level >= MilestoneManager.LEVEL_HIVE_UNLOCKED)
        {
            inventory.RemoveAmount(new ID("RESEARCH_HIVE_001"), 1);
            Add(new(MilestoneManager.STARTING_HIVE_UPGRADE_ID, 1));
            var hive = SavePatcherHelper.GetDataBucket<HiveStateModel>(save, "_hiveStateModel")!;
            hive.HasBeenVisited = true;
            hive.AllProcessedUpgrades.UnionWith(HiveManager.MERGE_TABLE_UPGRADES.Where(inventory.HasAny));
        }

        var tutorials = SavePatcherHelper.GetDataBucket<TutorialListModel>(save, "_tutorialListModel")!;
        tutorials.MainTutorialModel.CurrentIndex = TutorialManager.MAIN_STEP_COUNT;
        tutorials.HintTutorialModel.CurrentIndex = TutorialManager.HINT_STEP_COUNT;

        var expeditions = SavePatcherHelper.GetDataBucket<ExpeditionListModel>(save, "_expeditionListModel")!;
        expeditions.ExpeditionCampaignModels[MilestoneManager.CAMPAGIN_KICKOFF_ID.Value] = new(MilestoneManager.CAMPAGIN_KICKOFF_ID);

        // Otherwise the garden would begin with a weed on a random cell.
        var surprises = SavePatcherHelper.GetDataBucket<MicroEventDirectorModel>(save, "_microEventDirectorModel")!;
        surprises.WeedMicroEventModel = new() { CooldownTimerModel = new(QUIET_SECONDS, time.Now) };
        surprises.FloatingSeedMicroEventModel = new() { CooldownTimerModel = new(QUIET_SECONDS, time.Now) };

        void Add(ItemAmount item)
        {
            inventory.AddAmount(item);
            progress.AllDiscoveredItems.Add(item.ItemID);
            if (IN_THE_GARDEN.Contains(inventory.GetItemCategory(item.ItemID)))
                garden.AllDiscoveredEntities.Add(item.ItemID);
        }
    }

    /// <summary>Bound where a game is to begin with a head start.</summary>
    public sealed record Request(int Level);
}
