/*
 * Takes the whole game headless through first login, restarts and a bad content release, and
 * judges it by its screens, item amounts and log lines. Each test builds its own HeadlessGame and
 * disposes of it at the end, so state passes on only through the restarts within a test. A restart
 * is asked for, its end is awaited, and then the start is played until the garden is back. Objects
 * such as Inventory are fetched again afterwards, because a restart replaces them, while the
 * RestartController at hand stays usable.
 */
using Amberlea.App;
using Amberlea.Tests.Engine;

namespace Amberlea.Tests.App;

public sealed class StartTests
{
    [Fact]
    public void A_new_player_reaches_her_garden_and_is_known_from_then_on()
    {
        using var game = HeadlessGame.BeforeLogin();
        game.Await("LoginSelectAccountTypeView");
        game.GoIn();
        Assert.StartsWith("GardenScene", game.Screens, StringComparison.Ordinal);
        Assert.Equal(20, game.Amount("ITEM_HC"));

        game.Give("ITEM_HC", 5);
        // The 25 after eight hours is the 20 of the start plus the 5 given: the amount survives,
        // and the first 20 are not paid out again.
        game.Restart(after: TimeSpan.FromHours(8));
        Assert.Equal(25, game.Amount("ITEM_HC"));
        Assert.DoesNotContain(game.Lines, l => l.Text.Contains("LoginSelectAccountTypeView", StringComparison.Ordinal));
    }

    [Fact]
    public void A_restart_leads_back_into_a_playable_garden_and_a_second_one_meanwhile_is_dropped()
    {
        using var game = HeadlessGame.New();
        var before = game.Get<Inventory>();
        var restart = game.Runtime.Project.Resolve<RestartController>();
        var first = restart.RestartGameAsync();
        // This second call comes while the first restart is still running. The single "Restart
        // event received" line below shows that it was dropped, since an accepted one would log
        // another.
        restart.RestartGame();
        game.Until(() => first.IsCompleted, "the end of the restart").GoIn();

        Assert.NotSame(before, game.Get<Inventory>());
        Assert.StartsWith("GardenScene", game.Screens, StringComparison.Ordinal);
        Assert.Single(game.Lines, l => l.Text.StartsWith("Restart event received", StringComparison.Ordinal));
        Assert.DoesNotContain(game.Lines, l => l.Level == LogLevel.Error);
    }

    [Fact]
    public void What_fails_while_the_game_shuts_down_keeps_nobody_from_playing_on()
    {
        using var game = HeadlessGame.New();
        var restart = game.Get<RestartController>();
        // Two faults are planted, a throwing callback on the cancellation token and a registered
        // Stubborn. Both must be logged as failed steps, which gives the 2 errors counted below,
        // and the restart must still come to its end.
        restart.CancellationToken.Register(() => throw new InvalidOperationException("The kettle is on."));
        restart.Register(new Stubborn());
        restart.RestartGame();
        game.Until(() => !restart.IsRestarting, "the end of the restart").GoIn();
        Assert.Equal(
            2, game.Lines.Count(
                l => l.Level == LogLevel.Error && l.Text.StartsWith("A step of the restart failed", StringComparison.Ordinal)));

        var changes = 0;
        game.Get<Inventory>().OnItemChanged += (_, _, _, _) => changes++;
        game.Give("ITEM_HC");
        Assert.Equal(1, changes);
    }

    [Fact]
    public void Content_that_cannot_be_read_is_told_instead_of_loading_for_ever()
    {
        using var game = HeadlessGame.New().Expect("ItemData");
        // The settings lead to version v1, its manifest names ItemData, and that file holds an
        // empty list. The three must be in place before the restart that picks them up.
        game.Platform.Publish("""{"settings":{"settings":{"dlcVersionsiOS":[{"maxBuild":0,"dlcVersion":"v1"}]}}}""");
        game.Platform.Offer("v1/_manifest.json", """{"Items":[{"file":"ItemData","type":"json"}]}""");
        game.Platform.Offer("v1/ItemData.json", """{"Items":[]}""");
        game.Get<IRestartController>().RestartGame();
        game.Play(0.1);
        var way = new Shortcut(game.Runtime);
        game.Await("ErrorDialog", way.Step);
    }

    [Fact, Trait("Category", "Smoke")]
    public void Everybody_hears_in_the_order_of_the_bindings_that_the_game_is_ready()
    {
        using var game = HeadlessGame.New();
        string[] order =
        [
            "CameraInputHandler", "BeeListController", "MergeTableChoreController", "GardenGridEntityListController", "ShopOfferController",
            "ShopOfferTriggers",
            "MicroEventDirector", "EventDirector", "EventEndOfferController", "MailController", "OfflineModeController",
            "HardCurrencyTransactionController", "MellixSavePatcherMessageController", "HCCharacterController",
            "MergeGridOfferController", "RewardVideoABTestController", "AchievementsController",
            "LeaderboardsController", "MellixAdMediationController", "MellixRewardedAdController", "ForestFriendManager",
            "CollectionUIInformation", "ExpeditionManager", "OrderManager", "MilestoneManager", "HiveManager",
        ];
        // Intersect keeps the order of the listeners, so this compares binding order. A listener
        // that the list does not name is ignored, but a listed name without a listener shortens
        // the result and fails.
        var listeners = game.Container.All<IGameInitialisationCompleteListener>().Select(l => l.GetType().Name);
        Assert.Equal(order, listeners.Intersect(order));
    }

    [Fact]
    public void A_restart_at_any_moment_of_the_start_leads_into_the_garden()
    {
        using var game = HeadlessGame.New();
        var restart = game.Get<RestartController>();
        // Round by round the start runs 0, 4, 8 and more frames before the next restart cuts it
        // off, until it gets to the garden within its frames. The check for 0 forces a first round
        // even if the game is there already.
        for (var frames = 0; frames == 0 || !new Shortcut(game.Runtime).IsThere; frames += 4)
        {
            restart.RestartGame();
            game.Until(() => !restart.IsRestarting, "the end of the restart").Play(frames * TestRuntime.FRAME);
        }

        game.Play();
        Assert.Equal("GardenScene", game.Screens);
        Assert.DoesNotContain(game.Lines, l => l.Level == LogLevel.Error);
    }

    /// <summary>
    /// Throws from the call itself instead of returning a failed task, so the restart has to catch
    /// more than what an await would bring.
    /// </summary>
    private sealed class Stubborn : IGameContextAsyncRestartable
    {
        public Task RestartAsync() => throw new InvalidOperationException("I stay.");
    }
}
