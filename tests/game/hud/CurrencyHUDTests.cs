using Amberlea.HUD;
using Amberlea.Tests.UI;

namespace Amberlea.Tests.HUD;

public sealed class CurrencyHUDTests : IDisposable
{
    private readonly TestPlayer _player = new(before: p => p.Progress.PlayerLevel = 1);
    private readonly Scene _hud;

    public CurrencyHUDTests()
    {
        _player.Game.Runtime.Scenes.Register(typeof(CurrencyHUD).Assembly);
        var screen = _player.Show(_ => { });
        var handle = _player.Game.Runtime.Scenes.Load("CurrencyHUD", screen.Container);
        _player.Game.Frame(3);
        _hud = handle.Scene;
    }

    public void Dispose() => _player.Dispose();

    [Fact]
    public void Nectar_counts_up_from_what_is_shown_to_what_the_player_has()
    {
        _player.Give("ITEM_NECTAR", 9);
        _player.Pass(0.5);
        Assert.InRange(int.Parse(TextOf("Nectar/Amount"), null), 3, 6);
        _player.Give("ITEM_NECTAR", 2);
        _player.Pass(0.55);
        Assert.Equal("11", TextOf("Nectar/Amount"));
        _player.Give("ITEM_HC", 5);
        Assert.Equal("25", TextOf("Amber/Amount"));
    }

    [Fact]
    public void Counters_come_with_their_level_and_star_dust_shows_the_way_to_the_next()
    {
        Assert.False(IsSeen("Nectar"));
        var panel = (UiRect)_hud.At("Canvas/Area/Level/Window/Experience")!.Transform;
        Assert.Equal(110, panel.LocalPosition.Y);

        while (_player.Milestones.PlayerLevel < 2)
            _player.Give("ITEM_XP", 10);
        _player.Pass(1);
        Assert.Equal((true, false), (IsSeen("Nectar"), IsSeen("Amber")));
        Assert.Equal(_player.Milestones.PlayerLevel.ToString(null as IFormatProvider), TextOf("Level/Star/Number"));
        Assert.Equal(0, panel.LocalPosition.Y, 1);
        _player.Pass(4);
        Assert.Equal(110, panel.LocalPosition.Y, 1);
    }

    private string TextOf(string label) => _hud.At($"Canvas/Area/{label}")!.Get<Label>()!.Text;

    private bool IsSeen(string counter) => _hud.At($"Canvas/Area/{counter}")! is { Active: true, Transform.LocalScale.X: > 0 };
}
