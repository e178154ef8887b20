/*
 * Checks the orders of the notice board and the bouquets of the garden store: what they ask for,
 * how they are traded, refused and replaced, and what survives a restart. WithNoticeBoard and
 * NextDay do the groundwork, the latter by moving the clock a whole day on, which brings new
 * notes. An order is looked at both as data, through OrderManager, and as a note on the screen,
 * where slot n of the list is found under the name Order followed by n. An order fetched before
 * midnight is no longer the one in its slot afterwards.
 */
using Amberlea.Garden;
using Amberlea.HUD;
using Amberlea.Overworld;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Overworld;

public sealed class OrderTests
{
    /// <summary>
    /// The player gets one of each at the start, and the board may ask for nothing beyond these.
    /// </summary>
    private static readonly string[] EARLY_HARVEST =
        ["FLOWER_101", "ITEM_101", "FLOWER_102", "ITEM_102", "FLOWER_103", "ITEM_103", "FLOWER_104", "ITEM_104"];

    [Fact]
    public void The_notice_board_is_full_on_each_of_thirty_days()
    {
        using var game = WithNoticeBoard();
        var (orders, items) = (game.Get<OrderManager>().OrderBoardOrders, game.Get<DataStore>().Get<ItemData>());
        var seen = new HashSet<string>();
        for (var day = 0; day < 30; day++)
        {
            NextDay(game);
            // Add returns false for an ID seen before, so all 120 orders of the thirty days have
            // to be different ones.
            Assert.All(orders, order => Assert.True(order.OrderState == OrderInfoState.Active && seen.Add(order.OrderID)));
            Assert.Equal(4, orders.DistinctBy(order => order.RequesterID).Count());
            // Pairs each slot with its least worth: 3 for the first two, then 12 and 30. The cost
            // may come to twice that at most, so the last slot lies between 30 and 60.
            foreach (var (order, worth) in orders.Zip([3, 3, 12, 30]))
            {
                Assert.InRange(order.CostList.Count, 1, 3);
                Assert.All(order.CostList, item => Assert.Contains(item.ItemID.Value, EARLY_HARVEST));
                Assert.InRange(order.CostList.Sum(item => item.Amount * items.Get(item.ItemID).HCValue), worth, 2 * worth);
            }
        }
    }

    [Fact]
    public void Thin_data_makes_fewer_orders_but_never_a_broken_one()
    {
        using var game = WithNoticeBoard();
        var manager = game.Get<OrderManager>();
        // Leaves ITEM_101 as the only item of any worth, and takes the hard rewards from every
        // house. So the hard slot has to stay disabled, and the others can ask for ITEM_101 only.
        game.Change<ItemData>(items => [.. items.Select(item => item.ID == "ITEM_101" ? item : item with { HCValue = 0 })]);
        game.Change<OverworldBuildingData>(houses => [.. houses.Select(house => house with { OrderRewardsHard = new([]) })]);
        NextDay(NextDay(game));
        Assert.Equal(OrderInfoState.Disabled, manager.OrderBoardOrders[3].OrderState);
        Assert.Equal(
            ["ITEM_101"], manager.OrderBoardOrders.SelectMany(order => order.CostList).Select(item => item.ItemID.Value).Distinct());

        // Keeps the slot's number along with the order, as the note's name on the screen is built
        // from it.
        var slot = manager.OrderBoardOrders.Index().First(entry => entry.Item.OrderState == OrderInfoState.Active);
        // No building has this ID, so the note's title must fall back to the general word for an
        // order.
        slot.Item.RequesterID = new("BUILDING_GONE");
        game.LookAt("BUILDING_NOTICEBOARD").Tap("BUILDING_NOTICEBOARD").Await("OrderBoard").Play();
        Assert.Equal(game.Get<ILocalisationProvider>().GetString("ORDER"), game.TextOf($"Order{slot.Index}/Note/Title"));
    }

    [Fact]
    public void A_trade_pays_once_a_refusal_nothing_and_after_three_hours_new_notes_hang_there()
    {
        using var game = WithNoticeBoard();
        var manager = NextDay(game).Get<OrderManager>();
        var (traded, refused) = (manager.OrderBoardOrders[3], manager.OrderBoardOrders[1]);
        game.LookAt("BUILDING_NOTICEBOARD").Tap("BUILDING_NOTICEBOARD").Await("OrderBoard").Play();
        Assert.Equal("Not all there yet", game.TextOf("Order3/Note/Trade"));

        // Gives the cost twice over, so that a second trade could be paid for. If the second tap
        // on Trade went through, the amounts below would show it.
        game.Get<Inventory>().AddItems(new([.. traded.CostList, .. traded.CostList]));
        var touched = traded.CostList.Append(traded.RewardList[0]).Select(item => item.ItemID.Value).ToList();
        var before = touched.ConvertAll(game.Amount);
        // Trade is tapped twice and must count once. Discard works the other way: the first tap
        // leaves the order active, and only the second one refuses it.
        game.Play().Picture("notice-board").Tap("Order3/Note/Trade").Tap("Order3/Note/Trade").Tap("Order1/Note/Discard");
        Assert.Equal(OrderInfoState.Active, refused.OrderState);
        game.Tap("Order1/Note/Discard").Play(2);
        // Each item of the cost has gone down by its amount once, and the first reward has come in
        // once.
        Assert.Equal(
            traded.CostList.Select(item => -item.Amount).Append(traded.RewardList[0].Amount),
            touched.Select((id, i) => game.Amount(id) - before[i]));
        // The open end allows for the seconds that have passed since the trade: anything from
        // 2:59:50 to 2:59:59 will do.
        Assert.StartsWith("A new note comes in 2:59:5", game.TextOf("Order3/Cooldown"), StringComparison.Ordinal);
        Assert.False(game.Has("Order3/Note"));

        game.Skip(TimeSpan.FromHours(3)).Play();
        Assert.All(manager.OrderBoardOrders, order => Assert.Equal(OrderInfoState.Active, order.OrderState));
        Assert.NotEqual(refused, manager.OrderBoardOrders[1]);
        Assert.True(game.Has("Order3/Note/New"));

        game.PressBack().Play();
        // Leaving the board marks the new notes as seen. This comes before the comparison, so the
        // restart has to keep that mark as well.
        Assert.All(manager.OrderBoardOrders, order => Assert.True(order.HasBeenSeen));
        var hanging = Json.Write(manager.OrderBoardOrders);
        Assert.Equal(hanging, Json.Write(game.Restart().Play(2).Get<OrderManager>().OrderBoardOrders));
    }

    [Fact]
    public void New_notes_call_the_player_to_the_map_once_there_is_a_board_and_until_she_has_left_it_in_any_way()
    {
        using var game = NextDay(MapPlayer.With(quarters: 2, EARLY_HARVEST));
        // Takes back the one of each that the player was given; the orders made overnight stay.
        foreach (var item in EARLY_HARVEST)
            game.Get<Inventory>().RemoveAmount(new(item), 1);
        var (map, orders) = (game.Get<OverworldManager>(), game.Get<OrderManager>());
        // The orders already want attention, but without a board the map must not pass that on.
        Assert.Equal((AttentionLevel.High, false), (orders.GetAttentionLevelForOrderBoardOrders(), map.DoesRequireAttention()));

        game.Give("DISCOVERY_BUILDING_NOTICEBOARD").Give("UPGRADE_BUILDING_NOTICEBOARD").Settle();
        Assert.True(map.DoesRequireAttention());
        game.Get<OrderBoardSceneController>().OpenMenuAsync(OrderBoardSceneController.OrderBoardType.BarterBoard).Forget();
        // Leaves the board by changing the scene and not by the back button, which has to count as
        // having seen the notes just the same.
        game.Await("OrderBoard").Play().Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play(2);
        Assert.Equal(AttentionLevel.None, game.Find("Travel/Map").Get<HUDButton>()!.Badge.CurrentAttentionLevel);
    }

    [Fact]
    public void A_note_that_only_a_later_version_knows_costs_the_board_no_slot_and_brings_none()
    {
        using var game = NextDay(WithNoticeBoard());
        // Writes an item that the data doesn't know into the saved order in slot 1; the restart
        // must fill that slot again.
        game.Bucket<OrderListModel>().OrderBoardOrders[1].CostList = [new(new("ITEM_OF_A_LATER_VERSION"), 1)];
        AssertSlots(game.Restart());

        // The later version finds it again beside the four that have hung there since, and those are the player's.
        var orders = game.Bucket<OrderListModel>().OrderBoardOrders;
        orders.Insert(1, new(OrderDifficultyLevel.Easy));
        var hanging = orders.Select(order => order.OrderID).ToList();
        AssertSlots(game.Restart());
        // The inserted order is at index 1, so of five IDs the first and the last three must be
        // left, in their old order.
        Assert.Equal([hanging[0], .. hanging[2..]], game.Get<OrderManager>().OrderBoardOrders.Select(order => order.OrderID));

        static void AssertSlots(HeadlessGame game) => Assert.Equal(
            [OrderDifficultyLevel.Easy, OrderDifficultyLevel.Easy, OrderDifficultyLevel.Medium, OrderDifficultyLevel.Hard],
            game.Play(2).Get<OrderManager>().OrderBoardOrders.Select(order => order.OrderDifficulty));
    }

    [Fact]
    public void Midnight_brings_new_notes_also_to_whoever_is_reading_the_old_ones()
    {
        using var game = NextDay(WithNoticeBoard());
        game.LookAt("BUILDING_NOTICEBOARD").Tap("BUILDING_NOTICEBOARD").Await("OrderBoard").Play();
        // Two taps refuse the note, so slot 0 is empty when midnight comes with the board still
        // open.
        game.Tap("Order0/Note/Discard").Tap("Order0/Note/Discard").Play(2);

        var order = NextDay(game).Get<OrderManager>().OrderBoardOrders[3];
        Assert.True(game.Has("Order0/Note"));
        game.Get<Inventory>().AddItems(order.CostList.AsReadOnly());
        // The open board must have taken up the new order too, and not only the picture of it, so
        // that Trade below reaches this order.
        Assert.True(game.Get<ViewContextListController>().ContainsContext(new(order.OrderID)));
        game.Tap("Order3/Note/Trade");
        Assert.Equal(OrderInfoState.Cooldown, order.OrderState);
    }

    [Fact]
    public void Clicks_meant_for_a_note_that_midnight_takes_down_spare_the_new_one()
    {
        using var game = NextDay(WithNoticeBoard());
        game.LookAt("BUILDING_NOTICEBOARD").Tap("BUILDING_NOTICEBOARD").Await("OrderBoard").Play();
        var (orders, clock) = (game.Get<OrderManager>().OrderBoardOrders, game.Get<IClock>());
        var (read, now) = (orders[1], clock.ToLocal(game.Get<TimeController>().Now));
        // Skips to three seconds before local midnight: at 9:00:00 that would be 14:59:57. The one
        // tap on Discard leaves the old note hanging, with the second tap still to come.
        game.Skip(now.Date.AddDays(1) - now - TimeSpan.FromSeconds(3)).Tap("Order1/Note/Discard");
        Assert.Equal(read, orders[1]);
        // Pays for the new order in advance, so that nothing but the board's own delay can stop
        // the tap on Trade.
        game.Until(() => orders[1] != read, "the new note").Get<Inventory>().AddItems(orders[1].CostList.AsReadOnly());
        // Both taps come 0.1 seconds after the change. Neither may trade the new note, nor may the
        // Discard count as the second tap of the one before midnight.
        game.Play(0.1).Tap("Order1/Note/Trade").Tap("Order1/Note/Discard");
        Assert.Equal(OrderInfoState.Active, orders[1].OrderState);
    }

    [Fact]
    public void Bouquets_ask_for_three_kinds_by_how_many_the_player_has_and_stay_overnight()
    {
        using var game = MapPlayer.With(quarters: 3, "ITEM_CLIPPING_003");
        var bag = game.Get<Inventory>();
        // Copied into a list first, because the loop removes from the same bag that it reads.
        foreach (var (plant, amount) in bag.GetItems(InventoryCategoryType.Flower).ToList())
            bag.RemoveAmount(plant, amount);
        // Clears the store's orders, so any that are active later must have come from a new day.
        game.Bucket<OrderListModel>().GardenStoreOrders.ForEach(order => order.OrderState = OrderInfoState.Disabled);

        // The clover of the garden and one more kind make no bouquet; vegetables don't count.
        var manager = game.Give("FLOWER_002", 4).Give("FLOWER_101").Get<OrderManager>();
        NextDay(game);
        Assert.All(manager.GardenStoreOrders, order => Assert.Equal(OrderInfoState.Disabled, order.OrderState));
        Assert.Equal(AttentionLevel.None, manager.GetAttentionLevelForBuildingID("BUILDING_GARDEN"));

        NextDay(game.Give("FLOWER_004", 2));
        var grand = manager.GardenStoreOrders[2];
        // Three clippings are asked for each plant the player has: 12 for the four of FLOWER_002
        // and 6 for the two of FLOWER_004.
        Assert.Equal(
            ["ITEM_CLIPPING_002:12", "ITEM_CLIPPING_003:3", "ITEM_CLIPPING_004:6"], grand.CostList.Select(item => $"{item}").Order());
        Assert.Equal(AttentionLevel.High, manager.GetAttentionLevelForBuildingID("BUILDING_GARDEN"));

        bag.AddItems(grand.CostList.AsReadOnly());
        // Another midnight passes before the visit, yet the trade below still finds the bouquet
        // whose cost was put into the bag the day before.
        NextDay(game).Get<StoreGardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("Dialog").Play().AcceptDialog().Play().Tap("Bouquets").Play().Picture("bouquet-board").Tap("Order2/Note/Trade");
        Assert.Equal(3, game.Amount("ITEM_TOKEN_GARDEN"));
        // The icon grows beyond its normal size when the tokens reach it, so the test waits for
        // that moment and not for a fixed time.
        game.Until(() => game.Find("Tokens/Icon").Transform.LocalScale.X > 1, "the tokens' flight to their counter");
    }

    private static HeadlessGame WithNoticeBoard() =>
        MapPlayer.With(quarters: 2, ["DISCOVERY_BUILDING_NOTICEBOARD", "UPGRADE_BUILDING_NOTICEBOARD", .. EARLY_HARVEST]);

    /// <summary>
    /// One single frame of 86,400 seconds crosses midnight, and twelve short ones, 1.2 seconds in
    /// all, let the game react to it.
    /// </summary>
    private static HeadlessGame NextDay(HeadlessGame game) => game.Frames(1, TimeSpan.FromDays(1).TotalSeconds).Frames(12, seconds: 0.1);
}
