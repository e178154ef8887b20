using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Tutorials;

/// <summary>
/// What the steps of the main tutorial wait for. Each method runs when its step becomes current, also after a restart, and so first
/// looks at what the player has done already.
/// </summary>
public sealed class MainTutorialGoals(
    Inventory inventory,
    MilestoneManager milestones,
    DiscoveryController discoveries,
    GardenGridEntityListController garden,
    NectarCollectionController nectarBowl,
    BeeListController bees,
    HiveManager hive,
    MergeGridController mergeTable,
    ExpeditionManager expeditions,
    GardenSceneController gardenScene,
    HiveSceneController hiveScene,
    OverworldSceneController overworldScene,
    GardenPlacementMenuSceneController placementMenu,
    WorkshopRecipeBookSceneController recipeBook,
    CutsceneSceneController cutscenes,
    Lazy<TutorialManager> tutorials,
    AnalyticsManager analytics,
    IRestartCancellationTokenProvider restart,
    IWaits waits)
{
    public const int HIVE_UPGRADE_NECTAR_TARGET = 7;
    public const int FOG_RESEARCH_NECTAR_TARGET = 3;

    private const int XP_REQUIRED_FOR_LEVEL_FOUR = 17;

    private static readonly ID DAISY = new("FLOWER_001");
    private static readonly ID FIRST_LANTERN = new("SPECIAL_UNLOCKFOG_001");
    private static readonly ID FIRST_FOG_RESEARCH_RECIPE = new("RESEARCH_CLEARFOG_001");
    private static readonly ID BASE_HONEY_ITEMID = new("ITEM_002b");
    private static readonly ID BASE_COMMON_SEED_ITEMID = new("ITEM_FLOWER_COMMONa");

    private bool HasSeedlings => inventory.GetItems(InventoryCategoryType.Flower).Count > 0;

    private bool NeedsNectarForHive => !hive.MergeTableUnlocked && !inventory.HasAmount(CurrencyType.NECTAR, HIVE_UPGRADE_NECTAR_TARGET);

    public void TendFlower(RunningStep step) => CountVisits(step, countsCrops: false);

    public void CollectStarDust(RunningStep step) => CountStarDust(step, countsLosses: true);

    public void CollectLastStarDust(RunningStep step)
    {
        step.AfterCompletion = () => nectarBowl.GiveNectarForTutorial(1);
        CountStarDust(step, countsLosses: false);
    }

    public void EmptyNectarBowl(RunningStep step) => step.Observe<NectarCollectionController.NectarCollectorUpdatedHandler>(
        h => nectarBowl.OnNectarCollectorUpdated += h,
        h => nectarBowl.OnNectarCollectorUpdated -= h,
        (before, now) => step.CountIf(now < before));

    public void PlantSeedlings(RunningStep step) => ObservePlanting(step, step.Count);

    public void TendSeedlings(RunningStep step)
    {
        step.AfterCompletion = () => nectarBowl.GiveNectarForTutorial(1);

        // A visit made before this step began can't be made again, and the next seedlings lie behind it.
        var visitsLeft = garden.AllPlants.Where(plant => plant is FlowerController or CropController).Sum(VisitsLeftToStart);
        step.SetProgress(Math.Max(step.Progress, step.Target - visitsLeft));
        CountVisits(step, countsCrops: true);
    }

    public void EnterGarden(RunningStep step) => WaitForScene(step, gardenScene);

    public void EnterHive(RunningStep step) => WaitForScene(step, hiveScene);

    public void EnterOverworld(RunningStep step) => WaitForScene(step, overworldScene);

    public void ReturnForNectar(RunningStep step)
    {
        step.CompleteIf(!NeedsNectarForHive);
        EnterGarden(step);
    }

    public void DiscoverFlower(RunningStep step)
    {
        step.BeforeCompletion = () => nectarBowl.GiveNectarForTutorial(2);
        step.CompleteIf(garden.IsEntityDiscovered(DAISY));
        step.Observe<Action<ID, string?>>(
            h => garden.OnEntityDiscovered += h, h => garden.OnEntityDiscovered -= h, (_, _) => step.Complete());
    }

    public void GatherNectarForHive(RunningStep step)
    {
        step.CompleteIf(!NeedsNectarForHive);
        GatherNectar(step);
    }

    public void GatherNectar(RunningStep step) => step.CountHeld(inventory, CurrencyType.NECTAR);

    public void MendHive(RunningStep step)
    {
        step.CompleteIf(hive.MergeTableUnlocked);
        WaitForGain(step, MilestoneManager.STARTING_HIVE_UPGRADE_ID);
    }

    public void OpenBothBundles(RunningStep step)
    {
        var opened = (hive.IsSeedsBundleReady ? 0 : 1) + (hive.IsHoneyBundleReady ? 0 : 1);
        step.SetProgress(Math.Max(step.Progress, opened));
        step.Observe(h => hive.OnSeedBundleOpened += h, h => hive.OnSeedBundleOpened -= h, CountOnce());
        step.Observe(h => hive.OnHoneyBundleOpened += h, h => hive.OnHoneyBundleOpened -= h, CountOnce());

        Action CountOnce()
        {
            var isCounted = false;
            return () =>
            {
                step.CountIf(!isCounted);
                isCounted = true;
            };
        }
    }

    public void Merge(RunningStep step)
    {
        step.CompleteIf(!CanMerge(BASE_HONEY_ITEMID) && !CanMerge(BASE_COMMON_SEED_ITEMID));
        step.Observe<Action<MergeResultData>>(
            h => mergeTable.OnMergeCommitted += h, h => mergeTable.OnMergeCommitted -= h, _ => step.Count());
    }

    public void CollectSeedling(RunningStep step)
    {
        step.CompleteIf(HasSeedlings || !CanMerge(BASE_COMMON_SEED_ITEMID));
        step.ObserveItems(inventory, (category, _, _, _) => step.CountIf(category == InventoryCategoryType.Flower));
    }

    public void PlantVegetables(RunningStep step)
    {
        step.CompleteIf(!HasSeedlings);
        ObservePlanting(step, () =>
        {
            step.Count();
            step.CompleteIf(!HasSeedlings);
        });
    }

    public void TendVegetables(RunningStep step)
    {
        step.BeforeCompletion = TopUpToLevelFour;
        step.AfterCompletion = () => nectarBowl.GiveNectarForTutorial(1);
        CountVisits(step, countsCrops: true);
    }

    public void BuildLantern(RunningStep step)
    {
        step.AfterCompletion = () => IntroduceOverworldAsync().Forget();
        step.CompleteIf(discoveries.AllDiscoveredItems.Contains(FIRST_LANTERN));
        WaitForGain(step, FIRST_LANTERN);
    }

    public void StartExpedition(RunningStep step)
    {
        step.CompleteIf(inventory.HasAny(FIRST_FOG_RESEARCH_RECIPE));
        step.Observe<ExpeditionManager.ExpeditionChangedHandler>(
            h => expeditions.OnExpeditionStarted += h, h => expeditions.OnExpeditionStarted -= h, _ => step.Complete());
    }

    public void ClearObstacle(RunningStep step)
    {
        step.AfterCompletion = () => tutorials.Value.DisplayTutorialCompleteDialog();
        step.Observe<Action<string>>(h => garden.OnMineDestroyed += h, h => garden.OnMineDestroyed -= h, _ => step.Count());
    }

    private static void WaitForScene(RunningStep step, SceneController scene)
    {
        step.CompleteIf(scene.IsLoaded);
        step.Observe<Action>(h => scene.OnSceneLoaded += h, h => scene.OnSceneLoaded -= h, step.Complete);
    }

    private static int VisitsLeftToStart(PlantController plant)
    {
        if (plant.Stage != FlowerStage.Nurturing)
            return 0;

        var isOneSpent = !plant.IsIdle || plant.Model.IsAwaitingRewardCollection;
        return plant.SequenceModel.CurrentElement.InteractionTarget - plant.SequenceModel.InteractionCount - (isOneSpent ? 1 : 0);
    }

    private bool CanMerge(ID item) => mergeTable.GetItemCount(item) >= MergeGridController.MIN_MERGE_CELL_COUNT;

    private void WaitForGain(RunningStep step, ID item) =>
        step.ObserveItems(inventory, (_, changed, _, amount) => step.CompleteIf(changed == item && amount > 0));

    private void CountVisits(RunningStep step, bool countsCrops)
    {
        step.Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => bees.OnBeeTaskUpdated += h,
            h => bees.OnBeeTaskUpdated -= h,
            (_, taskID) => step.CountIf(taskID is not null && PlantOf(taskID) is { Model.CurrentStageIndex: 0 }));

        PlantController? PlantOf(string taskID) =>
            garden.AllFlowerControllers.GetValueOrDefault(taskID) as PlantController
            ?? (countsCrops ? garden.AllCropControllers.GetValueOrDefault(taskID) : null);
    }

    private void CountStarDust(RunningStep step, bool countsLosses) => step.ObserveItems(inventory, (_, item, before, now) =>
    {
        if (step.IsOver || item != CurrencyType.XP || (now < before && !countsLosses))
            return;

        analytics.LogEvent("CollectedNurtureReward");
        step.Count();
    });

    private void ObservePlanting(RunningStep step, Action onPlanted)
    {
        step.BeforeCompletion = () => placementMenu.CloseMenuAsync().Forget();
        step.Observe<Action<FlowerController>>(h => garden.OnFlowerCreated += h, h => garden.OnFlowerCreated -= h, _ => onPlanted());
        step.Observe<Action<CropController>>(h => garden.OnCropCreated += h, h => garden.OnCropCreated -= h, _ => onPlanted());
    }

    private void TopUpToLevelFour()
    {
        var missing = XP_REQUIRED_FOR_LEVEL_FOUR - milestones.GetCurrentXP();
        if (missing > 0 && milestones.PlayerLevel < MilestoneManager.LEVEL_OVERWORLD_UNLOCKED)
            inventory.AddAmount(CurrencyType.XP, missing);
    }

    private async Task IntroduceOverworldAsync()
    {
        var playCutscene = cutscenes.Announce(new("CUTSCENE_FOGMACHINE_OVERWORLDINTRO", DisplayCutsceneAsOverlay: true));

        // A step that is resumed completes before any world is open, and the cutscene needs one to play over.
        if (!hiveScene.IsLoaded && !overworldScene.IsLoaded && !gardenScene.IsLoaded)
            await waits.Until(() => gardenScene.IsLoaded, restart.CancellationToken);

        if (recipeBook.IsLoaded)
            recipeBook.CloseMenuAsync().Forget();
        playCutscene();
    }
}
