/*
 * Lets the garden's small events come by skipping whole intervals, from level five on: the first
 * brings a weed, the second a floating seed. Each Skip is followed by Play, as the frames played
 * are what lets the events act on the time that has passed. The tests read the weeds from the
 * garden, the seed from the scene and the running state from the director's saved model.
 */
using Amberlea.Garden;

namespace Amberlea.Tests.Garden;

public sealed class MicroEventTests
{
    private static readonly TimeSpan INTERVAL = TimeSpan.FromMinutes(15);

    [Fact]
    public void Nothing_comes_below_level_five()
    {
        using var game = HeadlessGame.AtLevel(4);
        game.Skip(INTERVAL).Play();
        Assert.Empty(game.Garden.AllWeedControllers);
        // Below the level the timer is not even created, so no waiting time is saved up for level
        // five.
        Assert.Null(game.Bucket<MicroEventDirectorModel>().IntervalTimerModel);
    }

    [Fact]
    public void A_weed_outlasts_a_restart_gives_two_nectar_and_comes_back_after_its_cooldown()
    {
        using var game = HeadlessGame.AtLevel(5);
        var id = Assert.Single(game.Skip(INTERVAL).Play().Garden.AllWeedControllers).Key;
        Assert.Null(SeedOf(game));
        var weed = game.Restart().Garden.AllWeedControllers[id];
        Assert.Equal(ActionMarkerType.DoAction, game.Play(0.2).MarkerOf(weed));

        var nectar = game.Amount("ITEM_NECTAR");
        var view = game.Tend(weed).ViewOf<WeedView>(weed);
        // Both taps come before any frame is played, so the view still exists for the second; the
        // gain must be 2 and not 4.
        view.HandleTap();
        view.HandleTap();
        game.Play(3);
        Assert.Equal((nectar + 2, false), (game.Amount("ITEM_NECTAR"), view.Exists()));
        // One interval later the weed is still in its cooldown. Five more outlast it, and the one
        // after that brings the next weed.
        Assert.Empty(game.Skip(INTERVAL).Play().Garden.AllWeedControllers);
        Assert.Single(game.Skip(5 * INTERVAL).Play().Skip(INTERVAL).Play().Garden.AllWeedControllers);
    }

    [Fact]
    public void The_seed_drifts_on_after_a_restart_and_is_caught_once()
    {
        using var game = WithSeed();
        var x = game.Play(24).Picture("floating-seed").Find("FloatingSeed").Transform.Position.X;
        // The seed goes on from its saved place: at most half a unit further right, and not back
        // at its start.
        Assert.InRange(game.Restart().Find("FloatingSeed").Transform.Position.X, x, x + 0.5f);

        var gains = 0;
        // Adds up only changes of this one item, so other rewards can't blur the count.
        game.Get<ItemManager>().OnItemChanged += (_, item, before, after, _) => gains += item == "ITEM_FLOWER_COMMONa" ? after - before : 0;
        var point = game.Runtime.Drawing.MainCamera!.ToScreen(game.Find("FloatingSeed/Seed").Transform.Position);
        // The second tap hits the same point just after the catch and must give nothing more.
        game.TapAt(point).TapAt(point).Play(3);
        Assert.Equal(1, gains);
        Assert.Null(SeedOf(game));
        Assert.Null(SeedOf(game.Skip(INTERVAL).Play()));
    }

    [Fact]
    public void A_seed_that_nobody_catches_leaves_and_another_comes_later()
    {
        using var game = WithSeed();
        // 2300 frames of 0.1 seconds are 230 seconds of real drifting, which takes the seed out of
        // the scene.
        game.Frames(2300, seconds: 0.1);
        Assert.Null(SeedOf(game));
        Assert.NotNull(SeedOf(game.Skip(4 * INTERVAL).Play().Skip(INTERVAL).Play()));
    }

    [Fact]
    public void An_event_whose_weed_is_missing_from_the_save_ends_and_the_others_go_on()
    {
        using var game = HeadlessGame.AtLevel(5);
        // Only the weed's model is removed; the event that refers to it is still active when the
        // game is saved.
        game.Skip(INTERVAL).Play().Garden.Model.AllWeedModels.Clear();
        game.Restart().Skip(INTERVAL).Play();
        Assert.False(game.Bucket<MicroEventDirectorModel>().WeedMicroEventModel!.IsActive);
        Assert.NotNull(SeedOf(game));
    }

    /// <summary>The first interval brings the weed.</summary>
    private static HeadlessGame WithSeed() => HeadlessGame.AtLevel(5).Skip(INTERVAL).Play().Skip(INTERVAL).Play();

    private static FloatingSeedView? SeedOf(HeadlessGame game) => game.Runtime.Scenes.Find<FloatingSeedView>();
}
