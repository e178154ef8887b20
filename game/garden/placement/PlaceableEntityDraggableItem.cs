/*
 * Carries one item from the palette to a garden cell. The factory's arguments reach `Init`, which
 * looks up the footprint for the item's rotation, and pick-up then creates the in-garden preview.
 * From then on `Follow` runs each frame and switches between the icon and the preview, depending
 * on whether the position is over the panel. A drop re-checks the cell, stock, pointer and menu,
 * then plants or gives up. Both outcomes, and a menu that closes during the drag, finish in
 * `EndDrag`, which destroys this object, and `OnDestroyed` takes the preview with it.
 */
using System.Numerics;
using Amberlea.Tutorials;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Garden;

/// <summary>
/// A seedling or decoration on its way from the palette to the garden: an icon over the panel, and elsewhere a preview that snaps to
/// the cells where it fits. It also stands in for a decoration that is dragged back onto the panel.
/// </summary>
public sealed class PlaceableEntityDraggableItem : Draggable
{
    [Inject] private readonly GardenPlacementView _menu = null!;
    [Inject] private readonly GardenGridEntityViewListController _views = null!;
    [Inject] private readonly BaseTileGridView _gridView = null!;
    [Inject] private readonly GridViewHighlighter _highlighter = null!;
    [Inject] private readonly FootprintDataProvider _footprints = null!;
    [Inject] private readonly PlaceableEntityInWorldPreviewItem.Factory _previewFactory = null!;
    [Inject] private readonly FlowerController.NewFactory _flowerFactory = null!;
    [Inject] private readonly CropController.NewFactory _cropFactory = null!;
    [Inject] private readonly ShrubController.NewFactory _shrubFactory = null!;
    [Inject] private readonly TreeController.NewFactory _treeFactory = null!;
    [Inject] private readonly DecorationController.NewFactory _decorationFactory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly AnalyticsManager _analytics = null!;
    [Inject] private readonly AudioController _audio = null!;

    private AddressableImage _entitySprite = null!;
    /// <summary>
    /// Null until `OnPickedUp` creates it, so `Follow` must not run before that.
    /// </summary>
    private PlaceableEntityInWorldPreviewItem? _preview;
    private FootprintProbe _probe = null!;
    /// <summary>
    /// Depends on the rotation as well as the item. It may be null, in which case `Follow` uses a
    /// zero pivot offset.
    /// </summary>
    private FootprintData? _footprintData;
    private ID _itemID = null!;
    private RotationDirection _rotationDirection;
    /// <summary>
    /// Set at pick-up and kept so that `OnAfterFrame` can go on reading the position between input
    /// events. Null means that no drag has begun.
    /// </summary>
    private Pointer? _pointer;

    public static PlaceableEntityDraggableItem Build(SceneObject parent)
    {
        var item = parent.AddPanel("DraggedItem", Layout.Centre(140, 140)).Add<PlaceableEntityDraggableItem>();
        item._entitySprite = item.AddAddressableImage("Icon", Layout.Fill());
        return item;
    }

    [Inject]
    public void Init(ID itemID, RotationDirection rotationDirection)
    {
        (_itemID, _rotationDirection) = (itemID, rotationDirection);
        // Built here because it needs the injected views, which must be set before this runs.
        _probe = new(_gridView, _views, _highlighter);
        _footprints.TryGet(itemID, out _footprintData, rotationDirection);
    }

    /// <summary>
    /// Judges by the object's own position and not by the pointer, so the position must be up to
    /// date before this is asked.
    /// </summary>
    public bool IsEntityOverPanel() => _menu.IsOverPanel(Transform.Position.AsVector2());

    /// <summary>Shows the icon only over the panel.</summary>
    /// <returns>Whether it is over the panel.</returns>
    public bool UpdateSelfActive() => _entitySprite.Object.Active = IsEntityOverPanel();

    /// <summary>Whether a drop here would plant it. An event that ends during the drag takes its seedlings with it.</summary>
    public bool IsEntityPlaceable(Vector2Int cell) =>
        !IsEntityOverPanel() && _probe.Fits(_footprintData, cell) && _inventory.HasAny(_itemID);

    /// <returns>Whether it is over the panel.</returns>
    public bool MoveTo(Vector2 screenPosition)
    {
        // The position has to change first, because `UpdateSelfActive` reads it to decide whether
        // the icon shows.
        Transform.Position = new(screenPosition, 0);
        return UpdateSelfActive();
    }

    /// <summary>
    /// Keeps the icon hidden until the first `MoveTo` has found out where the item is.
    /// </summary>
    protected override void OnCreated() => _entitySprite.Object.Active = false;

    protected override void OnStart() =>
        _entitySprite.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(_itemID, useDiscoveredState: true));

    protected override void OnPickedUp(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
        _pointer = pointer;
        // Must come before `Follow`, which uses the preview without a null check.
        _preview = _previewFactory.Create(_itemID, _rotationDirection);
        Follow(pointer);
    }

    /// <summary>Every frame, since the wheel may move the garden under a resting pointer.</summary>
    protected override void OnAfterFrame()
    {
        // Frames can pass between creation and pick-up, and there is no preview to move yet.
        if (_pointer is null)
            return;

        // A closing menu ends the drag without planting, so nothing is taken from the inventory.
        if (_menu.IsClosing)
            EndDrag(isPlanted: false);
        else
            Follow(_pointer);
    }

    protected override void OnDropped(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
        // Logged for each drop in this step, planted or not. The step is read before planting,
        // since the tutorial reacts to the plant.
        if (_tutorials.IsPlantSeedlingsStep)
            LogEvent("EndSeedlingDrag");

        // Brings the position up to the drop point, because the panel test inside
        // `IsEntityPlaceable` would otherwise use that of the last `Follow`.
        MoveTo(screenPosition);
        var cell = _gridView.GetClosestCellCoordinate(worldPosition);
        // Decided once, before anything changes: planting uses up stock and fills the cell, so
        // asking again afterwards could give another answer.
        var canPlant = IsEntityPlaceable(cell) && !pointer.IsCancelled && !_menu.IsClosing;
        _probe.ClearHighlight();
        if (canPlant)
            Plant(cell);
        EndDrag(canPlant);
    }

    /// <summary>
    /// The preview is an object of its own, so it must be destroyed by hand. It is still null if
    /// the item goes before it was picked up.
    /// </summary>
    protected override void OnDestroyed() => _preview?.Object.Destroy();

    private void Follow(Pointer pointer)
    {
        var isOverPanel = MoveTo(pointer.Position);
        var position = CalculateInputWorldPosition(pointer);
        var cell = _gridView.GetClosestCellCoordinate(position);
        // Over the panel no footprint is passed, so no cells are marked for the item there.
        var fits = _probe.Highlight(isOverPanel ? null : _footprintData, cell);
        _preview!.RendererEnabled = !isOverPanel;
        // Snaps to the cell only where the item fits; elsewhere the preview follows the pointer
        // freely, which shows that a drop would fail.
        var foot = fits ? _gridView.ConvertCellPositionToWorldPosition(cell) : position;
        // The offset shifts the picture from its foot to its pivot: a foot at (3, 2) with an
        // offset of (0.5, 0) puts the preview at (3.5, 2).
        _preview.Transform.Position = new(foot + (_footprintData?.PivotOffset ?? default), 0);
    }

    private void Plant(Vector2Int cell)
    {
        // Chosen before the item is removed, so that an unsupported category or group throws while
        // the stock is still whole.
        var create = ChooseCreation(cell);

        // The item goes first: the tutorial counts the seedlings that are left when it hears of the plant.
        _inventory.RemoveAmount(_itemID, 1);
        // `create()` runs once, before the first puff, and the new entity itself says which cells
        // it covers: one that covers four cells gets four puffs.
        foreach (var covered in create().GetFootprintGridPositions())
            PlantingPuff.Play(_gridView, covered);
        if (_tutorials.IsMainTutorialActive)
            LogEvent("SeedPlanted");
    }

    /// <summary>
    /// Returns a function instead of the entity, so that `Plant` can remove the item between the
    /// choice and the creation. The exceptions are thrown here, not when the function is called.
    /// Only decorations are given the rotation.
    /// </summary>
    private Func<GridEntityController> ChooseCreation(Vector2Int cell) => _inventory.GetItemCategory(_itemID) switch
    {
        InventoryCategoryType.Decoration => () => _decorationFactory.Create(_itemID, cell, _rotationDirection),
        InventoryCategoryType.Tree => () => _treeFactory.Create(_itemID, cell),
        InventoryCategoryType.Flower => _dataStore.Get<FlowerData>().Get(_itemID).Group switch
        {
            FlowerGroup.FLOWER => () => _flowerFactory.Create(_itemID, cell),
            FlowerGroup.CROP => () => _cropFactory.Create(_itemID, cell),
            FlowerGroup.SHRUB => () => _shrubFactory.Create(_itemID, cell),
            FlowerGroup.UNKNOWN => throw new ArgumentException("The item may not be able to be planted, check the data first!!"),
        },
        _ => throw new InvalidOperationException("Does not support inventory category type provided"),
    };

    private void EndDrag(bool isPlanted)
    {
        // Needed for the closing menu, which comes here without passing through `OnDropped`.
        _probe.ClearHighlight();
        // A drop back onto the panel counts as not planted and so plays the error sound too.
        _audio.FireAndForget(isPlanted ? "event:/SFX/GardenScene/Plant_Seedling" : "event:/SFX/BasicUI/Button_Error");
        Object.Destroy();
    }

    private void LogEvent(string name) => _analytics.LogEvent(name, [new("ItemID", _itemID.Value)]);

    public sealed class Factory : Factory<ID, RotationDirection, PlaceableEntityDraggableItem>;
}
