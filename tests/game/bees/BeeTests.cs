/*
 * Plays the garden to check how bees carry out the tasks they are given, what they do when free,
 * and what of their work counts for their chores. A test creates work, sends a bee or waits for
 * her own choice, lets time pass by playing or restarting, and then reads her BeeModel for task
 * and progress and her BeeView for place and animation. The ids, the free cell and the shared
 * steps come from Beekeeping. Bees and figures are looked up again after a restart, which builds
 * the garden anew.
 */
using System.Numerics;
using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Save;
using static Amberlea.Tests.Bees.Beekeeping;

namespace Amberlea.Tests.Bees;

public sealed class BeeTests
{
    /// <summary>
    /// One second is short against a visit, so the rest of it is played after the return, while in
    /// 600 seconds it runs out with the game closed. Both ways must lead to the same count.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(600)]
    public void A_visit_that_outlasts_the_game_frees_the_bee_and_counts_once(int secondsAway)
    {
        using var game = HeadlessGame.AtLevel(3);
        game.Send(PIM, game.Clover).Play(1).Restart(TimeSpan.FromSeconds(secondsAway));
        // The second restart and the 8 seconds after it look for a repetition: a finished visit
        // that was saved as open, or counted again on loading, would give a progress of 2 or a
        // busy bee.
        game.Until(() => !game.Bee(PIM).BeeModel.HasTask, "the end of the visit").Restart().Play(8);

        Assert.False(game.Bee(PIM).BeeModel.HasTask);
        Assert.Equal(1, game.Progress(PIM, "NURTURE_FLOWER"));
    }

    [Fact]
    public void A_weed_pulled_while_the_game_is_closed_counts_for_its_bee()
    {
        using var game = HeadlessGame.AtLevel(4);
        // Setting the chore by hand gives it a fresh start at no progress, whether or not she had
        // it. Without an entry Progress could not look it up.
        game.Bee(PIM).BeeModel.BeeChores["CLEAR_WEED"] = new("CLEAR_WEED");
        game.Send(PIM, game.Work("weed")).Restart(TimeSpan.FromMinutes(1));

        Assert.False(game.Bee(PIM).BeeModel.HasTask);
        Assert.Equal(1, game.Progress(PIM, "CLEAR_WEED"));
    }

    [Fact]
    public void A_saved_task_that_is_gone_frees_its_bee_and_the_others_work_on()
    {
        using var game = HeadlessGame.AtLevel(5);
        game.Bee(DORRIT).BeeModel.BeeChores["NURTURE_FLOWER"] = new("NURTURE_FLOWER");
        var save = game.Send(DORRIT, game.Clover).Save;
        // Pim was not sent anywhere; her saved task is overwritten with an id that belongs to
        // nothing, while Dorrit has a real visit. Loading must clear the one and go on to the
        // other, which gives 0 for Pim and 1 for Dorrit.
        save.SelectToken($"BeesData.AllBeeModels.{PIM}")!["CurrentTask"] = "a plant that was lost";
        game.StartWith(save).Restart(TimeSpan.FromMinutes(1));

        Assert.False(game.Bee(PIM).BeeModel.HasTask || game.Bee(DORRIT).BeeModel.HasTask);
        Assert.Equal((0, 1), (game.Progress(PIM, "NURTURE_FLOWER"), game.Progress(DORRIT, "NURTURE_FLOWER")));
    }

    [Fact]
    public void A_new_gardener_gets_her_dialog_her_chores_and_her_figure_once()
    {
        using var game = HeadlessGame.AtLevel(3);
        game.Give(DORRIT).Await("NewBeeModalDialog").Play();
        Assert.Equal(("Dorrit Cloverfoot", "Gardener bee"), (game.TextOf("Who/Name"), game.TextOf("Who/Job")));
        Assert.Equal(1, game.Bee(DORRIT).BeeModel.Rank);
        Assert.NotEmpty(game.Bee(DORRIT).BeeModel.BeeChores);
        Assert.Same(game.Bee(DORRIT), game.FigureOf(DORRIT).Bee);

        // Giving a bee who is already there must not add another, so the gardeners stay at 2, Pim
        // and Dorrit.
        game.Give(DORRIT);
        Assert.Equal(2, game.Get<BeeListController>().GetAvailableBeeCount(BeeJob.Gardener));
    }

    [Fact]
    public void A_crafter_hears_something_new_at_every_rank()
    {
        using var game = HeadlessGame.AtLevel(4);
        var quill = game.Bee("BEE_CRAFTER_01");
        // The set starts with a line that counts as said, so Add fails when two ranks share a text
        // and also when a rank repeats this one.
        HashSet<string> said = ["Ah! An assistant! Or a visitor. Hold this wire, please."];
        // The model's own rank is the counter, so the announcer finds the bee at the rank it
        // announces. Ranks count from 1 and the last equals the number of levels; after the loop
        // the model stands one above it.
        for (quill.BeeModel.Rank = 2; quill.BeeModel.Rank <= quill.Data.Levels.Count; quill.BeeModel.Rank++)
        {
            game.Get<BeeAnnouncer>().AnnounceNewRank(quill, bonus: "");
            game.Await("NewBeeModalDialog").Play().Picture("crafter-rank");
            // Ids are written with underscores here, so one in the text betrays an id shown in
            // place of words.
            Assert.True(said.Add(game.TextOf("Dialog/Body")) && !game.TextOf("Dialog/Body").Contains('_'));
            game.AcceptDialogs().Play();
        }
    }

    [Fact]
    public void Work_goes_to_a_free_gardener_whose_open_chores_it_fits()
    {
        using var game = HeadlessGame.AtLevel(5);
        var (chores, radish) = (game.Get<BeeChoreListController>(), game.Work(Gardening.RADISH));
        // Pim's crop chore counts as done once its reward is collected, so Dorrit is left as the
        // one with an open chore for the radish.
        game.Bee(PIM).BeeModel.BeeChores["NURTURE_CROP"].RewardCollected = true;
        game.Bee(DORRIT).BeeModel.BeeChores["NURTURE_CROP_COMMON"] = new("NURTURE_CROP_COMMON");
        // Twenty questions, so that a choice which varies from call to call cannot pass by luck.
        Assert.All(Enumerable.Range(0, 20), _ => Assert.Same(game.Bee(DORRIT), chores.SuggestGardenBeeForTask(radish)));

        // Once Dorrit is busy the suggestion falls to Pim, though her crop chore is done: a
        // fitting chore is a preference, being free is a condition. With both at work the answer
        // is null, and assigning a second task to a busy bee throws.
        game.Send(DORRIT, game.Clover);
        Assert.Same(game.Bee(PIM), chores.SuggestGardenBeeForTask(radish));
        Assert.Throws<InvalidOperationException>(() => game.Get<BeeListController>().AssignTask(DORRIT, radish.EntityID));
        game.Send(PIM, radish);
        Assert.Null(chores.SuggestGardenBeeForTask(radish));
    }

    [Fact]
    public void A_trip_counts_with_its_seconds_also_when_it_ends_while_the_game_is_closed()
    {
        using var game = HeadlessGame.AtLevel(4);
        var expeditions = game.Get<ExpeditionManager>();
        var trip = expeditions.AllExpeditions.Values.First();
        // The price is put in the bag first, so that the trip can be paid for when it starts.
        foreach (var cost in trip.CostItems)
            game.Give(cost.ItemID.Value, cost.Amount);
        expeditions.StartExpedition(trip, [new(VIVIAN)]);
        Assert.Equal(0, game.Play().Get<BeeListController>().GetCurrentAvailableExplorerBeePower());

        // The hour outlasts the trip, so it ends while the game is closed. TRAVEL_TIME must grow
        // by the trip's own duration and not by the 3600 seconds away, and Vivian's power of 50,
        // which was 0 during the trip, is available again.
        game.Restart(TimeSpan.FromHours(1));
        Assert.Equal(50, game.Get<BeeListController>().GetCurrentAvailableExplorerBeePower());
        Assert.Equal((1, trip.Duration), (game.Progress(VIVIAN, "COMPLETE_EXPEDITION"), game.Progress(VIVIAN, "TRAVEL_TIME")));
    }

    [Theory]
    [InlineData(Gardening.DAISY, "Sing Massage Coo", 2, 7)]
    [InlineData("ripe radish", "HARVEST", 2, 6)]
    [InlineData("tired flower", "WATERING", 3, 6)]
    [InlineData("weed", "SHOVELING", 2, 10)]
    [InlineData("MINE_OVERGROWTH_01", "SHEARING", 2, 10)]
    [InlineData("MINE_LOG_01", "AXING", 2, 10)]
    [InlineData("MINE_ROCK_01", "PICKAXING", 2, 10)]
    public void A_bee_flies_to_her_work_does_the_right_thing_there_and_is_free_in_time(string work, string doing, int flight, int visit)
    {
        using var game = HeadlessGame.AtLevel(4);
        var entity = game.Work(work);
        var (pim, place) = (game.FigureOf(PIM), game.ViewOf<GridEntityView>(entity).Transform.Position.AsVector2());

        // For the daisy, with flight 2 and visit 7, she still flies at 1.7 seconds, is at work at
        // 2.6, is still busy at 6.7 and free at 7.3. The arrival may thus vary from 0.3 before to
        // 0.6 after the given second, and the end by 0.3 either way.
        game.Send(PIM, entity).Play(flight - 0.3);
        Assert.Equal("Fly", pim.BeeAnimationName);
        game.Play(0.9).Picture("work-" + work.Replace(' ', '-'));
        Assert.Contains(pim.BeeAnimationName, doing.Split(' '));
        Assert.InRange(Vector2.Distance(pim.Transform.Position.AsVector2(), place), 0, 0.06f);

        Assert.True(game.Play(visit - flight - 0.9).Bee(PIM).BeeModel.HasTask);
        Assert.False(game.Play(0.6).Bee(PIM).BeeModel.HasTask);
        Assert.Equal("Fly", pim.BeeAnimationName);
    }

    [Fact]
    public void A_bee_never_jumps_and_never_rests_for_long_whenever_her_tasks_come()
    {
        using var game = HeadlessGame.AtLevel(3);
        game.Bloom(Gardening.DAISY, 8, 8);
        var (pim, done) = (game.FigureOf(PIM), new HashSet<string?>());
        var (last, framesAtRest) = (pim.SkeletonTransform.Position.AsVector2(), 0);

        game.Send(PIM, game.Clover);
        Watch(seconds: 40);
        game.Send(PIM, game.Plant(Gardening.RADISH, FREE_CELL.X, FREE_CELL.Y));
        Watch(seconds: 110);
        // Other animations may occur as well, but these three must, or a bee who did next to
        // nothing would pass.
        Assert.Superset(new HashSet<string?> { "Fly", "Idle", "HARVEST" }, done);

        // Looks at the figure 30 times a second. A step above 0.25 fails as a jump, and more than
        // 360 frames without movement, which is 12 seconds, fail as too long a rest. Both last and
        // framesAtRest live outside, so a jump at the moment of a new task is caught too.
        void Watch(int seconds)
        {
            for (var frame = 0; frame < seconds * 30; frame++)
            {
                var now = game.Frames(seconds: 1 / 30.0).FigureOf(PIM).SkeletonTransform.Position.AsVector2();
                Assert.InRange(Vector2.Distance(now, last), 0, 0.25f);
                framesAtRest = now == last ? framesAtRest + 1 : 0;
                Assert.InRange(framesAtRest, 0, 12 * 30);
                last = now;
                done.Add(pim.BeeAnimationName);
            }
        }
    }

    [Fact]
    public void Sooner_or_later_a_free_bee_admires_an_ornament()
    {
        using var game = HeadlessGame.AtLevel(3);
        var ornament = game.Get<DecorationController.NewFactory>().Create(new("DECORATION_001"), FREE_CELL, RotationDirection.LEFT);
        var pim = game.FigureOf(PIM);
        // She picks her idle actions herself, so she gets up to 20,000 steps of 0.1 seconds, about
        // 33 minutes of game time. If they run out, the comparison with "Coo" fails.
        for (var frame = 0; frame < 20_000 && pim.BeeAnimationName != "Coo"; frame++)
            game.Frames(seconds: 0.1);

        var place = game.ViewOf<GridEntityView>(ornament).Transform.Position.AsVector2();
        Assert.Equal("Coo", pim.BeeAnimationName);
        Assert.InRange(Vector2.Distance(pim.Transform.Position.AsVector2(), place), 0, 0.1f);
    }

    [Fact]
    public void A_free_bee_empties_the_flower_before_her_and_carries_its_nectar_to_the_bowl()
    {
        using var game = HeadlessGame.AtLevel(3);
        // The counter goes up at the start of a harvest and down at its end, so 1 means that one
        // is under way and 0 that starts and ends are even.
        var (daisy, harvests) = (game.Bloom(Gardening.DAISY, 7, 10), 0);
        daisy.OnFakeHarvestStarted += _ => harvests++;
        daisy.OnFakeHarvestEnd += _ => harvests--;
        var (pim, bowl) = (game.FigureOf(PIM), game.Runtime.Scenes.Find<NectarCollectorView>()!.Transform);
        var ai = pim.Object.Get<GardenBeeAI>()!;
        game.Until(() => ai.CurrentIdleAction == IdleAction.IdleHarvest, "a harvest");

        // Counted from the choice of the harvest, she gathers at 3 seconds, carries at 7.5 with
        // the harvest ended, and rests facing the bowl at 10.5.
        game.Play(3);
        Assert.Equal(("HARVEST", true, 1), (pim.BeeAnimationName, LooksAt(game.ViewOf<GridEntityView>(daisy).Transform), harvests));
        game.Play(4.5);
        Assert.Equal(("Carry", true, 0), (pim.BeeAnimationName, LooksAt(bowl), harvests));
        game.Play(3);
        Assert.Equal(("Idle", true), (pim.BeeAnimationName, LooksAt(bowl)));

        // A positive X scale means that she faces towards greater X. With the bee at 2 and the
        // thing at 5 the right side is true, so the scale must be positive; with the thing at 1 it
        // must not be.
        bool LooksAt(Transform thing) => pim.Transform.LocalScale.X > 0 == pim.Transform.Position.X < thing.Position.X;
    }

    [Fact]
    public void While_nectar_flows_fast_a_bee_fetches_nothing_else_and_leaves_a_trail()
    {
        using var game = HeadlessGame.AtLevel(4);
        var (daisy, harvests) = (game.Bloom("FLOWER_015", 8, 8), 0);
        daisy.OnFakeHarvestStarted += _ => harvests++;
        daisy.OnFakeHarvestEnd += _ => harvests--;
        game.Get<NectarCollectionController>().ApplyFastNectar();
        var pim = game.FigureOf(PIM).Object.Get<GardenBeeAI>()!;

        // At 5.6 seconds after her choice she must still be at a harvest, with one more start than
        // ends.
        game.Until(() => pim.CurrentIdleAction == IdleAction.IdleHarvest, "a harvest").Play(3.6).Picture("fast-nectar").Play(2);
        Assert.Equal((IdleAction.IdleHarvest, 1), (pim.CurrentIdleAction, harvests));
        Assert.NotEqual(0, pim.Object.Find<ParticleSystem>()!.Count);

        // A task breaks off the harvest, and its end has to be reported within the call, since no
        // time is played before the check. Otherwise the flower would go on counting a bee who has
        // left.
        game.Send(PIM, game.Clover);
        Assert.Equal(0, harvests);
    }

    [Fact]
    public void A_flower_gives_drops_for_as_long_as_a_bee_gathers_them()
    {
        using var game = HeadlessGame.AtLevel(5);
        var (moonflower, gatherers) = (game.Bloom("FLOWER_015", 8, 8), new List<int>());
        var drops = game.ViewOf<GridEntityView>(moonflower).Object.At("Reactions")!.Get<SkeletonRenderer>()!;
        // Notes how many bees still show HARVEST when an end is reported. The one distinct value 1
        // means that the gatherer has not changed her animation yet and that the other bee was not
        // gathering too.
        moonflower.OnFakeHarvestEnd += _ => gatherers.Add(CountGatherers());
        game.Get<NectarCollectionController>().ApplyFastNectar();
        Watch(seconds: 40);
        Assert.Equal([1], gatherers.Distinct());

        // The gathering is disturbed in three ways: by a tap on the flower, by entering and
        // leaving the placement menu, and by taking its nectar. Each time a bee must be at the
        // flower first, or the watch would prove nothing.
        Gather().Tap(moonflower);
        Watch(seconds: 3);
        Gather().Tap("Trowel").Await("GardenPlacementMenu").PressBack();
        Watch(seconds: 3);
        Gather();
        // The flower is emptied under the gathering bee. Its drops must last until she stops and
        // be gone 8 seconds later.
        moonflower.DeductNectar(moonflower.Model.CurrentNectar, secondsSinceCollection: 0);
        Watch(seconds: 8);
        Assert.False(drops.Enabled);

        int CountGatherers() => new[] { PIM, DORRIT }.Count(bee => game.FigureOf(bee).BeeAnimationName == "HARVEST");

        HeadlessGame Gather() => game.Until(() => CountGatherers() > 0, "a bee at the flower");

        void Watch(int seconds)
        {
            for (var step = 0; step < seconds * 10; step++)
            {
                game.Play(0.1);
                // The rule goes one way: drops without a bee are allowed, a bee without drops is
                // not.
                Assert.True(drops.Enabled || CountGatherers() == 0, "A bee gathers from a dry flower.");
            }
        }
    }

    [Fact]
    public void A_free_bee_waves_when_she_is_tapped_but_takes_no_tap_from_a_plant()
    {
        using var game = HeadlessGame.AtLevel(3);
        var (pim, daisy) = (game.FigureOf(PIM), game.Bloom(Gardening.DAISY, FREE_CELL.X, FREE_CELL.Y));
        var camera = game.Runtime.Drawing.MainCamera!;
        // With her own will switched off she neither flies away nor changes her animation during
        // the taps; the 6 seconds let an action already begun run out.
        pim.Object.Get<GardenBeeAI>()!.Enabled = false;
        game.Play(6);

        Hover(game.ViewOf<GridEntityView>(daisy).Picture.SpriteRenderer.Bounds.Centre);
        Assert.NotEqual("Wave", pim.BeeAnimationName);
        Hover(camera.ToWorld(new(300, 520)));
        Assert.Equal("Wave", pim.BeeAnimationName);

        // Shifts the figure by the gap between her skeleton and the place, because the skeleton,
        // not the root, has to lie under the tap. "Idle" is set first so that an earlier wave
        // cannot count, and PressBack closes what a tap on the plant may have opened.
        void Hover(Vector2 place)
        {
            pim.SetBeeAnimation("Idle", loop: true);
            pim.Transform.Position += new Vector3(place - pim.SkeletonTransform.Position.AsVector2(), 0);
            game.Frames().TapAt(camera.ToScreen(place)).Play(0.4).PressBack().Play(0.4);
        }
    }

    [Fact]
    public void A_busy_bee_is_at_her_work_when_the_garden_is_shown_again()
    {
        using var game = HeadlessGame.AtLevel(4);
        var rock = game.Work("MINE_ROCK_01");
        // A visit to this rock has a flight of 2 seconds and ends after 10, so she is in the midst
        // of it on the return. Nothing is played before the checks: she must be there at once and
        // not fly in again.
        game.Send(PIM, rock).Restart(TimeSpan.FromSeconds(2));

        var place = game.ViewOf<GridEntityView>(rock).Transform.Position.AsVector2();
        Assert.Equal("PICKAXING", game.FigureOf(PIM).BeeAnimationName);
        Assert.InRange(Vector2.Distance(game.FigureOf(PIM).Transform.Position.AsVector2(), place), 0, 0.06f);
    }
}
