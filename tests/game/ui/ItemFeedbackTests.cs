/*
 * Follows the small views that show what the player has just gained, from the spot where they
 * appear to the counter that receives them. The constructor builds a bare screen with a plant and
 * a counter, registers both as spots and loads the feedback overlay on top. Tests then add items
 * with a context id, which selects the spot, and advance the clock by fractions of a second.
 * Positions, scales and the number of views are read from the overlay's canvas.
 */
using System.Numerics;

namespace Amberlea.Tests.UI;

public sealed class ItemFeedbackTests : IDisposable
{
    private static readonly ContextID PLANT = new("TestPlant");

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(1);
    private readonly Container _screen;
    private readonly SceneHandle _overlay;
    private readonly SceneObject _counter;

    public ItemFeedbackTests()
    {
        // The size is fixed before the spots are placed, because the tests compare exact
        // positions.
        _game.Resize(1920, 1080);
        SceneObject? plant = null, counter = null;
        _screen = _game.Show(
            scene =>
            {
                var canvas = scene.AddCanvas("Canvas");
                plant = canvas.AddPanel("Plant", Layout.BottomLeft(0, 0).Moved(400, 300));
                counter = canvas.AddPanel("Counter", Layout.BottomLeft(0, 0).Moved(1400, 450));
            },
            bindings => bindings.Bind<ViewContextListController>()).Container;
        _counter = counter!;
        Spots.Register(PLANT, plant!, () => new(plant!.Transform.Position, false));
        // Unlike the plant, the counter names a Receiver, so nectar can fly there and make it
        // swell on arrival.
        Spots.Register(
            new ContextID(CurrencyType.NECTAR), _counter, () => new(_counter.Transform.Position, false) { Receiver = _counter.Transform });
        // Loaded with the screen's container, which holds the list of spots that the overlay has
        // to look up.
        _overlay = _game.Runtime.Scenes.Load("ItemFeedbackHUD", _screen);
        _game.Play(0.05);
    }

    private ViewContextListController Spots => _screen.Resolve<ViewContextListController>();

    private ItemManager Items => _game.Get<ItemManager>();

    /// <summary>
    /// Reads the canvas anew at each use, so it reflects the views alive at that moment.
    /// </summary>
    private IReadOnlyList<SceneObject> Shown => _overlay.Scene.At("Canvas")!.Children;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Gains_from_one_spot_follow_one_another()
    {
        Items.AddItems(new ReadOnlyItemCollection([Some("ITEM_001", 1), Some("ITEM_101", 3), Some("ITEM_030", 1)]), PLANT);
        // No spot is registered under this name, so this gain must add no view to the counts
        // below.
        Items.AddAmount(Some("ITEM_001", 1), new ContextID("Nowhere"));
        var counts = new List<int>();
        // Samples at 0.1 seconds and then every 0.4, ten times, up to 3.7. The three gains start
        // one after another, so the count climbs to 3 at 1.7 seconds and then falls to 0.
        for (_game.Play(0.1); counts.Count < 10; _game.Play(0.4))
            counts.Add(Shown.Count);
        Assert.Equal([1, 1, 2, 2, 3, 2, 2, 1, 1, 0], counts);
    }

    [Fact]
    public void Money_flies_to_its_counter_and_other_things_fade_where_nothing_waits_for_them()
    {
        Items.AddAmount(Some("ITEM_NECTAR", 1), PLANT);
        _game.Play(0.7);
        var nectar = Assert.Single(Shown);
        Assert.Equal("1", TextOf(nectar, "Amount"));
        // It rises first: the plant stands at height 300 and the view is now 150 above it. It
        // still hovers there at 1.15 seconds, is on its way by 1.5 and has landed by 1.7.
        Assert.Equal(new Vector3(400, 450, 0), nectar.Transform.Position);
        _game.Play(0.45);
        Assert.Equal(450, nectar.Transform.Position.Y, 1);
        _game.Play(0.35);
        Assert.True(nectar.Transform.Position.X > 500);
        Assert.Equal(1, _counter.Transform.LocalScale.X);
        _game.Play(0.2);
        Assert.Empty(Shown);
        Assert.True(_counter.Transform.LocalScale.X > 1);

        // No receiver is registered for this item, so it fades in place and is gone after 1.2
        // seconds, sooner than a view that flies.
        Items.AddAmount(Some("ITEM_HC", 1), PLANT);
        _game.Play(1.05);
        Assert.Single(Shown);
        _game.Play(0.15);
        Assert.Empty(Shown);

        _game.Give("ITEM_101", 12);
        // Shows a view for 5 without changing what is owned. The 12 given just before must neither
        // appear nor be added to the amount.
        _overlay.Scene.Find<ItemFeedbackViewListController>()!.FakeItemChanged(Some("ITEM_101", 5), PLANT);
        _game.Play(0.1);
        Assert.Equal("5", TextOf(Assert.Single(Shown), "Amount"));
        _game.Play(1.7);
        Assert.Single(Shown);
        _game.Play(0.2);
        Assert.Empty(Shown);
    }

    [Theory]
    [InlineData("ITEM_101", "Item")]
    [InlineData("ITEM_FLOWER_COMMONa", "ItemBundle")]
    [InlineData("ITEM_TOKEN_GARDEN", "ITEM_TOKEN_GARDEN")]
    public void A_thing_flies_to_where_the_player_will_find_it(string item, string expected)
    {
        // All three places are open to every case, so the token has to prefer the place with its
        // own id over the general one.
        var places = new[] { "Item", "ItemBundle", "ITEM_TOKEN_GARDEN" }.Select(name => _counter.AddPanel(name, Layout.Centre(0, 0))).ToList();
        foreach (var place in places)
            Spots.Register(new(place.Name), place, () => new(place.Transform.Position, false) { Receiver = place.Transform });
        Items.AddAmount(Some(item, 1), PLANT);
        // A place swells when a gain lands on it, which tells where the thing went.
        _game.Until(() => places.Exists(place => place.Transform.LocalScale.X > 1), "the gain");
        Assert.Equal(expected, places.Single(place => place.Transform.LocalScale.X > 1).Name);
    }

    [Theory]
    [InlineData("ITEM_102", 0, "")]
    [InlineData("ITEM_NECTAR", 0, "")]
    [InlineData("ITEM_102", 0.1, "")]
    [InlineData("ITEM_102", 0.4, "Radish")]
    [InlineData("ITEM_102", 0.7, "Radish, Pea")]
    [InlineData("ITEM_102", 1.2, "Radish, Pea")]
    public void Of_two_things_side_by_side_at_most_one_shows_its_name(string second, double secondsLater, string expected)
    {
        // Only 100 units to the right of the plant, close enough for two names to collide.
        Spots.Register(new ContextID("Beside"), _counter, () => new(new(500, 300, 0), false));
        var read = new List<string>();
        Items.AddAmount(Some("ITEM_101", 3), PLANT);
        // With 0 seconds the loop inside does not run, so both gains start in the same frame.
        Watch(secondsLater);
        Items.AddAmount(Some(second, 1), new ContextID("Beside"));
        Watch(3);
        // A second gain within 0.1 seconds leaves no name fully shown, at 0.4 only the first is,
        // and from 0.7 on both are, in turn.
        Assert.Equal(expected, string.Join(", ", read.Distinct()));

        void Watch(double seconds)
        {
            for (var end = _game.Runtime.Clock.GameSeconds + seconds; _game.Runtime.Clock.GameSeconds < end;)
            {
                _game.Frames();
                var names = Shown.Select(view => view.At("Name")!.Get<Label>()!).Where(name => name.Alpha > 0).ToList();
                // Half-faded names count here as well, so two may not overlap even while one goes
                // and the other comes. Only names at full strength are recorded as read.
                Assert.True(names.Count <= 1, string.Join(" and ", names.Select(name => name.Text)));
                read.AddRange(names.Where(name => name.Alpha == 1).Select(name => name.Text));
            }
        }
    }

    private static ItemAmount Some(string item, int amount) => new(new ID(item), amount);

    private static string TextOf(SceneObject view, string label) => view.At(label)!.Get<Label>()!.Text;
}
