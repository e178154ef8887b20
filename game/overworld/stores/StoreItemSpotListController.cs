using Amberlea.Garden;
using Amberlea.Shop;
using Quillon.Extensions;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Overworld;

/// <summary>Draws what the spots of the stores offer, anew at local midnight, and sells it.</summary>
public sealed class StoreItemSpotListController : ITickable
{
    public static readonly ID ITEM_TOKEN_GARDEN = new("ITEM_TOKEN_GARDEN");
    public static readonly ID ITEM_TOKEN_DECORATION = new("ITEM_TOKEN_DECORATION");
    public static readonly ID ITEM_TOKEN_CAFE = new("ITEM_TOKEN_CAFE");

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ItemManager _itemManager = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly TimeController _timeController = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly IGameInitialisationCompleteAwaiter _gameInitialisation = null!;
    [Inject] private readonly Lazy<ShopPrompt> _shopPrompt = null!;
    [Inject] private readonly SaveRestorer _restorer = null!;
    [Inject] private readonly IClock _clock = null!;
    [Inject] private readonly IWaits _waits = null!;

    private readonly StoreItemSpotListModel _model;
    private readonly OrderedDictionary<ID, StoreItemSpotController> _spots = [];
    private readonly Initialisation _initialisation;
    private float _timeSinceLastSlowUpdate;

    public StoreItemSpotListController(StoreItemSpotListModel model) => (_model, _initialisation) = (model, new(RestoreAsync));

    public delegate void StoreItemSpotStateChanged(ID storeItemSpotID);

    /// <summary>The spot still offers what was sold.</summary>
    public event StoreItemSpotStateChanged? OnStoreItemPurchased;

    /// <summary>A sale is over, and the spot offers what comes after it. No other draw is told.</summary>
    public event StoreItemSpotStateChanged? OnStoreItemRefreshed;

    public IReadOnlyDictionary<ID, StoreItemSpotController> AllStoreItemSpots => _spots;

    /// <returns>The shop's pack of a store's tokens; nothing for any other item.</returns>
    public static ID? GetPackOfTokens(ID tokenID) =>
        tokenID == ITEM_TOKEN_GARDEN ? ShopOfferController.SKU_GARDEN_TOKENS
        : tokenID == ITEM_TOKEN_DECORATION ? ShopOfferController.SKU_DECORATION_TOKENS
        : tokenID == ITEM_TOKEN_CAFE ? ShopOfferController.SKU_CAFE_TOKENS
        : null;

    public Task InitialiseAsync() => _initialisation.RunAsync();

    public void Tick()
    {
        if (!_initialisation.IsDone || (_timeSinceLastSlowUpdate += _clock.Delta) < 1)
            return;

        _timeSinceLastSlowUpdate = 0;
        CheckIfShouldRefreshStoreItems();
    }

    /// <summary>Sets a spot up and draws its first offer.</summary>
    public StoreItemSpotController AddNewStoreItemSpot(ID storeItemSpotID)
    {
        var model = new StoreItemSpotModel(storeItemSpotID);
        var spot = new StoreItemSpotController(model);
        if (!_spots.TryAdd(storeItemSpotID, spot))
            throw new ArgumentException("Cannot register Store Item Spot that has already been registered.", storeItemSpotID.Value);

        _model.AllStoreItemSpotModels[storeItemSpotID] = model;
        RefreshStoreItemSpot(storeItemSpotID);
        return spot;
    }

    public void RefreshStoreItemSpot(ID storeItemSpotID) => Spot(storeItemSpotID).SetCurrentItemID(Draw(storeItemSpotID), seenState: false);

    /// <summary>Draws for all stores. A spot that has nothing to draw from keeps nobody else from it.</summary>
    public void RefreshAllStoreItemSpots()
    {
        foreach (var spotID in _spots.Keys)
        {
            try
            {
                RefreshStoreItemSpot(spotID);
            }
            catch (InvalidOperationException exception)
            {
                Log.Error($"The store spot {spotID} can't be refreshed: {exception.Message}");
            }
        }
    }

    public void CheckIfShouldRefreshStoreItems()
    {
        var now = _clock.ToLocal(_timeController.Now);
        if (now.Date == _model.LastDateStoreItemsRefreshed.Date)
            return;

        RefreshAllStoreItemSpots();
        _model.LastDateStoreItemsRefreshed = now;
    }

    public void MarkStoreItemSpotAsSeen(ID storeItemSpotID)
    {
        var spot = Spot(storeItemSpotID);
        spot.SetCurrentItemID(spot.CurrentItemID, seenState: true);
    }

    public ItemAmount GetCost(ID itemID) =>
        _basicDetailsProvider.GetStoreCostForItem(itemID)
            ?? throw new ArgumentException($"Store Cost ItemAmount is null for item ID {itemID}");

    /// <summary>Sells what the spot offers, or tells the player that she lacks tokens.</summary>
    /// <param name="contextID">Where the item flies from.</param>
    public void AttemptStoreItemPurchase(ID storeItemSpotID, ContextID contextID)
    {
        var spot = Spot(storeItemSpotID);
        var offer = spot.CurrentItemID
            ?? throw new ArgumentException(
                $"Tried to purchase a null item ID at storeItemSpotID '{storeItemSpotID}'", nameof(storeItemSpotID));
        var cost = GetCost(offer);
        if (!_inventory.HasAmount(cost))
        {
            _shopPrompt.Value.Ask(cost.ItemID, GetPackOfTokens(cost.ItemID), "BuyTokenPrompt");
            return;
        }

        _inventory.RemoveAmount(cost);
        _garden.MarkItemAsNamed(offer);
        _itemManager.AddAmount(offer, 1, contextID);
        OnStoreItemPurchased?.Invoke(storeItemSpotID);
        _analyticsManager.LogEvent("StoreItemBought", [new("ItemID", offer.Value)]);
        var next = _dataStore.Get<StoreItemSpotData>().Get(storeItemSpotID).ActionAfterPurchase;
        if (next == StoreItemActionAfterPurchase.CLEAR)
            spot.SetCurrentItemID(null, seenState: true);
        else if (next == StoreItemActionAfterPurchase.REFRESH)
            RefreshStoreItemSpot(storeItemSpotID);
        OnStoreItemRefreshed?.Invoke(storeItemSpotID);
    }

    private async Task RestoreAsync()
    {
        await _waits.All(
            _dataStore.InitialisationAwaiter,
            _inventory.InitialisationAwaiter,
            _gameInitialisation.WaitForInitialisationCompleted());
        _restorer.RestoreEach(_model.AllStoreItemSpotModels, (id, spot) =>
        {
            SaveRestorer.CheckKey(id, spot.EntityID);
            _dataStore.Get<StoreItemSpotData>().Get(id);
            if (spot.CurrentItemID is { } offer)
                GetCost(offer);
            _spots[id] = new(spot);
        });
        CheckIfShouldRefreshStoreItems();
    }

    private StoreItemSpotController Spot(ID storeItemSpotID) => _spots.GetValueOrDefault(storeItemSpotID) ?? throw new ArgumentException(
        $"StoreItemSpotListController storeItemSpotID '{storeItemSpotID}' not registered", nameof(storeItemSpotID));

    /// <summary>Something that no spot offers or, if there is no such thing, at least something else than before.</summary>
    private ID? Draw(ID spotID)
    {
        var data = _dataStore.Get<StoreItemSpotData>().Get(spotID);
        if (data.RequiredUpgradeToken is { } token && !_inventory.HasAny(token))
            return null;

        IReadOnlyList<ID> pool = data.PoolType switch
        {
            StoreItemPoolType.GENERAL => data.ItemPool is { Count: > 0 } items
                ? items
                : throw new InvalidOperationException($"storeItemSpotID '{spotID}' item pool is empty or null"),
            StoreItemPoolType.FLOWER =>
            [
                .. _dataStore.Get<FlowerData>().Items
                    .Where(plant => plant is { Group: FlowerGroup.FLOWER, StoreCost: not null } && _garden.IsEntityDiscovered(plant.ID))
                    .Select(plant => plant.ID),
            ],
        };
        return pool.Where(item => _spots.Values.All(spot => spot.CurrentItemID != item)).RandomItem()
            ?? pool.Where(item => item != Spot(spotID).CurrentItemID).RandomItem()
            ?? pool.RandomItem();
    }
}
