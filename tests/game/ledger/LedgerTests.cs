/*
 * Checks that the server's amber balance keeps step with gains and losses in the game.
 */
using Amberlea.Ledger;
using Hubline;

namespace Amberlea.Tests.Ledger;

public sealed class LedgerTests
{
    [Fact]
    public void The_server_follows_every_drop_of_amber()
    {
        using var game = HeadlessGame.New().Play();
        Assert.True(game.Bucket<HardCurrencyTransactionModel>().HCServerBalanceSetup);

        game.Give("ITEM_HC", 50).Give("ITEM_NECTAR", 9).Get<Inventory>().RemoveAmount(CurrencyType.HC, 30);
        HCTransactionData? ledger = null;
        game.Play().Get<IPlatformServer>().InitialiseHCBalance("again", 0, reply => ledger = reply);
        game.Until(() => ledger is not null, "the server's answer");
        // Gaining 50 and losing 30 adds 20 to the 20 held before; nectar and the 0 sent along
        // change nothing.
        Assert.Equal(40, ledger!.current_hc);
    }
}
