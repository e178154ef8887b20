/*
 * Plays the opening tutorial in a headless game, mostly through a scripted beginner who can be
 * sent to a given step or on to the end. The tests cover the straight run, restarts in the middle,
 * a player who acts out of order, and the help window that opens by itself. To start from a late
 * step without playing up to it, a test writes the step index into the saved model and restarts,
 * and TutorialManager goes on from that index. The game variable stays usable after a restart, so
 * state before and after can be compared through it.
 */
using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Tutorials;

namespace Amberlea.Tests.Tutorials;

public sealed class FirstHalfHourTests
{
    [Theory]
    [InlineData(1280)]
    [InlineData(960)]
    public void A_beginner_is_led_from_the_opening_to_the_first_hint_without_a_warning(int windowWidth)
    {
        using var game = Beginner.NewGame().Resize(windowWidth, 720);
        var beginner = new Beginner(game);
        var seen = new HashSet<int>();
        // Collects the step index whenever the beginner looks, so a step that was over before she
        // looked is missing from the set.
        beginner.OnLooking = _ => seen.Add(beginner.Step);

        beginner.FinishTutorial();

        // Only the steps that gather nectar may be over before their card has come.
        Assert.Superset(Enumerable.Range(0, TutorialManager.MAIN_STEP_COUNT).Except([9, 10, 11, 21]).ToHashSet(), seen);
        Assert.IsType<HintPanel>(beginner.Card);
        Assert.Equal(4, game.Get<MilestoneManager>().PlayerLevel);
        Assert.True(game.Find("Book").Active);
        // Any line above plain log level fails the test, and its text appears in the failure
        // message.
        Assert.Empty(game.Lines.Where(line => line.Level != LogLevel.Log).Select(line => line.Text));
    }
}

public sealed class InterruptedTutorialTests
{
    [Fact]
    public void A_restart_at_every_step_pays_nothing_twice_and_leaves_nothing_stuck()
    {
        using var game = HeadlessGame.New();
        var beginner = new Beginner(game);
        // Step indexes begin at 0, so the last round, at MAIN_STEP_COUNT, restarts a game whose
        // main steps are all done.
        for (var step = 1; step <= TutorialManager.MAIN_STEP_COUNT; step++)
        {
            beginner.PlayTo(step);
            // Read before the restart and again after it: a reward paid twice on loading would
            // change one of these amounts.
            var before = Holdings();
            game.Restart().Play();
            Assert.Equal(before, Holdings());
        }

        Assert.Equal(0, game.Amount("ITEM_035"));
        Assert.IsType<HintPanel>(beginner.Settle().Card);

        string Holdings() =>
            string.Join(' ', ((string[])["ITEM_XP", "ITEM_NECTAR", "ITEM_035", "FLOWER_101", "FLOWER_102"]).Select(game.Amount));
    }

    [Fact]
    public void A_bundle_opened_before_a_restart_counts_once()
    {
        using var game = ResumedAt(14);
        // Step 14 needs both bundles. The honey alone moves progress from 0 to 1, the restart must
        // keep that 1, and the seeds then complete the step, which gives step 15 with progress 0.
        game.Get<HiveManager>().GiveHoneyBundle();

        game.Restart().Play();
        Assert.Equal((14, 1), Position(game));
        game.Get<HiveManager>().GiveSeedsBundle();
        Assert.Equal((15, 0), Position(game));
    }

    [Fact]
    public void A_lantern_that_was_built_unheard_brings_its_cutscene_once_the_garden_stands()
    {
        // The lantern is given before the index is set to 23, so step 23 never hears it arrive. It
        // has to notice after loading that the thing is already there, and move on to 24.
        using var game = ResumedAt(23, before => before.Give("SPECIAL_UNLOCKFOG_001"));

        game.Await("CutsceneScene");
        Assert.Equal((24, 0), Position(game));
    }

    /// <summary>
    /// Runs the given action first and replaces the tutorial model afterwards, so whatever the
    /// action did to the tutorial's progress is overwritten. The restart is needed because the new
    /// index is taken up on loading. The caller disposes the game.
    /// </summary>
    private static HeadlessGame ResumedAt(int step, Action<HeadlessGame>? before = null)
    {
        var game = HeadlessGame.AtLevel(4);
        before?.Invoke(game);
        game.Bucket<TutorialListModel>().MainTutorialModel = new() { CurrentIndex = step };
        return game.Restart().Play();
    }

    private static (int Step, int Progress) Position(HeadlessGame game)
    {
        var tutorial = game.Get<TutorialManager>().MainTutorial!;
        return (tutorial.CurrentStepIndex, tutorial.CurrentStepProgress);
    }
}

public sealed class WilfulPlayerTests
{
    private static readonly ID DAISY = new("FLOWER_001");

    [Fact]
    public void She_does_things_in_her_own_order_walks_off_in_between_and_still_comes_to_the_end()
    {
        using var game = HeadlessGame.New();
        var player = new Beginner(game).PlayTo(5).Settle();

        // The daisy gets a visit before the cornflower is planted, so only three of the four are left to count.
        game.Tap("Trowel").Play();
        player.Plant(DAISY);
        game.Tap("Trowel").Play();
        var flowers = game.Runtime.Scenes.Find<GardenGridEntityViewListController>()!.AllFlowerViews.Values;
        player.Tend(flowers.Single(view => view.Entity.ItemID == DAISY));
        // The count already stands at 1 when step 6 begins, because the daisy was planted and
        // tended during step 5.
        Assert.Equal("1/4", player.PlayTo(6).Settle().Card!.Object.At("Card/Body/Progress/Count")!.Get<Label>()!.Text);

        WalkOff(atStep: 11, to: "Hive");
        WalkOff(atStep: 13, to: "Garden");
        player.PlayTo(15).Settle();
        // One merge need not be enough, so she goes on until the step index changes.
        while (player.Step == 15)
            player.Merge(new("ITEM_FLOWER_COMMONa"));
        WalkOff(atStep: 20, to: "Hive");
        WalkOff(atStep: 25, to: "Garden");
        WalkOff(atStep: 27, to: "Map");

        Assert.IsType<HintPanel>(player.FinishTutorial().Card);

        // Settles at the step first, so that she leaves while its card is up, then travels and
        // gives the other scene three seconds to open.
        void WalkOff(int atStep, string to)
        {
            player.PlayTo(atStep).Settle();
            game.Tap($"Travel/{to}").Play(3);
        }
    }

    [Fact]
    public void A_seedling_rests_three_seconds_during_the_tutorial_and_its_full_time_afterwards()
    {
        using var game = HeadlessGame.AtLevel(4);
        // The last index of the main tutorial, so the tutorial still counts as running when the
        // first rest is measured.
        game.Bucket<TutorialListModel>().MainTutorialModel = new() { CurrentIndex = TutorialManager.MAIN_STEP_COUNT - 1 };
        game.Restart().Play();
        var garden = game.Get<GardenGridEntityListController>();
        var radish = game.Get<CropController.NewFactory>().Create(new("FLOWER_101"), new(8, 7));

        Assert.InRange(RestAfterVisit(), 2, 3);
        // Four seconds outlast the short rest, so its rewards can be collected and the radish can
        // be visited again.
        game.Play(4);
        radish.CollectInteractionCooldownRewards();
        // Clearing a mine completes the last step, and with it the tutorial, so the next rest has
        // its full 180 seconds.
        garden.Destroy(garden.AllMineControllers.Keys.First());
        Assert.InRange(RestAfterVisit(), 179, 180);

        double RestAfterVisit()
        {
            radish.Interact();
            // The timer does not exist right after the visit, so the clock runs until it appears.
            // That uses up a little of the rest, hence a range instead of an exact number.
            game.Until(() => radish.InteractionCooldownTimer is not null, "the rest");
            return radish.InteractionCooldownTimer!.SecondsRemaining;
        }
    }
}

public sealed class HelpWindowTests
{
    [Fact]
    public void Help_that_nobody_asked_for_comes_to_idle_players_only_and_goes_with_the_next_click_or_the_step()
    {
        const string HELP = "MoreInfoModalDialog";
        using var game = HeadlessGame.New();
        var player = new Beginner(game).Settle();
        game.Tap("Settings").Play(20);
        Assert.Equal("GardenScene SettingsPanel", game.Screens);
        game.PressBack();
        // Twenty seconds pass here, but the wheel turns every two, so she never counts as idle.
        for (var turn = 0; turn < 10; turn++)
        {
            game.Runtime.Input.TurnWheel(1);
            game.Play(2);
        }

        Assert.DoesNotContain(HELP, game.Screens);
        game.Await(HELP).TapAt(new(20, 20)).Play(0.5);
        Assert.DoesNotContain(HELP, game.Screens);

        // Her patience begins when Pim is back from the flower to which she has sent him.
        player.PlayTo(1).Settle();
        game.Until(() => game.Get<BeeListController>().IsGardenerBeeAvailable, "Pim").Play(14);
        Assert.DoesNotContain(HELP, game.Screens);
        // Mere pointer movement does not restart her patience: 14 seconds and ten moves of 0.3
        // make 17 without help, and one second more brings it.
        for (var way = 0; way < 10; way++)
        {
            game.Runtime.Input.Move(-1, new(way, 0));
            game.Play(0.3);
        }

        Assert.DoesNotContain(HELP, game.Screens);
        game.Play(1);
        Assert.Contains(HELP, game.Screens);
        // The experience completes the step, which must take the help away without a click.
        game.Give("ITEM_XP").Play();
        Assert.DoesNotContain(HELP, game.Screens);
    }
}
