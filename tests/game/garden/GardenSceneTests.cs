using System.Numerics;
using Amberlea.Garden;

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

    [Fact]
    public void Bees_leave_each_other_room_at_the_flowers_and_finish_waving_before_they_go_on()
    {
        using var game = HeadlessGame.New();
        var bees = game.Runtime.Scenes.Find<FlyingBee>()!.Object.Scene.FindAll<FlyingBee>().ToArray();
        Assert.Equal(3, bees.Length);
        var visits = 0;
        for (var second = 0; second < 60; second++)
        {
            var before = Places();
            game.Play(0.5);
            var resting = Places().Where(before.Contains).ToArray();
            visits += resting.Length;
            Assert.All(resting, a => Assert.All(resting.Where(b => b != a), b => Assert.InRange(Vector2.Distance(a, b), 0.8f, 12)));
        }

        Assert.NotEqual(0, visits);
        game.Until(() => Manner() == "Fly", "a bee that leaves").Until(() => Manner() == "Idle", "a bee that has arrived");
        game.TapAt(game.Runtime.Drawing.MainCamera!.ToScreen(bees[0].Object.Get<HitShape>()!.Bounds.Centre));
        Assert.Equal("Wave", Manner());
        game.Play(1);
        Assert.Equal("Wave", Manner());
        game.Play(1);
        Assert.NotEqual("Wave", Manner());

        Vector2[] Places() => [.. bees.Select(b => new Vector2(b.Transform.Position.X, b.Transform.Position.Y))];
        string Manner() => bees[0].Object.Find<SkeletonRenderer>()!.Skeleton!.Playing()!.Animation.Name;
    }

    [Fact]
    public void Its_pictures_fit_into_a_small_graphics_card_and_so_does_a_garden_with_every_kind_in_it()
    {
        using var game = HeadlessGame.New();
        var pages = new HashSet<PicturePage>();
        game.Tap("Canvas/Buttons/Garden");
        game.Until(() =>
        {
            foreach (var piece in game.Runtime.Drawing.Draw().Pieces)
                if (piece.Sheet is PicturePage page)
                    pages.Add(page);
            return game.Runtime.Clock.GameSeconds > 20;
        }, "the whole garden");
        Assert.Contains(game.Runtime.Pictures.Find("HIVE_1").Page, pages);
        Assert.InRange(Megabytes(pages), 1, 64);

        pages.UnionWith(PictureIndex.Read(Path.Combine(ContentFolder.Find(), "pictures")).Pictures
            .Where(p => new[] { "FLOWER_", "TREE_", "DECORATION_" }.Any(p.Key.StartsWith)).Select(p => p.Value.Page));
        Assert.InRange(Megabytes(pages), 1, 128);

        static double Megabytes(IEnumerable<PicturePage> pages) => pages.Sum(p => 4.0 / 3 * 4 * p.Width * p.Height) / (1 << 20);
    }
}
