using Quillon.Keystrand.Localisation;

namespace Amberlea.Tutorials;

/// <summary>
/// The 32 hints that lead through the first four quarters. They lock nothing and give nothing, and one whose goal is met already is
/// skipped. Saves hold an index into this list: never insert, remove or reorder a hint.
/// </summary>
public sealed class HintTutorialSteps(HintGoals goals, ILocalisationProvider texts)
{
    private const int WOOD_FOR_POSTOFFICE = 4;

    private static readonly MoreInfo NEW_PLACES = new("DISCOVER_NEW_LOCATION", "DISCOVER_SITES_BODY");
    private static readonly MoreInfo SITES = new("SITE_EXPEDITIONS", "SITE_EXPEDITIONS_BODY");
    private static readonly MoreInfo STORIES = new("KEEP_GOING", "KEEP_GOING_EXPEDITION");
    private static readonly MoreInfo NEW_BEES = new("KEEP_GOING", "KEEP_GOING_BEE_BODY");
    private static readonly MoreInfo FOG = new("CLEARING_FOG", "CLEAR_FOG_EXPEDITION");
    private static readonly MoreInfo REBUILDING = new("REBUILDING_TOWN", "REBUILDING_TOWN_BODY");
    private static readonly MoreInfo BEE_POWER = new("MERGE_TABLE_UPGRADE", "MERGE_TABLE_UPGRADE_MORE_INFO_BODY");

    public IEnumerable<TutorialStep> Build() => [.. LanternLane(), .. CloversandGreen(), .. MarketRow(), .. Millwater()];

    /// <summary>Hints 0 to 9.</summary>
    private TutorialStep[] LanternLane() =>
    [
        Hint("EXPEDITION_VIVIAN_RETURN", goals.HoldsAny("UPGRADE_CLEARFOG_001"), new("EXPEDITION_REWARDS", "EXPEDITION_REWARDS_BODY")),
        Hint(
            "COMPLETE_ANOTHER_EXPEDITION",
            goals.ExploreLanternLane,
            new("SEND_BEE_EXPEDITION", "SEND_BEE_EXPEDITION_BODY", "HowToExpedition")),
        Hint("DISCOVER_CLOVERSAND_LOCATIONS", goals.HoldsAny("DISCOVERY_SITE_WALNUT"), NEW_PLACES),
        Hint("VIVIAN_WALNUT", goals.VisitSite("SITE_WALNUT"), SITES),
        Hint("MERGE_WALNUT_OIL", goals.HoldsAny("ITEM_003"), new("MERGING_ITEMS", "MERGE_WALNUT_OIL")),
        Hint("FRIEND_FOG_EXPEDITIONS", goals.HoldsAny("DISCOVERY_FORESTFRIEND_001"), new("KEEP_GOING", "HOUSE_IN_FOG")),
        Hint(
            "BERRY_SEEDLING",
            goals.PlantShrub("FLOWER_024"),
            new("PLANTING_SEEDLINGS", "PLANT_SEEDLINGS_MORE_INFO_BODY", "HowToPlantSeedling")),

        // Whoever sends the lantern off before these hints come holds neither the plan nor the lantern any more.
        Hint(
            "DO_EXPEDITIONS",
            goals.SendOut("CLEARFOG_E002") + goals.HoldsAny("RESEARCH_CLEARFOG_002", "SPECIAL_UNLOCKFOG_002", "UPGRADE_CLEARFOG_002"),
            new("KEEP_GOING", "KEEP_GOING_FOG_BODY")),
        Hint(
            "RESEARCH_CLEAR_FOG",
            goals.SendOut("CLEARFOG_E002") + goals.HoldsAny("SPECIAL_UNLOCKFOG_002", "UPGRADE_CLEARFOG_002"),
            new("CLEARING_FOG", "CLEARING_FOG_BODY", "HowToResearch")),
        Hint("CLEAR_FOG_CLOVERSAND", goals.HoldsAny("UPGRADE_CLEARFOG_002"), FOG),
    ];

    /// <summary>Hints 10 to 20.</summary>
    private TutorialStep[] CloversandGreen() =>
    [
        Hint(
            "DISCOVER_CLOVERSAND_LOCATIONS",
            goals.HoldsAll("DISCOVERY_BUILDING_NOTICEBOARD", "DISCOVERY_SITE_WOOD"),
            NEW_PLACES with { Body = "DISCOVER_NEW_LOCATION_BODY" }),
        Hint("EXPEDITION_WOOD_SITE", goals.VisitSite("SITE_WOOD"), SITES),

        // Whoever rebuilt the board before this hint came has spent her timber.
        Hint(
            "MERGE_TABLE_WOOD",
            goals.Rebuild("BUILDING_NOTICEBOARD") + goals.Gather("ITEM_023"),
            new("MERGING_ITEMS", "MERGE_ITEM_WOOD"),
            count: WOOD_FOR_POSTOFFICE),
        Hint("REBUILD_POSTOFFICE", goals.Rebuild("BUILDING_NOTICEBOARD"), REBUILDING),
        Hint(
            "FINISH_NURTURING_LULU",
            goals.Discover("FLOWER_024"),
            new("COLLECT_REWARD_MORE_INFO_TITLE", "COMPLETE_NURTURE_MORE_INFO_BODY")),
        Hint("GIFT_BERRY", goals.GiveGift("FORESTFRIEND_001", unlessPointsAbove: 2), new("GIFT_LULU", "GIFT_LULU_BODY")),
        Hint("EXPEDITION_MAD_SCIENCE", goals.MeetBee("BEE_CRAFTER_02"), NEW_BEES),
        Hint("CRAFT_SHEARS", goals.Gain(TutorialManager.SHEARS_ITEMID), new("CRAFT_SHEARS", "CRAFTING_HIVE_SHEARS")),
        Hint("EXPEDITION_CRAFTER_BEE", goals.MeetBee("BEE_CRAFTER_03"), NEW_BEES),
        Hint("EXPEDITION_BRANCH", goals.HoldsAny("RESEARCH_MERGETABLE_001", "UPGRADE_MERGETABLE_001"), STORIES),
        Hint("EXPEDITION_LIGHTING", goals.HoldsAny("UPGRADE_CLEARFOG_003"), FOG),
    ];

    /// <summary>Hints 21 to 28.</summary>
    private TutorialStep[] MarketRow() =>
    [
        Hint(
            "UNKNOWN_SITES",
            goals.HoldsAll("DISCOVERY_BUILDING_GARDEN", "DISCOVERY_BUILDING_DECORATION", "DISCOVERY_SITE_QUARRY"),
            NEW_PLACES with { Title = "DISCOVER_SITES" }),
        Hint("EXPEDITION_GETTING_CRAFTY", goals.HoldsAny("UPGRADE_CARPENTRY01"), STORIES),
        Hint("REBUILD_STORES", goals.Rebuild("BUILDING_DECORATION", "BUILDING_GARDEN"), REBUILDING),
        Hint("EXPEDITION_YELLOW", goals.HoldsAny("BEE_EXPLORER_02"), STORIES),
        Hint(
            "NECTAR_COLLECTOR_UPGRADE",
            goals.HoldsAny("RESEARCH_NECTARCOLLECTOR_001", "UPGRADE_NECTARCOLLECTOR_001") + goals.IntroduceBeePower,
            BEE_POWER),
        Hint("TUNING_TABLES", goals.HoldsAny("UPGRADE_MERGETABLE_002") + goals.IntroduceBeePower, BEE_POWER),
        Hint("EXPEDITION_STRAWBERRY", goals.OwnPlant("FLOWER_023"), STORIES),
        Hint("EXPEDITION_MYSTERIOUS", goals.HoldsAny("UPGRADE_CLEARFOG_004"), FOG with { Body = "CLEARING_FOG_MORE_INFO" }),
    ];

    /// <summary>Hints 29 to 31.</summary>
    private TutorialStep[] Millwater() =>
    [
        Hint(
            "UNKNOWN_SITES",
            goals.HoldsAll("DISCOVERY_BUILDING_CAFE", "DISCOVERY_FORESTFRIEND_002"),
            new("UNKNOWN_AREAS", "UNKNOWN_AREAS_BODY")),
        Hint("REBUILD_CAFE", goals.Rebuild("BUILDING_CAFE"), REBUILDING with { Body = "REBUILD_STORES_MORE_INFO_BODY" }),
        Hint("INCREASE_LUCA_FRIENDSHIP", goals.GiveGift("FORESTFRIEND_002"), new("GIFT_LUCA", "GIFT_LUCA_BODY")),
    ];

    private TutorialStep Hint(string body, InitialiseStep goal, MoreInfo moreInfo, int count = 0) =>
        moreInfo.NewStep(titleText: "", texts.GetString(MoreInfo.KEY + body, $"{count}"), goal) with { ProgressTarget = count };
}
