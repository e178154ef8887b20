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
    public void Who_closes_the_game_over_the_news_is_erased_all_the_same()
    {
        using var game = HeadlessGame.New();
        game.Give(AMBER, 5);
        Ask(game).Tap("Accept")
            .Until(() => game.Screens.Contains(DIALOG, StringComparison.Ordinal) && game.TextOf("Title") == "All gone", "the answer");
        Assert.Equal(20, game.Crash().Amount(AMBER));
    }

    private static HeadlessGame Ask(HeadlessGame game)
    {
        game.Get<EraseDataController>().StartEraseDataDialog();
        return game.Await(DIALOG).Play();
    }
}
