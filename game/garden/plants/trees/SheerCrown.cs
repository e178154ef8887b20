using Amberlea.HUD;

namespace Amberlea.Garden;

/// <summary>
/// A tree hides more than others do. So it also turns sheer in the edit menu, with a power item in hand, and when a plant behind it is
/// discovered or has its panel open.
/// </summary>
public sealed class SheerCrown : SheerPicture
{
    [Inject] private readonly GardenGridEntityViewListController _viewList = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly EntityStatusPanelSceneController _statusPanel = null!;
    [Inject] private readonly PowerItemsHUDSceneController _powerItems = null!;

    // A sapling hides nothing.
    protected override bool IsInTheWay => Tree.Entity.Model.CurrentStageIndex > 0
        && ((_editMenu.IsLoaded && _editMenu.SelectedEntityView != Tree)
            || (_powerItems.CurrentlySelectedPowerItem is { } item && !IsForTheTree(item))
            || Covers(_statusPanel.ShownView)
            || Covers(_viewList.DiscoveredView));

    // It never lasts long, and half a crown over many colours looks muddy.
    protected override float LeastOpacity => 0.25f;

    private TreeView Tree => (TreeView)View;

    protected override void Show(float opacity)
    {
        base.Show(opacity);
        Tree.Fruit.Color = Tree.Fruit.Color.WithAlpha(opacity);
    }

    private bool IsForTheTree(ID item) =>
        item == PowerItemsHUDSceneAssistant.HURRY_PLANTS_ITEM_ID && Tree.Entity.InteractionCooldownTimer is not null;
}
