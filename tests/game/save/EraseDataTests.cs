using System.Numerics;
using Amberlea.Desktop;
using Amberlea.Save;
using Gatewise.Managers;

namespace Amberlea.Tests.Save;

public sealed class EraseDataTests
{
    private const string DIALOG = "GenericModalDialog";

    private const string AMBER = "ITEM_HC";

    [Fact]
    public void A_player_who_has_herself_erased_begins_anew()
    {
        using var game = HeadlessGame.New();
        game.Give(AMBER, 5);
        Ask(game).PressBack().Play(2);
        Assert.DoesNotContain(DIALOG, game.Screens, StringComparison.Ordinal);

        Ask(game).Tap("Accept")
            .Until(() => game.Screens.Contains(DIALOG, StringComparison.Ordinal) && game.TextOf("Title") == "All gone", "the answer");
        var isSaved = false;
        game.Get<IPersistenceManager>().OnPreSave += () => isSaved = true;
        game.Runtime.ChangeFocus(false);
        game.Play(60);
        game.Runtime.ChangeFocus(true);
        Assert.False(isSaved);

        game.Tap("Accept").Await("LoginSelectAccountTypeView").GoIn();
        Assert.Equal(20, game.Amount(AMBER));
    }

    [Fact]
    public void The_notes_of_how_she_played_go_too()
    {
        var notes = Directory.CreateTempSubdirectory("amberlea");
        using (var game = HeadlessGame.BeforeLogin(build: s => s with { Analytics = new EventFile(notes.FullName) }).GoIn())
        {
            Assert.Contains("LoginCore_LoginSuccess", Read(), StringComparison.Ordinal);
            Ask(game).Tap("Accept").Until(() => game.Has("Title") && game.TextOf("Title") == "All gone", "the answer");
            Assert.DoesNotContain("LoginCore_LoginSuccess", Read(), StringComparison.Ordinal);
        }

        notes.Delete(recursive: true);

        string Read() => string.Concat(notes.GetFiles().Select(file => File.ReadAllText(file.FullName)));
    }

    [Fact]
    public void Who_closes_the_game_over_the_news_is_erased_all_the_same()
    {
        using var game = HeadlessGame.New();
        game.Give(AMBER, 5);
        Ask(game).Tap("Accept")
            .Until(() => game.Screens.Contains(DIALOG, StringComparison.Ordinal) && game.TextOf("Title") == "All gone", "the answer");
        Assert.Equal(20, game.Crash().Amount(AMBER));
    }

    [Fact]
    public void Whoever_clicks_on_where_she_asked_for_it_keeps_her_garden()
    {
        using var game = HeadlessGame.New().Open("SettingsPanel").Play();
        var mouse = game.Middle("Erase");
        for (var click = 0; click < 9; click++)
            game.TapAt(mouse).Play(0.1 * click);
        Assert.Equal("Erase my data", game.TextOf("Title"));
        Assert.True(Vector2.Distance(mouse, game.Middle("Decline")) < Vector2.Distance(mouse, game.Middle("Accept")));
    }

    private static HeadlessGame Ask(HeadlessGame game)
    {
        game.Get<EraseDataController>().StartEraseDataDialog();
        return game.Await(DIALOG).Play();
    }
}
