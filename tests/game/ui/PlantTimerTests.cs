using Amberlea.Levels;

namespace Amberlea.Tests.UI;

public sealed class PlantTimerTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(4);
    private readonly Container _screen;
    private readonly SceneObject _plant;
    private ButtonTabInventoryCategoryType _tab = null!;

    public PlantTimerTests()
    {
        var scene = _game.Show(
            s => _tab = ButtonTabInventoryCategoryType.Build(
                s.AddCanvas("Canvas"), InventoryCategoryType.Item, "INVENTORY_TOOLS", "icon-bag", Layout.Centre(170, 100)),
            bindings => bindings.Factory<PlantTimerText.Factory>().From("Timer", root => PlantTimerText.Build(root, 0)));
        _screen = scene.Container;
        _plant = scene.Add("Plant");
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(31, 4, "31s", "Hurry for amber, Quicken")]
    [InlineData(30, 4, "30s", "Hurry")]
    [InlineData(30, 3, "30s", "")]
    [InlineData(3723, 3, "1:02:03", "Quicken")]
    [InlineData(0, 4, "", "")]
    public void The_wait_says_what_the_player_can_do_about_it(double seconds, int level, string text, string offers)
    {
        _game.Bucket<PlayerProgressionModel>().PlayerLevel = level;
        _game.Give("ITEM_HURRY_PLANTS");
        var canvas = AddTimer(() => seconds).Object.At("Canvas")!;
        _game.Play(0.05);
        Assert.Equal(text, canvas.At("Time")!.Get<Label>()!.Text);
        Assert.Equal(offers, string.Join(", ", canvas.Children.Skip(1).Where(c => c.Active).Select(c => c.Name)));
    }

    [Fact]
    public void A_long_wait_that_is_left_alone_fades_until_the_player_comes_back()
    {
        var timer = AddTimer(() => 600);
        var text = timer.Object.At("Canvas/Time")!.Get<Label>()!;
        _game.Play(4.9);
        Assert.Equal(1, text.Alpha);
        _game.Play(1.8);
        Assert.Equal((0f, false), (text.Alpha, timer.IsTimerDisplayed));
        timer.ResetInteractionTimeStamp();
        _game.Play(0.4);
        Assert.Equal((1f, true), (text.Alpha, timer.IsTimerDisplayed));
    }

    [Fact]
    public void A_resting_tab_tells_how_many_things_it_holds()
    {
        _game.Play(0.05);
        var badge = _tab.Object.At("Quantity")!;
        var before = _tab.RefreshQuantity();
        _game.Give("ITEM_001", 3);
        _game.Give("ITEM_101", 4);
        Assert.Equal((before + 7).ToString(null as IFormatProvider), badge.At("Text")!.Get<Label>()!.Text);
        _tab.SetTabActive(false);
        Assert.True(badge.Active);
        _tab.SetTabActive(true);
        Assert.False(badge.Active);
    }

    private PlantTimerText AddTimer(PlantTimerText.SecondsRemainingFunc remaining)
    {
        var timer = _screen.Resolve<PlantTimerText.Factory>().Create();
        timer.Setup(_plant, new(0, 1, 0), remaining, null, () => { }, () => { });
        return timer;
    }
}
