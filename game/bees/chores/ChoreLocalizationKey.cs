namespace Amberlea.Bees;

/// <summary>The kinds of chores, and the keys of the words from which their sentences are made.</summary>
public static class ChoreLocalizationKey
{
    public const string KeyNuture = "NURTURE";
    public const string KeyCollect = "COLLECT";
    public const string KeyRefresh = "REFRESH";
    public const string KeyGather = "GATHER";
    public const string KeyHarvest = "HARVEST";
    public const string KeyHarvestFrom = "HARVEST_FROM";
    public const string KeyClear = "CLEAR";
    public const string KeyComplete = "COMPLETE";
    public const string KeyTravelTime = "MINS_TRAVEL_TIME";
    public const string KeyCraft = "CRAFT";
    public const string KeyMerge = "MERGE";
    public const string KeyPerfectMerge = "PERFECT_MERGE";
    public const string KeySeedlings = "SEEDLING_PLURAL";
    public const string KeyFlowers = "FLOWER_PLURAL";
    public const string KeyShrubs = "SHRUB_PLURAL";
    public const string KeyVegetables = "VEGETABLE_PLURAL";
    public const string KeyTrees = "TREE_PLURAL";
    public const string KeyMines = "MINE_PLURAL";
    public const string KeyLogs = "LOG_PLURAL";
    public const string KeyRocks = "ROCK_PLURAL";
    public const string KeyOvergrowth = "OVERGROWTH_PLURAL";
    public const string KeyWeeds = "WEED_PLURAL";
    public const string KeyExpeditions = "EXPEDITION_PLURAL";
    public const string KeyResearch = "RESEARCH_PLURAL";
    public const string KeyItems = "ITEM_PLURAL";

    public static readonly ID IDNurtureFlower = new("NURTURE_FLOWER");
    public static readonly ID IDHarvestFlower = new("HARVEST_FLOWER");
    public static readonly ID IDRefreshFlower = new("REFRESH_FLOWER");
    public static readonly ID IDClearFlower = new("CLEAR_FLOWER");
    public static readonly ID IDNurtureShrub = new("NURTURE_SHRUB");
    public static readonly ID IDHarvestShrub = new("HARVEST_SHRUB");
    public static readonly ID IDNurtureCrop = new("NURTURE_CROP");
    public static readonly ID IDHavestCrop = new("HARVEST_CROP");
    public static readonly ID IDNurtureTree = new("NURTURE_TREE");
    public static readonly ID IDHarvestTree = new("HARVEST_TREE");
    public static readonly ID IDClearWeed = new("CLEAR_WEED");
    public static readonly ID IDClearMine = new("CLEAR_MINE");
    public static readonly ID IDClearLog = new("CLEAR_MINE_LOG");
    public static readonly ID IDClearOvergrowth = new("CLEAR_MINE_OVERGROWTH");
    public static readonly ID IDClearRock = new("CLEAR_MINE_ROCK");
    public static readonly ID IDCompleteExpedition = new("COMPLETE_EXPEDITION");
    public static readonly ID IDTravelTime = new("TRAVEL_TIME");
    public static readonly ID IDCompleteResearch = new("COMPLETE_RESEARCH");
    public static readonly ID IDCraftItem = new("CRAFT_ITEM");
    public static readonly ID IDMergeItems = new("MERGE_ITEM");
    public static readonly ID IDPerfectMergeItems = new("PERFECT_MERGE_ITEM");
}
