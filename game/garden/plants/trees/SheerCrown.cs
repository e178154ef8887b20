using Amberlea.HUD;

namespace Amberlea.Garden;

/// <summary>
/// Lets the player look through a tree while she has to do with what stands behind it: in the edit menu, with a power item in hand, and
/// when a plant there is discovered or has its panel open.
/// </summary>
public sealed class SheerCrown : Component
{
    private const float SHEER = 0.45f;
    private const float FADE_PER_SECOND = 3;

    [Inject] private readonly GardenGridEntityViewListController _viewList = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly EntityStatusPanelSceneController _statusPanel = null!;
    [Inject] private readonly PowerItemsHUDSceneController _powerItems = null!;
    private float _opacity = 1;

    public required TreeView Tree { get; init; }

    public required SpriteRenderer Fruit { get; init; }

    protected override void OnAfterFrame()
    {
        var step = FADE_PER_SECOND * Object.Runtime.Clock.Delta;
        var picture = Tree.Picture.SpriteRenderer;
        _opacity = Math.Clamp(_opacity + (IsInTheWay() ? -step : step), SHEER, 1);
        picture.Color = picture.Color.WithAlpha(_opacity);
        Fruit.Color = Fruit.Color.WithAlpha(_opacity);
    }

    private bool IsInTheWay()
    {
        // A sapling hides nothing.
        if (Tree.Entity.Model.CurrentStageIndex == 0)
            return false;

        return (_editMenu.IsLoaded && _editMenu.SelectedEntityView != Tree)
            || (_powerItems.CurrentlySelectedPowerItem is { } item && !IsForTheTree(item))
            || Covers(_statusPanel.ShownView)
            || Covers(_viewList.DiscoveredView);
    }

    private bool IsForTheTree(ID item) =>
        item == PowerItemsHUDSceneAssistant.HURRY_PLANTS_ITEM_ID && Tree.Entity.InteractionCooldownTimer is not null;

    private bool Covers(GridEntityView? view) => view.Exists()
        && view.Transform.Position.Y > Transform.Position.Y
        && Tree.Picture.SpriteRenderer.Bounds.Contains(view.Picture.SpriteRenderer.Bounds.Centre);
}
