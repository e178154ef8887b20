namespace Amberlea.Overworld;

/// <summary>Opens the notice board or the garden store's bouquet orders.</summary>
public sealed class OrderBoardSceneController : PanelSceneController<OrderBoard>
{
    private OrderBoardType _orderBoardType;

    /// <summary>The orders count as seen whoever closes the board, and also when the player travels on from it.</summary>
    public OrderBoardSceneController()
        : base("OrderBoard") => OnSceneUnloadStarted += () => Scene?.Find<OrderBoard>()?.MarkOrdersAsSeen();

    public enum OrderBoardType
    {
        BarterBoard = 0,
        GardenStore = 1,
    }

    public Task OpenMenuAsync(OrderBoardType orderBoardType)
    {
        _orderBoardType = orderBoardType;
        return LoadSceneAsync();
    }

    protected override Task SetupAsync(OrderBoard panel) => panel.SetupAsync(_orderBoardType);
}

[Scene("OrderBoard")]
public sealed class OrderBoardScene : SceneDescription
{
    private OrderBoard _board = null!;

    public override void Build(Scene scene) => _board = OrderBoard.Build(scene.AddDialogCanvas(CanvasOrder.PANEL));

    public override void Bind(Bindings bindings)
    {
        bindings.Factory<OrderCell.Factory>().From(_board.Cells, OrderCell.Build);
        bindings.Factory<ItemInformationReward.Factory>().From(_board.Object, ItemInformationReward.Build);
        bindings.Factory<ItemInformationCost.Factory>().From(_board.Object, ItemInformationCost.Build);
        ConfirmationButton.Install(bindings);
    }
}
