/*
 * Runs a whole headless game and checks that it can be entered for the first time, left and
 * restarted. The tests let it play until GoIn has led to the garden, then read the screens, the
 * log lines or the Inventory. A restart replaces the Inventory, so it has to be fetched from the
 * game again afterwards.
 */
using Amberlea.Core;
using Amberlea.Items;
using Amberlea.Items.ItemTypes;
using Engine;

namespace Amberlea.Tests.Core;

public sealed class StartTests
{
    [Fact]
    public void A_new_player_reaches_her_garden_and_is_known_from_then_on()
    {
        using var game = HeadlessGame.AtTheDoor();
        game.Until(() => game.Screens.Contains("LoginSelectAccountTypeView", StringComparison.Ordinal), "the first question");
        game.GoIn();
        Assert.StartsWith("GardenScene", game.Screens, StringComparison.Ordinal);
        Assert.Equal(20, game.Get<Inventory>().GetAmount(new ID("ITEM_HC")));

        // Five on top of the starting 20 must survive eight hours away as 25.
        game.Get<Inventory>().AddAmount(new ID("ITEM_HC"), 5);
        game.Restart(after: TimeSpan.FromHours(8));
        Assert.Equal(25, game.Get<Inventory>().GetAmount(new ID("ITEM_HC")));
        Assert.DoesNotContain(game.Lines, l => l.Text.Contains("LoginSelectAccountTypeView", StringComparison.Ordinal));
    }

    [Fact]
    public void A_restart_leads_back_into_a_playable_garden_and_a_second_one_meanwhile_is_dropped()
    {
        using var game = HeadlessGame.New();
        var before = game.Get<Inventory>();
        var restart = game.Runtime.Project.Resolve<RestartController>();
        var first = restart.RestartGameAsync();
        // Comes while the first restart is still running, so it must be dropped: a single received
        // line is expected below.
        restart.RestartGame();
        game.Until(() => first.IsCompleted, "the end of the restart").GoIn();

        Assert.NotSame(before, game.Get<Inventory>());
        Assert.StartsWith("GardenScene", game.Screens, StringComparison.Ordinal);
        Assert.Single(game.Lines, l => l.Text.StartsWith("Restart event received", StringComparison.Ordinal));
        Assert.DoesNotContain(game.Lines, l => l.Level == LogLevel.Error);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    [InlineData(30)]
    public void A_restart_in_the_middle_of_the_start_does_no_harm(int frames)
    {
        using var game = HeadlessGame.New();
        var restart = game.Runtime.Project.Resolve<RestartController>();
        game.Until(() => restart.RestartGameAsync().IsCompleted || restart.IsRestarting, "a restart");
        // Turns frames into seconds at 60 a second: 12 frames put the next request 0.2 s after the
        // restart began.
        game.Play(frames / 60.0);
        restart.RestartGame();
        game.Play(0.5).GoIn();
        Assert.StartsWith("GardenScene", game.Screens, StringComparison.Ordinal);
    }
}
