/*
 * Turns the rows of the tables into JSON files, all while the constructor runs. For each row a
 * Write method has RecordCells make a JSON object, reads that back as the game's record type and
 * serialises the records that succeed under the name of the type. The objects are made by
 * functions called late, inside Faults.Guard, so that a wrong cell becomes a fault of its row and
 * the rows after it are still read. Texts for the player gather in _texts along the way, so Files
 * and Texts are complete once Make returns.
 */
using System.Globalization;
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.ContentBuild.Checks;
using Amberlea.Data;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Items;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Visitor;
using Engine;
using Newtonsoft.Json.Linq;

namespace Amberlea.ContentBuild.Tables;

/// <summary>
/// Makes the game's records out of the tables: one file for each kind of record. A kind may take its members from several tables.
/// </summary>
public sealed class DesignRecords
{
    /// <summary>
    /// Ends of the Footprint columns and, in capitals, of the names of a decoration's views.
    /// </summary>
    private static readonly string[] SIDES = ["Left", "Right"];

    private readonly ContentTables _tables;
    private readonly Faults _faults;
    /// <summary>
    /// Shared with _cells, so that texts from plain cells and those added here for quips and scene
    /// groups end up in one list.
    /// </summary>
    private readonly TextList _texts = new();
    private readonly RecordCells _cells;
    /// <summary>
    /// Filled with Add, which throws on a key it has, so a record type can be written just once;
    /// what several tables give it must come in a single call.
    /// </summary>
    private readonly Dictionary<string, string> _files = [];

    private DesignRecords(ContentTables tables, Faults faults)
    {
        _tables = tables;
        _faults = faults;
        _cells = new RecordCells(_texts);

        Write<ItemData>("items");
        Write<ItemTypeTagData>("item_types");
        Write<DiscoveryTokenData>("discovery_tokens");
        Write<UpgradeTokenData>("upgrade_tokens");
        Write<ItemBundleData>("bundles");
        Write<LevelUpRewardData>("levels");
        Write<BeeData>("bees", bee => [("Levels", Ranks(bee))]);
        Write<FootprintData>("footprints", footprint => [("PivotOffset", Vector(footprint, "PivotOffset"))]);
        Write<GardenCellData>(_tables["garden_cells"].Rows.Select(GardenCell));
        Write<FlowerData>("plants");
        Write<MineData>("obstacles");
        Write<TreeData>("trees", tree => [("Stages", Parts<NurtureStageData>("tree_stages", "TreeID", tree))]);
        Write<RecipeData>("recipes");
        Write<RecipeGroupData>("recipe_groups");
        Write<HiveStationData>("stations");
        Write<OverworldSectionData>(
            "sections", section => [("FogCells", new JArray(MapChecks.FogCells(section).Select(c => c.ToString())))]);
        Write<OverworldBuildingData>("buildings");
        Write<OverworldPlaceData>(_tables["places"].Rows.Select(Place));
        Write<StoreItemSpotData>("store_spots");
        Write<ForestFriendData>("friends", FriendMembers);
        Write<StoryExpeditionData>("stories");
        Write<SiteExpeditionData>("sites", site => [("Levels", Parts<SiteExpeditionLevelData>("site_levels", "SiteID", site))]);
        Write<CampaignData>("campaigns");
        Write<ShopPackData>("shop_packs");
        Write<DecorationData>("decorations", DecorationMembers);
        Write<EventGroupData>(Calendar());
        Write<RewardPoolData>("reward_pool");
        Write<CutsceneCollectionData>(_tables["cutscenes"].Rows.GroupBy(row => row["Group"]).Select(SceneGroup));
        Write<MergeGridData>([MergeTable()]);
        Write<HCCharacterData>("visitor", VisitorMembers);
        Write<MergeGridOfferData>([MergeOffers()]);
        Write<SnailEventData>("snail_event");
        Write<AchievementData>("achievements");
        // Settings skip the reading back and go out as the text of their cells, under a file name
        // of their own.
        _files.Add(SettingsTable.FILE, JsonHelper.ToJson(
            tables["settings"].Rows.Select(row => new SettingsTable.Row(row["Group"], row["Name"], row["Value"], row["Unit"]))));
    }

    /// <summary>The files by the names of their record types.</summary>
    public IReadOnlyDictionary<string, string> Files => _files;

    /// <summary>What the records call by key.</summary>
    public IReadOnlyDictionary<string, string> Texts => _texts.All;

    public static DesignRecords Make(ContentTables tables, Faults faults) => new(tables, faults);

    /// <summary>
    /// For tables with an ID column. What folded returns is added to the row's own cells as further
    /// members; it is called within the function, so its faults are guarded too.
    /// </summary>
    private void Write<T>(string table, Func<Row, (string Member, JToken Value)[]>? folded = null)
        where T : BaseData =>
            Write<T>(
                _tables[table].Rows.Select(
                    row => (row, new Func<JObject>(() => _cells.Read<T>(row, row["ID"], null, folded?.Invoke(row) ?? [])))));

    private void Write<T>(IEnumerable<(Row Row, Func<JObject> Members)> records)
        where T : BaseData
    {
        // Holds the records that could be read. With a fault the file is made without that row,
        // and it is for the caller to look at the faults before using it.
        var made = new List<T>();
        foreach (var (row, members) in records)
        {
            _faults.Guard(() =>
            {
                var text = members().ToString();
                try
                {
                    // Reading the text back as the record shows here, with the place of the row, a
                    // value that its type can't take. Event groups are validated as well.
                    var record = Json.Read<T>(text, JsonHelper.DESERIALISER_SETTINGS)!;
                    (record as EventGroupData)?.Validate();
                    made.Add(record);
                }
                catch (Exception wrong) when (wrong is JsonReadException or FormatException or OverflowException or ArgumentException or InvalidOperationException)
                {
                    // Guard takes nothing but ContentException, so the listed kinds are turned
                    // into one; others end the making.
                    throw new ContentException(row.Place, wrong.Message, wrong);
                }
            });
        }

        _files.Add(typeof(T).Name, JsonHelper.ToJson(made));
    }

    /// <summary>
    /// Parts have no ID of their own here: they go by the owner's ID and their place among its
    /// rows, from 1. A row put in between moves the numbers of those behind it.
    /// </summary>
    private JArray Parts<T>(string table, string owner, Row of) =>
        new(PartsOf(table, owner, of).Select((row, i) => _cells.Read<T>(row, of["ID"], i + 1)));

    /// <summary>
    /// Keeps the order of the table. An owner without rows gets an empty list, not a fault.
    /// </summary>
    private IEnumerable<Row> PartsOf(string table, string owner, Row of) => _tables[table].Rows.Where(row => row[owner] == of["ID"]);

    private (Row, Func<JObject>) GardenCell(Row cell)
    {
        // A garden cell is known by its place: X 3 and Y 5 give "3,5" as both ID and Position. It
        // is accessible just when Ground reads OPEN, in capitals.
        var position = $"{cell["X"]},{cell["Y"]}";
        return (cell, () => _cells.Read<GardenCellData>(
            cell, position, null, ("ID", position), ("Position", position), ("IsAccessible", cell["Ground"] == "OPEN")));
    }

    private JArray Ranks(Row bee) => new(PartsOf("bee_ranks", "BeeID", bee).Select((rank, i) =>
    {
        // Ranks are matched as text, so "1" and "01" would not meet. The number given to the rank
        // itself is its place among the bee's rows, not this cell.
        var chores = PartsOf("bee_chores", "BeeID", bee).Where(chore => chore["Rank"] == rank["Rank"]);
        return _cells.Read<BeeRankLevelData>(
            rank, bee["ID"], i + 1, ("BeeChoreDataList", new JArray(chores.Select(chore => _cells.Read<BeeChoreData>(chore, bee["ID"])))));
    }));

    private (string, JToken)[] FriendMembers(Row friend)
    {
        // A lookup gives an empty sequence for a kind that isn't there, so a friend without such
        // lines gets an empty array.
        var lines = PartsOf("friend_quips", "FriendID", friend).ToLookup(row => row["Kind"]);
        // The quips of a level are picked after numbering. If level 1 has two lines, the first of
        // level 2 ends in _QUIPS_3, and no two levels share a text key.
        var levels = PartsOf("friend_levels", "FriendID", friend).Select((level, i) =>
            _cells.Read<FriendshipLevelData>(
                level, friend["ID"], i + 1, ("Quips", Lines("Quips", line => line["Level"] == level["Level"]))));
        return
        [
            ("GiftResponses", Lines("GiftResponses")),
            ("PerfectGiftResponses", Lines("PerfectGiftResponses")),
            ("GiftForPlayerQuips", Lines("GiftForPlayerQuips")),
            ("Levels", new JArray(levels)),
        ];

        JArray Lines(string kind, Func<Row, bool>? which = null) => Quips(friend, kind, lines[kind], which);
    }

    /// <summary>Lines are numbered through their kind, whichever of them are taken.</summary>
    private JArray Quips(Row speaker, string kind, IEnumerable<Row> lines, Func<Row, bool>? which = null) => new(lines
        .Select((line, i) => (line, key: $"{speaker["ID"]}_{kind.ToUpperInvariant()}_{i + 1}"))
        .Where(l => which?.Invoke(l.line) ?? true)
        .Select(l => $"{l.line["Picture"]}|{_texts.Add(l.line, l.key, l.line["Text"])}"));

    private static (string, JToken)[] DecorationMembers(Row decoration)
    {
        // An empty footprint cell means that the decoration has no view to that side.
        var directions = SIDES.Where(side => decoration["Footprint" + side].Length > 0);
        var isAnimated = decoration.Flag("Animated");
        var views = new JObject(directions.Select(side => new JProperty($"{decoration["ID"]}_{side.ToUpperInvariant()}", isAnimated
            ? new JObject
            {
                ["FootprintID"] = decoration["Footprint" + side],
                ["SkinName"] = decoration["SkinName"],
                ["AnimationName"] = decoration["AnimationName"],
                ["Offset"] = Vector(decoration, "Offset"),
            }
            : decoration["Footprint" + side])));
        // The views go into one of the two members and the other is null: skeletons if animated,
        // otherwise sprites, whose views are just the footprint's name.
        return [("Sprites", isAnimated ? JValue.CreateNull() : views), ("Skeletons", isAnimated ? views : JValue.CreateNull())];
    }

    /// <summary>The rows of <c>shipments</c> take turns, one for each date up to the last year.</summary>
    private IEnumerable<(Row, Func<JObject>)> Calendar()
    {
        // The settings are read at the call, before Write guards single rows, so a wrong one ends
        // the making instead of joining the gathered faults.
        var first = _tables.Setting("FirstShipmentStart");
        var (round, interval) = (_tables["shipments"].Rows, _tables.Setting("ShipmentInterval").Whole("Value"));
        // An interval of 0 would repeat the first date for ever, and the sequence below would not
        // end.
        if (!DateTime.TryParse(first["Value"], CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var firstStart)
            || interval < 1)
            throw new ContentException(first.Place, "The calendar needs a first start, and at least a day from one start to the next.");

        var (length, lastYear) = (_tables.Setting("ShipmentLength").Whole("Value"), _tables.Setting("LastShipmentYear").Whole("Value"));
        // With 3 rows and an interval of 7, turn 4 takes the second row and starts 28 days after
        // the first. The year of the start decides, so the last shipment may end in the year
        // after.
        return Enumerable.InfiniteSequence(0, 1)
            .Select(turn => (Row: round[turn % round.Count], Start: firstStart.AddDays(turn * interval)))
            .TakeWhile(date => date.Start.Year <= lastYear)
            .Select(date => (date.Row, new Func<JObject>(() => EventGroup(date.Row, date.Start, date.Start.AddDays(length)))));
    }

    private JObject EventGroup(Row shipment, DateTime start, DateTime end)
    {
        // Kind and day of the start make the IDs. Starts lie at least a day apart, so no two
        // shipments get the same one.
        var name = string.Create(CultureInfo.InvariantCulture, $"{shipment["Kind"]}_{start:yyyyMMdd}");
        // The shipment carries the same start and end as the group around it.
        var members = new JObject
        {
            ["EventID"] = $"SHIPMENT_{name}",
            ["StartTime"] = start,
            ["EndTime"] = end,
            ["EventCharacterID"] = shipment["EventCharacterID"],
            ["RequirementItemTypes"] = new JArray(shipment.List("RequirementItemTypes")),
            ["Rewards"] = new JArray(_cells.Read<ShipmentEventData.Reward>(shipment, name)),
        };
        return new() { ["ID"] = $"EVENT_{name}", ["StartTime"] = start, ["EndTime"] = end, ["ShipmentEvents"] = new JArray(members) };
    }

    /// <summary>
    /// Places are keyed by LocationID, which is passed on as the ID; CellX 4 and CellY 7 become
    /// "4,7".
    /// </summary>
    private (Row, Func<JObject>) Place(Row place) => (place, () => _cells.Read<OverworldPlaceData>(
        place, place["LocationID"], null, ("ID", place["LocationID"]), ("Cell", $"{place["CellX"]},{place["CellY"]}")));

    /// <summary>
    /// The group's name comes from its first row, and GroupName in the later ones is not read.
    /// Faults of the whole group are laid to that first row too.
    /// </summary>
    private (Row, Func<JObject>) SceneGroup(IGrouping<string, Row> scenes) => (scenes.First(), () => new JObject
    {
        ["ID"] = scenes.Key,
        ["Name"] = _texts.Add(scenes.First(), $"{scenes.Key}_NAME", scenes.First()["GroupName"]),
        ["CutsceneList"] = new JArray(scenes.Select(scene => _cells.Read<CutsceneInfoData>(scene, scene["CutsceneID"]))),
    });

    /// <summary>
    /// Unlike those of friends, these rows are not matched to an owner: a second visitor would get
    /// the same quips and cutscenes.
    /// </summary>
    private (string, JToken)[] VisitorMembers(Row visitor) =>
    [
        ("Quips", Quips(visitor, "Quips", _tables["visitor_quips"].Rows)),
        (
            "ProgressionCutscenes",
            new JArray(_tables["visitor_cutscenes"].Rows.Select(scene => _cells.Read<ProgressionCutsceneData>(scene, visitor["ID"])))),
    ];

    private (Row, Func<JObject>) MergeTable()
    {
        var cells = _tables["merge_cells"].Rows;
        // The one record is made of the whole table, and its first row lends the place for faults,
        // so the table can't be empty. Each position stands in the full list and again under its
        // section.
        return (cells[0], () => new JObject
        {
            ["ID"] = "HiveMergeTable",
            ["AllCellPositions"] = new JArray(cells.Select(Cell)),
            ["ExpansionGroups"] = new JObject(
                cells.GroupBy(cell => cell["Section"]).Select(section => new JProperty(section.Key, new JArray(section.Select(Cell))))),
        });

        static string Cell(Row cell) => $"{cell["X"]},{cell["Y"]}";
    }

    private (Row, Func<JObject>) MergeOffers()
    {
        var offers = _tables["merge_offers"].Rows;
        // The lookups form a chain from token to item and from item to bundle. JObject refuses a
        // second property of the same name, so a token or an offered item may stand in one row
        // only.
        return (offers[0], () => new JObject
        {
            ["ID"] = "MergeTableOffers",
            ["OfferLookup"] = new JObject(offers.Select(offer => new JProperty(offer["OfferToken"], offer["OfferedItem"]))),
            ["BundleLookup"] = new JObject(offers.Select(offer => new JProperty(offer["OfferedItem"], offer["Bundle"]))),
        });
    }

    /// <summary>
    /// Takes a pair of columns by their common beginning: "Offset" reads OffsetX and OffsetY.
    /// </summary>
    private static JObject Vector(Row row, string column) => new() { ["x"] = row.Number(column + "X"), ["y"] = row.Number(column + "Y") };
}
