/*
 * Checks how bundles get from the inventory into the hive and from there onto the table, how the
 * honey and seed clocks run, and how upgrades and damaged saves are loaded. Most tests call the
 * HiveManager directly and open the scene only where a tap or a hint matters. xUnit makes a new
 * instance of the class for each test, so each has its own game, which Dispose ends. Restart and
 * Skip carry the state over a reload or a stretch of time.
 */
using Amberlea.App;
using Amberlea.Hive;
using static Amberlea.Tests.Hive.AtTheTable;

namespace Amberlea.Tests.Hive;

public sealed class HiveSupplyTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(4);

    /// <summary>
    /// Keeps the order and the duplicates of the store, so the tests that compare it check both.
    /// </summary>
    private string Stored => string.Join(' ', _game.Hive.ProcessedItemBundleDataList.Select(b => b.BundleID));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Bundles_and_loose_pieces_leave_the_inventory_for_the_hive_and_finished_things_stay()
    {
        // The restart is what moves the gifts. Three drops and two cells end up together in one
        // makeshift bundle, while the jar, being finished, stays in the inventory.
        _game.Give("BUNDLE_WOOD", 2).Give(DROP, 3).Give(JAR).Give(CELL, 2).Restart();
        Assert.Equal("BUNDLE_WOOD BUNDLE_WOOD BUNDLE_MAKESHIFT", Stored);
        Assert.Equal((0, 0, 1), (_game.Amount("BUNDLE_WOOD"), _game.Amount(DROP), _game.Amount(JAR)));

        _game.Hive.OpenStoredBundle(HiveManager.MAKESHIFT_BUNDLE_ID);
        // Opening the same bundle again, or one that was never given, must add nothing: the table
        // stays at 3 + 2 = 5 items.
        _game.Hive.OpenStoredBundle(HiveManager.MAKESHIFT_BUNDLE_ID);
        _game.Hive.OpenStoredBundle(new("BUNDLE_STONE"));
        Assert.Equal((3, 2, 5), (_game.OnTable(DROP), _game.OnTable(CELL), _game.Table.AllGridItems.Count));
        Assert.Equal("BUNDLE_WOOD BUNDLE_WOOD", Stored);
    }

    [Fact]
    public void What_finds_no_room_waits_in_its_bundle_also_over_a_restart_and_the_clock_starts_only_when_all_is_out()
    {
        int Inside() => _game.Hive.HoneyProcessedItemBundleData.CurrentBundleContents.Sum(item => item.Amount);
        // Two of the 19 cells are left free, so two pieces come out and the rest waits inside.
        _game.FillTable(leaveFree: 2).Hive.GiveHoneyBundle();
        var waiting = Inside();
        _game.Restart(after: TimeSpan.FromHours(3));
        Assert.True(waiting > 0);
        // The table is full with 17 + 2 = 19 items. The time left is 0 although three hours have
        // passed, because the clock does not run while pieces are still inside.
        Assert.Equal((waiting, 19, 0L), (Inside(), _game.Table.AllGridItems.Count, _game.Hive.TimeLeftUntilHoneyBundleReady()));

        _game.Table.Model.Clear();
        // With room again, the second call must bring out just the pieces that waited and no new
        // bundle. Now that it is empty, the hour of 3600 seconds begins.
        _game.Hive.GiveHoneyBundle();
        Assert.Equal((0, waiting, 3600L), (Inside(), _game.Table.AllGridItems.Count, _game.Hive.TimeLeftUntilHoneyBundleReady()));
        _game.Restart(after: TimeSpan.FromMinutes(30));
        Assert.InRange(_game.Hive.TimeLeftUntilHoneyBundleReady(), 1700, 1800);
    }

    [Fact]
    public void A_full_table_says_why_a_tapped_bundle_stays_shut()
    {
        // The first tap still finds one free cell and gives no hint. The second finds none and has
        // to say so.
        _game.Give("BUNDLE_WOOD").FillTable(leaveFree: 1).SitDown().Tap("BUNDLE_WOOD").Play();
        Assert.False(_game.Has("Bundles/Hint"));
        Assert.Equal("The table is full!", _game.Tap("BUNDLE_WOOD").Play().Picture("full-table").TextOf("Bundles/Hint"));
    }

    [Fact]
    public void A_tap_in_the_last_second_gives_one_bundle_and_a_tap_before_it_none()
    {
        _game.Play(0.5).Hive.GiveSeedsBundle();
        // Clears the table, so that any item found later must come from a later tap.
        _game.Table.Model.Clear();
        // About five of the 7200 seconds are still to go, so this call must give nothing.
        _game.Skip(TimeSpan.FromSeconds(7195)).Hive.GiveSeedsBundle();
        Assert.Empty(_game.Table.AllGridItems);

        _game.Until(() => _game.Hive.IsSeedsBundleReady, "the seeds").Hive.GiveSeedsBundle();
        Assert.NotEmpty(_game.Table.AllGridItems);
        // The clock starts again at 7200 and has lost about three seconds of play.
        Assert.InRange(_game.Play(3).Hive.TimeLeftUntilSeedsBundleReady(), 7190, 7200);
    }

    [Fact]
    public void Bought_seeds_come_out_too_whether_the_hive_has_gathered_its_own_or_not()
    {
        const string SEEDS = "BUNDLE_SEEDS";
        _game.Give(SEEDS).SitDown().Picture("bought-seeds").Tap(SEEDS).Play();
        // The bought bundle goes first and the hive's own stays ready for the second tap. Both
        // share one button, so one tap must not use up the two.
        Assert.Equal(("", true), (Stored, _game.Hive.IsSeedsBundleReady));
        Assert.False(_game.Tap(SEEDS).Play().Hive.IsSeedsBundleReady);

        // ToList copies the keys first, since removing items would change the collection while it
        // is being walked.
        foreach (var cell in _game.Table.AllGridItems.Keys.ToList())
            _game.Table.RemoveItem(cell);
        _game.Give(SEEDS).Play().Picture("bought-seeds-before-their-time").Tap(SEEDS).Play();
        Assert.Equal("", Stored);
        Assert.NotEmpty(_game.Table.AllGridItems);
    }

    [Fact]
    public void Bundles_bring_ten_tool_parts_a_day_at_most()
    {
        var honey = _game.Get<DataStore>().Get<ItemBundleData>().Get(HiveManager.HONEY_BUNDLE_ID);
        // A honey bundle has three entries of its own, and what goes beyond them is tool parts.
        // Two hundred bundles are plenty to reach the daily limit. Each call uses up the day's
        // share, so the second must find 0 and the first after a day's skip 10 again.
        int ToolParts() => Enumerable.Range(0, 200).Sum(_ =>
        {
            var bundle = new ProcessedItemBundleModel();
            _game.Hive.GenerateBundleContents(bundle, honey);
            return bundle.CurrentBundleContents.Count - 3;
        });

        Assert.Equal((10, 0), (ToolParts(), ToolParts()));
        _game.Skip(TimeSpan.FromDays(1));
        Assert.Equal(10, ToolParts());
    }

    [Fact]
    public void A_leaf_adds_its_cells_and_tells_their_number_once_also_when_it_came_while_the_game_was_loading()
    {
        _game.Give("UPGRADE_MERGETABLE_001").Await("UpgradeModalDialog").Play();
        Assert.Contains("3 more cells", _game.TextOf("Body"));
        _game.Tap("Accept").Restart();
        // 19 cells and 3 new ones make 22. A leaf for the table does not raise the level of the
        // hive.
        Assert.Equal((22, 0), (_game.Table.GetEmptyCellCount(), _game.Hive.HiveLevel));
        Assert.DoesNotContain("Dialog", _game.Play().Screens);

        // Forgets that the leaf was dealt with while the leaf itself remains, as if it had come
        // during loading. The restart must announce it, yet the cells stay at 22 and do not become
        // 25.
        _game.Bucket<HiveStateModel>().AllProcessedUpgrades.Remove(new("UPGRADE_MERGETABLE_001"));
        _game.Restart().Await("UpgradeModalDialog");
        Assert.Equal(22, _game.Table.GetEmptyCellCount());
        Assert.Equal(1, _game.Give("UPGRADE_HIVE_002").Hive.HiveLevel);
    }

    [Fact]
    public void A_save_with_holes_in_the_hive_loads_and_keeps_the_rest()
    {
        // Puts null where lists, entries, contents and a cell's item belong. The wood bundle and
        // the drop beside the holes must survive, and a null cell must count as empty.
        _game.Get<MellixGameData>().FromJsonOverwrite("""
            {"HiveStateData":{"AllProcessedItemBundles":[null,{"BundleID":"BUNDLE_WOOD","CurrentBundleContents":null}],
             "AllProcessedUpgrades":null,"CurrentDayID":null,"HoneyProcessedItemBundle":{},"MergeTableOfferData":null,
             "MergeTableMapData":{"AllGridCells":{"-2,1":"ITEM_002b","0,0":null}}}}
            """);
        Assert.Equal(("BUNDLE_WOOD", DROP, false), (Stored, _game.ItemAt("-2,1"), _game.Table.HasItem(Vector2Int.Zero)));
        // The honey bundle was loaded from an empty object and must still be able to give and
        // start its clock.
        _game.Hive.GiveHoneyBundle();
        Assert.False(_game.Hive.IsHoneyBundleReady);
    }
}
