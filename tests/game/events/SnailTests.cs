/*
 * Tests the snail's visits, in which she offers a list of things, the first free and the others
 * for amber or an advert. xUnit makes a new instance for each test, so the game in the field
 * starts afresh at her arrival and Dispose ends it. Tests tap through her panel or call her
 * controller, then count the empty slots, the amber and the open screens. Her controller is gone
 * once she has left, so tests that outlast her visit keep its model beforehand.
 */
using Amberlea.Collection;
using Amberlea.Events;
using Amberlea.Services;
using static Amberlea.Tests.Events.EventPlay;

namespace Amberlea.Tests.Events;

public sealed class SnailTests : IDisposable
{
    private const string PANEL = "SnailEventPanelScene";
    private static readonly DateTime TUESDAY = FAIR.AddDays(4);

    private readonly HeadlessGame _game = At(TUESDAY).WaitUntil(TUESDAY.AddMinutes(2)).GoOn();

    /// <summary>
    /// Looked up anew at each use, because the director holds no controller between her visits;
    /// reading it then gives null.
    /// </summary>
    private SnailEventController Snail => _game.Director.SnailEventController!;

    /// <summary>
    /// A collected thing leaves null in its slot, so the list keeps its length and the filled slots
    /// are counted.
    /// </summary>
    private int Left => Snail.ItemList.Count(item => item is not null);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_first_thing_is_free_and_the_next_takes_ten_amber_and_two_taps()
    {
        // Enough amber for one thing at 10 but not for two, which later brings up the dialog.
        _game.Set(AMBER, 19).Tap("Events/Snail").Await("SnailEventHowToModalDialog").Play().Picture("snail-guide").GoOn();
        Assert.False(_game.Has("Controls/Video"));

        // The back key is pressed while the free thing is being collected and must not close the
        // panel.
        _game.Tap("Controls/Free").PressBack().Play(1.5).Picture("snail-collecting");
        Assert.True(_game.Shows(PANEL));
        _game.Await("EventItemFeedbackModalDialog").GoOn().Play().Tap("Controls/Collect");
        // One of 21 things is gone, and it was free. The tap on Collect just before only armed the
        // button, so the 19 amber are untouched.
        Assert.Equal((20, 19), (Left, _game.Amount(AMBER)));

        _game.Tap("Controls/Collect").Await("EventItemFeedbackModalDialog").GoOn().Play().Picture("snail");
        _game.Tap("Controls/Collect").Await("GenericModalDialog").Play().Tap("Decline").Play();
        Assert.Equal((19, 9), (Left, _game.Amount(AMBER)));

        // A copy, since the list itself belongs to the model; the empty slots must come back in
        // the same places after the restart.
        var slots = Snail.ItemList.ToList();
        _game.PressBack().Play();
        Assert.False(_game.Shows(PANEL) || _game.Has("Events/Snail/Attention"));
        _game.Restart(after: TimeSpan.FromHours(20)).Play();
        Assert.Equal(slots, Snail.ItemList);
    }

    [Theory]
    [InlineData(18, true)]
    [InlineData(25, false)]
    public void Who_comes_late_in_her_day_still_meets_her(int hours, bool isThere)
    {
        // Her next visit begins three days later. Eighteen hours into it she can still be met,
        // while 25 hours are past its day. The 210 frames of 0.1 seconds give her 21 seconds to
        // appear.
        _game.RestartAt(TUESDAY.AddDays(3).AddHours(hours)).Frames(210, seconds: 0.1);
        Assert.Equal(isThere, _game.Director.SnailEventController is not null);
    }

    [Fact]
    public void Who_has_met_her_finds_her_in_the_book_for_ever_and_needs_no_second_introduction()
    {
        var book = _game.Get<CollectionUIInformation>();
        Assert.False(book.IsGuestDiscovered(GuestCollectionData.GUEST_ITEMSNAIL_CHARACTER));
        _game.Tap("Events/Snail").Await("SnailEventHowToModalDialog").Play().GoOn().PressBack().Play();
        _game.WaitUntil(TUESDAY.AddDays(2));
        Assert.Null(_game.Director.SnailEventController);
        Assert.True(book.IsGuestDiscovered(GuestCollectionData.GUEST_ITEMSNAIL_CHARACTER));

        // Before there was a history of her, only the page in the book told of an earlier visit.
        _game.Director.Model.History.HasMetSnail = false;
        Assert.False(book.IsGuestDiscovered(GuestCollectionData.GUEST_ITEMSNAIL_CHARACTER));
        book.MarkIDAsViewed(GuestCollectionData.GUEST_ITEMSNAIL_CHARACTER);

        // The viewed page alone must count as having met her, so the guide stays away.
        _game.WaitUntil(TUESDAY.AddDays(3).AddMinutes(2)).GoOn().Tap("Events/Snail").Play(2);
        Assert.True(_game.Shows(PANEL) && !_game.Shows("SnailEventHowToModalDialog"));
    }

    [Fact]
    public void A_click_or_two_beside_a_tooltip_on_her_panel_close_only_that()
    {
        _game.Tap("Events/Snail").Play().GoOn().Play().Tap("Slot/Filled").Play().Picture("snail-tooltip");
        Assert.True(_game.Shows("TooltipScene"));
        // The first click closes the tooltip, and the second, right behind it, must not go through
        // to the panel. Only a later click closes that.
        _game.TapAt(new(20, 20)).TapAt(new(20, 20)).Play();
        Assert.Equal((false, true), (_game.Shows("TooltipScene"), _game.Shows(PANEL)));
        Assert.False(_game.TapAt(new(20, 20)).Play().Shows(PANEL));
    }

    [Fact]
    public void Her_last_thing_brings_a_new_list_without_a_free_one()
    {
        _game.Set(AMBER, 500);
        while (Left > 1)
            Snail.Collect();
        _game.GoOn().Tap("Events/Snail").Play().GoOn().Tap("Controls/Collect").Tap("Controls/Collect")
            .Await("EventItemFeedbackModalDialog").GoOn();
        // The first of the 21 things is free and the other 20 cost 10 each, so 500 becomes 300,
        // and a full list of 21 follows.
        Assert.Equal((21, 300, false), (Left, _game.Amount(AMBER), _game.Has("Controls/Free")));
    }

    [Fact]
    public void She_leaves_in_the_middle_of_a_collection_and_the_player_keeps_the_thing_and_her_keys()
    {
        _game.Tap("Events/Snail").Play().GoOn();
        // Notes the amounts held before the collection, since which thing is won is known only
        // afterwards, from the slot that has become null.
        var before = Snail.ItemList.Select(item => (Item: item!, Held: _game.Amount(item!))).ToList();
        var model = Snail.Model;
        _game.Tap("Controls/Free");
        Snail.Cleanup();
        _game.Play();

        var (won, held) = before[model.ItemList.IndexOf(null)];
        Assert.Equal((false, held + 1), (_game.Shows(PANEL), _game.Amount(won)));
        // The shop must close at the back key; if the interrupted collection still held the keys,
        // it would stay open.
        Assert.False(_game.Tap("Box/Shop").Play().PressBack().Play().Shows("ShopPanelScene"));
    }

    [Fact]
    public void She_leaves_while_her_panel_is_on_its_way()
    {
        _game.Get<SnailEventSceneController>().OpenSceneAsync(Snail).Forget();
        Snail.Cleanup();
        Assert.False(_game.Play().Shows(PANEL));
    }

    [Fact]
    public void An_advert_pays_for_one_thing_even_if_it_outlasts_the_panel()
    {
        var adverts = _game.Runtime.Device.Adverts;
        _game.Bucket<RewardVideoABTestModel>().PlayerCanSeeRewardVideos = RewardVideoABBucketValues.ALWAYS;
        adverts.IsSupported = true;
        adverts.Start("");
        // Uses up the free thing, so that the advert has to pay for the second.
        Snail.Collect();
        var (model, amber) = (Snail.Model, _game.Amount(AMBER));
        _game.GoOn().Tap("Events/Snail").Play().GoOn();
        adverts.Rewarded!.Report(AdvertStep.Loaded);
        _game.Play().Picture("snail-advert").Tap("Controls/Video").WaitUntil(TUESDAY.AddDays(1));
        Assert.False(_game.Shows(PANEL));

        foreach (var step in new[] { AdvertStep.Displayed, AdvertStep.Rewarded, AdvertStep.Closed })
            adverts.Rewarded.Report(step);
        _game.Play(2);
        // Two empty slots are the free thing and the one paid for by the advert, whose report came
        // after the panel had closed; the amber stays as it was.
        Assert.Equal((true, 2, amber), (model.AdWatched, model.ItemList.Count(item => item is null), _game.Amount(AMBER)));
        Assert.False(_game.Tap("Box/Shop").Play().PressBack().Play().Shows("ShopPanelScene"));
    }
}
