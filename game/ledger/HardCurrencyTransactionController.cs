using Hubline.ServerCommands;
using Quillon.Keystrand.Log;

namespace Amberlea.Ledger;

/// <summary>Tells the platform server of every drop of amber that comes or goes. The amount in the inventory is what counts.</summary>
public sealed class HardCurrencyTransactionController(
    IServerCommandFactory serverCommandFactory,
    Inventory inventory,
    HardCurrencyTransactionModel hardCurrencyTransactionModel) : IGameInitialisationCompleteListener
{
    public void OnGameInitialisationCompleted() => SetUpAsync().Forget();

    private async Task SetUpAsync()
    {
        await inventory.InitialisationAwaiter;
        inventory.OnItemChanged += HandleOnItemChanged;
        if (!hardCurrencyTransactionModel.HCServerBalanceSetup)
            InitialiseHardCurrency(inventory.GetAmount(CurrencyType.HC));
    }

    private void HandleOnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (itemID != CurrencyType.HC)
            return;

        if (oldAmount < newAmount)
            AddHardCurrency(itemID, newAmount - oldAmount);
        else
            SpendHardCurrency(itemID, oldAmount - newAmount);
    }

    private void InitialiseHardCurrency(int balance) => serverCommandFactory.InitialiseHCBalance(
        "InitialBalanceSetup",
        balance,
        _ => hardCurrencyTransactionModel.HCServerBalanceSetup = true,
        command => LogFailure($"GameStart Hard currency '{balance}' Failure logged to Server : ", command)).Execute();

    private void AddHardCurrency(string source, int amountAdded) => serverCommandFactory.AddHC(
        source,
        amountAdded,
        _ => { },
        command => LogFailure($"Hard currency adding '{amountAdded}' failure when logging to Server : ", command)).Execute();

    private void SpendHardCurrency(string item, int costAmount) => serverCommandFactory.SpendHC(
        item,
        costAmount,
        1,
        _ => { },
        command => LogFailure($"Hard currency spending '{costAmount}' failure when logging to Server : ", command)).Execute();

    private static void LogFailure(string what, ServerCommand command) => CLog.LogError(what + command.Data?.DebugErrorInformation);
}
