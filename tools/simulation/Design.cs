using Amberlea.Bees;
using Amberlea.ContentBuild;
using Amberlea.ContentBuild.Tables;
using Amberlea.Data;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Items;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Visitor;

namespace Amberlea.Simulation;

/// <summary>The tables as the game's own records, found by ID.</summary>
internal sealed class Design
{
    private readonly DesignRecords _records;
    private readonly Dictionary<string, string> _chains;

    public Design(ContentTree content)
    {
        var faults = new Faults();
        var tables = ContentTables.Read(content, faults);
        _records = DesignRecords.Make(tables, faults);
        faults.ThrowIfAny();

        Items = Read<ItemData>();
        Plants = Read<FlowerData>();
        Trees = Read<TreeData>();
        Obstacles = Read<MineData>();
        Decorations = Read<DecorationData>();
        Bundles = Read<ItemBundleData>();
        Recipes = Read<RecipeData>();
        Stations = Read<HiveStationData>();
        Bees = Read<BeeData>();
        Levels = [.. Read<LevelUpRewardData>().Values];
        Sections = Read<OverworldSectionData>();
        Buildings = Read<OverworldBuildingData>();
        Campaigns = Read<CampaignData>();
        Stories = Read<StoryExpeditionData>();
        Sites = Read<SiteExpeditionData>();
        Friends = Read<ForestFriendData>();
        MergeTable = Read<MergeGridData>().Values.Single();
        Visitor = Read<HCCharacterData>().Values.Single();
        GroupOf = Read<RecipeGroupData>().Values.SelectMany(g => g.RecipeList.Select(r => (r.Value, g.ID.Value))).ToDictionary(p => p.Item1, p => p.Item2);
        CampaignOf = Campaigns.Values.SelectMany(c => c.ExpeditionList.Select(e => (e.Value, c.ID.Value))).ToDictionary(p => p.Item1, p => p.Item2);
        _chains = Items.Values.Where(i => i.MergeResultID is not null).ToDictionary(i => i.ID.Value, i => EndOfChain(i));

        var garden = tables["garden_cells"].Rows;
        OpenCells = garden.Count(c => c["Ground"] == "OPEN");
        ObstaclesAtStart = [.. garden.Select(c => c["Entity"]).Where(Obstacles.ContainsKey)];
        CellsOf = tables["footprints"].Rows.ToDictionary(f => f["ID"], f => f.List("RelativeBaseTiles").Length);
    }

    public IReadOnlyDictionary<string, ItemData> Items { get; }
    public IReadOnlyDictionary<string, FlowerData> Plants { get; }
    public IReadOnlyDictionary<string, TreeData> Trees { get; }
    public IReadOnlyDictionary<string, MineData> Obstacles { get; }
    public IReadOnlyDictionary<string, DecorationData> Decorations { get; }
    public IReadOnlyDictionary<string, ItemBundleData> Bundles { get; }
    public IReadOnlyDictionary<string, RecipeData> Recipes { get; }
    public IReadOnlyDictionary<string, HiveStationData> Stations { get; }
    public IReadOnlyDictionary<string, BeeData> Bees { get; }
    public IReadOnlyList<LevelUpRewardData> Levels { get; }
    public IReadOnlyDictionary<string, OverworldSectionData> Sections { get; }
    public IReadOnlyDictionary<string, OverworldBuildingData> Buildings { get; }
    public IReadOnlyDictionary<string, CampaignData> Campaigns { get; }
    public IReadOnlyDictionary<string, StoryExpeditionData> Stories { get; }
    public IReadOnlyDictionary<string, SiteExpeditionData> Sites { get; }
    public IReadOnlyDictionary<string, ForestFriendData> Friends { get; }
    public MergeGridData MergeTable { get; }
    public HCCharacterData Visitor { get; }

    /// <summary>The page of each recipe.</summary>
    public IReadOnlyDictionary<string, string> GroupOf { get; }
    public IReadOnlyDictionary<string, string> CampaignOf { get; }

    public int OpenCells { get; }
    public IReadOnlyList<string> ObstaclesAtStart { get; }

    /// <summary>How many cells each footprint covers.</summary>
    public IReadOnlyDictionary<string, int> CellsOf { get; }

    public string Text(string key) => _records.Texts[key];

    public bool CanMerge(string item) => _chains.ContainsKey(item);

    /// <summary>The last thing that an item becomes by merging; the item itself if it can't merge.</summary>
    public string ChainOf(string item) => _chains.GetValueOrDefault(item, item);

    private string EndOfChain(ItemData item) =>
        item.MergeResultID is { } next && Items.TryGetValue(next.Value, out var result) ? EndOfChain(result) : item.ID.Value;

    private Dictionary<string, T> Read<T>()
        where T : BaseData => JsonHelper.FromJson<T>(_records.Files[typeof(T).Name]).ToDictionary(r => r.ID.Value);
}
