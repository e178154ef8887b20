using Amberlea.Data.GlobalPlayerData;
using Amberlea.Items;
using Amberlea.Items.ItemTypes;
using Gatewise.Managers;

namespace Amberlea.Tests.Save;

public sealed class EraseDataTests
{
    private const string DIALOG = "GenericModalDialog";

    private static readonly ID AMBER = new("ITEM_HC");

    [Fact]
    public void A_player_who_has_herself_erased_begins_anew()
    {
        using var game = HeadlessGame.New();
        game.Get<Inventory>().AddAmount(AMBER, 5);
        Ask(game).Tap("Decline").Play(2);
        Assert.DoesNotContain(DIALOG, game.Screens, StringComparison.Ordinal);

        Ask(game).Tap("Accept").Until(() => game.Screens.Contains(DIALOG, StringComparison.Ordinal) && game.TextOf("Title") == "All gone", "the answer");
        var isSaved = false;
        game.Get<IPersistenceManager>().OnPreSave += () => isSaved = true;
        game.Runtime.ChangeFocus(false);
        game.Play(60);
        game.Runtime.ChangeFocus(true);
        Assert.False(isSaved);

        game.Tap("Accept").Until(() => game.Screens.Contains("LoginSelectAccountTypeView", StringComparison.Ordinal), "the first question of a new player").GoIn();
        Assert.Equal(20, game.Get<Inventory>().GetAmount(AMBER));
    }

    private static HeadlessGame Ask(HeadlessGame game)
    {
        game.Get<EraseDataController>().StartEraseDataDialog();
        return game.Until(() => game.Screens.Contains(DIALOG, StringComparison.Ordinal), "the question").Play();
    }
}
