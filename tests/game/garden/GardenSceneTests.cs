using System.Numerics;
using Amberlea.Garden;
using Engine;

namespace Amberlea.Tests.Garden;

public class GardenSceneTests
{
    [Fact]
    public void A_drag_that_begins_on_a_plant_moves_the_garden_and_is_no_tap()
    {
        using var game = HeadlessGame.New();
        var camera = game.Runtime.Drawing.MainCamera!;
        var plant = game.Runtime.Scenes.Find<Wobble>()!;
        var start = Middle();
        game.Drag(start, start + new Vector2(60, -40));
        Assert.Equal(start + new Vector2(60, -40), Middle(), (a, b) => Vector2.Distance(a, b) < 3);
        Assert.Null(plant.Object.At("Crumbs"));

        game.TapAt(Middle());
        Assert.NotNull(plant.Object.At("Crumbs"));
        game.Play(2);
        Assert.Null(plant.Object.At("Crumbs"));

        Vector2 Middle() => camera.ToScreen(plant.Object.Get<HitShape>()!.Bounds.Centre);
    }
}
