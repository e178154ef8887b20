/*
 * Shows a list of orders as a column of cells and keeps them up to date while the board is open.
 * SetupAsync picks the list, fits the paper to it and makes one cell for each order. After that,
 * RefreshOrderCells hands each cell its order's ID again, at once when an order is updated and at
 * the end of the frame when items change. Cells and orders belong together by their index.
 */
using static Amberlea.Overworld.OrderBoardSceneController;

namespace Amberlea.Overworld;

/// <summary>A wooden board with a note pinned on it for each order. Whatever hung there when the player leaves counts as seen.</summary>
public sealed class OrderBoard : Component
{
    private const float SPACING = 10;
    private const float TOP = 84;
    private const float BOTTOM = 50;

    [Inject] private readonly OrderManager _orderManager = null!;
    [Inject] private readonly OrderCell.Factory _orderCellFactory = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private readonly List<OrderCell> _orderCells = [];
    private IReadOnlyList<OrderInfoModel> _orders = [];
    private PanelFrame _frame = null!;
    /// <summary>
    /// Gathers the item changes of a frame, so that a trade that moves several items costs one
    /// refresh in OnAfterFrame.
    /// </summary>
    private bool _needsRefresh;

    public SceneObject Cells => _frame.Body;

    public static OrderBoard Build(Canvas canvas)
    {
        var board = canvas.Object.Add<OrderBoard>();
        board._frame = PanelFrame.Build(
            canvas, title: "", "order-board", Layout.Centre(1380, 984).Moved(0, -24), Layout.Fill(56, TOP, 56, BOTTOM));
        board.Cells.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = SPACING });
        return board;
    }

    public async Task SetupAsync(OrderBoardType orderBoardType)
    {
        // The order lists are read only after the manager is initialised.
        await Await(_orderManager.InitialiseAsync());
        (_orders, var title) = orderBoardType switch
        {
            OrderBoardType.BarterBoard => (_orderManager.OrderBoardOrders, "COMMUNITY_BOARD_TITLE"),
            OrderBoardType.GardenStore => (_orderManager.GardenStoreOrders, "BOUQUET_BOARD_TITLE"),
        };
        _frame.Title.SetKeyAndUpdate(title);
        // Spacing lies only between notes, so one is taken off again: three orders give 84 + 3 *
        // 214 - 10 + 50 = 766.
        _frame.Paper.Rect.Height = TOP + (_orders.Count * (OrderCell.HEIGHT + SPACING)) - SPACING + BOTTOM;
        _orderCells.AddRange(_orders.Select(order => _orderCellFactory.Create(order.OrderID)));
    }

    /// <summary>
    /// Runs as the scene starts to unload, not when the board opens, so that cells can still mark
    /// new orders until then.
    /// </summary>
    public void MarkOrdersAsSeen()
    {
        foreach (var order in _orders)
            order.HasBeenSeen = true;
    }

    protected override void OnStart()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _frame.OnCloseRequested += () => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        Observe(h => _orderManager.OnOrderUpdated += h, h => _orderManager.OnOrderUpdated -= h, RefreshOrderCells);
        // Currency alone doesn't call for a refresh, and through |= it can't clear a request made
        // earlier in the frame.
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h,
            h => _inventory.OnItemChanged -= h,
            (category, _, _, _) => _needsRefresh |= category != InventoryCategoryType.Currency);
    }

    protected override void OnAfterFrame()
    {
        if (_needsRefresh)
            RefreshOrderCells();
    }

    private void RefreshOrderCells()
    {
        _needsRefresh = false;
        // Setting an ID that hasn't changed is not idle: the setter refreshes a started cell
        // either way.
        foreach (var (cell, order) in _orderCells.Zip(_orders))
            cell.OrderBoardID = order.OrderID;
    }
}
