/*
 * Looks at the garden scene as a player meets it: the opening, the first view, the drifting light,
 * the memory its pictures take and what is left once it is closed. Each test steps a headless game
 * through frames with Play, Frames or Until and reads cameras, renderers and scene objects
 * directly. Conditions given to Until are run again and again while the game goes on, and one test
 * uses that to gather data.
 */
using System.Runtime.CompilerServices;
using Amberlea.App;
using Amberlea.Cutscenes;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Services;

namespace Amberlea.Tests.Garden;

public class GardenSceneTests
{
    [Fact]
    public void A_new_player_sees_both_opening_cutscenes_and_may_move_the_camera_from_level_three()
    {
        using var game = HeadlessGame.BeforeLogin();
        var way = new Shortcut(game.Runtime) { KeepsOpening = true };
        game.Until(() => way.IsThere, "the garden", way.Step);
        var (cutscenes, levels, seen) = (game.Get<CutsceneSceneController>(), game.Get<MilestoneManager>(), new List<string>());
        // Subscribed before the first cutscene can end, since an ending that comes earlier would
        // be missing from the list.
        cutscenes.OnCutsceneEnded += seen.Add;
        var curtain = game.Runtime.Scenes.Find<OpeningCurtain>();
        for (var i = 0; i < 2; i++)
        {
            game.Until(() => cutscenes.IsLoaded, "a cutscene");
            // The curtain has to be fully opaque as each cutscene starts, or the garden would show
            // through between the two.
            Assert.Equal(1, curtain!.Image.Alpha);
            // Waits for the ending of this very round: one name in the list for i = 0, two for i =
            // 1.
            game.Play(2).Tap("Skip").Until(() => seen.Count > i, "its end");
        }

        Assert.Equal(["CUTSCENE_NEWGAME", "CUTSCENE_GARDEN_INTRO"], seen);
        Assert.False(game.Play().Runtime.Scenes.Find<OpeningCurtain>().Exists());

        while (levels.PlayerLevel < 3)
        {
            // Checked before each gift, so the lock is seen to hold at every step below level
            // three.
            Assert.True(game.Get<CameraController>().LockCamera);
            game.Give("ITEM_XP");
        }

        Assert.False(game.Get<CameraController>().LockCamera);
    }

    [Theory]
    [InlineData(1280)]
    [InlineData(1720)]
    [InlineData(960)]
    public void The_first_view_shows_the_hive_and_the_seedling_whole(int width)
    {
        using var game = HeadlessGame.New().Resize(width, 720);
        var seen = game.Play(3).Picture($"first-view-{width}").Runtime.Drawing.MainCamera!.Seen;
        var hive = game.Runtime.Scenes.Find<GardenInWorldHiveView>()!.Object.Find<AddressableSpriteRenderer>()!;
        // Bounds are upright rectangles, so when the lowest and highest corners are in view, the
        // whole picture is.
        Assert.All(
            [hive.SpriteRenderer.Bounds, game.ViewOf<FlowerView>(game.Clover).Picture.SpriteRenderer.Bounds],
            bounds => Assert.True(seen.Contains(bounds.Min) && seen.Contains(bounds.Max), $"{bounds} is cut by {seen}."));
    }

    [Fact]
    public void A_garden_that_was_left_is_no_longer_in_memory()
    {
        using var game = HeadlessGame.AtLevel(12);
        var garden = Leave(game);
        // Collects only after Leave has returned, because its locals would still hold parts of the
        // garden.
        GC.Collect();
        Assert.False(garden.IsAlive);

        // In a method of its own, since the stack may hold things longer than they are used.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Leave(HeadlessGame game)
        {
            var garden = new WeakReference(game.Get<GardenSceneController>().Scene);
            // The settings panel is opened and closed first, so that a reference it kept to the
            // garden would be found out too.
            var panel = game.Get<SettingsPanelSceneController>();
            panel.OpenMenuAsync().Forget();
            game.Play();
            panel.CloseMenuAsync().Forget();
            game.Play().Get<HiveSceneController>().SwitchToSceneAsync().Forget();
            game.Play(3).Runtime.Drawing.Draw();
            return garden;
        }
    }

    [Fact]
    public void Rays_of_light_drift_to_the_left_and_come_round_again_unseen()
    {
        using var game = HeadlessGame.AtLevel(4);
        var band = game.Runtime.Scenes.Find<LightRayController>()!;
        var rays = band.Object.FindAll<LightRayView>().ToList();
        var cameRound = new HashSet<LightRayView>();
        Assert.Equal(5, rays.Count);
        // 400 steps of 0.1 seconds make 40 seconds, in which each of the five rays has to come
        // round at least once.
        for (var step = 0; step < 400; step++)
        {
            var before = rays.ConvertAll(ray => ray.Transform.LocalPosition.X);
            game.Frames(seconds: 0.1);
            // Drifting left makes X smaller, so a ray whose X did not fall during the step has
            // jumped back to the right.
            foreach (var (ray, x) in rays.Zip(before).Where(ray => ray.First.Transform.LocalPosition.X >= ray.Second))
            {
                // Here x is the place before the jump: with an extent of 10 and a width of 2, it
                // must lie below -12. The colour is read after the jump, when the ray must be all
                // but transparent.
                Assert.True(x < -band.HorizontalExtent - ray.Width, $"A ray turned back at {x}.");
                Assert.InRange(ray.SpriteRenderer.Color.A, 0, 0.05f);
                cameRound.Add(ray);
            }
        }

        Assert.Equal(rays.Count, cameRound.Count);
    }

    [Fact]
    public void Its_pictures_fit_into_a_small_graphics_card_and_so_does_a_garden_with_every_kind_in_it()
    {
        using var game = HeadlessGame.New();
        var pages = new HashSet<PicturePage>();
        game.Get<CameraController>().ZoomByScalar(10);
        // The condition gathers the atlas pages of each drawing as it is asked, and ends the wait
        // once the game clock has passed 20 seconds.
        game.Until(() =>
        {
            foreach (var piece in game.Runtime.Drawing.Draw().Pieces)
                if (piece.Atlas is PicturePage page)
                    pages.Add(page);
            return game.Runtime.Clock.GameSeconds > 20;
        }, "the whole garden");
        // Guards against an empty harvest, with which the upper limit would hold for no reason.
        Assert.Contains(game.Runtime.Pictures.Find("HiveSprite_0").Page, pages);
        Assert.InRange(Megabytes(pages), 1, 64);

        // Whole pages are added, since one picture in use brings its entire page into memory.
        pages.UnionWith(PictureIndex.Read(Path.Combine(ContentFolder.Find(), "pictures")).Pictures
            .Where(p => new[] { "FLOWER_", "TREE_", "DECORATION_" }.Any(p.Key.StartsWith)).Select(p => p.Value.Page));
        Assert.InRange(Megabytes(pages), 1, 128);

        // A page of 1024 by 1024 counts as 4/3 * 4 = 5.33 megabytes, so twelve of them come to
        // about 64.
        static double Megabytes(IEnumerable<PicturePage> pages) => pages.Sum(p => 4.0 / 3 * 4 * p.Width * p.Height) / (1 << 20);
    }
}
