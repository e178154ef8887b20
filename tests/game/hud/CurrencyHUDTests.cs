using Amberlea.HUD;
using Amberlea.Levels;

namespace Amberlea.Tests.HUD;

public sealed class CurrencyHUDTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.New();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Nectar_counts_up_from_what_is_shown_to_what_the_player_has()
    {
        _game.Give("ITEM_NECTAR", 9).Play(0.5);
        Assert.InRange(int.Parse(TextOf("Nectar/Amount"), null), 3, 6);
        _game.Give("ITEM_NECTAR", 2).Play(0.55);
        Assert.Equal("11", TextOf("Nectar/Amount"));
        _game.Give("ITEM_HC", 5);
        Assert.Equal("25", TextOf("Amber/Amount"));
    }

    [Fact]
    public void Counters_come_with_their_level_and_star_dust_shows_the_way_to_the_next()
    {
        Assert.False(IsSeen("Nectar"));
        var panel = At("Level/Window/Experience").Transform;
        Assert.Equal(110, panel.LocalPosition.Y);

        while (_game.Get<MilestoneManager>().PlayerLevel < 2)
            _game.Give("ITEM_XP");
        _game.Play();
        Assert.Equal((true, false), (IsSeen("Nectar"), IsSeen("Amber")));
        Assert.Equal("2", TextOf("Level/Star/Number"));
        Assert.Equal(0, panel.LocalPosition.Y, 1);
        _game.Play(4);
        Assert.Equal(110, panel.LocalPosition.Y, 1);
        Assert.StartsWith("/", TextOf("Level/Window/Experience/Numbers/Required"), StringComparison.Ordinal);

        _game.Give("ITEM_XP", 99_999);
        Assert.Equal(("", 1), (TextOf("Level/Window/Experience/Numbers/Required"), At("Level/Progress/Fill").Get<Image>()!.Fill));
    }

    private SceneObject At(string path) => _game.Get<CurrencyHUDSceneController>().Scene!.At($"Canvas/Area/Holder/{path}")!;

    private string TextOf(string label) => At(label).Get<Label>()!.Text;

    private bool IsSeen(string counter) => At(counter) is { Active: true, Transform.LocalScale.X: > 0 };
}
