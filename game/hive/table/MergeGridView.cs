/*
 * Keeps one item view per occupied cell of the merge table, and paints the open cells and the drop
 * marks on tilemaps. After the hive has initialised, StartAsync fills the view from the table and
 * then listens: OnGridChanged turns each record into a change of _itemViewLookup, which must stay
 * in step with the table. MergeGridInputHandler drives the drag with DragStart, then
 * DragTargetCellChanged and DragUpdate, and at last DragEnd. A merge must be announced by
 * OnMergeCommitted before its records arrive, because they take their positions from
 * _mergeDestination.
 */
using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Hive;

/// <summary>Shows the merge table: its open cells, one view for each item, and what a drop would do. It never changes the table.</summary>
public sealed class MergeGridView : GridView
{
    public const string HELP_TEXT_ID = "MergeFailed";

    /// <summary>
    /// Handed to PredictMerge by IsNearMiss, which asks whether the drop would have merged if two
    /// cells were enough.
    /// </summary>
    private const int NEAR_MISS_CELL_COUNT = 2;

    private static readonly Vector2 CELL_SIZE = new(0.66f, 0.76f);

    /// <summary>The wooden edge about the cells.</summary>
    private static readonly Vector2 EDGE = new(0.12f, 0.24f);

    [Inject] private readonly MergeItemView.Factory _itemViewFactory = null!;
    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly ViewContextListController _viewContexts = null!;
    [Inject, Named(HELP_TEXT_ID)] private readonly FloatingHelpText.Factory _helpTextFactory = null!;
    [Inject] private readonly MergeHelper _mergeHelper = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    private readonly Dictionary<Vector2Int, MergeItemView> _itemViewLookup = [];
    private readonly List<Vector2Int> _markedCells = [];
    private HashSet<MergeGridCommandChangeRecord> _previousModifiedCells = [];
    /// <summary>
    /// The maps that SetCellIsVisible paints, each with its tile. The map of marks is kept apart in
    /// _marks, so opening a cell doesn't light it up.
    /// </summary>
    private (Tilemap Map, Tile Tile)[] _layers = null!;
    private (Tilemap Map, Tile Tile) _marks;
    private MergeItemView? _currentDraggingItemView;
    private IMergeGridCommand? _currentMergeCommand;
    private FloatingHelpText? _helpText;
    private Vector2 _mergeDestination;

    public static CellLayout Layout { get; } = CellLayout.Hexagonal(CELL_SIZE);

    /// <summary>Where the items of the next bundle fly from.</summary>
    public Vector2 BundleItemsSpawnPoint { get; set; } = new(4, 2);

    /// <summary>Holds the items' views.</summary>
    public SceneObject Items { get; private set; } = null!;

    /// <summary>The table as far as it has grown, with its edge.</summary>
    public Rect UnlockedBounds
    {
        get
        {
            // With no open cell, DefaultIfEmpty supplies the zero vector, since Aggregate throws
            // on an empty list.
            var centres = _table.AllGridCells.Where(_table.IsCellUnlocked)
                .Select(ConvertCellPositionToWorldPosition).DefaultIfEmpty().ToList();
            var (min, max) = (centres.Aggregate(Vector2.Min), centres.Aggregate(Vector2.Max));
            // The centres mark the middle of the outer cells, so half a cell and the edge are
            // added on each side. A single cell at (0, 0) gives a corner of (-0.45, -0.62) and a
            // size of 0.9 by 1.24.
            return new(min - (CELL_SIZE / 2) - EDGE, max - min + CELL_SIZE + (2 * EDGE));
        }
    }

    public static MergeGridView Build(SceneObject root)
    {
        // The position in this array is the drawing order, from 0 to 3. Index 2 becomes the view's
        // own Tilemap and the last entry the marks, so a new picture has to keep those two places
        // right.
        string[] pictures = ["merge-cell-shadow", "merge-cell-top", "merge-cell", "merge-cell-mark"];
        var layers = pictures.Select((picture, order) => AddCells(root, picture, HiveLayers.TABLE, order)).ToArray();
        var view = root.Add(new MergeGridView { Tilemap = layers[2].Map });
        (view._layers, view._marks) = (layers[..^1], layers[^1]);
        view.Items = root.AddAt("Items");
        return view;
    }

    /// <summary>Adds an empty map with the table's cells, and the tile that belongs on it.</summary>
    public static (Tilemap Map, Tile Tile) AddCells(SceneObject parent, string picture, int layer, int order = 0) => (
        parent.AddAt(picture).Add(new Tilemap { Layout = Layout, SortingLayer = layer, OrderInLayer = order }),
        new MergeGridDefinitionTile { Name = picture, Picture = parent.Runtime.Pictures.Find(picture) });

    public static FloatingHelpText BuildHelpText(SceneObject root)
    {
        root.Transform.LocalScale = new(0.6f, 0.6f, 1);
        var brief = new FloatingHelpText { MoveSpeed = 0.3f, VisibleDuration = 1.2f, FadeOutDuration = 0.5f };
        return FloatingHelpText.Build(root, "MERGE_FAILED_HELP", HiveLayers.MARKERS, brief);
    }

    /// <summary>The cell under a point. It isn't clamped: a press beside the table must not take an item from its edge.</summary>
    public Vector2Int CellAt(Vector2 worldPosition) => ConvertWorldPositionToCellPosition(worldPosition);

    public bool HasCell(Vector2 worldPosition) => _table.IsCellValid(CellAt(worldPosition));

    public bool HasItem(Vector2 worldPosition) => _table.HasItem(CellAt(worldPosition));

    public ID? GetItem(Vector2 worldPosition) => _table.TryGetItem(CellAt(worldPosition));

    public MergeItemView? TryGetItemView(Vector2Int cell) => _itemViewLookup.GetValueOrDefault(cell);

    public MergeItemView? TryGetItemView(Vector2 worldPosition) => TryGetItemView(CellAt(worldPosition));

    public void SetCellIsVisible(Vector2Int cell, bool isVisible)
    {
        foreach (var (map, tile) in _layers)
            map.SetTile(cell, isVisible ? tile : null);
    }

    /// <summary>
    /// The indexer throws if the cell has no view, so the caller must have found an item there
    /// first.
    /// </summary>
    public void DragStart(Vector2 startPosition) => _currentDraggingItemView = _itemViewLookup[CellAt(startPosition)];

    public void DragUpdate(Vector2 worldPosition) =>
        (_currentDraggingItemView ?? throw new InvalidOperationException("DragUpdate called before DragStart!"))
            .SetDragTarget(worldPosition);

    /// <summary>Previews a command: the items that it would move lean that way, and the cells that it reaches light up.</summary>
    public void DragTargetCellChanged(IMergeGridCommand? command)
    {
        HashSet<MergeGridCommandChangeRecord> records = [];
        command?.Predict(records);
        // Records that stay are left alone. A cell whose record has changed counts both as gone
        // and as new, so clearing has to come before setting, or the new lean would be lost.
        foreach (var record in _previousModifiedCells.Except(records))
            Bystander(record)?.ClearChangeRecord();
        foreach (var record in records)
            Bystander(record)?.SetChangeRecord(record);
        (_previousModifiedCells, _currentMergeCommand) = (records, command);
        // Reads both fields, so it has to follow their assignment.
        MarkCells();
    }

    public void DragEnd(Vector2 endPosition, bool wasCancelled)
    {
        // Asked first, because DragTargetCellChanged below wipes the command that the test needs.
        if (!wasCancelled && IsNearMiss())
        {
            _audioController.FireAndForget("event:/SFX/BasicUI/Button_Error");
            if (_helpText.Exists())
                _helpText.Object.Destroy();
            _helpText = _helpTextFactory.Create(new(endPosition, 0));
        }

        DragTargetCellChanged(command: null);
        // Null when the item was removed from the table during the drag; Apply has then let go of
        // it.
        _currentDraggingItemView?.ReleaseDrag();
        _currentDraggingItemView = null;
    }

    protected override void OnStart() => StartAsync().Forget();

    private async Task StartAsync()
    {
        await Await(_hiveManager.InitialiseAsync());
        // Nothing is awaited from here on, so the table can't change on this thread between the
        // first fill and the subscriptions.
        OnSectionUnlocked([.. _table.AllGridCells.Where(_table.IsCellUnlocked)]);
        foreach (var (cell, itemID) in _table.AllGridItems)
            Add(new(cell, itemID, MergeGridItemOrigin.UNKNOWN));
        Observe<Action<IReadOnlyCollection<Vector2Int>>>(
            h => _table.OnSectionUnlocked += h, h => _table.OnSectionUnlocked -= h, OnSectionUnlocked);
        Observe<Action<MergeResultData>>(h => _table.OnMergeCommitted += h, h => _table.OnMergeCommitted -= h, OnMergeCommitted);
        Observe<Action<IReadOnlyList<IMergeGridStateChangeRecord>>>(
            h => _table.OnGridChanged += h, h => _table.OnGridChanged -= h, OnGridChanged);
    }

    private void OnSectionUnlocked(IReadOnlyCollection<Vector2Int> cells)
    {
        foreach (var cell in cells)
        {
            SetCellIsVisible(cell, isVisible: true);
            var contextID = MergeHelper.GetCellContextID(cell);
            if (!_viewContexts.ContainsContext(contextID))
                _viewContexts.Register(
                    contextID, Object, () => new(new Vector3(ConvertCellPositionToWorldPosition(cell), 0), isWorldSpace: true));
        }
    }

    private void OnMergeCommitted(MergeResultData merge)
    {
        var place = _mergeDestination = ConvertCellPositionToWorldPosition(merge.Destination);
        // The celebration starts later and uses the local place, since another merge may have
        // changed _mergeDestination by then.
        if (merge.ItemsFromMerge.IsPerfect)
            Tweens.Call(this, MergeItemView.POST_COMMAND_ANIM_DURATION, () => HiveEffects.Celebrate(Items, new(place, 0)));
    }

    private void OnGridChanged(IReadOnlyList<IMergeGridStateChangeRecord> records)
    {
        // The order matters: a cell must have been emptied by one record before another fills it,
        // because the lookup's Add throws on a key in use.
        foreach (var record in records)
            Apply(record);

        // Feedback is gathered over the whole batch, so several bundle items added together make
        // one sound.
        var origins = records.OfType<MergeGridStateChangeRecord_Add>().Select(add => add.Origin).ToList();
        if (records.Any(record => record is MergeGridStateChangeRecord_Remove { RemovedSource: MergeGridItemRemovedSource.COLLECTED }))
            _haptics.PlayHapticPatternPreset(HapticPreset.MediumImpact);
        if (origins.Contains(MergeGridItemOrigin.MERGE_RESULT))
            _audioController.FireAndForget("event:/SFX/HiveScene/Merge_Item");
        if (origins.Contains(MergeGridItemOrigin.BUNDLE))
            _audioController.FireAndForget("event:/SFX/HiveScene/Merge_Table_New_Item");
    }

    private void Apply(IMergeGridStateChangeRecord record)
    {
        switch (record)
        {
            case MergeGridStateChangeRecord_Add add:
                Add(add);
                break;
            case MergeGridStateChangeRecord_Move(var oldCell, var newCell):
                Put(Take(oldCell), newCell);
                break;
            case MergeGridStateChangeRecord_Swap(var cellA, var cellB):
                // Both views are taken out before either is put back; putting a into cellB while b
                // was still listed there would throw.
                var (a, b) = (Take(cellA), Take(cellB));
                Put(a, cellB);
                Put(b, cellA);
                break;
            case MergeGridStateChangeRecord_Remove(var cell, var source):
                var view = Take(cell);
                // Drops the reference to a view that is about to go, so that DragEnd doesn't
                // release it afterwards.
                if (view == _currentDraggingItemView)
                    _currentDraggingItemView = null;
                view?.SignalDestruction(source, source == MergeGridItemRemovedSource.MERGED ? _mergeDestination : null);
                break;
            default:
                throw new InvalidOperationException(
                    $"{typeof(IMergeGridStateChangeRecord).FullName} type {record.GetType().Name} is not supported.");
        }
    }

    private void Add(MergeGridStateChangeRecord_Add add)
    {
        // Items of a merge start at its destination and those of a bundle at the spot its
        // generator has set; null means that there is no place to come from.
        Vector2? spawnPosition = add.Origin switch
        {
            MergeGridItemOrigin.MERGE_RESULT or MergeGridItemOrigin.MERGE_REMAINDER => _mergeDestination,
            MergeGridItemOrigin.BUNDLE => BundleItemsSpawnPoint,
            MergeGridItemOrigin.UNKNOWN => null,
        };
        _itemViewLookup.Add(add.Cell, _itemViewFactory.Create(add.Cell, add.ItemID, add.Origin, spawnPosition));
    }

    private MergeItemView? Take(Vector2Int cell) => _itemViewLookup.Remove(cell, out var view) ? view : null;

    private void Put(MergeItemView? view, Vector2Int cell)
    {
        if (view is null)
            return;

        _itemViewLookup.Add(cell, view);
        // The view's own position must match its key, because MergeGridInputHandler reads the
        // start of a drag from it.
        view.SetGridPosition(cell);
    }

    /// <summary>The item that a record is about, unless it is the one in the player's hand.</summary>
    private MergeItemView? Bystander(MergeGridCommandChangeRecord record) =>
        TryGetItemView(record.Cell) is { } view && view != _currentDraggingItemView ? view : null;

    /// <summary>The item is dropped on its like, but the third is missing.</summary>
    private bool IsNearMiss() => _currentMergeCommand is MoveCommand move
        && !_mergeHelper.IsItemCollectable(_table.TryGetItem(move.Origin))
        && _table.PredictMerge(move.Origin, move.Destination, NEAR_MISS_CELL_COUNT) is not null;

    private void MarkCells()
    {
        var (map, tile) = _marks;
        foreach (var cell in _markedCells)
            map.SetTile(cell, tile: null);

        _markedCells.Clear();
        // For a merge, the cells of the predicted records light up, apart from the one that the
        // item leaves, and the destination is added. Should that be listed twice, the same tile is
        // just set again. A move lights its destination alone, and no command lights nothing.
        _markedCells.AddRange(_currentMergeCommand switch
        {
            MergeCommand merge =>
                _previousModifiedCells.Select(record => record.Cell).Where(cell => cell != merge.Origin).Append(merge.Destination),
            MoveCommand move => [move.Destination],
            _ => [],
        });
        // One colour serves the whole map: the light leaf colour when the drop would merge, white
        // otherwise.
        map.Color = _currentMergeCommand is MergeCommand ? Palette.LEAF.Light : Color.White;
        foreach (var cell in _markedCells)
            map.SetTile(cell, tile);
    }
}

/// <summary>A tile of the merge table. It shows its picture and does nothing else.</summary>
public sealed class MergeGridDefinitionTile : Tile;
