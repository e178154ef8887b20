using System.Numerics;

namespace Amberlea.Garden;

/// <summary>
/// Takes every pointer in the world while the edit menu is open. A tap selects a plant or a decoration, a press on the selected one
/// drags it, and any other drag pans. It is a hit target in the world, not a widget, so that the wheel still reaches the camera.
/// </summary>
public sealed class GardenPlacementMenuInputHandler : Component, IHitTarget
{
    private const float SHORTEST_PAN_SQUARED = 0.01f;

    [Inject] private readonly CameraController _camera = null!;
    [Inject] private readonly CameraInputHandler _cameraInput = null!;
    [Inject] private readonly BaseTileGridView _gridView = null!;
    [Inject] private readonly GridViewHighlighter _highlighter = null!;
    [Inject] private readonly GardenGridEntityViewListController _views = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly GardenPlacementView _menu = null!;
    [Inject] private readonly EntitySelector _selector = null!;
    [Inject] private readonly PlaceableEntityDraggableItem.Factory _draggableItemFactory = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AudioController _audio = null!;

    private FootprintProbe _probe = null!;
    private GridEntityView? _selected;
    private PlaceableEntityDraggableItem? _putBackItem;
    private Pointer? _currentInput;
    private GridEntityView? _currentInputTarget;
    private Vector3 _cameraStartPosition;
    private bool _inputHandledByCamera;
    private bool _dragInProgress;

    public event Action? OnEntityDragged;

    public GridEntityView? SelectedEntityView => _selected;

    DrawKey IHitTarget.Key => DrawKey.World(int.MaxValue, 0, 0, 0, 0);

    SceneObject? IHitTarget.Hit(Vector2 point) => Object;

    protected override void OnStart()
    {
        _probe = new(_gridView, _views, _highlighter);
        Object.Runtime.Input.Add(this);
        Observe(h => _views.OnEntityViewCreated += h, h => _views.OnEntityViewCreated -= h, OnEntityViewCreated);
        Observe(h => _garden.OnCropDestroyed += h, h => _garden.OnCropDestroyed -= h, OnEntityDestroyed);
    }

    protected override void OnDestroyed()
    {
        Object.Runtime.Input.Remove(this);
        if (_dragInProgress)
            EndDrag(isDropped: false);
    }

    protected override void OnPointerDown(Pointer pointer)
    {
        if (_menu.IsClosing || !Draggable.CanPickUp(Object.Runtime.Input, pointer))
        {
            // A second finger pinches.
            if (_inputHandledByCamera && pointer.Id >= 0)
                _cameraInput.GrabInProgressDrag(pointer);
            return;
        }

        _currentInput = pointer;
        _currentInputTarget = FindMovable(CellUnder(pointer));
        if (_currentInputTarget is not null)
            _audio.FireAndForget("event:/SFX/GardenScene/Flower_Select");

        _inputHandledByCamera = _currentInputTarget is null || _currentInputTarget != _selected;
        if (!_inputHandledByCamera)
        {
            BeginDrag();
            return;
        }

        _cameraInput.GrabInProgressDrag(pointer);
        _cameraStartPosition = _camera.Transform.Position;
    }

    protected override void OnAfterFrame()
    {
        if (_menu.IsClosing)
            Select(null);
        else if (_dragInProgress)
            Follow(_currentInput!);
    }

    protected override void OnPointerUp(Pointer pointer)
    {
        if (pointer != _currentInput)
            return;

        if (_dragInProgress)
            EndDrag(isDropped: !pointer.IsCancelled && !_menu.IsClosing);
        _currentInput = null;
        if (!_inputHandledByCamera)
            return;

        _cameraInput.DragEnded(pointer);
        _inputHandledByCamera = false;
        var wasPan = pointer.WasDragged && Vector3.DistanceSquared(_camera.Transform.Position, _cameraStartPosition) > SHORTEST_PAN_SQUARED;
        if (!wasPan && !pointer.IsCancelled)
            Select(_currentInputTarget);
    }

    private Vector2Int CellUnder(Pointer pointer) => _gridView.GetClosestCellCoordinate(_camera.ScreenToWorldPoint(pointer.Position));

    /// <summary>A click leaves a tree where it stands, whichever of its cells it hits.</summary>
    private Vector2Int CellToDropOn(Pointer pointer) => pointer.WasDragged ? CellUnder(pointer) : _selected!.Entity.GridPosition;

    private GridEntityView? FindMovable(Vector2Int cell) =>
        _views.TryGetPlantView(cell, out var plant) && plant.EntityIsOpen ? plant
        : _views.TryGetDecorationView(cell, out var decoration) && decoration.EntityIsOpen ? decoration
        : null;

    /// <summary>What has just been planted is selected at once.</summary>
    private void OnEntityViewCreated(GridEntityView view)
    {
        if (view is WeedView)
            _highlighter.ResetTileColours(view.Entity.GetFootprintGridPositions());
        else
            Select(view);
    }

    /// <summary>An event that ends takes its crops, also out of the player's hand.</summary>
    private void OnEntityDestroyed(string entityID)
    {
        if (_currentInputTarget?.Entity.EntityID == entityID)
            _currentInputTarget = null;
        if (_selected?.Entity.EntityID == entityID)
            Select(null);
        _highlighter.ResetTileColours(_gridView.GetAllTileCellPositions());
        HighlightSelected();
    }

    private void Select(GridEntityView? view)
    {
        if (view == _selected)
            return;

        if (_dragInProgress)
            EndDrag(isDropped: false);
        if (_selected is not null)
            _highlighter.ResetTileColours(_selected.Entity.GetFootprintGridPositions());

        _selected = view;
        _selector.CleanUp();
        if (view is null)
            return;

        _selector.SetupAsync(view).Forget();
        HighlightSelected();
    }

    private void HighlightSelected() => _highlighter.HighlightTiles(_selected?.Entity.GetFootprintGridPositions() ?? []);

    private void BeginDrag()
    {
        _dragInProgress = true;
        if (_selected is DecorationView decoration)
            _putBackItem = _draggableItemFactory.Create(decoration.Entity.ItemID, decoration.Entity.Model.RotationDirection);
        OnEntityDragged?.Invoke();
        Object.Runtime.Screen.TargetFrameRate = FrameRates.DRAGGING;
        _audio.FireAndForget("event:/SFX/GardenScene/Flower_Pickup");
        _selector.HideArrows();
        _highlighter.ResetTileColours(_selected!.Entity.GetFootprintGridPositions());
    }

    /// <returns>Whether the entity fits under the pointer.</returns>
    private bool Follow(Pointer pointer)
    {
        var view = _selected!;
        var isOverPanel = _putBackItem?.MoveTo(pointer.Position) ?? false;
        var cell = CellToDropOn(pointer);
        var fits = _probe.Highlight(isOverPanel ? null : view.Entity.FootprintData, cell, moved: view);
        var position = fits ? _gridView.ConvertCellPositionToWorldPosition(cell) : _camera.ScreenToWorldPoint(pointer.Position);
        view.UpdateGridEntityViewPositionAndOffset(new(position, -1), updateZPosition: fits);
        view.Object.Active = !isOverPanel;
        return fits;
    }

    /// <param name="isDropped">Off where the drag was cut short: the entity goes back to where it stood.</param>
    private void EndDrag(bool isDropped)
    {
        var view = _selected!;
        var fits = isDropped && Follow(_currentInput!);
        var isPutBack = isDropped && _putBackItem is not null && _putBackItem.IsEntityOverPanel();
        _dragInProgress = false;
        _putBackItem?.Object.Destroy();
        _putBackItem = null;
        Object.Runtime.Screen.TargetFrameRate = FrameRates.DEFAULT;
        if (view.Object.IsEnding)
            return;

        _audio.FireAndForget("event:/SFX/GardenScene/Flower_Drop");
        _probe.ClearHighlight();
        if (isPutBack)
        {
            PutBack(view.Entity);
            return;
        }

        if (fits)
            Move(view, CellToDropOn(_currentInput!));
        view.Object.Active = true;
        view.SortGridEntityOnFootprintDynamically();
        HighlightSelected();
        _selector.ShowAndUpdateArrows();
        (view as DecorationView)?.TriggerOnDecorationPlaced();
    }

    private void Move(GridEntityView view, Vector2Int cell)
    {
        _views.UpdateEntityPositions(view, view.Entity.GridPosition, cell);
        _highlighter.ResetTileColours(view.Entity.GetFootprintGridPositions());
        view.Entity.GridPosition = cell;
    }

    private void PutBack(GridEntityController decoration)
    {
        _garden.Destroy(decoration.EntityID);
        _inventory.AddAmount(decoration.ItemID, 1);
        Select(null);
    }
}
