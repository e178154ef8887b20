using Amberlea.Garden;
using Amberlea.Levels;

namespace Amberlea.Overworld;

/// <summary>
/// Keeps the slots of the notice board and of the garden store filled with orders. A slot whose order was traded or turned down rests for
/// three hours; the notice board is also renewed at local midnight.
/// </summary>
public sealed class OrderManager : IGameInitialisationCompleteListener, ITickable
{
    public const int NUM_GENERAL_ORDERS_ON_BOARD = 4;

    /// <summary>In seconds.</summary>
    public const long COOLDOWN_AFTER_COMPLETING_ORDER = 10800;

    /// <summary>Far more than any order asks for and gives; a note with thousands would never be drawn.</summary>
    private const int MOST_ITEMS_ON_A_NOTE = 20;

    /// <summary>Until the player has held this sprig, the garden store asks for nothing.</summary>
    public static readonly ID STARTING_FLOWER_CLIPPING = new("ITEM_CLIPPING_003");

    [Inject] private readonly OrderGenerator _generator = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ItemManager _itemManager = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly DiscoveryController _discoveryController = null!;
    [Inject] private readonly TimeController _timeController = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly Lazy<OverworldManager> _overworldManager = null!;
    [Inject] private readonly SaveRestorer _restorer = null!;
    [Inject] private readonly IClock _clock = null!;
    [Inject] private readonly IWaits _waits = null!;

    private readonly OrderListModel _model;
    private readonly Initialisation _initialisation;
    private readonly Predicate<OrderInfoModel> _hasRested;
    private float _timeSinceLastSlowUpdate;

    public OrderManager(OrderListModel model)
    {
        _model = model;
        _initialisation = new(CreateSlotsAsync);
        _hasRested = order => order.OrderState == OrderInfoState.Cooldown && TimeLeft(order) <= 0;
    }

    /// <summary>A slot has changed.</summary>
    public event Action? OnOrderUpdated;

    /// <summary>An order was traded.</summary>
    public event Action? OnOrderCompleted;

    public IReadOnlyList<OrderInfoModel> OrderBoardOrders => _model.OrderBoardOrders;

    public IReadOnlyList<OrderInfoModel> GardenStoreOrders => _model.GardenStoreOrders;

    public bool IsInitialised => _initialisation.IsDone;

    public bool AreBouquetOrdersUnlocked => _milestoneManager.DiscoveredItems.Contains(STARTING_FLOWER_CLIPPING);

    public Task InitialiseAsync() => _initialisation.RunAsync();

    public void OnGameInitialisationCompleted()
    {
        InitialiseAsync().Forget();
        _overworldManager.Value.OnBuildingUnlock += CheckIfShouldTryToRefreshDisabledOrders;
        _garden.OnEntityDiscovered += (_, _) => CheckIfShouldTryToRefreshDisabledOrders();
    }

    public void Tick()
    {
        if (!IsInitialised || (_timeSinceLastSlowUpdate += _clock.Delta) < 1)
            return;

        _timeSinceLastSlowUpdate = 0;
        CheckIfShouldRefreshOrders();
    }

    public OrderInfoModel? GetOrderInfoForOrderBoardIndex(int orderBoardIndex) => OrderBoardOrders.ElementAtOrDefault(orderBoardIndex);

    public OrderInfoModel? GetOrderInfoForOrderID(string orderID) =>
        OrderBoardOrders.Concat(GardenStoreOrders).FirstOrDefault(order => order.OrderID == orderID);

    /// <returns>Seconds; 0 or less when the slot has rested.</returns>
    public long TimeLeftUntilOrderCoolDownIsUp(string orderID) => GetOrderInfoForOrderID(orderID) is { } order ? TimeLeft(order) : 0;

    /// <returns>The key of a picture: the house that asks, or a bouquet.</returns>
    public string? GetProfileImageForOrderID(string orderID) =>
        RequesterOf(orderID)?.OrderProfileImageAddress is { Length: > 0 } house ? house
        : GardenStoreOrders.FirstOrDefault(order => order.OrderID == orderID)?.OrderDifficulty switch
        {
            OrderDifficultyLevel.Easy => "SimpleBouquet_NoOutline",
            OrderDifficultyLevel.Medium => "LargeBouquet_NoOutline",
            OrderDifficultyLevel.Hard => "GrandBouquet_NoOutline",
            null => null,
        };

    /// <returns>The key of a text; nothing for a bouquet.</returns>
    public string? GetRequesterNameForOrderID(string orderID) => RequesterOf(orderID)?.Name is { Length: > 0 } name ? name : null;

    public bool CanAfford(OrderInfoModel order) => _inventory.HasAmount(order.CostList.AsReadOnly());

    public AttentionLevel GetAttentionLevelForOrderBoardOrders() => AttentionFor(OrderBoardOrders);

    public AttentionLevel GetAttentionLevelForBuildingID(string buildingID) =>
        BuildingSceneLookup.GARDEN_STORE == buildingID && AreBouquetOrdersUnlocked ? AttentionFor(GardenStoreOrders) : AttentionLevel.None;

    /// <summary>Trades an order, whatever its state: only ask for active ones.</summary>
    public void ProcessOrder(string orderID)
    {
        if (GetOrderInfoForOrderID(orderID) is not { } order)
        {
            Log.Error("OrderManager ProcessOrder: active orderID not found to process: " + orderID);
            return;
        }

        if (!CanAfford(order))
        {
            Log.Error("OrderManager ProcessOrder: doesn't have items for orderID. This function should not have been called: " + orderID);
            return;
        }

        _inventory.RemoveItems(order.CostList.AsReadOnly());
        _itemManager.AddItems(order.RewardList.AsReadOnly(), new ContextID(orderID));
        BeginCooldown(order);
        OnOrderCompleted?.Invoke();
        OnOrderUpdated?.Invoke();
    }

    public void RejectOrder(string orderID)
    {
        if (GetOrderInfoForOrderID(orderID) is not { } order)
        {
            Log.Error("OrderManager RejectOrder: active orderID not found to reject: " + orderID);
            return;
        }

        BeginCooldown(order);
        OnOrderUpdated?.Invoke();
    }

    /// <summary>Tries again to fill the empty slots, since there may be something new to ask for.</summary>
    public void CheckIfShouldTryToRefreshDisabledOrders()
    {
        if (Renew(onBoard: IsDisabled, inGardenStore: IsDisabled))
            OnOrderUpdated?.Invoke();
    }

    private static bool IsDisabled(OrderInfoModel order) => order.OrderState == OrderInfoState.Disabled;

    private async Task CreateSlotsAsync()
    {
        await _waits.All(
            _dataStore.InitialisationAwaiter,
            _inventory.InitialisationAwaiter,
            _timeController.InitialisationAwaiter,
            _garden.InitialiseAsync(),
            _milestoneManager.InitialiseAsync(),
            _discoveryController.InitialiseAsync());
        OrderDifficultyLevel[] oneOfEach = [OrderDifficultyLevel.Easy, OrderDifficultyLevel.Medium, OrderDifficultyLevel.Hard];
        CreateSlots(_model.OrderBoardOrders, [OrderDifficultyLevel.Easy, .. oneOfEach]);
        CreateSlots(_model.GardenStoreOrders, oneOfEach);
    }

    private void CreateSlots(List<OrderInfoModel> slots, OrderDifficultyLevel[] difficulties)
    {
        _restorer.RestoreEach(slots, Restore);

        // A note that an older version had left out comes back right before the one that took its slot.
        while (slots.Count > difficulties.Length)
        {
            var fitting = slots.Zip(difficulties).TakeWhile(pair => pair.First.OrderDifficulty == pair.Second).Count();
            slots.RemoveAt(Math.Max(0, fitting - 1));
        }

        if (slots.Count == difficulties.Length)
            return;

        slots.Clear();
        slots.AddRange(difficulties.Select(difficulty => new OrderInfoModel(difficulty)));
        _model.LastDateOrdersRefreshed = default;
    }

    private void Restore(OrderInfoModel order)
    {
        if (order.OrderID.Length == 0 || !Enum.IsDefined(order.OrderDifficulty) || !Enum.IsDefined(order.OrderState)
            || order.CostList.Count + order.RewardList.Count > MOST_ITEMS_ON_A_NOTE)
            throw new ArgumentException("The order is damaged.", nameof(order));

        if (order.RequesterID is { } requester)
            _dataStore.Get<OverworldBuildingData>().Get(requester);
        _inventory.Validate([.. order.CostList, .. order.RewardList]);
        order.OrderCompleteTime = _timeController.NotAhead(order.OrderCompleteTime);
    }

    private void CheckIfShouldRefreshOrders()
    {
        // Which flowers are within reach is known only once the garden has been shown.
        var now = _clock.ToLocal(_timeController.Now);
        var hasRenewed = false;
        if (now.Date != _model.LastDateOrdersRefreshed.Date
            && _garden.AllFlowerControllers.Values.Any(flower => flower.CachedEntityIsOpenState))
        {
            hasRenewed = Renew(onBoard: _ => true, inGardenStore: IsDisabled);
            _model.LastDateOrdersRefreshed = now;
        }

        if (Renew(onBoard: _hasRested, inGardenStore: _hasRested) || hasRenewed)
            OnOrderUpdated?.Invoke();
    }

    /// <returns>Whether any slot has got a new order.</returns>
    private bool Renew(Predicate<OrderInfoModel> onBoard, Predicate<OrderInfoModel> inGardenStore)
    {
        var (board, store, hasRenewed) = (_model.OrderBoardOrders, _model.GardenStoreOrders, false);
        for (var slot = 0; slot < board.Count; slot++)
        {
            if (onBoard(board[slot]))
                (board[slot], hasRenewed) = (_generator.GenerateNewGeneralOrder(board[slot].OrderDifficulty, board), true);
        }

        for (var slot = 0; slot < store.Count; slot++)
        {
            if (inGardenStore(store[slot]))
                (store[slot], hasRenewed) = (_generator.GenerateGardenStoreOrder(store[slot].OrderDifficulty), true);
        }

        return hasRenewed;
    }

    private void BeginCooldown(OrderInfoModel order) =>
        (order.OrderState, order.OrderCompleteTime) = (OrderInfoState.Cooldown, _timeController.Now);

    private long TimeLeft(OrderInfoModel order) =>
        COOLDOWN_AFTER_COMPLETING_ORDER - (long)(_timeController.Now - order.OrderCompleteTime).TotalSeconds;

    private OverworldBuildingData? RequesterOf(string orderID) =>
        GetOrderInfoForOrderID(orderID)?.RequesterID is { } id && _dataStore.Get<OverworldBuildingData>().TryGet(id, out var house)
            ? house : null;

    private AttentionLevel AttentionFor(IReadOnlyList<OrderInfoModel> orders) =>
        orders.Any(order => order.OrderState == OrderInfoState.Active && (!order.HasBeenSeen || CanAfford(order)))
            ? AttentionLevel.High
            : AttentionLevel.None;
}
