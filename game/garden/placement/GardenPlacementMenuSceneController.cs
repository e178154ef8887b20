namespace Amberlea.Garden;

/// <summary>Opens and closes the garden's edit menu.</summary>
public sealed class GardenPlacementMenuSceneController() : PanelSceneController<GardenPlacementView>("GardenPlacementMenu")
{
    public event Action? OnAnimateOutStarted;

    public GridEntityView? SelectedEntityView => IsLoaded ? TargetComponent.SelectedEntityView : null;

    public Task OpenMenuAsync() => LoadSceneAsync();

    protected override Task AnimateOutAsync()
    {
        OnAnimateOutStarted?.Invoke();
        return base.AnimateOutAsync();
    }
}

/// <summary>The edit menu over the garden: a palette at the side, and every pointer in the world is its own.</summary>
[Scene("GardenPlacementMenu")]
public sealed class GardenPlacementMenu : SceneDescription
{
    private GardenPlacementView _view = null!;
    private GardenPlacementMenuInputHandler _inputHandler = null!;
    private EntitySelector _selector = null!;
    private Canvas _dragged = null!;

    public override void Build(Scene scene)
    {
        _inputHandler = scene.Add("Ground").Add<GardenPlacementMenuInputHandler>();
        var canvas = scene.AddCanvas("Canvas", CanvasOrder.SIDE_PANEL);
        _selector = EntitySelector.Build(scene.Add("Selector"), canvas);
        _view = GardenPlacementView.Build(canvas);
        _dragged = scene.AddCanvas("Dragged", CanvasOrder.DRAGGED);
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_view);
        bindings.Instance(_inputHandler);
        bindings.Instance(_selector);
        bindings.Factory<PlaceableEntityMenuItem.Pool>().From(_view.ScrollView.Content.Object, PlaceableEntityMenuItem.Build);
        bindings.Factory<PlaceableEntityDraggableItem.Factory>().From(_dragged.Object, PlaceableEntityDraggableItem.Build);
        bindings.Factory<PlaceableStaticEntityInWorldPreviewItem.Factory>().From("Preview", PlaceableStaticEntityInWorldPreviewItem.Build);
        bindings.Factory<PlaceableSkeletonEntityInWorldPreviewItem.Factory>()
            .From("Preview", PlaceableSkeletonEntityInWorldPreviewItem.Build);
        bindings.Bind<PlaceableEntityInWorldPreviewItem.Factory>();
        bindings.Factory<ItemToolTip.Factory>().From(_view.TooltipPosition, ItemToolTip.Build);
    }
}
