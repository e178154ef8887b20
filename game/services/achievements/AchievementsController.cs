/*
 * Keeps a running count per achievement channel in the saved statistics and reports the totals to
 * the platform. Game events raise a channel through IncrementAchievementForChannel, which passes
 * the new total on for each achievement still open on it. Counting goes on without a sign-in; a
 * flag in the saved model then makes the next successful sign-in send all totals. Event handlers
 * are attached only after the platform's setup has been awaited, and are not detached here.
 */
using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Quillon.Achievements;
using static Amberlea.Services.AchievementChannel;

namespace Amberlea.Services;

/// <summary>Counts what the player does, and reports it as progress to the device's game service, if it has one.</summary>
public sealed class AchievementsController(
    StatisticsController statisticsController,
    PlatformAchievementManager platformAchievementManager,
    DataStore dataStore,
    ExpeditionManager expeditionManager,
    MergeGridController mergeGridController,
    RecipeManager recipeManager,
    BeeListController beeListController,
    BeeChoreListController beeChoreListController,
    BeeTaskTypeHelper beeTaskTypeHelper,
    OrderManager orderManager,
    Inventory inventory,
    ForestFriendManager forestFriendManager,
    GardenGridEntityListController garden,
    IGameInitialisationCompleteAwaiter gameInitialisation) : IGameInitialisationCompleteListener
{
    /// <summary>
    /// The last expedition of a chapter raises the chapter's own channel besides the general
    /// expedition count.
    /// </summary>
    private static readonly Dictionary<ID, AchievementChannel> FINAL_EXPEDITIONS = new()
    {
        [new("C045D_E004")] = COMPLETED_C_045D,
        [new("C059_E020")] = COMPLETED_C059,
        [new("C113_E008")] = COMPLETED_C113,
        [new("C122_E008")] = COMPLETED_C122,
    };

    /// <summary>
    /// False until the platform's sign-in callback says otherwise, so earlier reports mark the
    /// saved totals as still to be sent.
    /// </summary>
    private bool _isSignedIn;

    public StatisticsModel Model => statisticsController.Model;

    private IReadOnlyCollection<AchievementData> Achievements => dataStore.Get<AchievementData>().Items;

    public void OnGameInitialisationCompleted() => InitialiseAsync().Forget();

    public void IncrementAchievementForChannel(AchievementChannel achievementChannel, int incrementAmount = 1)
    {
        // A channel without an entry counts as 0. The new total is stored before any report goes
        // out.
        var before = Model.Statistics.GetValueOrDefault(achievementChannel);
        var count = Model.Statistics[achievementChannel] = before + incrementAmount;
        // Tests the count before the increment: with a target of 10, the step from 9 to 10 is
        // reported, the step from 10 to 11 is not.
        foreach (var achievement in Achievements.Where(a => a.Channel == achievementChannel && before < a.TargetValue))
            UpdateAchievement(achievement.ID, count);
    }

    /// <summary>
    /// Takes the total, not the increase. The call isn't awaited, so the caller doesn't learn
    /// whether the report arrived.
    /// </summary>
    public void UpdateAchievement(ID achievementID, int currentValue)
    {
        // The service drops this report, so the next sign-in has to make all of them again.
        if (!_isSignedIn)
            Model.InitialAchievementSendComplete = false;

        var data = dataStore.Get<AchievementData>().Get(achievementID);
        platformAchievementManager.UpdateAchievementAsync(
            new AchievementItem(data.ID, data.GooglePlayId, data.TargetValue, currentValue)).Forget();
    }

    public void ClearAchievements()
    {
        // Missing entries read as 0, so each channel starts again from nothing.
        Model.Statistics.Clear();
        platformAchievementManager.ResetAchievementsAsync().Forget();
    }

    private async Task InitialiseAsync()
    {
        await gameInitialisation.WaitForInitialisationCompleted();
        await platformAchievementManager.SetupAsync(isAuthenticated => RetrieveGameplayDataAsync(isAuthenticated).Forget());
        // Trips that ended while the game was closed are counted by a direct call, before the
        // handler listens for new ones.
        foreach (var trip in expeditionManager.AllExpeditions.Values.Where(trip => trip.HasEndedWhileClosed))
            OnExpeditionCompleted(trip.ExpeditionID);
        expeditionManager.OnExpeditionCompleted += OnExpeditionCompleted;
        mergeGridController.OnMergeCommitted += _ => IncrementAchievementForChannel(MERGE_TABLE_MERGES);
        recipeManager.OnRecipeCrafted += _ => IncrementAchievementForChannel(ITEMS_CRAFTED);
        beeListController.OnEntityTaskCompleted += OnBeeEntityTaskCompleted;
        beeChoreListController.OnBeeRankUp += OnBeeRankUp;
        orderManager.OnOrderCompleted += () => IncrementAchievementForChannel(ORDERS_COMPLETED);
        inventory.OnItemChanged += OnItemChanged;
        forestFriendManager.OnForestFriendshipLevelIncreased += OnForestFriendshipLevelIncreased;
    }

    private async Task RetrieveGameplayDataAsync(bool isAuthenticated)
    {
        // Set on each callback, so a failed sign-in also turns later reports into work for the
        // next successful one.
        _isSignedIn = isAuthenticated;
        if (!isAuthenticated)
            return;

        await platformAchievementManager.LoadAchievementsAsync();
        // Set by an earlier full send; SavePatcherV13 and reports made without a sign-in clear it.
        if (Model.InitialAchievementSendComplete)
            return;

        // Sends the totals of all achievements, including those already reached and those at 0.
        foreach (var achievement in Achievements)
            UpdateAchievement(achievement.ID, Model.Statistics.GetValueOrDefault(achievement.Channel));
        Model.InitialAchievementSendComplete = true;
    }

    private void OnExpeditionCompleted(ID expeditionID)
    {
        IncrementAchievementForChannel(EXPEDITIONS_COMPLETED);
        if (FINAL_EXPEDITIONS.TryGetValue(expeditionID, out var channel))
            IncrementAchievementForChannel(channel);
    }

    private void OnBeeEntityTaskCompleted(ID beeID, string? taskID)
    {
        if (taskID is null || !beeTaskTypeHelper.TryGetTaskType(taskID, out var type))
            return;

        if (type == TaskType.Flower && beeTaskTypeHelper.GetTaskFlower(taskID).Stage == FlowerStage.Harvesting)
            IncrementAchievementForChannel(FLOWERS_WATERED);
        if (type != TaskType.Tree)
            return;

        // Grown trees are counted afresh and only a surplus is added: 5 grown with 3 stored adds
        // 2, while 4 grown with 5 stored changes nothing. The counter thus doesn't fall when fewer
        // grown trees remain.
        var grown = garden.AllTreeControllers.Values.Count(tree => tree.Model.CurrentStageIndex == tree.SequenceModel.LastElementIndex);
        if (grown - Model.Statistics.GetValueOrDefault(TREES_MAXED) is > 0 and var more)
            IncrementAchievementForChannel(TREES_MAXED, more);
    }

    private void OnBeeRankUp(ID beeID)
    {
        var bee = beeListController.AllBees[beeID];
        // Equality counts the bee at the rank-up that reaches the top: with five levels, rank 5
        // counts and rank 4 doesn't.
        if (bee.BeeModel.Rank == bee.Data.Levels.Count)
            IncrementAchievementForChannel(BEES_MAXED);
    }

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        // Only a rise in upgrade tokens counts, and by one however large it is: from 0 to 3 adds
        // 1.
        if (category != InventoryCategoryType.UpgradeToken || newAmount <= oldAmount)
            return;

        string token = itemID;
        // Decor is tested first, so a token with both parts in its name counts as a landmark only,
        // just as in SavePatcherV13.
        if (token.Contains("_DECOR_", StringComparison.Ordinal))
            IncrementAchievementForChannel(LANDMARKS_REBUILT);
        else if (token.Contains("_BUILDING_", StringComparison.Ordinal))
            IncrementAchievementForChannel(BUILDINGS_REBUILT);
    }

    private void OnForestFriendshipLevelIncreased(ID forestFriendID, int friendshipLevel)
    {
        // The friend's number of levels is its highest friendship level, so only the increase that
        // arrives there counts.
        if (friendshipLevel == dataStore.Get<ForestFriendData>().Get(forestFriendID).Levels.Count)
            IncrementAchievementForChannel(FOREST_FRIENDS_MAXED);
    }
}

public record struct AchievementItem(string ID, string GooglePlayID, int TargetValue, long CurrentValue) : IAchievementItem;
