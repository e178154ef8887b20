using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.Hive;
using static Amberlea.Tests.Hive.AtTheTable;

namespace Amberlea.Tests.Hive;

public sealed class MergeRulesTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(4);

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(3, 1, 0)]
    [InlineData(4, 1, 1)]
    [InlineData(5, 2, 0)]
    [InlineData(8, 3, 0)]
    [InlineData(12, 4, 2)]
    public void A_merge_gives_two_for_five_and_one_for_three_and_counts_for_the_professor(int merged, int made, int left)
    {
        foreach (var cell in _game.Table.GetClosestEmptyCells(merged - 1, Vector2Int.Zero)!)
            _game.Table.SetItem(cell, new(DROP));
        var origin = _game.Table.GetAllEmptyCells()[0];
        _game.Table.SetItem(origin, new(DROP));

        _game.Get<MergeCommandSolver>().TryMove(origin, Vector2Int.Zero)!.Execute();

        Assert.Equal((made, left, CELL), (_game.OnTable(CELL), _game.OnTable(DROP), _game.ItemAt("0,0")));
        Assert.Equal(made > 1 ? CELL : left > 0 ? DROP : null, _game.ItemAt("0,1"));
        var chores = _game.Get<BeeListController>().AllBees["BEE_CRAFTER_01"].BeeModel.BeeChores;
        Assert.Equal((1, made > 1 ? 1 : 0), (chores["MERGE_ITEM"].CurrentProgress, chores["PERFECT_MERGE_ITEM"].CurrentProgress));
    }

    [Theory]
    [InlineData("1,0", "-1,-1", true)]
    [InlineData("1,0", "1,-1", false)] // odd rows lie to the right
    [InlineData("1,0", "2,0", false)] // the cell that the item leaves links nothing
    public void Only_what_hangs_together_with_the_destination_merges(string origin, string third, bool merges)
    {
        _game.Lay(DROP, $"{origin} 0,0 {third}");
        Assert.Equal(merges, _game.Get<MergeCommandSolver>().TryMove(Cell(origin), Vector2Int.Zero) is MergeCommand);
    }

    [Fact]
    public void A_drop_pushes_aside_what_lies_there_or_changes_places_with_it_when_there_is_no_room()
    {
        var solver = _game.Get<MergeCommandSolver>();
        _game.Lay(JAR, "-2,0 0,0 0,1");
        Assert.Null(solver.TryMove(Cell("-2,0"), Cell("-3,0")));
        Assert.Null(solver.TryMove(Cell("2,0"), Cell("0,0")));

        solver.TryMove(Cell("-2,0"), Cell("0,0"))!.Execute();
        Assert.Equal([Cell("0,0"), Cell("0,1"), Cell("1,0")], _game.CellsWith(JAR).OrderBy(c => (c.X, c.Y)));

        _game.Lay(DROP, "2,0").FillTable();
        solver.TryMove(Cell("2,0"), Cell("0,0"))!.Execute();
        Assert.Equal((DROP, JAR), (_game.ItemAt("0,0"), _game.ItemAt("2,0")));
    }

    [Fact]
    public void Seeds_become_vegetables_of_their_rarity_and_seldom_one_that_the_player_has_not_met()
    {
        var crops = _game.Get<DataStore>().Get<FlowerData>().Items
            .Where(p => p is { Group: FlowerGroup.CROP, Rarity: RarityType.Common, IsEventTransientCrop: false })
            .Select(p => p.ID).ToList();
        List<ID> Draw() =>
            [.. Enumerable.Range(0, 3000).Select(_ => _game.Get<MergeHelper>().GetMergeResultItemID(new("ITEM_FLOWER_COMMONa"))!)];

        Assert.Equal(crops.Order(), Draw().Distinct().Order());
        _game.Get<GardenGridEntityListController>().MarkEntityAsDiscovered(crops[0], "");
        Assert.InRange(Draw().Count(crop => crop != crops[0]), 10, 110);
    }

    [Fact]
    public void A_merge_without_a_result_loses_nothing()
    {
        _game.Lay(JAR, "0,0 1,0 -1,0");
        var merge = _game.Table.PredictMerge(Cell("1,0"), Cell("0,0"), MergeGridController.MIN_MERGE_CELL_COUNT);
        Assert.Throws<InvalidOperationException>(() => _game.Table.ExecuteMerge(merge));
        Assert.Equal(3, _game.OnTable(JAR));
    }

    [Fact]
    public void A_leaf_joins_the_table_at_once_whether_a_friend_a_story_or_a_level_brings_it_first()
    {
        var leaves = _game.Get<DataStore>().Get<MergeGridData>().Items.Single().ExpansionGroups;
        HashSet<Vector2Int> table = [.. leaves["UPGRADE_HIVE_001"]];
        Join(first: 1, last: 6);
        Join(first: 7, last: 25);

        void Join(int first, int last)
        {
            var ring = Enumerable.Range(first, last - first + 1).Select(n => leaves[$"UPGRADE_MERGETABLE_{n:000}"]).ToList();
            Assert.All(ring, leaf => Assert.Contains(leaf, cell => _game.Table.GetAdjacentCells(cell).Exists(table.Contains)));
            table.UnionWith(ring.SelectMany(leaf => leaf));
        }
    }

    [Fact]
    public void A_free_cell_that_lies_apart_is_filled_and_what_lies_on_a_locked_one_comes_back()
    {
        _game.Table.UnlockCells([Cell("5,0")]);
        Assert.Equal(1, _game.Table.AddItems(new(DROP), _game.Table.GetEmptyCellCount() + 1, MergeGridItemOrigin.BUNDLE));
        Assert.Equal(DROP, _game.ItemAt("5,0"));

        _game.Table.SetItem(Cell("0,0"), itemID: null);
        _game.Restart();
        Assert.Equal((DROP, null), (_game.ItemAt("0,0"), _game.ItemAt("5,0")));
    }
}
