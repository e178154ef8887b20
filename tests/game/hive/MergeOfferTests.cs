/*
 * Checks the parcel that appears on the merge table when a kind is one piece short of a merge, and
 * that sells the missing piece for amber or an advert. Changes on the table lead the
 * MergeGridOfferController to choose an offer within a few frames. Tapping the parcel opens the
 * dialog, which pays and puts the piece on the table. The tests press on the moments between these
 * steps: hasty clicks, a delayed dialog and a late advert.
 */
using Amberlea.Hive;
using Amberlea.Services;
using static Amberlea.Tests.Hive.AtTheTable;

namespace Amberlea.Tests.Hive;

public sealed class MergeOfferTests : IDisposable
{
    private const string PARCEL = "ITEM_OFFER_HONEY";

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(5);

    private MergeGridOfferController Offers => _game.Get<MergeGridOfferController>();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("", 0, null, PARCEL)]
    [InlineData("ITEM_023c", 4, null, "ITEM_OFFER_WOOD")] // one short of five goes first
    [InlineData("ITEM_023c", 4, "BUNDLE_WOOD", PARCEL)] // but not while its bundle waits
    [InlineData(COMB, 1, null, null)]
    [InlineData(JAR, 1, null, null)]
    public void With_two_honeycombs_and_something_else_the_parcel_brings_what_is_one_short(
        string other, int count, string? bundle, string? parcel)
    {
        // Given before the pieces, so the bundle is already waiting when the offer is chosen.
        if (bundle is not null)
            _game.Give(bundle);
        _game.Table.AddItems(new(COMB), 2, MergeGridItemOrigin.BUNDLE);
        if (count > 0)
            _game.Table.AddItems(new(other), count, MergeGridItemOrigin.BUNDLE);
        _game.Frames(2);
        Assert.Equal(parcel, Offers.CurrentMergeTableOffer?.Value);

        // In the first case 2 + 3 = 5 combs are no longer one short, so the honey parcel must go.
        _game.Table.AddItems(new(COMB), 3, MergeGridItemOrigin.BUNDLE);
        Assert.Equal(0, _game.Frames(2).OnTable(PARCEL));
    }

    [Fact]
    public void The_parcel_waits_when_its_dialog_is_closed_is_paid_once_and_the_next_comes_after_two_hours()
    {
        var amber = _game.Amount("ITEM_HC");
        OpenParcel(_game.Lay(COMB, "0,0 1,0").SitDown()).Picture("hive-offer").Tap("Close").Play();
        OpenParcel(_game).Tap("Accept");
        // The places are read right after the first tap, while the buttons are still there. The
        // clicks that follow hit the same spots a frame apart and must not pay again or decline
        // what was bought.
        var (accept, decline) = (_game.Middle("Accept"), _game.Middle("Decline"));
        foreach (var point in new[] { accept, decline, accept })
        {
            _game.Runtime.Input.Press(0, point);
            _game.Runtime.Input.Release(0, point);
            _game.Frames();
        }

        _game.Play();
        // Two amber are gone just once, and the bought comb joins the two on the table.
        Assert.Equal((amber - 2, 3, 0), (_game.Amount("ITEM_HC"), _game.OnTable(COMB), _game.OnTable(PARCEL)));

        // Taking one comb away leaves two, so a parcel would be due again. After 118 minutes it
        // must still be missing, and at 120 it comes.
        _game.Table.RemoveItem(_game.CellsWith(COMB)[0]);
        Assert.Equal(0, _game.Restart(after: TimeSpan.FromMinutes(118)).EnterHive().OnTable(PARCEL));
        Assert.Equal(1, _game.Skip(TimeSpan.FromMinutes(2)).OnTable(PARCEL));
    }

    [Fact]
    public void A_dialog_that_had_to_wait_sells_no_other_piece_than_it_shows()
    {
        _game.Lay(COMB, "0,0 1,0").SitDown();
        var amber = _game.Amount("ITEM_HC");
        // The scope holds back the dialog asked for by the tap. Meanwhile the combs drop to one
        // and two other pieces turn the offer into shell. Once released, the old dialog must not
        // sell anything.
        using (_game.Get<ModalDialogController>().CreateDialogStashScope(this))
        {
            _game.TapAt(_game.PointOf(_game.CellsWith(PARCEL).Single()));
            _game.Table.RemoveItem(_game.CellsWith(COMB)[0]);
            _game.Table.AddItems(new("ITEM_028f"), 2, MergeGridItemOrigin.BUNDLE);
            Assert.Equal(1, _game.Play().OnTable("ITEM_OFFER_SHELL"));
        }

        Assert.False(_game.Play().Has("Accept"));
        Assert.Equal(amber, _game.Amount("ITEM_HC"));
    }

    [Fact]
    public void An_advert_pays_for_the_piece_even_if_it_ends_after_the_dialog_has_gone()
    {
        var adverts = _game.Runtime.Device.Adverts;
        _game.Bucket<RewardVideoABTestModel>().PlayerCanSeeRewardVideos = RewardVideoABBucketValues.ALWAYS;
        adverts.IsSupported = true;
        adverts.Start("");
        var amber = _game.Amount("ITEM_HC");
        OpenParcel(_game.Lay(COMB, "0,0 1,0").SitDown());
        // No advert is loaded yet, so there is no button for it, and Find throws.
        Assert.Throws<InvalidOperationException>(() => _game.Find("Video"));

        adverts.Rewarded!.Report(AdvertStep.Loaded);
        // The dialog is closed before the reward is reported. The piece must come all the same,
        // the parcel must go, and no amber may be taken.
        _game.Play().Tap("Video").Tap("Close").Play();
        adverts.Rewarded.Report(AdvertStep.Rewarded);
        adverts.Rewarded.Report(AdvertStep.Closed);
        Assert.Equal((amber, 3, 0), (_game.Play().Amount("ITEM_HC"), _game.OnTable(COMB), _game.OnTable(PARCEL)));
    }

    /// <summary>
    /// Expects the table to be in view with exactly one parcel on it, for Single throws at none or
    /// several.
    /// </summary>
    private static HeadlessGame OpenParcel(HeadlessGame game) =>
        game.TapAt(game.PointOf(game.CellsWith(PARCEL).Single())).Await("MergeTableOfferModalDialog").Play(0.5);
}
