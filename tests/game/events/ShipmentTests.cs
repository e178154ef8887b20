/*
 * Plays the shipment event in a headless game, in its two variations: a market, and a fair with
 * deliveries, whistles and a mystery box. Most tests start with EnterStall, which takes them past
 * the greeting, then tap interface elements by path and compare the screen, the model and the
 * inventory. Where a click can't reach or time what is meant, they call the shipment controller
 * itself. Each test makes and disposes its own game, so only constants are shared. Tests move the
 * clock by playing, skipping or restarting, so the order of these calls decides which timers have
 * run out.
 */
using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.Events;
using Amberlea.Garden;
using Amberlea.Levels;
using Amberlea.Recipes;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Tests.Core;
using Amberlea.Tests.Overworld;
using Amberlea.Tests.Save;
using Newtonsoft.Json.Linq;
using static Amberlea.Events.ShipmentEventModel;
using static Amberlea.Tests.Events.EventPlay;

namespace Amberlea.Tests.Events;

public sealed class ShipmentTests
{
    private const string STALL = "ShipmentEventPanelScene";
    private const string WHISTLE = "ITEM_HURRY_EVENT_TIMER";
    /// <summary>
    /// The crops of a fair. Tests mostly add up all four, because they expect five in a delivery
    /// while leaving open which kinds they are.
    /// </summary>
    private static readonly string[] SEEDLINGS = ["FLOWER_201", "FLOWER_202", "FLOWER_203", "FLOWER_204"];

    [Fact]
    public void A_market_is_played_from_its_start_dialog_to_a_fifth_row()
    {
        using var game = EnterStall(MARKET).Picture("stall-guidance");
        // With scenes off, the story earned on the way can't hold up the loop below; the index
        // checked after it still moves on to 1.
        game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        var rows = game.Shipment.Model.Rows;
        Assert.False(game.Has("Delivery") || game.Has("Whistles") || game.Has("Row 2/Crate 1"));
        Assert.True(game.Get<CollectionUIInformation>().IsGuestDiscovered(GuestCollectionData.GUEST_SHIPMENT_EVENT_CHARACTER));

        // Copied first, because filling the rows adds a fifth one to the model, and a live query
        // over the rows would run into it.
        foreach (var crate in rows.SelectMany(row => row.Requirements).ToList())
        {
            var reward = rows[crate.RowIndex].Reward.ItemAmount;
            game.Set(crate.Item.ItemID, crate.Item.Amount).Tap($"Row {crate.RowIndex + 1}/Crate {crate.ColumnIndex + 1}");
            // Both are read before the load, which may pay a reward and raise the level at once.
            var (held, level) = (game.Amount(reward.ItemID), game.Get<MilestoneManager>().PlayerLevel);
            game.Tap("Load");
            Assert.Equal((true, 0), (crate.IsSatisfied, game.Amount(crate.Item.ItemID)));
            // Only the fourth crate, at column index 3, completes a row and pays: after the first
            // three the amount held stays the same, after the fourth it grows by the reward. If
            // the load also raised the level the check is left out, since whatever a new level
            // brings could change the same amount.
            if (level == game.Get<MilestoneManager>().PlayerLevel)
                Assert.Equal(held + (crate.ColumnIndex == 3 ? reward.Amount : 0), game.Amount(reward.ItemID));
            game.GoOn().Play(0.5);
        }

        Assert.Equal((5, 1), (rows.Count, game.Get<MilestoneManager>().NextShipmentEventCutsceneIndex));
        Assert.True(game.Picture("stall-bonus").Has("Row 4/Bonus"));

        var claimed = rows[1].Reward.ItemAmount.ItemID;
        var before = game.Amount(claimed);
        game.Tap("Row 1/Reward/Claim");
        // The reward was paid when the last crate of its row was loaded, so claiming takes the
        // button away and must not pay a second time.
        Assert.Equal((before, false), (game.Amount(claimed), game.Has("Row 1/Reward/Claim")));
        // A fair shows its box after three hours, so with four gone by its absence is due to the
        // market and not to the clock.
        Assert.False(game.Skip(TimeSpan.FromHours(4)).Has("Mystery box"));
        Assert.False(game.PressBack().Play(2).Shows(STALL));
    }

    [Fact]
    public void The_countdown_and_the_mark_over_the_cart_open_the_stall_too()
    {
        using var game = EnterStall(MARKET).PressBack().Play(2);
        Assert.False(game.Shows(STALL));
        Assert.True(game.Tap("Shipment/Countdown").Play().Shows(STALL));

        var crate = game.Shipment.Model.Rows[0].Requirements[0].Item;
        // The mark is looked for only once the player holds what an open crate asks for. The stall
        // is closed first, because the cart stands on the map.
        game.Set(crate.ItemID, crate.Amount).PressBack().Play(2).OpenMap();
        Assert.True(game.Tap("ShipmentEventCharacterVehicleInWorld/Attention").Play().Shows(STALL));
    }

    [Fact]
    public void The_back_key_ends_the_greeting_and_only_then_leaves_the_stall()
    {
        // EnterStall would be of no use here, as it has already heard the greeting out.
        using var game = At(MARKET).GoOn().Await(STALL).Play(2);
        Assert.True(game.PressBack().Play().Shows(STALL));
        // Three presses are told apart. The first comes early in the greeting and keeps the stall
        // open, the second waits for Continue and removes the bubble, and the third, with the
        // greeting over, closes the stall.
        game.Until(() => game.Has("Bubble/Continue"), "the end of the line").PressBack().Play();
        Assert.Equal((true, false), (game.Shows(STALL), game.Has("Bubble")));
        Assert.False(game.GoOn().Play().PressBack().Play(2).Shows(STALL));
    }

    [Fact]
    public void An_open_crate_takes_nothing_once_the_stall_is_shutting()
    {
        using var game = EnterStall(MARKET);
        var crate = game.Shipment.Model.Rows[0].Requirements[0];
        game.Set(crate.Item.ItemID, crate.Item.Amount).Tap("Row 1/Crate 1");
        // The closing is started but not awaited, so the tap on Load falls into the moment when
        // the stall is on its way out and the crate's selection is still open.
        game.Get<ShipmentEventPanelSceneController>().CloseMenuAsync().Forget();
        game.Tap("Load").Play(2);
        Assert.Equal((false, false), (crate.IsSatisfied, game.Shows(STALL)));
    }

    [Fact]
    public void A_crate_is_topped_up_once_and_only_with_enough_amber()
    {
        using var game = EnterStall(MARKET);
        var (row, crate) = (game.Shipment.Model.Rows[0], game.Shipment.Model.Rows[0].Requirements[0]);
        // One short of the full amount, so the price is that of a single missing item, rounded up
        // to whole amber: a cost of 1.2 would ask for 2.
        var held = crate.Item.Amount - 1;
        game.Set(crate.Item.ItemID, held);
        var price = (int)MathF.Ceiling(game.Get<DataStore>().Get<ItemData>().Get(crate.Item.ItemID).HCCost);

        game.Set(AMBER, price - 1).Tap("Row 1/Crate 1").Picture("stall-selection");
        Assert.Equal($"{price}", game.TextOf("Buy/Price"));
        // With one amber too few, the first tap leads to a dialog, and declining it must leave the
        // crate, the items and the amber as they were.
        game.Tap("Buy").Await("GenericModalDialog").Play().Tap("Decline").Play();
        Assert.Equal((false, held, price - 1), (crate.IsSatisfied, game.Amount(crate.Item.ItemID), game.Amount(AMBER)));

        game.Tap("Row 1/Crate 1").PressBack().Play();
        Assert.Equal((true, false), (game.Shows(STALL), game.Has("Load")));

        // With enough amber the first tap on Buy only arms the button, and the second one pays.
        game.Set(AMBER, 100).Tap("Row 1/Crate 1").Tap("Buy");
        Assert.Equal((false, 100), (crate.IsSatisfied, game.Amount(AMBER)));
        game.Play().Tap("Buy");
        // Asks once more for a crate that is already full. A second charge would leave 100 minus
        // twice the price. The items held went into the crate as well, so the top-up paid only for
        // the missing one.
        game.Shipment.HCTopupRequirement(crate, row, 0);
        Assert.Equal((true, 0, 100 - price), (crate.IsSatisfied, game.Amount(crate.Item.ItemID), game.Amount(AMBER)));
    }

    [Fact]
    public void A_fairs_seedlings_come_every_hour_or_at_once_for_a_whistle_for_amber_or_for_free()
    {
        using var game = EnterStall(FAIR).Tap("Row 1/Crate 1").PressBack().Play().Picture("stall-fair");
        game.Tap("Delivery/Collect").Play(2);
        // The first delivery holds five seedlings of two kinds, 3 of FLOWER_201 and 2 of
        // FLOWER_202, hence two children on the shelf.
        Assert.Equal(("Lantern pea", "3"), (game.TextOf("Item/Name"), game.TextOf("Item/Amount")));
        Assert.Equal(2, game.Find("Shelf/Items").Children.Count);
        game.GoOn();
        Assert.Equal((3, 2, 3), (game.Amount("FLOWER_201"), game.Amount("FLOWER_202"), game.Amount(WHISTLE)));

        var hasLedOn = false;
        // The canvas below the stall notes each back press that gets through to it, which the end
        // of the test relies on.
        game.Restart(after: TimeSpan.FromHours(1)).GoOn().Show(scene =>
            scene.AddCanvas("Below").Object.Add(new BackNavigationComponent { BackEvent = () => hasLedOn = true }));
        game.Play().Tap("Events/Shipment").Play(2).Tap("Delivery/Collect").GoOn();
        // Each delivery adds five: 10 after an hour's wait, then 15 for a whistle, 20 for amber
        // and 25 for free.
        Assert.Equal((10, 3), (Seedlings(), game.Amount(WHISTLE)));
        Assert.True(game.Amount("FLOWER_204") > 0, "What has never come is in the next delivery.");

        game.Tap("Delivery/Whistle").GoOn();
        Assert.Equal((15, 2), (Seedlings(), game.Amount(WHISTLE)));

        // Without whistles the hurry is paid in amber. With 40 minutes gone the price is 2, and of
        // the two taps the first arms the button and the second pays, which leaves 0.
        game.Set(WHISTLE, 0).Set(AMBER, 2).Skip(TimeSpan.FromMinutes(40)).Picture("stall-hurry")
            .Tap("Delivery/Amber").Tap("Delivery/Amber").GoOn();
        Assert.Equal((20, 0), (Seedlings(), game.Amount(AMBER)));

        // With 20 seconds left the delivery costs nothing, which has to work while the amber
        // stands at 0.
        game.Skip(TimeSpan.FromSeconds(game.Shipment.DeliveryTimer!.SecondsRemaining - 20)).Tap("Delivery/Free").GoOn();
        Assert.Equal(25, Seedlings());

        // The first wish to leave brings the offer of whistles.
        Assert.True(game.Tap("Stall/Close").Play().GoOn().Shows(STALL));
        Assert.NotNull(game.Get<ShopOfferController>().GetShopOfferTimer(new("amberlea_eventtimers_01")));
        // The second wish to leave is granted. Closing by the button must not reach the canvas
        // below as a back press; that happens only with the next press, when the stall is gone.
        Assert.False(game.Tap("Stall/Close").Play(2).Shows(STALL) || hasLedOn);
        game.PressBack();
        Assert.True(hasLedOn);

        int Seedlings() => SEEDLINGS.Sum(game.Amount);
    }

    [Fact]
    public void On_a_fairs_last_day_no_whistles_are_offered_and_the_stall_closes_at_the_first_click()
    {
        // At 52 hours into the fair the offer of whistles no longer comes in between, so one click
        // is enough.
        using var game = EnterStall(FAIR.AddHours(52)).Tap("Row 1/Crate 1").PressBack().Play();
        Assert.False(game.Tap("Stall/Close").Play(2).Shows(STALL));
    }

    [Fact]
    public void The_whistle_for_a_filled_crate_flies_to_the_stall_s_counter()
    {
        using var game = EnterStall(FAIR);
        var wanted = game.Shipment.Model.Rows[0].Requirements[0].Item;
        game.Set(wanted.ItemID, wanted.Amount).Tap("Row 1/Crate 1").Tap("Load");
        // The wait is itself the check: the counter's icon swells beyond a scale of 1 when the
        // whistle lands.
        game.Until(() => game.Find("Whistles/Icon").Transform.LocalScale.X > 1, "the whistle's arrival");
    }

    [Fact]
    public void The_mystery_box_opens_once_in_three_hours()
    {
        using var game = EnterStall(FAIR).Tap("Row 1/Crate 1").PressBack().Play();
        Assert.False(game.Has("Mystery box"));

        var box = game.Set(AMBER, 25).Skip(TimeSpan.FromHours(3)).Picture("stall-box").Find("Mystery box");
        // Both fingers go down on the box before either is lifted, so two clicks arrive together
        // and must open a single dialog.
        for (var finger = 0; finger < 2; finger++)
            game.Runtime.Input.Press(finger, ((UiRect)box.Transform).WorldRect.Centre);
        game.Frames();
        for (var finger = 0; finger < 2; finger++)
            game.Runtime.Input.Release(finger, ((UiRect)box.Transform).WorldRect.Centre);
        game.Play().Picture("mystery-box").Tap("Accept").Tap("Accept").Play(1.6).Picture("mystery-box-open");
        game.Await("EventItemFeedbackModalDialog");
        Assert.Contains(game.Runtime.Audio.Playing, sound => sound.Path == "event:/SFX/Other/Reward_Modal_Dialog");
        game.Play(2).Tap("Accept").Play(2);

        // A box costs 10, so 25 becomes 15 in spite of two fingers and two taps on Accept; paying
        // twice would leave 5.
        Assert.Equal((15, false, false), (game.Amount(AMBER), game.Shows("MysteryBoxModalDialog"), game.Has("Mystery box")));
        // The delivery was left uncollected, so seedlings and whistles start at none and the sum
        // is what the box gave.
        Assert.InRange(SEEDLINGS.Append(WHISTLE).Sum(game.Amount), 1, 3);
        // The wait starts anew with the opening and goes on over a restart: after two hours there
        // is no box, after the third it is back.
        Assert.False(game.Restart(after: TimeSpan.FromHours(2)).GoOn().Tap("Events/Shipment").Play(2).Has("Mystery box"));
        Assert.True(game.Skip(TimeSpan.FromHours(1)).Has("Mystery box"));
    }

    /// <summary>
    /// Each case leaves another dialog open while the fair runs out: the start dialog, for which
    /// beginning the game is enough, or that of the box, which needs the stall and three hours.
    /// </summary>
    [Theory]
    [InlineData("ShipmentCropOnlyStartModalDialog")]
    [InlineData("MysteryBoxModalDialog")]
    public void Who_wakes_the_device_after_a_fairs_end_is_sold_no_box_and_only_hears_goodbye(string dialog)
    {
        using var game = dialog.StartsWith("Shipment", StringComparison.Ordinal) ? At(FAIR)
            : EnterStall(FAIR).Tap("Row 1/Crate 1").PressBack().Play().Skip(TimeSpan.FromHours(3)).Tap("Mystery box");
        game.Set(AMBER, 25).Await(dialog).Skip(LENGTH).Play();
        Assert.Equal("The cart rolls on", game.TextOf("Dialog"));
        // A tuple is evaluated from left to right, so the goodbye is accepted before the screens
        // are read. The garden alone must remain, with all 25 amber unspent.
        Assert.Equal((25, "GardenScene"), (game.AcceptDialog().Play(2).Amount(AMBER), game.Screens));
    }

    [Fact]
    public void A_new_level_and_its_scene_come_before_his_story()
    {
        using var game = EnterStall(MARKET).Tap("Row 1/Crate 1").PressBack().Play();
        var (cutscenes, seen) = (game.Get<CutsceneSceneController>(), new List<string>());
        game.Bucket<PlayerProgressionModel>().PlayerLevel = 7;
        var row = game.Shipment.Model.Rows[1];
        // Leaves just the fourth crate of the second row open, so that a single load completes the
        // row.
        game.Fill([.. game.Shipment.Model.Rows[0].Requirements, .. row.Requirements.Take(3)]).GoOn();
        // One XP short of the next level, so the last crate brings the level and the story
        // together and their order shows. It is set after the other crates, whose own XP could
        // have crossed the line too early.
        game.Set("ITEM_XP", game.Get<MilestoneManager>().GetXPTargetForLevel(7) - 1);

        cutscenes.OnCutsceneEnded += seen.Add;
        // Dialogs are accepted and scenes skipped during the wait, or the first would hold up the
        // second. Between scenes the search finds nothing, which the ?. allows for.
        game.Fill(row.Requirements[3]).Until(() => seen.Count == 2, "both scenes", () =>
        {
            game.AcceptDialog();
            game.Runtime.Scenes.Find<CutsceneSceneAssistant>()?.SkipButtonClicked();
        });
        Assert.Equal(["CUTSCENE_LEVEL_008", "CUTSCENE_SHIPMENT_STORY_1"], seen);
    }

    [Fact]
    public void An_advert_opens_one_box_a_day_without_amber_and_only_if_it_is_watched_to_its_end()
    {
        using var game = EnterStall(FAIR).Tap("Row 1/Crate 1").PressBack().Play().Set(AMBER, 0);
        var adverts = game.Runtime.Device.Adverts;
        game.Bucket<RewardVideoABTestModel>().PlayerCanSeeRewardVideos = RewardVideoABBucketValues.ALWAYS;
        adverts.IsSupported = true;
        adverts.Start("");

        AskForBox(after: TimeSpan.FromHours(3)).Picture("mystery-box-advert").Tap("Video");
        // Closed without Rewarded stands for an advert that was broken off: the dialog stays and
        // no prize is given.
        Report(AdvertStep.Displayed, AdvertStep.Closed);
        Assert.Equal((true, 0), (game.Play(5).Shows("MysteryBoxModalDialog"), Prizes()));

        Report(AdvertStep.Loaded).Tap("Video");
        Report(AdvertStep.Displayed, AdvertStep.Rewarded, AdvertStep.Closed).Await("EventItemFeedbackModalDialog").GoOn();
        Assert.InRange(Prizes(), 1, 3);

        // Twenty hours after the watched advert the box is back but Video is not; the four hours
        // below make up the full 24.
        Assert.False(AskForBox(after: TimeSpan.FromHours(20)).Has("Video"));
        game.Tap("Decline").Play();
        Assert.True(AskForBox(after: TimeSpan.FromHours(4)).Has("Video"));

        int Prizes() => SEEDLINGS.Append(WHISTLE).Sum(game.Amount);

        HeadlessGame AskForBox(TimeSpan after)
        {
            game.Skip(after).Tap("Mystery box").Await("MysteryBoxModalDialog").Play();
            // An advert is loaded whenever the dialog has opened, so a missing Video button can't
            // be put down to a lack of adverts.
            return Report(AdvertStep.Loaded);
        }

        HeadlessGame Report(params AdvertStep[] steps)
        {
            Array.ForEach(steps, step => adverts.Rewarded!.Report(step));
            return game.Play();
        }
    }

    [Fact]
    public void What_costs_nothing_fills_a_crate_and_hurries_a_delivery_without_any_amber()
    {
        // Costs are zeroed on copies of the records, and amber is 0 too, so anything that still
        // had a price would fail here.
        using var game = At(FAIR).Set(AMBER, 0).Change<ItemData>(items => [.. items.Select(item => item with { HCCost = 0 })]);
        var row = game.Shipment.Model.Rows[0];

        game.Shipment.HCTopupRequirement(row.Requirements[0], row, rowNumber: 0);
        game.Shipment.CollectDelivery();
        // With the whistles gone the hurry has to do without one. It adds five seedlings to the
        // five just collected, which makes the 10 below.
        game.Set(WHISTLE, 0).Shipment.HurryDelivery();

        Assert.Equal((true, 10), (row.Requirements[0].IsSatisfied, SEEDLINGS.Sum(game.Amount)));
        // A price of zero must not be logged as amber spent.
        Assert.DoesNotContain(game.Analytics.Logged, line => line.StartsWith("HCSink", StringComparison.Ordinal));
    }

    [Fact]
    public void The_guide_names_an_unmet_reward_at_the_stall_and_closes_the_stall_to_show_the_garden()
    {
        using var game = EnterStall(FAIR).Tap("Row 1/Crate 1").PressBack().Play().Tap("Row 4/Reward").Play();
        Assert.Equal("Iris", game.TextOf("Card/Ribbon"));

        game.PressBack().Play().Container.Make<GuideTravel>().GoTo(new(GuideScene.Garden));
        Assert.False(game.Play(2).Shows(STALL));
    }

    [Theory]
    [InlineData("RequirementInputs[0].InputID", AMBER)]
    [InlineData("RequirementInputs[0].InputID", "FLOWER_001")]
    [InlineData("TransientCropIDs[0]", "FLOWER_001")]
    [InlineData("RequirementInputs", null)]
    [InlineData("InputDeliveryReady", false)]
    [InlineData("Rows[0].Requirements[0].Item", MARKET_ROW + ":1")]
    [InlineData("Rows[0].Requirements[3].RowIndex", 99)]
    public void A_fair_whose_save_was_damaged_can_be_played_and_harms_no_garden(string member, object? wrong)
    {
        using var game = GrownGame.Late();
        var save = game.Save;
        // The two dots search through the event groups at any depth. SelectToken throws if more
        // than one token matches, so the save must hold the damaged member exactly once.
        save.SelectToken($"EventData.EventGroups..ShipmentEvents[0].{member}")!.Replace(new JValue(wrong));
        game.StartWith(save).GoOn().Shipment.OpenEventPanel();
        game.Await(STALL).Play(4).GoOn().Play().Tap("Row 1/Crate 1").PressBack().Play();
        game.Tap("How to").GoOn().Tap("Delivery/Collect").GoOn();
        // The delivery brings its five seedlings whichever member was damaged.
        Assert.Equal(5, SEEDLINGS.Sum(game.Amount));

        var row = game.Shipment.Model.Rows[0];
        game.Fill(row.Requirements).GoOn();
        Assert.True(row.Reward.WasGiven);
        game.WaitUntil(FAIR + LENGTH);
        // The fair is over by now, and the ordinary flower must have outlived it, even in the case
        // where the save lists FLOWER_001 among the transient crops.
        Assert.Contains(game.Get<GardenGridEntityListController>().AllFlowerControllers.Values, flower => flower.ItemID == "FLOWER_001");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Rows_can_be_made_for_every_event_whatever_the_player_knows(bool knowsEverything)
    {
        using var game = HeadlessGame.AtLevel(5);
        var store = game.Get<DataStore>();
        var items = store.Get<ItemData>();
        // Marks items, flowers, trees and recipes as known. The other case keeps what a player of
        // level 5 has, which is too little for some of the events.
        if (knowsEverything)
        {
            var known = game.Bucket<PlayerProgressionModel>().AllDiscoveredItems;
            known.UnionWith([.. items.AllItemIDs, .. store.Get<FlowerData>().AllItemIDs, .. store.Get<TreeData>().AllItemIDs]);
            foreach (var recipe in store.Get<RecipeData>().AllItemIDs)
                game.Get<MilestoneManager>().AddRecipeToUseLookup(recipe);
            game.Restart();
        }

        // Goes through the events in the game's data, whatever their dates, and sets each up
        // without a running group.
        foreach (var data in store.Get<EventGroupData>().Items.SelectMany(group => group.ShipmentEvents))
        {
            var shipment = game.Get<ShipmentEventController.Factory>().Create(new(eventGroupID: null, data.EventID, data.EndTime));
            shipment.FirstTimeSetup(data, _ => false);
            var isFair = data.EventID.Value.Contains("FAIR", StringComparison.Ordinal);
            Assert.Equal((isFair ? Variation.CROP_ONLY : Variation.NONE, 4), (shipment.Model.EventVariation, shipment.Model.Rows.Count));
            Assert.Equal(data.Rewards[0].ItemAmount, shipment.LastInitialRow.Reward.ItemAmount);
            foreach (var row in shipment.Model.Rows)
            {
                var crates = row.Requirements.ConvertAll(crate => (Data: items.Get(crate.Item.ItemID), crate.Item.Amount));
                Assert.Equal(4, crates.DistinctBy(crate => crate.Data.ID).Count());
                // OrderBy is stable, so crates of equal value keep their places and can't upset
                // the comparison.
                Assert.Equal(crates.OrderBy(crate => crate.Data.HCValue), crates);
                Assert.All(crates, crate => Assert.Equal(isFair, crate.Data.IsEventTransientItem));

                // A fair expects 45 seedlings for rewards worth 80; a market asks for half of a reward's worth.
                if (isFair)
                    Assert.Equal((int)MathF.Ceiling(row.Reward.HCValue * 45 / 80) + 1, crates.Sum(crate => crate.Amount));
                else
                    Assert.True(crates.Sum(crate => crate.Amount * crate.Data.HCValue) >= (row.Reward.HCValue / 2) - 0.001f);
            }
        }

        // NotEqual turns the flag round: a player who knows everything must cause no fallback line
        // at all, and one who knows little must cause at least one.
        Assert.NotEqual(knowsEverything, game.Lines.Any(line => line.Text.StartsWith("Falling back", StringComparison.Ordinal)));
    }

    /// <summary>Accepts the start dialog and hears Zuduvev out.</summary>
    private static HeadlessGame EnterStall(DateTime start)
    {
        // The day in the picture's name keeps events that start on different days of the month
        // apart.
        var game = At(start).GoOn().Await(STALL).Play(4).Picture($"stall-greeting-{start.Day}");
        return game.GoOn().Play();
    }
}
