using Amberlea.DebugSystems;
using Amberlea.Items;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.TimeManagement;
using Engine;
using Quillon.Keystrand.Data;

namespace Amberlea.ServerData;

/// <summary>
/// The player's progress: one document with a bucket for each feature. Loading fills the buckets that are there, so whoever
/// owns one keeps it.
/// </summary>
[SavedObject]
public sealed class MellixGameData(
    Device device,
    InventoryCategories inventoryCategories,
    CheatTimeModel cheatTimeModel,
    PlayerProgressionModel playerProgressionModel,
    HardCurrencyTransactionModel hardCurrencyTransactionModel,
    MailModel mailModel,
    DebugModel debugModel) : UserGameDataBase(device)
{
    [Saved("InventoryData", Reuse = true)] private readonly InventoryCategories _inventoryCategories = inventoryCategories;
    [Saved("TimeCheatedData", Reuse = true)] private readonly CheatTimeModel _cheatTimeModel = cheatTimeModel;
    [Saved("PlayerProgressionData", Reuse = true)] private readonly PlayerProgressionModel _playerProgressionModel = playerProgressionModel;
    [Saved("HardCurrencyTransactionData", Reuse = true)] private readonly HardCurrencyTransactionModel _hardCurrencyTransactionModel = hardCurrencyTransactionModel;
    [Saved("MailData", Reuse = true)] private readonly MailModel _mailModel = mailModel;
    [Saved("DebugData", Reuse = true)] private readonly DebugModel _debugModel = debugModel;

    /// <summary>Every bucket has put itself in order after a load.</summary>
    public event Action? OnPostGameDataAppliedComplete;

    public override void FromJsonOverwrite(string json, Action<string>? onError = null)
    {
        base.FromJsonOverwrite(json, onError);
        PostDeserialise();
    }

    public override void PostDeserialise()
    {
        foreach (var bucket in DataBuckets)
            bucket.PostDeserialise();
        SetLoadComplete();
        OnPostGameDataAppliedComplete?.Invoke();
    }

    /// <summary>In the order of the document.</summary>
    protected override void AddDataBuckets() => DataBuckets.AddRange(
    [
        _inventoryCategories,
        _cheatTimeModel,
        _playerProgressionModel,
        _hardCurrencyTransactionModel,
        _mailModel,
        _debugModel,
    ]);
}
