using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Marks the selected entity: a pin above it, arrows around its footprint, and a button that turns a decoration.</summary>
public sealed class EntitySelector : Component
{
    private const float BASE_ZOOM_FACTOR = 0.8f;
    private const float ROTATION_BUTTON_INITIAL_SCALE = 0.6f;

    private static readonly Vector2 ARROW_ADDON = new(0.04f, 0.02f);
    private static readonly Vector3 ROTATION_BUTTON_OFFSET = new(0, 0.3f, 0);

    /// <summary>Where the arrows point, in the order of the footprint's sides.</summary>
    private static readonly Vector2[] OUTWARDS = [new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    [Inject] private readonly CameraController _camera = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly BaseTileGridView _gridView = null!;
    [Inject] private readonly GardenGridEntityViewListController _views = null!;
    [Inject] private readonly GridViewHighlighter _highlighter = null!;
    [Inject] private readonly GardenPlacementView _menu = null!;

    private SceneObject _frame = null!;
    private SceneObject _arrowsHolder = null!;
    private Button _rotationButton = null!;
    private Image _rotationIcon = null!;
    private GridEntityView? _view;

    private DecorationView? Rotatable => _view is DecorationView { Entity.IsRotatable: true } decoration ? decoration : null;

    /// <param name="canvas">For the button.</param>
    public static EntitySelector Build(SceneObject root, Canvas canvas)
    {
        var selector = root.Add<EntitySelector>();
        selector._frame = root.AddChild("Frame");
        AddSprite(selector._frame, "selector-frame").Transform.LocalPosition = new(0, -0.17f, 0);
        selector._arrowsHolder = root.AddChild("Arrows");
        foreach (var outwards in OUTWARDS)
        {
            var arrow = AddSprite(selector._arrowsHolder, "selector-arrow");
            (arrow.FlipX, arrow.FlipY) = (outwards.X < 0, outwards.Y < 0);
        }

        selector._rotationButton = canvas.AddButton("Turn", "", ButtonStyle.Of("ui-round"), Layout.Centre(112, 112));
        selector._rotationButton.Object.Add<TapCircle>();
        selector._rotationIcon = selector._rotationButton.AddImage("Icon", "icon-rotate", Layout.Centre(66, 66).Moved(0, 2));
        selector._rotationButton.OnClicked += selector.OnRotationButtonClick;
        selector.HideSelector();
        return selector;

        static SpriteRenderer AddSprite(SceneObject parent, string picture) => parent.AddChild(picture)
            .Add(new SpriteRenderer { Picture = parent.Runtime.Pictures.Find(picture), SortingLayer = GardenLayers.MARKERS });
    }

    /// <summary>Shows the selector as soon as the entity's picture is there.</summary>
    public async Task SetupAsync(GridEntityView gridEntityView)
    {
        _view = gridEntityView;
        Rotatable?.OnDecorationPlaced += CheckRotationButtonStatus;
        await UpdateEntitySelectorPositionAsync(gridEntityView);
        if (_view != gridEntityView)
            return;

        _frame.Active = true;
        ShowAndUpdateArrows();
        CheckRotationButtonStatus();
    }

    public void ShowAndUpdateArrows()
    {
        if (_view is null)
            return;

        var midpoints = FootprintHelper.GetSideMidpoints(_view.Entity.FootprintData.RelativeBaseTiles);
        for (var i = 0; i < midpoints.Length; i++)
            _arrowsHolder.Children[i].Transform.LocalPosition = new(midpoints[i] + (OUTWARDS[i] * ARROW_ADDON), 0);
        _arrowsHolder.Transform.LocalPosition = new(-_view.SortedSortingOffset, 0);
        _arrowsHolder.Active = true;
    }

    public void HideArrows() => _arrowsHolder.Active = false;

    public void CleanUp()
    {
        Rotatable?.OnDecorationPlaced -= CheckRotationButtonStatus;
        _view = null;
        HideSelector();
    }

    protected override void OnDestroyed() => Rotatable?.OnDecorationPlaced -= CheckRotationButtonStatus;

    protected override void OnAfterFrame()
    {
        if (!_view.Exists())
            return;

        Transform.Position = _view.Transform.Position;
        _frame.Children[0].Active = _view.Object.Active;
        if (Rotatable is null)
            return;

        var button = (UiRect)_rotationButton.Transform;
        button.LocalScale = new(ROTATION_BUTTON_INITIAL_SCALE * BASE_ZOOM_FACTOR / _camera.CurrentZoom);
        button.Position = new(_camera.WorldToScreenPoint(_frame.Transform.Position + ROTATION_BUTTON_OFFSET), 0);
        _rotationButton.Object.Active = _frame.Active && _arrowsHolder.Active && !_menu.IsOverPanel(button.WorldRect);
    }

    private void HideSelector() => _frame.Active = _arrowsHolder.Active = _rotationButton.Object.Active = false;

    private async Task UpdateEntitySelectorPositionAsync(GridEntityView view)
    {
        var height = await view.GetEntitySelectorYOffsetAsync(Destroyed);
        if (_view == view)
            _frame.Transform.LocalPosition = new(0, height, 0);
    }

    private void CheckRotationButtonStatus()
    {
        _rotationButton.Interactable = FindRotation() is not null;
        _rotationIcon.Color = _rotationButton.Interactable ? Color.White : Palette.LOCKED.WithAlpha(0.5f);
    }

    /// <summary>The next direction, and the first of the decoration's own cells from which it fits that way.</summary>
    private (RotationDirection Direction, Vector2Int GridPosition)? FindRotation()
    {
        if (Rotatable is not { Entity: var decoration } view)
            return null;

        var direction = RotationDirectionHelper.GetNextRotation(decoration.Model.RotationDirection);
        if (!decoration.TryGetFootprintID(direction, out var footprintID))
            return null;

        var probe = new FootprintProbe(_gridView, _views, _highlighter);
        foreach (var cell in decoration.GetFootprintGridPositions())
        {
            if (probe.Fits(_dataStore.Get<FootprintData>().Get(footprintID), cell, moved: view))
                return (direction, cell);
        }

        return null;
    }

    /// <summary>Looks for room anew: a weed may have sprung up since the button was lit.</summary>
    private void OnRotationButtonClick()
    {
        if (FindRotation() is var (direction, gridPosition))
            Rotate(Rotatable!, direction, gridPosition);
        CheckRotationButtonStatus();
    }

    private void Rotate(DecorationView view, RotationDirection direction, Vector2Int gridPosition)
    {
        var decoration = view.Entity;
        var oldCells = decoration.GetFootprintGridPositions().ToList();
        decoration.TryRotateOnGrid(direction);
        decoration.GridPosition = gridPosition;
        _views.UpdateEntityPositions(view, oldCells, decoration.GetFootprintGridPositions());
        view.SortGridEntityOnFootprintDynamically();
        view.HandleRotationChanged(direction);

        _highlighter.ResetTileColours(oldCells);
        _highlighter.HighlightTiles(decoration.GetFootprintGridPositions());
        ShowAndUpdateArrows();
        UpdateEntitySelectorPositionAsync(view).Forget();
    }
}
