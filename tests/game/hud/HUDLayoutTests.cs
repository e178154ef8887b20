using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Hive;
using Amberlea.Overworld;
using Amberlea.Shop;
using Amberlea.Tests.Events;
using Amberlea.Tests.Overworld;
using Amberlea.Tutorials;

namespace Amberlea.Tests.HUD;

public sealed class HUDLayoutTests
{
    private static readonly string[] HOLDINGS =
    [
        "ITEM_001", "ITEM_034", "ITEM_035", "ITEM_036", "ITEM_HURRY_PLANTS", "ITEM_FAST_NECTAR", "ITEM_HURRY_EXPEDITIONS", "ITEM_124",
        "BUNDLE_WOOD", "UPGRADE_CLEARFOG_001", "DISCOVERY_FORESTFRIEND_001",
    ];

    [Fact]
    public void With_everything_showing_no_two_HUDs_overlap_in_any_world_or_window()
    {
        using var game = EventPlay.At(EventPlay.FAIR).WaitUntil(EventPlay.FAIR.AddMinutes(2)).GoOn();
        foreach (var item in HOLDINGS)
            game.Give(item, 2);
        var tutorials = game.Bucket<TutorialListModel>();
        (tutorials.HintTutorialModel, tutorials.HintPanelCollapsed) = (new() { CurrentIndex = 12 }, false);
        game.Restart();
        game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        game.Get<ShopOfferController>().ActivateNewShopOffer(ShopOfferController.SKU_STARTERPACK_08);
        game.GoOn().Runtime.Device.HasNetwork = false;
        game.Play(6);

        Check("garden");
        Assert.NotNull(game.Find("Box/Shop").Find<Countdown>());
        game.Tap("Trowel");
        Check("edit-menu");
        game.Tap("Trowel").Play().Tap("Travel/Hive").Play(3);
        Check("hive");
        game.Get<HiveManager>().EnterMergeMode(isEnteringMergeMode: true);
        Check("merge-table");
        game.OpenMap().Play().Tap("Town");
        Check("map");
        game.Get<BuildingSceneLookup>().Get(BuildingSceneLookup.GARDEN_STORE).SwitchToSceneAsync().Forget();
        Check("store");
        game.PressBack().Play(3).Get<BuildingSceneLookup>().Get(new("FORESTFRIEND_001")).SwitchToSceneAsync().Forget();
        Check("house");
        Assert.False(Place("Wishes/Paper").Overlaps(Place("HintPanel/Holder/Tab")), "The hint's tab lies on the friend's wishes.");

        Rect Place(string path) => ((UiRect)game.Find(path).Transform).WorldRect;

        void Check(string place)
        {
            game.Play(3).Settle().Play(2);
            foreach (var width in (int[])[1720, 960, 1280])
            {
                var boxes = Boxes(game.Resize(width, 720).Picture($"hud-{place}-{width}")).ToList();
                Assert.True(boxes.Count >= 4, $"{place} shows only {string.Join(", ", boxes)}.");
                Assert.Empty(boxes.Where(box => box.Rect.X < 0 || box.Rect.Y < 0 || box.Rect.Right > width + 2 || box.Rect.Top > 720)
                    .Select(box => $"{place} at {width}: {box} is cut off"));
                Assert.Empty(boxes.SelectMany(_ => boxes, (one, other) => (one, other))
                    .Where(pair => pair.one.Scene != pair.other.Scene && pair.one.Rect.Overlaps(pair.other.Rect))
                    .Select(pair => $"{place} at {width}: {pair.one} lies on {pair.other}"));
            }
        }
    }

    /// <summary>The outermost pictures of all HUDs and side panels that are on the screen.</summary>
    private static IEnumerable<Box> Boxes(HeadlessGame game)
    {
        var window = new Rect(Vector2.Zero, game.Runtime.Screen.Size);
        return game.Runtime.Scenes.Loaded
            .SelectMany(scene => scene.FindAll<Canvas>())
            .Where(canvas => canvas is { IsOn: true, IsInWorld: false, SortOrder: >= CanvasOrder.SIDE_PANEL and <= CanvasOrder.TUTORIAL })
            .SelectMany(canvas => Outermost(canvas.Object))
            .Select(image => new Box(image.Object.Scene.Name, image.Object.Name, image.Rect.WorldRect))
            .Where(box => box.Rect.Width > 0 && box.Rect.Width < window.Width && box.Rect.Overlaps(window));

        static IEnumerable<Image> Outermost(SceneObject at) =>
            !at.Active || at.Get<ClipArea>() is not null || at.Get<Group>() is { Alpha: 0 } ? []
            : at.Get<Image>() is { IsOn: true, Alpha: > 0 } image ? [image]
            : at.Children.SelectMany(Outermost);
    }

    private sealed record Box(string Scene, string Name, Rect Rect)
    {
        public override string ToString() => $"{Scene}/{Name}";
    }
}
