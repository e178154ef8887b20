using System.Numerics;
using Amberlea.Audio;
using Amberlea.Garden;
using Amberlea.Tests.Engine;
using Engine;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Data;

namespace Amberlea.Tests.Garden;

public class GardenSceneTests
{
    [Fact]
    public void A_drag_that_begins_on_a_plant_moves_the_garden_and_is_no_tap()
    {
        using var game = new TestRuntime();
        var runtime = game.Runtime;
        runtime.Install(b =>
        {
            b.Instance(new FoundationUserData(runtime.Device));
            b.Bind<EventBus>();
            b.Bind<AudioController>();
        });
        runtime.Scenes.Register(typeof(GardenScene).Assembly);
        var garden = runtime.Scenes.Load("GardenScene");
        game.Frame(2);

        var camera = garden.Scene.Find<Camera>()!;
        var plant = garden.Scene.FindAll<Petals>().First();
        var start = camera.ToScreen(plant.Object.Get<HitShape>()!.Bounds.Centre);
        runtime.Input.Press(-1, start);
        game.Frame();
        runtime.Input.Move(-1, start + new Vector2(120, -40));
        game.Frame(60);
        runtime.Input.Release(-1, start + new Vector2(120, -40));
        game.Frame();
        Assert.Equal(start + new Vector2(120, -40), camera.ToScreen(plant.Object.Get<HitShape>()!.Bounds.Centre), (a, b) => Vector2.Distance(a, b) < 3);
        Assert.Null(plant.Object.At("Petals"));

        start = camera.ToScreen(plant.Object.Get<HitShape>()!.Bounds.Centre);
        runtime.Input.Press(-1, start);
        game.Frame();
        runtime.Input.Release(-1, start);
        game.Frame();
        Assert.NotNull(plant.Object.At("Petals"));
        game.Frame(120);
        Assert.Null(plant.Object.At("Petals"));
        Assert.Empty(game.Lines);
    }
}
