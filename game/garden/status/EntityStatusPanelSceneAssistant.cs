namespace Amberlea.Garden;

/// <summary>Makes the panel of an entity's kind, and closes it at a click beside it or at the back key.</summary>
public sealed class EntityStatusPanelSceneAssistant : SceneAssistant, IPanel
{
    [Inject] private readonly EntityStatusPanel.Factory<EntityStatusPanelFlower> _flowerPanelFactory = null!;
    [Inject] private readonly EntityStatusPanel.Factory<EntityStatusPanelCrop> _cropPanelFactory = null!;
    [Inject] private readonly EntityStatusPanel.Factory<EntityStatusPanelShrub> _shrubPanelFactory = null!;
    [Inject] private readonly EntityStatusPanel.Factory<EntityStatusPanelTree> _treePanelFactory = null!;
    [Inject] private readonly EntityStatusPanel.Factory<EntityStatusPanelMine> _minePanelFactory = null!;
    [Inject] private readonly EntityStatusPanel.Factory<EntityStatusPanelWeed> _weedPanelFactory = null!;
    private EntityStatusPanel? _entityStatusPanel;

    public event Action? OnCloseRequested;

    public static EntityStatusPanelSceneAssistant Build(Canvas canvas)
    {
        var assistant = canvas.Object.Add<EntityStatusPanelSceneAssistant>();
        canvas.Object.Add(new ClosesAtClickOutside { Close = assistant.RequestClose });
        canvas.Object.Add(new BackNavigationComponent { BackEvent = assistant.RequestClose });
        return assistant;
    }

    public void SetupPanel(GridEntityController controller, ProgressableEntityView entityView) => _entityStatusPanel = controller switch
    {
        FlowerController flower => _flowerPanelFactory.Create(flower, entityView),
        CropController crop => _cropPanelFactory.Create(crop, entityView),
        ShrubController shrub => _shrubPanelFactory.Create(shrub, entityView),
        TreeController tree => _treePanelFactory.Create(tree, entityView),
        MineController mine => _minePanelFactory.Create(mine, entityView),
        WeedController weed => _weedPanelFactory.Create(weed, entityView),
        _ => throw new InvalidOperationException($"Unsupported Panel Controller {nameof(GridEntityController)}"),
    };

    public Task AnimateOutAsync() => _entityStatusPanel?.AnimateOutAsync() ?? Task.CompletedTask;

    private void RequestClose() => OnCloseRequested?.Invoke();
}
