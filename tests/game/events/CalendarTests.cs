using Amberlea.Events;
using Amberlea.Garden;
using Amberlea.Overworld;
using Amberlea.Tests.Overworld;
using static Amberlea.Tests.Events.EventPlay;

namespace Amberlea.Tests.Events;

public sealed class CalendarTests
{
    private const string CART = "ShipmentEventCharacterVehicleInWorld";
    private const string SNAIL = "OVERWORLD_LANDMARK_GREGSNAIL_02";
    private const string OFFER = "EventEndOfferModalDialog";

    [Fact]
    public void Cart_and_snail_come_and_go_on_the_map_by_the_clock_once_Market_Row_is_open()
    {
        using var game = HeadlessGame.AtLevel(5).GoOn();
        game.Get<OverworldSceneController>().SwitchToSceneAsync().Forget();
        game.Await("OverworldScene").WaitUntil(FAIR.AddMinutes(1));
        Assert.False(game.Has(CART) || game.Has(SNAIL) || game.Has("Events/Shipment"));

        game.Give(MARKET_ROW).Frames(550, seconds: 0.1);
        Assert.False(game.Has(CART));
        game.Frames(280, seconds: 0.1).Picture("event-start").GoOn().Play(2).GoOn().PressBack().GoOn()
            .PressBack().Play(2).Picture("event-map");
        Assert.True(game.Has(CART) && game.Has(SNAIL));
        Assert.Equal("SNAIL_02-04-2027", game.Director.SnailEventController!.ID.Value);

        var cart = game.Runtime.Drawing.MainCamera!.ToScreen(game.Find(CART).Get<BoxShape>()!.Bounds.Centre);
        Assert.False(game.Drag(cart, cart + new System.Numerics.Vector2(30, -30)).Play().Shows("ShipmentEventPanelScene"));
        cart = game.Runtime.Drawing.MainCamera.ToScreen(game.Find(CART).Get<BoxShape>()!.Bounds.Centre);
        Assert.True(game.TapAt(cart).Play(2).Shows("ShipmentEventPanelScene"));

        game.WaitUntil(FAIR.AddDays(1));
        Assert.Equal((true, false), (game.Has(CART), game.Has(SNAIL)));
        game.WaitUntil(FAIR + LENGTH).Play(2);
        Assert.False(game.Has(CART) || game.Has("Events/Shipment") || game.Shows("ShipmentEventPanelScene"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_fairs_end_turns_its_crops_into_nectar_once(bool isOpen)
    {
        using var game = At(FAIR);
        var harvest = game.Get<DataStore>().Get<FlowerData>().Get(new("FLOWER_203")).ItemPerHarvest!;
        game.Set(NECTAR, 0).Give("FLOWER_201", 10).Give(harvest, 3);
        game.Get<CropController.NewFactory>().Create(new("FLOWER_202"), new(8, 7));

        _ = isOpen ? game.WaitUntil(FAIR + LENGTH) : game.RestartAt(FAIR + LENGTH + TimeSpan.FromHours(1));
        var paid = game.Amount(NECTAR);
        Assert.InRange(paid, 10 + (3 * 2), 10 + (3 * 2) + 5);
        Assert.Equal((0, 0), (game.Amount("FLOWER_201"), game.Amount(harvest)));
        Assert.Empty(game.Get<GardenGridEntityListController>().AllCropControllers);

        game.Restart().Play();
        Assert.Equal((paid, 1), (game.Amount(NECTAR), game.Director.Model.History.ShipmentEventCount));
    }

    [Fact]
    public void A_fair_that_a_clock_ahead_of_the_time_has_begun_keeps_no_crops_of_the_one_before()
    {
        using var game = At(FAIR);
        game.RestartAt(FAIR.AddDays(28).AddHours(1)).GoOn().RestartAt(FAIR.AddDays(1)).GoOn().Give("FLOWER_201", 10);
        game.RestartAt(FAIR + LENGTH + TimeSpan.FromHours(1));
        Assert.Equal(0, game.Amount("FLOWER_201"));
    }

    [Fact]
    public void A_harvest_that_two_crops_share_is_taken_and_paid_once()
    {
        const string PEAS = "ITEM_201";
        using var game = At(FAIR).Set(NECTAR, 0).Give(PEAS, 3);
        game.Change<FlowerData>(
            all => [.. all.Select(crop => crop.IsEventTransientCrop ? crop with { ItemPerHarvest = new(PEAS) } : crop)]);

        game.WaitUntil(FAIR + LENGTH);

        Assert.Equal((0, 3), (game.Amount(PEAS), game.Amount(NECTAR)));
    }

    [Fact]
    public void An_event_that_was_extended_while_the_game_was_closed_goes_on()
    {
        using var game = At(FAIR);
        game.Fill(game.Shipment.Model.Rows[0].Requirements[0]);
        game.Shipment.Model.SerialisedEndTime = FAIR.AddHours(1);
        game.RestartAt(FAIR.AddHours(5));
        Assert.True(game.Shipment.Model.Rows[0].Requirements[0].IsSatisfied);
        Assert.Equal((FAIR + LENGTH, 0), (game.Shipment.Model.SerialisedEndTime, game.Director.Model.History.ShipmentEventCount));
    }

    [Theory]
    [InlineData(0, 3)]
    [InlineData(1, 3)]
    [InlineData(1, 400)]
    public void An_event_that_a_clock_ahead_of_the_time_has_ended_goes_on_where_it_was(int fullRows, int daysAhead)
    {
        using var game = At(MARKET);
        var rows = game.Shipment.Model.Rows;
        game.Fill([.. rows.Take(fullRows).SelectMany(row => row.Requirements), rows[fullRows].Requirements[0]]).Set(NECTAR, 9);
        var state = Describe();

        game.RestartAt(MARKET.AddDays(daysAhead).AddHours(1)).GoOn().RestartAt(MARKET.AddDays(1)).GoOn();
        Assert.Equal(state, Describe());
        Assert.False(game.Has("Events/Offer"));

        // Whoever has spent what the filled crates were paid back with fills them again.
        game.RestartAt(MARKET.AddDays(9)).Restart(after: TimeSpan.FromHours(30)).Set(NECTAR, 0).RestartAt(MARKET.AddDays(2)).GoOn();
        Assert.Equal(4 * fullRows, game.Shipment.Model.Rows.SelectMany(row => row.Requirements).Count(crate => crate.IsSatisfied));

        string Describe() =>
            $"{game.Amount(NECTAR)} {game.Director.Model.History.ShipmentEventCount} {Json.Write(game.Shipment.Model.Rows)}";
    }

    [Fact]
    public void Rewards_that_were_bought_or_given_while_the_clock_was_ahead_are_not_given_again()
    {
        using var game = At(MARKET);
        game.Fill(game.Shipment.Model.Rows[0].Requirements).Give(AMBER, 5000);
        game.RestartAt(MARKET + LENGTH + TimeSpan.FromMinutes(1)).Await(OFFER).Play().Tap("Accept").Tap("Accept").Play(5);

        game.RestartAt(MARKET.AddDays(1)).GoOn();
        Assert.Equal([true, true, true, true, false], game.Shipment.Model.Rows.Select(row => row.Reward.WasGiven));

        var visit = FAIR.AddDays(28);
        game.RestartAt(visit).WaitUntil(visit.AddMinutes(1));
        Assert.NotNull(game.Director.SnailEventController!.Collect());
        game.RestartAt(visit.AddDays(2)).RestartAt(visit.AddHours(5));
        Assert.True(game.Director.SnailEventController!.Model.FreeItemGiven);
    }

    [Fact]
    public void Open_rows_are_offered_in_the_events_place_and_cost_nothing_if_their_goods_are_in_stock()
    {
        using var game = At(MARKET);
        var rows = game.Shipment.Model.Rows;
        game.Fill(rows.Take(2).SelectMany(row => row.Requirements));
        foreach (var crate in rows.Skip(2).SelectMany(row => row.Requirements))
            game.Give(crate.Item.ItemID, crate.Item.Amount);
        game.RestartAt(MARKET.AddDays(2)).GoOn().Set(AMBER, 0);
        Assert.True(game.Has("Events/Shipment/Attention"));

        game.WaitUntil(MARKET + LENGTH).Await(OFFER).Play().Picture("end-offer").Tap("Dialog/Close").Play();
        Assert.Equal((true, false), (game.Has("Events/Offer"), game.Has("Events/Shipment")));

        game.Restart(after: TimeSpan.FromHours(1)).GoOn().Tap("Events/Offer").Play().Tap("Accept").Tap("Accept").Play(5);
        Assert.Equal(
            rows.Skip(2).Where(row => row.Reward.ItemAmount.ItemID == AMBER).Sum(row => row.Reward.ItemAmount.Amount), game.Amount(AMBER));
        Assert.False(game.Has("Events/Offer"));
        Assert.DoesNotContain(game.Analytics.Logged, line => line.StartsWith("HCSink", StringComparison.Ordinal));
    }

    [Fact]
    public void An_offer_ends_before_the_next_event_and_pays_for_the_filled_crates_if_it_runs_out_while_the_game_is_closed()
    {
        using var game = At(FAIR);
        var rows = game.Shipment.Model.Rows;
        var filled = rows[1].Requirements[0];
        game.Fill([.. rows[0].Requirements, filled]).Set(NECTAR, 0);

        game.RestartAt(MARKET.AddHours(-3));
        Assert.Equal(MARKET.AddMinutes(-10), game.Get<EventEndOfferController>().EventEndOfferTimer!.EndTime);
        Assert.Equal(0, game.Amount(NECTAR));

        game.RestartAt(MARKET.AddMinutes(-5)).Restart();
        Assert.Equal(filled.Item.Amount, game.Amount(NECTAR));
        Assert.Null(game.Get<EventEndOfferController>().EventEndOfferTimer);
    }

    [Fact]
    public void An_offer_from_a_clock_that_was_ahead_does_not_hide_the_running_event()
    {
        using var game = At(FAIR);
        game.Fill(game.Shipment.Model.Rows[0].Requirements).RestartAt((FAIR + LENGTH).AddMinutes(1)).GoOn();
        Assert.True(game.Has("Events/Offer"));

        game.RestartAt(FAIR.AddDays(1)).GoOn();
        Assert.Equal((false, true), (game.Has("Events/Offer"), game.Has("Events/Shipment")));
    }

    [Fact]
    public void The_dialog_of_an_offer_that_has_run_out_makes_way_for_the_next()
    {
        using var game = HeadlessGame.AtLevel(5).GoOn().Set(AMBER, 20);
        var offers = game.Get<EventEndOfferController>();
        using (game.Get<ModalDialogController>().CreateDialogStashScope(this))
        {
            Assert.True(Offer("ITEM_101"));
            Assert.False(Offer("ITEM_102"));
            game.Skip(TimeSpan.FromHours(7));
            Assert.True(Offer("ITEM_102"));
        }

        // It comes between her and her next click, which is no answer.
        game.Await(OFFER).TapAt(new(20, 360));
        Assert.Equal(1, game.Play().Get<ModalDialogController>().DialogQueueLength);
        game.Tap("Accept").Tap("Accept").Play(4);
        Assert.Equal((0, 0, 1), (game.Amount(AMBER), game.Amount("ITEM_101"), game.Amount("ITEM_102")));

        bool Offer(string item) => offers.TryAddOffer(new("EVENT"), [new(new(item), 1)], hcCost: 20, "", "", compensation: null);
    }

    [Fact]
    public void The_calendar_keeps_its_dates_and_reaches_into_2036()
    {
        using var game = At(new(2036, 11, 28, 10, 0, 0, DateTimeKind.Utc));
        Assert.Equal("SHIPMENT_FAIR_20361128", game.Shipment.ID.Value);

        var groups = game.Get<DataStore>().Get<EventGroupData>().Items.ToList();
        Assert.Equal(("EVENT_MARKET_20261225", "EVENT_MARKET_20271224"), (groups[0].ID.Value, groups[26].ID.Value));
        Assert.Equal(new(2027, 12, 27, 10, 0, 0, DateTimeKind.Utc), groups[26].EndTime);
    }

    [Fact]
    public void Reminders_are_in_local_time()
    {
        var zone = TimeSpan.FromHours(9);
        using var game = At(FAIR, zone);
        game.Shipment.CollectDelivery();

        var reminders = game.Get<EventNotificationHelper>().GetEventNotificationData();
        Assert.Equal(("Zuduvev stays one more day", FAIR.AddDays(2) + zone), (reminders[0].Title, reminders[0].DeliveryTime));
        Assert.Equal(("Zuduvev is in town", MARKET + zone), (reminders[1].Title, reminders[1].DeliveryTime));
        Assert.Equal(("Fresh seedlings", game.Now.AddHours(1) + zone), (reminders[^1].Title, reminders[^1].DeliveryTime));
    }
}
