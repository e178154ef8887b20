using Amberlea.Garden;

namespace Amberlea.Tests.Garden;

public sealed class SightTests
{
    [Fact]
    public void A_seedling_behind_a_bloom_is_seen_and_can_be_clicked()
    {
        using var game = HeadlessGame.AtLevel(2);
        var bloom = game.Bloom(Gardening.DAISY, 7, 7);
        game.Play(2);
        Assert.Equal(1, Opacity());

        var seedling = game.Plant(Gardening.DAISY, 8, 8);
        game.Play(2);
        Assert.InRange(Opacity(), 0.5f, 0.8f);
        game.Tap(seedling);
        Assert.Same(seedling, game.Get<EntityStatusPanelSceneController>().ShownView?.Entity);

        float Opacity() => game.ViewOf<FlowerView>(bloom).Picture.SpriteRenderer.Color.A;
    }

    [Fact]
    public void When_the_garden_opens_no_time_lies_on_another_or_on_a_marker_or_under_a_button()
    {
        using var game = HeadlessGame.AtLevel(4);
        for (var (x, y) = (6, 6); y <= 8; (x, y) = x < 9 ? (x + 1, y) : (6, y + 1))
        {
            if (game.Views.HasEntity(new(x, y)))
                continue;

            var plant = game.Plant("FLOWER_109", x, y);
            plant.Interact();
            plant.InteractionTimer!.HurryTimerFully();
            if (x != 7)
                plant.CollectInteractionRewards();
        }

        game.Restart().Play(1).Picture("garden-times");
        var plants = game.Views.Object.FindAll<ProgressableEntityUI>().ToList();
        var times = plants.Where(plant => plant.IsTimerDisplaying).Select(plant => plant.TimerText!.Bounds).ToList();
        var markers = plants.Where(plant => plant.EntityActionMarker.IsShowing).Select(plant => plant.EntityActionMarker.Bounds).ToList();
        Assert.InRange(times.Count, 2, plants.Count(plant => plant.TimerText is not null) - 1);
        Assert.DoesNotContain(times, time => markers.Exists(time.Overlaps) || times.Exists(other => other != time && time.Overlaps(other)));

        var moved = plants.First(plant => plant.IsTimerDisplaying);
        var way = game.Middle("Trowel") - game.Runtime.Drawing.MainCamera!.ToScreen(moved.TimerText!.Bounds.Centre);
        game.Drag(game.Runtime.Screen.Size / 2, (game.Runtime.Screen.Size / 2) + way);
        Assert.Equal((true, false), (moved.TimerText.WantsRoom, moved.IsTimerDisplaying));
    }
}
