/*
 * Checks the merging of items and the shape of the merge table. Run looks at the items that can
 * merge, the length of chains, the costs in other tables and the tools, then calls CheckSeeds and
 * CheckTable. CanMerge is the one test for "can still merge", used throughout and open to other
 * classes. CheckTable opens the sections in their fixed order and measures them with Around and
 * Connected, which know the neighbours of a cell.
 */
using Amberlea.ContentBuild.Tables;
using Engine;

namespace Amberlea.ContentBuild.Checks;

/// <summary>
/// Merging: chains end, and the table grows leaf by leaf. What can still merge leaves the inventory for the merge table at
/// once, so nobody may ask for it.
/// </summary>
internal static class MergeChecks
{
    /// <summary>
    /// A new column that holds a price must be added here, or its items are not tested.
    /// </summary>
    private static readonly (string Table, string Column)[] COSTS =
    [
        ("recipes", "RequiredItems"), ("stories", "RequiredItems"), ("site_levels", "RequiredItems"), ("buildings", "RebuildCost"),
        ("obstacles", "HarvestCost"),
        ("items", "StoreCost"), ("plants", "StoreCost"), ("decorations", "StoreCost"), ("bundles", "StoreCost"),
    ];

    private static readonly string[] TOOLS =
    [
        "ITEM_001", "ITEM_030", "ITEM_031", "ITEM_032", "ITEM_033", "ITEM_034", "ITEM_035", "ITEM_036",
    ];
    private static readonly string[] RARITIES = ["Common", "Uncommon", "Rare", "Epic", "Legendary"];
    /// <summary>
    /// A cell has six neighbours, and which ones depends on whether its row is even or odd, as if
    /// odd rows were shifted to the right. From 2,2 the upper row is met at 2,3 and 1,3; from 2,3
    /// it is met at 2,4 and 3,4.
    /// </summary>
    private static readonly Vector2Int[] AROUND_EVEN = [new(0, 1), new(1, 0), new(-1, -1), new(0, -1), new(-1, 0), new(-1, 1)];
    private static readonly Vector2Int[] AROUND_ODD = [new(0, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, 0), new(1, 1)];

    public static void Run(ContentTables tables, Faults faults)
    {
        var items = tables["items"];
        foreach (var item in items.Rows.Where(CanMerge))
        {
            faults.AddIf(RunsInCircle(items, item), item, $"The merge chain of {item["ID"]} runs in a circle.");
            faults.AddIf(
                item["ItemTypes"].Length > 0, item, $"{item["ID"]} can merge and must not have an item type, or orders ask for it.");
            faults.AddIf(item.Number("FriendshipPoints") > 0, item, $"{item["ID"]} can merge and cannot be a present.");
        }

        // The seeds are exempt from the length rule. The last step of a chain counts too, though
        // it cannot merge.
        foreach (var chain in items.Rows.Where(item => item["Chain"] is not ("" or "seeds")).GroupBy(item => item["Chain"]))
            faults.AddIf(
                chain.Count() is < 4 or > 7,
                chain.First(),
                $"The chain \"{chain.Key}\" has {chain.Count()} steps. Four to seven are pleasant.");

        foreach (var (table, column) in COSTS)
        {
            foreach (var row in tables[table].Rows)
            {
                // Costs that are not in the items table are passed over, as only items can merge.
                foreach (var (item, _) in row.Amounts(column).Where(a => items.Find(a.Item) is { } cost && CanMerge(cost)))
                    faults.Add(row, $"{column} asks for {item}, which leaves the inventory for the merge table at once.");
            }
        }

        foreach (var tool in TOOLS)
            faults.AddIf(CanMerge(items[tool]), items[tool], $"The tool {tool} can merge.");
        CheckSeeds(tables, faults);
        CheckTable(tables, faults);
    }

    public static bool CanMerge(Row item) => item["MergeResultID"].Length > 0;

    private static bool RunsInCircle(Table items, Row item)
    {
        var seen = new HashSet<string>();
        // Follows MergeResultID until it finds no item, which ends the chain. An ID met twice
        // means a circle, even if the first item only leads into it and is not part of it.
        for (var at = item; at is not null; at = items.Find(at["MergeResultID"]))
        {
            if (!seen.Add(at["ID"]))
                return true;
        }

        return false;
    }

    private static void CheckSeeds(ContentTables tables, Faults faults)
    {
        foreach (var rarity in RARITIES)
        {
            var seed = tables["items"][$"ITEM_FLOWER_{rarity.ToUpperInvariant()}a"];
            faults.AddIf(seed["Rarity"] != rarity || !CanMerge(seed), seed, $"{seed["ID"]} must be {rarity} and merge.");
            // Crops that grow only during the event do not count, since the seeds must have
            // something to become at other times.
            faults.AddIf(
                !tables["plants"].Rows.Any(p => p["Group"] == "CROP" && p["Rarity"] == rarity && !p.Flag("IsEventTransientCrop")),
                seed,
                $"No vegetable is {rarity}, so these seeds have nothing to become.");
        }
    }

    private static void CheckTable(ContentTables tables, Faults faults)
    {
        var table = tables["merge_cells"];
        var sections = table.Rows.ToLookup(cell => cell["Section"], cell => new Vector2Int(cell.Whole("X"), cell.Whole("Y")));
        // The order in which sections open: the hive first, then 001 to 025, which makes 26.
        var order = Enumerable.Range(1, 25).Select(i => $"UPGRADE_MERGETABLE_{i:000}").Prepend("UPGRADE_HIVE_001").ToList();
        faults.AddIf(
            !order.ToHashSet().SetEquals(sections.Select(s => s.Key)),
            table,
            "The merge table needs 26 sections, one for each of its tokens.");
        // Fewer distinct cells than rows means that some cell is written twice, in one section or
        // in two.
        faults.AddIf(sections.SelectMany(cells => cells).Distinct().Count() < table.Rows.Count, table, "A cell stands in two sections.");

        var open = new HashSet<Vector2Int>();
        // Sections without cells were reported above and are skipped here, which also spares
        // Connected an empty set, on which First would throw.
        foreach (var section in order.Where(sections.Contains))
        {
            var cells = sections[section].ToHashSet();
            // The first section has nothing to touch, so the test begins once some cells are open.
            faults.AddIf(
                open.Count > 0 && !cells.SelectMany(Around).Any(open.Contains), table, $"{section} does not touch an earlier section.");
            faults.AddIf(Connected(cells) < cells.Count, table, $"{section} falls apart.");
            // The cells are added even after a fault, so that later sections are still measured
            // against them.
            open.UnionWith(cells);
        }
    }

    /// <summary>
    /// The &amp; 1 also works below zero: -1 &amp; 1 is 1, where -1 % 2 would be -1.
    /// </summary>
    private static IEnumerable<Vector2Int> Around(Vector2Int cell) =>
        ((cell.Y & 1) == 0 ? AROUND_EVEN : AROUND_ODD).Select(step => cell + step);

    /// <summary>
    /// Spreads from one cell to its neighbours within the set and returns how many it reached. Five
    /// cells in pieces of three and two give 3 or 2, less than 5, and so the section falls apart.
    /// </summary>
    private static int Connected(HashSet<Vector2Int> cells)
    {
        var reached = new HashSet<Vector2Int> { cells.First() };
        var next = new Queue<Vector2Int>(reached);
        while (next.TryDequeue(out var cell))
        {
            // reached.Add both tests and marks: it lets a cell through only the first time, so no
            // cell is queued twice and the loop ends.
            foreach (var neighbour in Around(cell).Where(cells.Contains).Where(reached.Add))
                next.Enqueue(neighbour);
        }

        return reached.Count;
    }
}
