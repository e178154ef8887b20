using Amberlea.Ledger;
using Amberlea.Tests.Platform;
using Hubline;

namespace Amberlea.Tests.Ledger;

public sealed class LedgerTests
{
    [Fact]
    public void The_server_follows_every_drop_of_amber()
    {
        using var platform = new TestPlatform();
        using var game = platform.Start().Play(honey: 1);
        using var player = new TestPlayer(game.Frames);
        var saved = new HardCurrencyTransactionModel();
        new HardCurrencyTransactionController(game.Factory, player.Inventory, saved).OnGameInitialisationCompleted();
        game.Frames.Frame(5);
        Assert.True(saved.HCServerBalanceSetup);

        player.Give("ITEM_HC", 50);
        player.Give("ITEM_NECTAR", 9);
        player.Inventory.RemoveAmount(CurrencyType.HC, 30);
        game.Frames.Frame(5);
        Assert.Equal(40, game.Ask<HCTransactionData>(answer => game.Client.InitialiseHCBalance("again", 0, reply => answer(reply))).current_hc);
    }
}
