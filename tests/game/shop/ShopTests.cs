/*
 * Plays the shop from the player's side: offers that start after a trip or an empty bowl, the
 * countdown on the shop button, and packs taken from the shelf or from a dialog. Collect and
 * OfferAfterEmptyingTheBowl bring about the two events that start offers by themselves; other
 * tests call ActivateNewShopOffer directly. Time is skipped to let offers run out, and stock,
 * taken counts and timers are then compared. Each test has its own game at level 6.
 */
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Shop;
using Amberlea.Tests.Events;
using static Amberlea.Shop.ShopOfferController;
using static Amberlea.Tests.Events.EventPlay;

namespace Amberlea.Tests.Shop;

public sealed class ShopTests : IDisposable
{
    private const string SHOP = "ShopPanelScene";

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(6).GoOn();

    private ShopOfferController Offers => _game.Get<ShopOfferController>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_story_brings_the_welcome_basket_which_outlasts_a_restart_and_is_taken_once_by_two_quick_taps()
    {
        _game.Get<ExpeditionManager>().AddCampaign(new("C002"));
        Collect("C002_E001");
        // The first story alone brings no offer, so the basket must come from the second.
        Assert.False(Offers.IsAnyOfferRunning);
        _game.GoOn();
        Collect("C002_E002");
        _game.Await("StarterPack01ShopPackDetailModalDialog").Play().Picture("welcome-basket").Tap("Dialog/Close").Play();
        var end = Offers.GetShopOfferTimer(SKU_STARTERPACK_01)!.EndTime;

        _game.Restart(after: TimeSpan.FromHours(20)).GoOn();
        Assert.Equal(end, Offers.GetShopOfferTimer(SKU_STARTERPACK_01)!.EndTime);
        // Twenty hours away plus a little under four left make a day, so the time kept running
        // while the game was closed.
        Assert.StartsWith("03:59:", _game.TextOf("Shop/Countdown"), StringComparison.Ordinal);

        var amber = _game.Amount(AMBER);
        _game.Tap("Box/Shop").Play().Tap($"{SKU_STARTERPACK_01}/Paper/Picture").Play();
        // The position is read once, before the first press, as the button may be gone after it.
        var button = _game.Middle("Accept");
        // Both fingers go down before a frame passes and come up together later, so both taps
        // reach the button before the dialog can close.
        for (var finger = 0; finger < 2; finger++)
            _game.Runtime.Input.Press(finger, button);
        _game.Frames();
        for (var finger = 0; finger < 2; finger++)
            _game.Runtime.Input.Release(finger, button);
        _game.Play(2);

        // A pack taken twice would give 20 amber and two decorations.
        Assert.Equal((amber + 10, 1), (_game.Amount(AMBER), _game.Amount("DECORATION_003")));
        Assert.False(_game.Has(SKU_STARTERPACK_01));
        Assert.False(_game.Has("Shop/Countdown/Pill"));
    }

    [Fact]
    public void A_box_that_was_taken_after_a_lost_trip_does_not_come_again_with_the_next_attempt()
    {
        _game.Get<ExpeditionManager>().AddCampaign(new("C009"));
        // Losing the trip is what brings the box. The win further down must not bring it again, as
        // its taken count is already 1.
        Collect("C009_E001", isLost: true);
        _game.Await("ShopPackDetailModalDialog").Play().Tap("Accept").GoOn();
        Assert.Equal((1, false), (Offers.GetTakenCount(SKU_STARTERPACK_05), Offers.IsAnyOfferRunning));

        Collect("C009_E001");
        Assert.False(Offers.IsAnyOfferRunning);
    }

    [Fact]
    public void Too_little_amber_leads_to_the_purse_which_is_gone_for_good_after_the_third_take()
    {
        _game.Give(PREMIUM_ISLAND_IAP_AVAILABLE_ID).Set(AMBER, 0);
        Offers.ActivateNewShopOffer(SKU_STARTERPACK_08);
        // One amber can't be paid from none, so the prompt opens and its Accept leads to the shop.
        _game.GoOn().Get<ShopPrompt>().TryPayAmber(1, "Test");
        _game.Play().Tap("Accept").Await(SHOP).Play().Picture("shop-full");

        // Two large cards stand before it, so it can be tapped only if the shelf has moved.
        for (var take = 0; take < 3; take++)
            _game.Tap($"{SKU_MID_HC_PACK}/Paper/Take");
        _game.Play();
        // Three purses of 25 each, starting from 0.
        Assert.Equal("75", _game.TextOf("Room/Amber"));
        Assert.False(_game.Has(SKU_MID_HC_PACK));

        // Two days let the other offer run out, and the purse must stay away after the restart as
        // well.
        _game.Set(PREMIUM_ISLAND_IAP_AVAILABLE_ID, 0).Restart(after: TimeSpan.FromDays(2)).GoOn().Tap("Box/Shop").Play();
        Assert.False(_game.Has(SKU_MID_HC_PACK) || _game.Has(SKU_STARTERPACK_08));
        // The water pack is used up too, after four takes, which leaves the shelf empty and lets
        // its notice show.
        for (var take = 0; take < 4; take++)
            _game.Tap($"{SKU_WATER_PACK}/Paper/Take");
        _game.Play(3).Picture("shop-empty");
        Assert.Equal(1, _game.Find("Shelf/Empty").Get<Group>()!.Alpha);
        Assert.False(_game.PressBack().Play().Shows(SHOP));
    }

    [Fact]
    public void A_picture_hangs_straight_again_after_two_quick_takes()
    {
        var button = _game.Tap("Box/Shop").Play().Find($"{SKU_MID_HC_PACK}/Paper/Take").Get<Button>()!;
        button.Press();
        // The second press comes while the picture is still moving. A swing that took the tilt of
        // that moment as its rest position would leave it crooked.
        _game.Play(0.1);
        button.Press();
        Assert.Equal(0, _game.Play().Find($"{SKU_MID_HC_PACK}/Paper/Picture").Transform.LocalRotation);
    }

    [Fact]
    public void The_last_purse_is_not_given_again_by_a_dialog_that_had_to_wait()
    {
        // The purse can be taken three times, so one take is left.
        _game.Bucket<ShopOfferModel>().TakenCounts[SKU_MID_HC_PACK] = 2;
        var amber = _game.Tap("Box/Shop").Play().Amount(AMBER);
        // The tap on the picture asks for a dialog that the scope holds back, and the shelf then
        // gives the last purse. When the scope ends, the waiting dialog must be dropped instead of
        // offering a fourth.
        using (_game.Get<ModalDialogController>().CreateDialogStashScope(this))
            _game.Tap($"{SKU_MID_HC_PACK}/Paper/Picture").Tap($"{SKU_MID_HC_PACK}/Paper/Take");
        Assert.Equal((false, amber + 25), (_game.Play().Has("Accept"), _game.Amount(AMBER)));
    }

    [Fact]
    public void The_button_shows_one_offer_after_the_other_and_an_offer_that_was_taken_does_not_end_its_successor()
    {
        Offers.ActivateNewShopOffer(SKU_LTO_HC_01);
        Offers.ActivateNewShopOffer(SKU_STARTERPACK_02);
        // Both offers run, and six hours on the button shows the one that ends first.
        _game.GoOn().Skip(TimeSpan.FromHours(6));
        Assert.Equal("PACK_LTO_HC_01", Icon());

        _game.Tap("Box/Shop").Play().Tap($"{SKU_LTO_HC_01}/Paper/Take").PressBack().Play();
        Assert.Equal("PACK_STARTER_02", Icon());

        Offers.ActivateNewShopOffer(SKU_LTO_HC_01);
        // Thirteen hours have passed since this pack was first offered and seven since the second
        // time. The end of the first timer mustn't take the new offer with it.
        _game.GoOn().Skip(TimeSpan.FromHours(7));
        Assert.NotNull(Offers.GetShopOfferTimer(SKU_LTO_HC_01));
        _game.Skip(TimeSpan.FromHours(12));
        // After 19 and 25 hours both offers are over, so the button is back to its plain icon.
        Assert.Same(_game.Runtime.Pictures.Find("Shop_HUD_Icon"), _game.Find("Box/Shop/Icon").Get<Image>()!.Picture);

        string Icon() => _game.Find("Box/Shop/Icon").Get<Image>()!.Picture!.Key;
    }

    [Fact]
    public void A_player_without_cans_whose_flowers_are_tired_is_offered_some_and_then_nothing_for_thirty_hours()
    {
        _game.Set("ITEM_001", 0);
        // The cans are gone, but the flowers aren't tired yet, so one lack alone brings nothing.
        Assert.Null(OfferAfterEmptyingTheBowl());

        _game.Skip(TimeSpan.FromMinutes(3));
        Assert.Equal(SKU_LTO_WATERINGCANS_01, OfferAfterEmptyingTheBowl());

        _game.GoOn().Skip(TimeSpan.FromHours(29));
        Assert.Null(OfferAfterEmptyingTheBowl());

        // Cans don't come twice in a row, but after a long pause something else does.
        _game.Skip(TimeSpan.FromHours(2));
        Assert.Null(OfferAfterEmptyingTheBowl());
        // Sixty-one hours have now passed since the cans were offered, which is beyond the pause
        // after which a pack may come without a need.
        _game.Skip(TimeSpan.FromHours(30));
        Assert.NotEqual(SKU_LTO_WATERINGCANS_01, Assert.IsType<ID>(OfferAfterEmptyingTheBowl()));
    }

    /// <summary>
    /// Pays for the trip, waits out its duration and collects it. The outcome is set by hand after
    /// the wait and before the reward, so that it doesn't depend on chance.
    /// </summary>
    private void Collect(string story, bool isLost = false)
    {
        var expeditions = _game.Get<ExpeditionManager>();
        var trip = expeditions.AllExpeditions[story];
        _game.Get<Inventory>().AddItems(trip.CostItems);
        expeditions.StartExpedition(trip, [new("BEE_EXPLORER_01")]);
        _game.Skip(TimeSpan.FromSeconds(trip.Duration));
        trip.WasSuccessful = !isLost;
        trip.MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: false);
    }

    /// <summary>
    /// Collecting the last nectar is the moment at which the game may make an offer. The result is
    /// the running offer that ends first, or null, so an earlier offer must be over before this is
    /// called again.
    /// </summary>
    private ID? OfferAfterEmptyingTheBowl()
    {
        var bowl = _game.Get<NectarCollectionController>();
        bowl.GiveNectarForTutorial(1);
        bowl.CollectFromNectarCollector();
        return Offers.GetOfferIDClosestToExpiring();
    }
}
