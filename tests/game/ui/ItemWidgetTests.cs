using Amberlea.Garden;
using Amberlea.Tests.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.UI;

public sealed class ItemWidgetTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(1);
    private readonly Container _screen;

    public ItemWidgetTests()
    {
        Canvas? canvas = null;
        _screen = _game.Show(
            scene => canvas = scene.AddCanvas("Canvas"),
            bindings =>
            {
                bindings.Factory<ItemInformationCost.Factory>().From(() => ItemInformationCost.Build(canvas!.Object));
                bindings.Factory<ItemInformationReward.Factory>().From(() => ItemInformationReward.Build(canvas!.Object));
                bindings.Factory<ItemInformationLarge.Factory>().From(() => ItemInformationLarge.Build(canvas!.Object));
            }).Container;
    }

    private SpriteAddressProvider Icons => _screen.Resolve<SpriteAddressProvider>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_cost_lights_up_when_the_player_can_afford_it()
    {
        _game.Give("ITEM_101", 3);
        var cost = _screen.Resolve<ItemInformationCost.Factory>().Create(Some("ITEM_101", 5));
        var text = cost.Object.At("Amount")!.Get<Label>()!;
        _game.Play(0.5);
        Assert.Equal(("3/5", "#BC2846"), (text.Text, Hex(text)));

        _game.Give("ITEM_101", 2);
        cost.Refresh(0.1f);
        _game.Play(0.3);
        Assert.Equal("3/5", text.Text);
        _game.Play(0.3);
        Assert.Equal("5/5", text.Text);
        _game.Play(0.6);
        Assert.Equal("#2A6F43", Hex(text));

        _game.Give("ITEM_101");
        cost.Refresh(0);
        Assert.Equal(("6/5", "#2A6F43"), (text.Text, Hex(text)));
    }

    [Fact]
    public void A_cost_shows_the_latest_count_however_quickly_it_changes()
    {
        _game.Give("ITEM_101", 5);
        var cost = _screen.Resolve<ItemInformationCost.Factory>().Create(Some("ITEM_101", 5));
        var text = cost.Object.At("Amount")!.Get<Label>()!;
        _game.Play(0.5);
        _game.Get<Inventory>().RemoveAmount(Some("ITEM_101", 1));
        cost.Refresh(0);
        _game.Play(0.02);
        _game.Give("ITEM_101");
        cost.Refresh(0);
        _game.Play(1.5);
        Assert.Equal(("5/5", "#2A6F43"), (text.Text, Hex(text)));
        Assert.Equal(1, cost.Object.At("Slot/Mark")!.Get<Image>()!.Alpha);
    }

    [Fact]
    public void A_cost_keeps_its_size_when_things_are_used_up_at_once()
    {
        _game.Give("ITEM_101", 4);
        var cost = _screen.Resolve<ItemInformationCost.Factory>().Create(Some("ITEM_101", 5));
        _game.Play(0.5).Give("ITEM_101");
        cost.Refresh(0);
        _game.Play(0.45).Get<Inventory>().RemoveAmount(Some("ITEM_101", 1));
        cost.Refresh(0);
        _game.Play();
        Assert.Equal(1, cost.Object.At("Slot/Icon")!.Transform.LocalScale.X);
    }

    [Theory]
    [InlineData("ITEM_030", 1, false, "1")]
    [InlineData("ITEM_030", 1, true, null)]
    [InlineData("ITEM_030", 2, true, "2")]
    [InlineData("RECIPE_ITEM_301", 3, false, null)]
    [InlineData("DECORATION_014", 3, false, null)]
    public void A_reward_tells_how_many_there_are_where_that_says_something(string item, int amount, bool optional, string? shown)
    {
        var rewards = _screen.Resolve<ItemInformationReward.Factory>();
        var reward = optional ? rewards.CreateWithOptionalAmountDisplay(Some(item, amount)) : rewards.Create(Some(item, amount));
        _game.Play(0.1);
        var label = reward.Object.At("Amount/Text")!;
        Assert.Equal(shown, label.IsActiveInTree ? label.Get<Label>()!.Text : null);
    }

    [Theory]
    [InlineData("FLOWER_004", true, "FLOWER_004_Active")]
    [InlineData("FLOWER_004", false, "FLOWER_004")]
    [InlineData("DECORATION_001", false, "DECORATION_001_LEFT")]
    [InlineData("DECORATION_009", false, "DECORATION_009")]
    public void A_card_shows_things_as_they_will_stand_in_the_garden(string item, bool fullPlant, string picture)
    {
        var asked = new List<string>();
        _game.Discover(item).Runtime.Assets.AddLoader(key =>
        {
            asked.Add(key);
            return Task.FromResult<Picture?>(_game.Runtime.Pictures.Find(key));
        });
        var card = _screen.Resolve<ItemInformationLarge.Factory>().Create(Some(item, 2), 180, 0, 0, fullPlant, true);
        var amount = (UiRect)card.Object.At("Amount")!.Transform;
        var width = amount.Width;
        _game.Play(0.1);
        Assert.Equal([picture], asked);
        Assert.Equal(fullPlant, card.Object.At("Soil")!.Active);
        Assert.Equal(_game.Get<ILocalisationProvider>().GetString($"{item}_NAME"), card.Object.At("Name")!.Get<Label>()!.Text);
        Assert.Equal(width * 1.8f, amount.Width, 1);
    }

    [Theory]
    [InlineData("FLOWER_001", "FLOWER_UNKNOWN")]
    [InlineData("FLOWER_101", "VEGETABLE_UNKNOWN")]
    [InlineData("FLOWER_021", "SHRUB_UNKNOWN")]
    [InlineData("TREE_001", "TREE_UNKNOWN")]
    [InlineData("ITEM_HC", "ITEM_HC")]
    [InlineData("RECIPEGROUP_KILN01", "RECIPEGROUP_KILN01")]
    public void Plants_that_the_player_has_not_met_keep_their_looks_to_themselves(string item, string icon)
    {
        Assert.Equal(icon, Icons.GetItemAddress(new(item), useDiscoveredState: true));
        Assert.Equal(item, Icons.GetItemAddress(new(item), useDiscoveredState: false));
    }

    [Fact]
    public void Pictures_in_the_garden_are_named_by_growth_or_direction()
    {
        Assert.Equal("DECORATION_001_RIGHT", Icons.GetEntityAddress(new("DECORATION_001"), GrowStage.Active, 0, RotationDirection.RIGHT));
        Assert.Equal("FLOWER_001_grow_4", Icons.GetEntityAddress(new("FLOWER_001"), GrowStage.Seedling, -1, RotationDirection.LEFT));
        Assert.Throws<InvalidOperationException>(
            () => Icons.GetEntityAddress(new("TREE_001"), GrowStage.Active, 0, RotationDirection.LEFT));
        Assert.Equal("stage01", GrowStageHelper.GetTreeSuffix(TreeState.Growing, -2));
        Assert.Equal("stage05_harvestcooldown", GrowStageHelper.GetTreeSuffix(TreeState.Cooldown, 7));
    }

    private static ItemAmount Some(string item, int amount) => new(new ID(item), amount);

    private static string Hex(Label label)
    {
        var color = label.Color;
        return $"#{(int)MathF.Round(color.R * 255):X2}{(int)MathF.Round(color.G * 255):X2}{(int)MathF.Round(color.B * 255):X2}";
    }
}
