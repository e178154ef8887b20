using System.Reflection;
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Ledger;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.Overworld;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Tutorials;
using Amberlea.Visitor;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Quillon.Keystrand.Data;

namespace Amberlea.App;

#pragma warning disable CS0414 // The buckets are read by their marks.

/// <summary>
/// The player's progress: one document with a bucket for each feature. Loading fills the buckets that are there, so whoever
/// owns one keeps it.
/// </summary>
[SavedObject]
public sealed class MellixGameData(Device device) : UserGameDataBase(device)
{
    private const int FEWEST_KINDS_OF_A_GROWN_GARDEN = 4;

    [Inject, Saved("InventoryData", Reuse = true)] private readonly InventoryCategories _inventoryCategories = null!;
    [Inject, Saved("CollectionInfoData", Reuse = true)] private readonly CollectionUIInfoModel _collectionUIInfoModel = null!;
    [Inject, Saved("BeesData", Reuse = true)] private readonly BeeListModel _beeListModel = null!;
    [Inject, Saved("TimeCheatedData", Reuse = true)] private readonly CheatTimeModel _cheatTimeModel = null!;
    [Inject, Saved("GardenGridEntitiesData", Reuse = true)] private readonly GardenGridEntityListModel _gardenGridEntityListModel = null!;
    [Inject, Saved("ForestFriendData", Reuse = true)] private readonly ForestFriendListModel _forestFriendListModel = null!;
    [Inject, Saved("OverworldData", Reuse = true)] private readonly OverworldModel _overworldModel = null!;
    [Inject, Saved("StoreItemSpotData", Reuse = true)] private readonly StoreItemSpotListModel _storeItemSpotListModel = null!;
    [Inject, Saved("ExpeditionData", Reuse = true)] private readonly ExpeditionListModel _expeditionListModel = null!;
    [Inject, Saved("OrdersData", Reuse = true)] private readonly OrderListModel _orderListModel = null!;
    [Inject, Saved("PlayerProgressionData", Reuse = true)] private readonly PlayerProgressionModel _playerProgressionModel = null!;
    [Inject, Saved("StatisticsData", Reuse = true)] private readonly StatisticsModel _statisticsModel = null!;
    [Inject, Saved("HiveStateData", Reuse = true)] private readonly HiveStateModel _hiveStateModel = null!;
    [Inject, Saved("MicroEventData", Reuse = true)] private readonly MicroEventDirectorModel _microEventDirectorModel = null!;
    [Inject, Saved("EventData", Reuse = true)] private readonly EventDirectorModel _eventDirectorModel = null!;
    [Inject, Saved("TutorialData", Reuse = true)] private readonly TutorialListModel _tutorialListModel = null!;
    [Inject, Saved("NectarCollectorData", Reuse = true)] private readonly NectarCollectionModel _nectarCollectionModel = null!;
    [Inject, Saved("ShopOfferData", Reuse = true)] private readonly ShopOfferModel _shopOfferModel = null!;
    [Inject, Saved("HardCurrencyTransactionData", Reuse = true)]
    private readonly HardCurrencyTransactionModel _hardCurrencyTransactionModel = null!;
    [Inject, Saved("MailData", Reuse = true)] private readonly MailModel _mailModel = null!;
    [Inject, Saved("DebugData", Reuse = true)] private readonly DebugModel _debugModel = null!;
    [Inject, Saved("HCCharacterData", Reuse = true)] private readonly HCCharacterModel _hcCharacterModel = null!;
    [Inject, Saved("RewardVideosABTesting", Reuse = true)] private readonly RewardVideoABTestModel _rewardVideoABTestModel = null!;

    /// <summary>The buckets of a later version, which finds them again.</summary>
    [JsonExtensionData] private readonly Dictionary<string, JToken> _unknownBuckets = [];

    [Inject] private readonly SaveRestorer _restorer = null!;

    /// <summary>Every bucket has put itself in order after a load.</summary>
    public event Action? OnPostGameDataAppliedComplete;

    /// <summary>The garden looks like that of a beginner.</summary>
    public bool IsRelativelyNewSaveData => _gardenGridEntityListModel.AllDiscoveredEntities.Count < FEWEST_KINDS_OF_A_GROWN_GARDEN;

    public override string ToJson() => _restorer.Write(base.ToJson);

    public override void GenerateDefaultState()
    {
        _restorer.Forget();
        _unknownBuckets.Clear();
        base.GenerateDefaultState();
    }

    /// <summary>What can't be read is skipped: a damaged member must not cost the player the rest.</summary>
    public override void FromJsonOverwrite(string json, Action<string>? onError = null)
    {
        base.FromJsonOverwrite(json, onError ?? (message => Log.Warning(message)));
        PostDeserialise();
    }

    public override void PostDeserialise()
    {
        foreach (var bucket in DataBuckets)
            bucket.PostDeserialise();
        SetLoadComplete();
        OnPostGameDataAppliedComplete?.Invoke();
    }

    /// <summary>Every saved field, in the order of the document.</summary>
    protected override void AddDataBuckets() => DataBuckets.AddRange(typeof(MellixGameData)
        .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
        .Where(field => field.IsDefined(typeof(SavedAttribute)))
        .OrderBy(field => field.MetadataToken)
        .Select(field => (IDataBucket)field.GetValue(this)!));
}
