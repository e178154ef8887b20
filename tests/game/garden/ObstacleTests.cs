/*
 * Covers what stands in the player's way in the garden, and the decorations behind it. Obstacles
 * are worked through Clear, which runs one visit and taps the marker of its reward; the tests then
 * check fog, progress, tools and saved state. Cells are fixed places of the starting garden, and
 * MineAt has to be asked again after a restart, which builds new controllers. Rewards and
 * decorations are checked against the game's own data.
 */
using System.Numerics;
using Amberlea.Events;
using Amberlea.Garden;
using Amberlea.Tests.Events;

namespace Amberlea.Tests.Garden;

public sealed class ObstacleTests
{
    private const string SHEARS = "ITEM_035";

    [Fact]
    public void A_bramble_takes_two_visits_keeps_its_progress_and_then_lifts_the_fog_for_good()
    {
        using var game = HeadlessGame.AtLevel(4);
        Assert.Equal(12, game.Views.AllMineViews.Values.Count(view => !view.IsInFog));
        var bramble = MineAt(game, 10, 3);
        // Four shears are just enough: one each for (10, 5) and (11, 6), two for the bramble. The
        // tap falls on a bramble still in fog, so no panel opens.
        game.Give(SHEARS, 4).Tap(bramble);
        Assert.Equal("GardenScene", game.Screens);

        Clear(game, MineAt(game, 10, 5));
        Assert.False(game.ViewOf<MineView>(bramble).IsInFog);
        Clear(game, MineAt(game, 11, 6));
        // Read before the first of the bramble's two visits, so the 8 further on is what both give
        // together.
        var dust = game.Amount("ITEM_XP");
        Clear(game, bramble);

        game.Restart();
        // The half-cleared bramble is the only obstacle that differs from its default, so it alone
        // is in the save.
        Assert.Equal(bramble.EntityID, Assert.Single(game.Garden.Model.AllMineModels.Values, mine => !mine.IsDefault).EntityID);
        // One visit is not enough to open what lies behind.
        Assert.True(game.ViewOf<MineView>(MineAt(game, 10, 1)).IsInFog);
        Clear(game, MineAt(game, 10, 3));
        Assert.Equal((0, dust + 8), (game.Amount(SHEARS), game.Amount("ITEM_XP")));
        Assert.Equal("MINE_ROCK_02_OPEN", game.PictureOf(MineAt(game, 10, 1)));

        game.Restart();
        // The three cleared obstacles must not return with the starting garden, and the lifted fog
        // has to be worked out again from the gaps they left.
        Assert.Equal(66, game.Garden.AllMineControllers.Count);
        Assert.False(game.ViewOf<MineView>(MineAt(game, 10, 1)).IsInFog);
        Assert.True(game.ViewOf<MineView>(MineAt(game, 0, 0)).IsInFog);
    }

    [Theory]
    [InlineData(3, false)]
    [InlineData(4, true)]
    public void An_open_obstacle_takes_taps_from_level_four(int level, bool opensPanel)
    {
        using var game = HeadlessGame.AtLevel(level);
        game.Tap(MineAt(game, 11, 6));
        Assert.Equal(opensPanel, game.Get<EntityStatusPanelSceneController>().IsLoaded);
    }

    [Fact]
    public void Events_bring_no_tool_after_the_last_obstacle_that_it_clears()
    {
        using var game = HeadlessGame.AtLevel(4);
        var (rewards, snail) = (game.Get<RewardGenerationController>(), game.Get<SnailEventController.Factory>().Create(
            new(new("SNAIL"), game.Now.AddDays(1), game.Now, freeItemGiven: false)));
        // Drawn filters this array, so its results come in this order however the draws fall.
        ID[] tools = [new(SHEARS), new("ITEM_034"), new("ITEM_036")];
        Assert.Equal(tools, Drawn());

        // Copied to a list first, because Destroy changes the collection that is being walked
        // through. Only rocks remain, and with them a single tool.
        foreach (var mine in game.Garden.AllMineControllers.Values.Where(mine => mine.MineType != MineType.Rock).ToList())
            game.Garden.Destroy(mine.EntityID);
        Assert.Equal(["ITEM_034"], Drawn().Select(tool => tool.Value));

        IEnumerable<ID> Drawn()
        {
            HashSet<ID?> drawn = [];
            // Rewards are random; 50 rounds over all tiers and the snail's list make it very
            // unlikely that a possible tool is missed.
            for (var i = 0; i < 50; i++)
            {
                drawn.UnionWith(Enum.GetValues<RewardTier>().Select(tier => rewards.GetRandomRewardForTier(tier)?.ItemAmount.ItemID));
                snail.ClearListAndRepopulate();
                drawn.UnionWith(snail.ItemList);
            }

            return tools.Where(drawn.Contains);
        }
    }

    [Fact]
    public void Every_decoration_shows_in_each_of_its_directions()
    {
        using var game = HeadlessGame.AtLevel(4);
        // Remembers how many log lines there were, so that only warnings from the decorations
        // count.
        var lines = game.Lines.Count;
        foreach (var data in game.Get<DataStore>().Get<DecorationData>().Items)
        {
            // A decoration that can't turn is shown in the first direction only.
            foreach (var direction in Enum.GetValues<RotationDirection>().Take(data.IsRotatable ? 2 : 1))
            {
                var decoration = game.Get<DecorationController.NewFactory>().Create(data.ID, new(8, 6), direction);
                game.Frames(5);
                Assert.True(game.ViewOf<DecorationView>(decoration).IsAssetLoaded, $"{data.ID} from the {direction}");
                // All of them use the same cell, so each has to go before the next can be
                // registered.
                game.Garden.Destroy(decoration.EntityID);
            }
        }

        Assert.DoesNotContain(game.Lines.Skip(lines), line => line.Level == LogLevel.Warning);
    }

    [Fact]
    public void A_decoration_behind_obstacles_is_dim_until_the_way_is_cleared()
    {
        using var game = HeadlessGame.AtLevel(4);
        game.Garden.Destroy(MineAt(game, 2, 8).EntityID);
        var bath = game.Get<DecorationController.NewFactory>().Create(new("DECORATION_003"), new(2, 8), RotationDirection.LEFT);
        var picture = game.Play(0.2).ViewOf<DecorationView>(bath).Picture.SpriteRenderer;
        Assert.Equal((0.5f, false), (picture.Color.R, game.Garden.IsEntityDiscovered(bath.ItemID)));

        // No frame is played after this: brightness and discovery must change as soon as the
        // neighbour is gone.
        game.Garden.Destroy(MineAt(game, 3, 8).EntityID);
        Assert.Equal((1, true), (picture.Color.R, game.Garden.IsEntityDiscovered(bath.ItemID)));
    }

    /// <summary>
    /// Throws when the cell is empty or holds something else, so a wrong coordinate fails here and
    /// not in a later check.
    /// </summary>
    private static MineController MineAt(HeadlessGame game, int x, int y) => (MineController)game.Views.GridEntityViews[new(x, y)].Entity;

    /// <summary>One visit, and a tap on the marker of its reward.</summary>
    private static void Clear(HeadlessGame game, MineController mine)
    {
        // Brings the obstacle into the window first, since the tap further down goes to a point on
        // the screen.
        game.Get<CameraController>().TeleportTo(game.ViewOf<MineView>(mine).Transform.Position.AsVector2());
        Assert.Equal(ActionMarkerType.Collect, game.Tend(mine).Play(0.2).MarkerOf(mine));
        // The reward is taken by its marker, so the tap aims at the middle of the marker's box and
        // not at the obstacle.
        var marker = game.ViewOf<MineView>(mine).UI.EntityActionMarker.Object.Find<BoxShape>()!;
        game.TapAt(game.Runtime.Drawing.MainCamera!.ToScreen(marker.Bounds.Centre));
    }
}
