/*
 * Tests the expedition panel from choosing a team to collecting the finds, with its ways to
 * shorten a trip and the button that calls the player to finished trips. Each test gets its own
 * game at level 7, as xUnit makes a new instance for every test. Open adds the campaign, sends the
 * trip if asked, and shows it in the panel; FinishTwoTrips leaves two trips waiting behind the
 * button. Several tests click at remembered points or in the middle of a movement, so their pauses
 * are part of what is tested.
 */
using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Levels;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.Expeditions;

public sealed class ExpeditionPanelTests : IDisposable
{
    private const string VIVIAN = "Card/Bees/BEE_EXPLORER_01";
    private const string JUNO = "Card/Bees/BEE_EXPLORER_03";
    private const string TAILWIND = "ITEM_HURRY_EXPEDITIONS";

    /// <summary>Takes 45 minutes and a power of 160.</summary>
    private const string LONG_TRIP = "C123_E001";

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(7).Settle();

    private ExpeditionManager Manager => _game.Get<ExpeditionManager>();

    private ExpeditionPanelSceneController Panel => _game.Get<ExpeditionPanelSceneController>();

    private int Amber => _game.Amount("ITEM_HC");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_team_is_chosen_by_taps_and_a_weak_one_is_questioned_once()
    {
        var door = Open("C006A_E001");
        Assert.Equal("Not all there yet", _game.TextOf("Start"));
        // The start button first asks for the cost and then for a team, so with the nectar there
        // its text changes while the power is still 0%.
        _game.Give("ITEM_NECTAR", 25).Play(0.1);
        Assert.Equal(("Choose a bee", "0%"), Shown());

        _game.Tap(VIVIAN).Tap(JUNO);
        Assert.Equal(("Off you go!", "100%"), Shown());
        _game.Tap("Slot0/BEE_EXPLORER_01").Picture("expedition-ready");
        // Tapping a bee in its slot takes it out again, and 56% is what Juno alone brings. The
        // trip may start below 100%, but not without the question that follows.
        Assert.Equal(("Off you go!", "56%"), Shown());
        Assert.Equal("Juno", _game.TextOf("Slot0/BEE_EXPLORER_03/Name"));

        _game.Tap("Start").Await("Dialog").Play().Tap("Decline").Play();
        Assert.True(door.CanStart);
        // Declining has kept the team, and this second tap starts the trip without asking again.
        _game.Tap("Start").Picture("expedition-under-way");
        Assert.Equal(("BEE_EXPLORER_03", 0), (door.AssignedBees.Single().Value, _game.Amount("ITEM_NECTAR")));

        // Who is away can't be chosen for another trip.
        _game.PressBack().Play().Give("SPECIAL_UNLOCKFOG_001");
        Open("CLEARFOG_E001");
        // Juno is on the first trip, so the tap must change neither the button nor the power.
        _game.Tap(JUNO);
        Assert.Equal(("Choose a bee", "0%"), Shown());

        (string, string) Shown() => (_game.TextOf("Start"), _game.TextOf("Ball"));
    }

    [Fact]
    public void Top_up_tailwind_and_hurry_take_what_they_show_at_the_second_tap()
    {
        var ribbons = _game.Give("ITEM_HC", 200).Give(TAILWIND).Amount(TAILWIND);
        var trip = Open(LONG_TRIP);
        PayAmber("TopUp");
        // The top-up fills each cost up to exactly what the trip asks for.
        Assert.All(trip.CostItems, item => Assert.Equal(item.Amount, _game.Amount(item.ItemID)));
        _game.Tap(VIVIAN).Tap("Start").Await("Dialog").Play().AcceptDialog().Play();

        _game.Tap("Quicken");
        // The first tap only arms the button, so the 45 minutes have hardly moved. The second uses
        // up one tailwind and takes off 30, which leaves about 15; the ranges allow for the time
        // that passes during the taps.
        Assert.InRange(trip.Timer!.TimeRemaining.TotalMinutes, 44, 45);
        _game.Tap("Quicken");
        Assert.InRange(trip.Timer.TimeRemaining.TotalMinutes, 14, 15);
        Assert.Equal(ribbons - 1, _game.Amount(TAILWIND));

        PayAmber("Hurry");
        Assert.Equal("Unpack", _game.Picture("expedition-complete").TextOf("Collect"));

        void PayAmber(string button)
        {
            // The price is read before the first tap, which must cost nothing; the second must
            // take exactly what was shown. The range rules out a price of zero, with which both
            // checks would pass without any payment.
            var (before, price) = (Amber, int.Parse(_game.TextOf($"{button}/Price"), provider: null));
            _game.Tap(button);
            Assert.Equal(before, Amber);
            _game.Tap(button);
            Assert.Equal(before - price, Amber);
            Assert.InRange(price, 1, 200);
        }
    }

    [Fact]
    public void Who_goes_on_clicking_after_the_last_tailwind_pays_no_amber()
    {
        // Removes all but one, so the tailwind runs out in the middle of the clicks.
        _game.Give("ITEM_HC", 200).Get<Inventory>().RemoveAmount(new ID(TAILWIND), _game.Amount(TAILWIND) - 1);
        var trip = Open(LONG_TRIP, isSent: true);
        // The point on the screen is kept because the later taps should land there whatever takes
        // the button's place. One tailwind needs two taps, so the other two of the four would pay
        // amber if they reached an amber button.
        var (icon, before) = (_game.Middle("Quicken/Item"), Amber);
        for (var i = 0; i < 4; i++)
            _game.TapAt(icon).Play(0.6);
        Assert.Equal((0, before, true), (_game.Amount(TAILWIND), Amber, trip.IsInProgress));
    }

    [Fact]
    public void Without_amber_a_hurry_leads_to_the_shop_until_the_last_seconds_are_free()
    {
        // Leaves one amber, too little for the hurry but enough to show that the free one takes
        // nothing.
        _game.Get<Inventory>().RemoveAmount(CurrencyType.HC, Amber - 1);
        var trip = Open(LONG_TRIP, isSent: true);
        _game.Tap("Hurry").Await("Dialog").Play().AcceptDialog().Await("ShopPanel").Play();
        Assert.Equal((true, 1), (trip.IsInProgress, Amber));

        _game.Get<ShopPanelSceneController>().CloseMenuAsync().Forget();
        // Stops 20 seconds before the end, when the hurry is free.
        _game.Skip(trip.Timer!.TimeRemaining - TimeSpan.FromSeconds(20)).Tap("HurryFree");
        Assert.Equal((true, true, 1), (trip.IsComplete, trip.WasSuccessful, Amber));
    }

    [Fact]
    public void A_click_that_comes_late_to_call_them_home_doesnt_put_the_result_away()
    {
        var trip = Open(LONG_TRIP, isSent: true);
        _game.Skip(trip.Timer!.TimeRemaining - TimeSpan.FromSeconds(5));
        // Remembered while the trip still runs: once it is complete, a tap at this point can put
        // the result away.
        var button = _game.Middle("HurryFree");
        _game.Until(() => trip.IsComplete, "the end of the trip").Play(0.3).TapAt(button);
        // A tap 0.3 after the end still counts as meant for the old button and is ignored; the
        // next one collects.
        Assert.False(trip.WasCollected);
        _game.TapAt(button);
        Assert.True(trip.WasCollected);
    }

    [Fact]
    public void A_trip_that_needs_no_power_has_a_whole_bar_and_what_has_no_room_is_left_out()
    {
        // Six rewards, ITEM_101 to ITEM_106, of which the bar has room for four.
        var rewards = new ReadOnlyItemCollection([.. Enumerable.Range(101, 6).Select(item => new ItemAmount(new($"ITEM_{item}"), 1))]);
        _game.Change<StoryExpeditionData>(stories => [.. stories.Select(story => story with { BeePower = 0, RewardItems = rewards })]);
        Open(LONG_TRIP);
        // With a needed power of 0 there is no share to work out: the ball stays at 0% with Juno
        // in the team, while the bar counts as full.
        Assert.Equal("0%", _game.Tap(JUNO).TextOf("Ball"));
        Assert.Equal(1, ((UiRect)_game.Find("Track/Full").Transform).AnchorMin.X);
        Assert.Equal(4, _game.Find("Track/Full/Rewards").Children.Count);

        // The game has as many slots as explorers, so a gardener fills the row.
        var (team, pim) = (_game.Runtime.Scenes.Find<AssignedBeesComponent>()!, _game.Get<BeeListController>().GardenerBees.Values.First());
        // Juno already has one slot, so three more portraits fit and the fourth attempt is
        // refused. A tap on Vivian then finds no free slot and leaves her unassigned.
        Assert.Equal([true, true, true, false], Enumerable.Range(0, 4).Select(_ => team.TryAssignBeePortraitToSlot(pim)).ToList());
        Assert.False(_game.Tap(VIVIAN).Find(VIVIAN).Get<BeeExpeditionPortraitDisplay>()!.IsAssigned);
    }

    [Fact]
    public void A_fog_lantern_is_not_for_sale()
    {
        Open("CLEARFOG_E001");
        Assert.False(_game.Has("TopUp"));
    }

    [Fact]
    public void An_advert_saves_a_quarter_of_an_hour_once_an_hour()
    {
        var adverts = _game.Runtime.Device.Adverts;
        _game.Bucket<RewardVideoABTestModel>().PlayerCanSeeRewardVideos = RewardVideoABBucketValues.ALWAYS;
        // With no tailwinds at hand, the advert is the thing on offer for shortening the trip.
        _game.Get<Inventory>().RemoveAmount(new ID(TAILWIND), _game.Amount(TAILWIND));
        adverts.IsSupported = true;
        adverts.Start("");
        var trip = Open(LONG_TRIP, isSent: true);
        adverts.Rewarded!.Report(AdvertStep.Loaded);
        _game.Play().Tap("Video");
        foreach (var step in new[] { AdvertStep.Displayed, AdvertStep.Rewarded, AdvertStep.Closed })
            adverts.Rewarded.Report(step);
        _game.Play(2);
        // The advert takes 15 minutes off the 45, and Video goes away although the trip is still
        // under way.
        Assert.InRange(trip.Timer!.TimeRemaining.TotalMinutes, 29, 30);
        Assert.False(_game.Has("Video"));

        _game.Restart(after: TimeSpan.FromMinutes(10));
        // The hour's wait is kept in the save and runs on while the game is closed: ten minutes
        // later about 50 are left, and after another hour the timer is gone.
        Assert.InRange(Manager.ExpeditionAdCooldownTimer!.TimeRemaining.TotalMinutes, 49, 50);
        _game.Restart(after: TimeSpan.FromHours(1));
        Assert.Null(Manager.ExpeditionAdCooldownTimer);
    }

    [Fact]
    public void Finished_trips_open_one_after_the_other_and_each_pays_once()
    {
        var cans = _game.Amount("ITEM_001");
        FinishTwoTrips().Picture("expedition-alert").Tap("TripIsBack").Play();
        // The trip that was sent last is shown first.
        Assert.Equal("C003A_E001", Panel.LastExpeditionLoaded!.ExpeditionID.Value);

        // Asked for once more while the panel shows the very same trip.
        _game.Runtime.Scenes.Find<ExpeditionsCompleteHUD>()!.ShowNextCompletedExpedition();
        // The second tap comes while the first result is being put away, and must neither pay
        // again nor collect the trip that follows.
        _game.Tap("Collect").Tap("Collect").Play(2);
        Assert.Equal(("C007_E001", true), (Panel.LastExpeditionLoaded.ExpeditionID.Value, Panel.IsLoaded));
        _game.Tap("Collect").Play(2);
        // The totals are those of both trips together; a result paid twice would go beyond the 3
        // cans or 3 tokens.
        Assert.Equal((cans + 3, 3, false), (_game.Amount("ITEM_001"), _game.Amount("ITEM_TOKEN_GARDEN"), Panel.IsLoaded));
        // With nothing left to collect, the button has moved out past the left edge of the screen.
        Assert.True(((UiRect)_game.Find("TripIsBack").Transform).WorldRect.Right < 0);
    }

    [Fact]
    public void The_next_trip_opens_over_nothing_that_was_begun_meanwhile()
    {
        // The settings are opened in the gap between one panel's closing and the next one's
        // opening, so the waiting trip has to give way until the button is tapped again.
        FinishTwoTrips().Tap("TripIsBack").Play().Tap("Collect").Play(0.6).Tap("Settings").Play(3);
        Assert.Equal("GardenScene SettingsPanel", _game.Screens);
        _game.PressBack().Play().Tap("TripIsBack").Play();
        Assert.Equal(("C007_E001", true), (Panel.LastExpeditionLoaded!.ExpeditionID.Value, Panel.IsLoaded));
    }

    [Fact]
    public void A_click_on_the_button_opens_the_next_trip_while_the_last_one_s_finds_still_fly()
    {
        // The tap comes before the next trip would open by itself, and the finds still in flight
        // must not hold it up.
        FinishTwoTrips().Tap("TripIsBack").Play().Tap("Collect").Play(0.6).Tap("TripIsBack");
        Assert.Equal((true, true), (Panel.IsLoaded, _game.Get<ItemFeedbackHUDSceneController>().GetViewManager()!.IsFlying));
    }

    [Theory]
    [InlineData(0.3)]
    [InlineData(0.12)]
    public void Quick_clicks_on_the_button_while_the_last_panel_leaves_bring_the_next_trip(double pause)
    {
        // The centre is taken before the panel opens, so that the clicks can be aimed while the
        // panel is still leaving.
        var button = ((UiRect)FinishTwoTrips().Find("TripIsBack").Transform).WorldRect.Centre;
        _game.Tap("TripIsBack").Play().Tap("Collect").Play(0.26);
        // Each click is held for 0.08, and the two pauses vary where the second one falls. It must
        // not undo what the first has begun.
        for (var click = 0; click < 2; click++)
        {
            _game.Runtime.Input.Press(0, button);
            _game.Play(0.08);
            _game.Runtime.Input.Release(0, button);
            _game.Play(pause);
        }

        _game.Play(5);
        Assert.Equal(("C007_E001", true), (Panel.LastExpeditionLoaded!.ExpeditionID.Value, Panel.IsLoaded));
    }

    [Fact]
    public void The_next_trip_doesn_t_open_below_a_new_level()
    {
        var levels = _game.Get<MilestoneManager>();
        // One XP short of the next level, so what the collected trip brings is enough to raise it.
        _game.Give("ITEM_XP", levels.GetXPTargetForLevel(levels.PlayerLevel) - levels.GetCurrentXP() - 1);
        FinishTwoTrips().Tap("TripIsBack").Play().Tap("Collect").Play(5);
        Assert.Equal("GardenScene LevelUpModalDialog", _game.Screens);
    }

    [Fact]
    public void A_portrait_outside_the_panel_names_its_bee_and_is_selected_by_every_other_tap()
    {
        // The factory is bound here because the portrait is built without the panel, which shows
        // that it works on its own.
        var scene = _game.Show(
            scene => scene.AddCanvas("Canvas", CanvasOrder.PANEL),
            bindings => bindings.Factory<BeePortraitDisplay.Factory>().From(bindings.Container.Scene.Roots[0], BeePortraitDisplay.Build));
        var juno = _game.Get<BeeListController>().AllBees["BEE_EXPLORER_03"];
        var portrait = scene.Container.Resolve<BeePortraitDisplay.Factory>().Create(juno);
        var selected = new List<bool>();
        portrait.OnBeeTapped += tapped => selected.Add(tapped.IsSelected);
        _game.Play().Tap("Bee/Figure").Tap("Bee/Figure");
        // Each tap turns the selection over, so the first selects and the second takes it back.
        Assert.Equal([true, false], selected);
        Assert.Equal(("Juno", "50"), (_game.TextOf("Bee/Info/Name"), _game.TextOf("Bee/Info/Power")));
    }

    private HeadlessGame FinishTwoTrips()
    {
        foreach (var story in new[] { "C007_E001", "C003A_E001" })
        {
            // A story can be sent only when its campaign is there, so that is added first.
            Manager.AddCampaign(Manager.GetCampaignID(new(story)));
            _game.Send(story);
        }

        // Twelve minutes in two steps are enough for both trips to come back.
        return _game.Skip(TimeSpan.FromMinutes(6)).Skip(TimeSpan.FromMinutes(6));
    }

    private Expedition Open(string story, bool isSent = false)
    {
        Manager.AddCampaign(Manager.GetCampaignID(new(story)));
        // A trip is sent before the panel opens, so the panel starts with it under way; otherwise
        // it starts with the choice of a team.
        var expedition = isSent ? _game.Send(story) : Manager.AllExpeditions[story];
        Panel.OpenMenuAsync(expedition).Forget();
        _game.Play();
        return expedition;
    }
}
