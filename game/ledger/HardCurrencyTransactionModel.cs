using Quillon.Keystrand.Data;

namespace Amberlea.Ledger;

/// <summary>What the save keeps of the server's ledger.</summary>
[SavedObject]
public sealed class HardCurrencyTransactionModel : IDataBucket
{
    /// <summary>The server knows with how much amber this save began.</summary>
    [Saved]
    public bool HCServerBalanceSetup { get; set; }

    public void Clear() => HCServerBalanceSetup = false;
}
