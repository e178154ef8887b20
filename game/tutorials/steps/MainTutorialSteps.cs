using Quillon.Keystrand.Localisation;

namespace Amberlea.Tutorials;

/// <summary>
/// The 28 steps from the first clover to the first pair of shears. Saves hold an index into this list: never insert, remove or
/// reorder a step.
/// </summary>
public sealed class MainTutorialSteps(MainTutorialGoals goals, HelpArrowTargets arrow, ILocalisationProvider texts)
{
    private static readonly MoreInfo TENDING = new("NURTURING", "START_NURTURE_MORE_INFO_BODY", "HowToNurtureSeedling");
    private static readonly MoreInfo GROWING =
        new("COMPLETE_NURTURE_MORE_INFO_TITLE", "COMPLETE_NURTURE_MORE_INFO_BODY", "HowToNurtureSeedling");

    private static readonly MoreInfo STAR_DUST =
        new("COLLECT_REWARD_MORE_INFO_TITLE", "COLLECT_REWARD_MORE_INFO_BODY", "HowToCompleteNurture");

    private static readonly MoreInfo BLOOMING = new(GROWING.Title, "COLLECT_FINAL_NURTURE_REWARD_MORE_INFO_BODY", STAR_DUST.Picture);
    private static readonly MoreInfo NECTAR = new("COLLECTING_NECTAR", "COLLECT_NECTAR_MORE_INFO_BODY", "HowToHarvestFlower");
    private static readonly MoreInfo MORE_NECTAR = NECTAR with { Title = "COLLECT_NECTAR" };
    private static readonly MoreInfo NECTAR_IN_WORDS = MORE_NECTAR with { Picture = null };
    private static readonly MoreInfo PLANTING = new("PLANT_SEEDLINGS", "PLANT_SEEDLINGS_MORE_INFO_BODY", "HowToPlantSeedling");
    private static readonly MoreInfo TO_HIVE = new("VISITING_HIVE", "VISITING_HIVE_MORE_INFO_BODY", "HowToGoToHive");
    private static readonly MoreInfo TO_GARDEN = new("VISIT_GARDEN", "VISIT_GARDEN_MORE_INFO_BODY");
    private static readonly MoreInfo TO_MAP = new("VISIT_MAP", "VISIT_MAP_BODY", "HowToGoToOverworld");
    private static readonly MoreInfo RESEARCH = new("HIVE_RESEARCH", "HIVE_RESEARCH_BODY", "HowToResearch");
    private static readonly MoreInfo BUNDLES = new("COLLECT_ITEM_BUNDLE", "COLLECT_ITEM_BUNDLE_BODY", "HowToItemBundles");
    private static readonly MoreInfo MERGING = new("MERGING_ITEMS", "MERGING_ITEMS_BODY", "HowToMergeItems");
    private static readonly MoreInfo COLLECTING = new(MERGING.Title, "MERGING_ITEMS_PULSE");
    private static readonly MoreInfo FOG = new("CLEARING_FOG", "CLEARING_FOG_BODY", "HowToResearch");
    private static readonly MoreInfo TRIPS = new("SEND_BEE_EXPEDITION", "SEND_BEE_EXPEDITION_BODY", "HowToExpedition");
    private static readonly MoreInfo CLEARING = new("CLEAR_OVERGROWTH", "CLEAR_OVERGROWTH_MORE_INFO_BODY", "HowToClearMine");

    /// <summary>In the hive, where an arrow from the left would lie on Odile's face.</summary>
    private const float FROM_ABOVE = -90;

    private static readonly ID RADISH = new("FLOWER_101");
    private static readonly ID PEA = new("FLOWER_102");

    public IEnumerable<TutorialStep> Build() =>
        [.. FirstFlowers(), .. MendingTheHive(), .. FirstMerges(), .. FirstLantern(), .. FirstTrip()];

    /// <summary>Steps 0 to 7.</summary>
    private TutorialStep[] FirstFlowers() =>
    [
        Step("NURTURE", "START_NURTURE_BODY", goals.TendFlower, TENDING, popupAfter: 8, count: 1)
            .ByGardener()
            .Pointing(arrow.FlowerToTend, after: 3),
        Step("COLLECT_REWARD", "COLLECT_REWARD_BODY", goals.CollectStarDust, STAR_DUST, popupAfter: 15, count: 1)
            .ByGardener()
            .Pointing(arrow.FlowerWithReward, after: 2),
        Step("NURTURE", "COMPLETE_NURTURE_BODY", goals.TendFlower, GROWING, popupAfter: 15, count: 1)
            .ByGardener()
            .Pointing(arrow.FlowerToTend, after: 5),
        Step("COLLECT_REWARD", "COLLECT_FINAL_NURTURE_REWARD_BODY", goals.CollectLastStarDust, BLOOMING, popupAfter: 15, count: 1)
            .ByGardener()
            .Pointing(arrow.FlowerWithReward, after: 2),
        Step("COLLECT_NECTAR", "COLLECT_NECTAR_BODY", goals.EmptyNectarBowl, NECTAR, popupAfter: 15, count: 1)
            .Pointing(arrow.NectarBowl, after: 4, rotation: 180)
            .Giving(new ItemAmount(CurrencyType.XP, 2)),
        Step("PLANT_SEEDLINGS", "PLANT_SEEDLINGS_BODY", goals.PlantSeedlings, PLANTING, popupAfter: 5.5f, count: 2)
            .Pointing(arrow.Trowel, after: 1.75f),
        Step("NURTURE", "NURTURE_SEEDLINGS_BODY", goals.TendSeedlings, GROWING, popupAfter: 25, count: 4)
            .ByGardener(),
        Step("COLLECT_MORE_NECTAR", "COLLECT_MORE_NECTAR_BODY", goals.EmptyNectarBowl, NECTAR, popupAfter: 15, count: 1)
            .Giving(new ItemAmount(CurrencyType.XP, 7)),
    ];

    /// <summary>Steps 8 to 13.</summary>
    private TutorialStep[] MendingTheHive() =>
    [
        Step("VISIT_HIVE", "VISIT_HIVE_BODY", goals.EnterHive, TO_HIVE, popupAfter: 5)
            .Pointing(arrow.ToHive, after: 1.5f),
        Step("BACK_GARDEN", "BACK_GARDEN_BODY", goals.ReturnForNectar, TO_GARDEN)
            .Pointing(arrow.ToGarden, after: 3, FROM_ABOVE),
        Step("NEW_FLOWER_SPECIES", "NEW_FLOWER_SPECIES_BODY", goals.DiscoverFlower, GROWING)
            .Pointing(arrow.ToGarden, after: 3, FROM_ABOVE),
        NectarStep("COLLECT_NECTAR_HIVE", goals.GatherNectarForHive, NECTAR_IN_WORDS, MainTutorialGoals.HIVE_UPGRADE_NECTAR_TARGET)
            .Pointing(arrow.NectarForHive, after: 1.5f),
        Step("BACK_TO_HIVE", "BACK_TO_HIVE_BODY", goals.EnterHive, TO_HIVE, popupAfter: 10)
            .Pointing(arrow.ToHive, after: 3),
        Step("FIX_HIVE", "FIX_HIVE_BODY", goals.MendHive, RESEARCH, popupAfter: 10)
            .Pointing(arrow.ToHive, after: 6),
    ];

    /// <summary>Steps 14 to 17. Their arrow is for a player who comes back to the game, and so finds herself in the garden.</summary>
    private TutorialStep[] FirstMerges() =>
    [
        Step("COLLECT_MERGE_ITEMS", "COLLECT_MERGE_ITEMS_BODY", goals.OpenBothBundles, BUNDLES, popupAfter: 15, count: 2)
            .Pointing(arrow.ToHive, after: 3),
        Step("MERGE_ITEMS", "MERGE_ITEMS_BODY", goals.Merge, MERGING, popupAfter: 10, count: 1)
            .Pointing(arrow.ToHive, after: 3),
        Step("MERGE_ITEMS_AGAIN", "MERGE_ITEMS_AGAIN_BODY", goals.Merge, MERGING, popupAfter: 10, count: 1)
            .Pointing(arrow.ToHive, after: 3),
        Step("COLLECT_MERGE_SEEDLING", "COLLECT_MERGE_SEEDLING_BODY", goals.CollectSeedling, COLLECTING, popupAfter: 10, count: 1)
            .Pointing(arrow.ToHive, after: 3)
            .Giving(new ItemAmount(RADISH, 1)),
    ];

    /// <summary>Steps 18 to 23.</summary>
    private TutorialStep[] FirstLantern() =>
    [
        Step("BACK_GARDEN", "GO_BACK_GARDEN_BODY", goals.EnterGarden, TO_GARDEN)
            .Pointing(arrow.ToGarden, after: 3, FROM_ABOVE),
        Step("PLANT_SEEDLINGS", "PLANT_VEGETABLES_BODY", goals.PlantVegetables, PLANTING, popupAfter: 6, count: 2)
            .Pointing(arrow.PlantVegetables, after: 1.5f),
        Step("NURTURE", "NURTURE_TWO_SEEDLINGS", goals.TendVegetables, GROWING with { Title = STAR_DUST.Title }, popupAfter: 10, count: 2)
            .ByGardener()
            .Pointing(arrow.ToGarden),
        NectarStep("COLLECT_NECTAR_FOG", goals.GatherNectar, MORE_NECTAR, MainTutorialGoals.FOG_RESEARCH_NECTAR_TARGET)
            .Pointing(arrow.NectarForFog, after: 1),
        Step("BACK_TO_HIVE", "HIVE_FOG", goals.EnterHive, TO_HIVE, popupAfter: 10)
            .Pointing(arrow.ToHive, after: 3),
        Step("RESEARCH_FOG", "RESEARCH_FOG_BODY", goals.BuildLantern, FOG, popupAfter: 15)
            .Pointing(arrow.ToHive, after: 6),
    ];

    /// <summary>Steps 24 to 27.</summary>
    private TutorialStep[] FirstTrip() =>
    [
        Step("VIEW_MAP", "VIEW_MAP_BODY", goals.EnterOverworld, TO_MAP, popupAfter: 5)
            .Pointing(arrow.ToOverworld, after: 1)
            .Giving(new ItemAmount(CurrencyType.NECTAR, 1)),
        Step("SEND_OUT_BEE", "SEND_OUT_BEE_BODY", goals.StartExpedition, TRIPS, popupAfter: 7)
            .Pointing(arrow.ToOverworld, after: 1)
            .Giving(new ItemAmount(TutorialManager.SHEARS_ITEMID, 1)),
        Step("BACK_GARDEN", "GO_BACK_GARDEN_VIVIAN", goals.EnterGarden, TO_GARDEN)
            .Pointing(arrow.ToGarden, after: 3),
        Step("CLEAR_OVERGROWTH", "CLEAR_OVERGROWTH_BODY", goals.ClearObstacle, CLEARING, count: 1)
            .Pointing(arrow.ToGarden, after: 3)
            .Giving(new(RADISH, 1), new(PEA, 1)),
    ];

    private TutorialStep Step(string title, string body, InitialiseStep goal, MoreInfo moreInfo, float popupAfter = -1, int count = 0) =>
        moreInfo.NewStep(texts.GetString(MoreInfo.KEY + title), texts.GetString(MoreInfo.KEY + body), goal) with
        {
            AutoMoreInfoPopupDelay = popupAfter,
            ProgressTarget = count,
        };

    private TutorialStep NectarStep(string body, InitialiseStep goal, MoreInfo moreInfo, int nectar) =>
        moreInfo.NewStep(texts.GetString(MoreInfo.KEY + "COLLECT_NECTAR"), texts.GetString(MoreInfo.KEY + body, [$"{nectar}"]), goal) with
        {
            ProgressTarget = nectar,
            TutorialProgressImage = CurrencyType.NECTAR,
        };
}
