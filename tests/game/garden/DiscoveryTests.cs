using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Garden;
using Amberlea.HUD;
using Amberlea.Levels;
using static Amberlea.Tests.Garden.Gardening;

namespace Amberlea.Tests.Garden;

public sealed class DiscoveryTests
{
    private const string BANNER = "NewFlowerDiscoveredScene";

    [Theory]
    [InlineData(2, "nothing")]
    [InlineData(4, "a journey of the camera")]
    [InlineData(1, "a level")]
    [InlineData(5, "a cutscene")]
    public void A_first_bloom_is_shown_close_and_then_all_is_as_before_whatever_was_going_on(int level, string meanwhile)
    {
        using var game = HeadlessGame.AtLevel(level);
        var (camera, levels, other) = (game.Get<CameraController>(), game.Get<MilestoneManager>(), game.Plant(DAISY, 9, 7));
        var zoom = camera.CurrentZoom;
        var arrows = game.Runtime.Scenes.Find<OffScreenIndicatorPanel>()!;
        arrows.RegisterIndicatorTarget(arrows.Object.Scene.Add("Far away", new Vector3(50, 0, 0)));
        var arrow = arrows.Object.Children[^1];
        Ripen(game, game.Clover);
        if (meanwhile == "a level")
            Assert.Equal(1, levels.GetXPTargetForLevel(level) - levels.GetCurrentXP());
        if (meanwhile == "a journey of the camera")
            camera.AutoPanSequence(new(0, 4), duration: 1, Ease.Linear, "test");
        if (meanwhile == "a cutscene")
            game.Get<CutsceneSceneController>().StartCutsceneAsync("CUTSCENE_LEVEL_008", displayAsOverlay: true).Forget();
        game.Clover.CollectInteractionCooldownRewards();
        game.Play(0.5);
        Assert.Contains("_grow_", game.PictureOf(game.Clover), StringComparison.Ordinal);
        Assert.Null(game.MarkerOf(other));
        if (meanwhile == "a level")
            game.Await("LevelUpModalDialog").Play(3).Tap("Buttons/Accept");
        if (meanwhile == "a cutscene")
            game.Play(10).Tap("Skip");

        game.Await(BANNER).Play(1.5).Picture("discovery");
        Assert.Equal(0.3f, camera.CurrentZoom, tolerance: 0.001f);
        Assert.Contains("_Active", game.PictureOf(game.Clover), StringComparison.Ordinal);
        Assert.False(arrow.Active);

        AwaitEnd(game);
        Assert.True(arrow.Active);
        Assert.Equal(zoom, camera.CurrentZoom, tolerance: 0.001f);
        Assert.Equal((level < 3, ActionMarkerType.DoAction), (camera.LockCamera, game.MarkerOf(other)));
        game.Tend(other).Tap(other);
        Assert.Equal(1, other.SequenceModel.InteractionCount);
    }

    [Fact]
    public void A_second_discovery_waits_for_the_camera_and_the_bars_of_the_first()
    {
        using var game = HeadlessGame.AtLevel(5);
        var (camera, daisy) = (game.Get<CameraController>(), game.Plant(DAISY, 9, 7));
        var zoom = camera.CurrentZoom;
        Ripen(game, game.Clover);
        Ripen(game, daisy);
        game.Tap(game.Clover).Await(BANNER).Until(() => camera.CurrentZoom > 0.31f, "the way back");
        daisy.CollectInteractionCooldownRewards();

        game.Until(() => game.PictureOf(daisy).Contains("Active", StringComparison.Ordinal), "the second bloom");
        Assert.True(game.Get<LetterboxingViewHUDSceneController>().IsLoaded);
        Assert.True(game.Views.IsDiscoveryAnimationPlaying);
        AwaitEnd(game);
        Assert.Equal(zoom, camera.CurrentZoom, tolerance: 0.001f);
    }

    [Fact]
    public void A_plant_that_is_taken_away_during_its_discovery_leaves_the_game_playable()
    {
        using var game = HeadlessGame.AtLevel(5);
        var radish = game.Plant(RADISH, 9, 7);
        Ripen(game, radish);
        game.Tap(radish).Garden.DestroyEventCrops([radish.ItemID]);
        AwaitEnd(game);
        game.Tend(game.Clover).Tap(game.Clover);
        Assert.Equal(1, game.Clover.SequenceModel.InteractionCount);
    }

    /// <summary>Brings a seedling to where the next tap opens it.</summary>
    private static void Ripen(HeadlessGame game, PlantController plant)
    {
        for (var visit = 1; visit < plant.SequenceModel.CurrentElement.InteractionTarget; visit++)
            game.Tend(plant).Tap(plant);
        Assert.True(plant.SequenceModel.IsLastVisitOfStage);
        game.Tend(plant);
    }

    private static void AwaitEnd(HeadlessGame game) => game
        .Until(() => !game.Views.IsDiscoveryAnimationPlaying && game.Screens == "GardenScene", "the end of the discovery")
        .Until(() => !game.Get<LetterboxingViewHUDSceneController>().IsLoadingOrLoaded, "the end of the bars")
        .Play(0.2);
}
