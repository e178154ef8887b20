/*
 * Keeps the views of the shown garden in step with the entity registry, and answers questions
 * about its cells. On start it waits for the registry, makes views for the entities already there,
 * kind by kind, and then follows the created and destroyed events. Each view is held by entity ID
 * in the dictionary of its kind, and by covered cell in one map that all kinds share. AddView,
 * RemoveView and UpdateEntityPositions change that map, and the searches for free cells read it.
 * Idle bees and running discoveries are tracked beside it, as callers report them.
 */
using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Garden;

public interface ITileOccupationChecker
{
    bool IsTileOccupied(Vector2Int gridPosition);
}

/// <summary>Gives every entity of the registry one view while the garden is shown, and knows by that which cells are taken.</summary>
public sealed class GardenGridEntityViewListController : Component, ITileOccupationChecker
{
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly FlowerView.Factory _flowerViewFactory = null!;
    [Inject] private readonly CropView.Factory _cropViewFactory = null!;
    [Inject] private readonly ShrubView.Factory _shrubViewFactory = null!;
    [Inject] private readonly TreeView.Factory _treeViewFactory = null!;
    [Inject] private readonly MineView.Factory _mineViewFactory = null!;
    [Inject] private readonly WeedView.Factory _weedViewFactory = null!;
    [Inject] private readonly DecorationView.Factory _decorationViewFactory = null!;
    [Inject] private readonly ViewContextListController _viewContextListController = null!;
    [Inject] private readonly BaseTileGridView _baseTileGridView = null!;
    [Inject] private readonly IRandom _random = null!;
    /// <summary>
    /// A view has one entry for each cell it covers, so a thing of 2 by 2 cells appears four times.
    /// No cell can hold two views.
    /// </summary>
    private readonly Dictionary<Vector2Int, GridEntityView> _gridEntityViews = [];
    private readonly Dictionary<string, FlowerView> _allFlowerViews = [];
    private readonly Dictionary<string, CropView> _allCropViews = [];
    private readonly Dictionary<string, ShrubView> _allShrubViews = [];
    private readonly Dictionary<string, TreeView> _allTreeViews = [];
    private readonly Dictionary<string, MineView> _allMineViews = [];
    private readonly Dictionary<string, WeedView> _allWeedViews = [];
    private readonly Dictionary<string, DecorationView> _allDecorationViews = [];
    /// <summary>
    /// Keyed by bee ID. An idle bee doesn't occupy its cell: HasEntity and FreeCells ignore these,
    /// and just TryGetAvailableTileForBee leaves them out.
    /// </summary>
    private readonly Dictionary<string, Vector2Int> _beeIdleGridLocations = [];
    private readonly TaskCompletionSource _initCompletionSource = new();
    /// <summary>
    /// Counts the starts that have had no end yet, so each DiscoveryAnimationStart needs exactly
    /// one DiscoveryAnimationEnd.
    /// </summary>
    private int _discoveries;

    public event Action? OnDiscoveryAnimationStart;

    public event Action? OnDiscoveryAnimationEnd;

    /// <summary>
    /// Comes for the entities of the save as well as for new ones. Whoever subscribes after the
    /// initialisation has to go through the existing views too.
    /// </summary>
    public event Action<GridEntityView>? OnEntityViewCreated;

    /// <summary>Every covered cell with the view on it.</summary>
    public IReadOnlyDictionary<Vector2Int, GridEntityView> GridEntityViews => _gridEntityViews;

    public IReadOnlyDictionary<string, FlowerView> AllFlowerViews => _allFlowerViews;

    public IReadOnlyDictionary<string, CropView> AllCropViews => _allCropViews;

    public IReadOnlyDictionary<string, ShrubView> AllShrubViews => _allShrubViews;

    public IReadOnlyDictionary<string, TreeView> AllTreeViews => _allTreeViews;

    public IReadOnlyDictionary<string, MineView> AllMineViews => _allMineViews;

    public IReadOnlyDictionary<string, WeedView> AllWeedViews => _allWeedViews;

    public IReadOnlyDictionary<string, DecorationView> AllDecorationViews => _allDecorationViews;

    /// <summary>A second discovery may begin before the camera is back from the first.</summary>
    public bool IsDiscoveryAnimationPlaying => _discoveries > 0;

    /// <summary>The plant that was last discovered, while that lasts.</summary>
    public GridEntityView? DiscoveredView { get; private set; }

    /// <summary>Ends when the entities that were there from the start have their views.</summary>
    public Task GetInitialisationAwaiter() => _initCompletionSource.Task;

    /// <summary>
    /// True for any cell of a footprint, not just the entity's own. Accessibility plays no part: an
    /// empty cell that isn't accessible counts as not occupied.
    /// </summary>
    public bool IsTileOccupied(Vector2Int gridPosition) => HasEntity(gridPosition);

    public bool HasEntity(Vector2Int cell) => _gridEntityViews.ContainsKey(cell);

    public bool HasEntity(Vector2Int cell, [NotNullWhen(true)] out GridEntityView? gridEntity) => TryGetView(cell, out gridEntity);

    public bool HasMine(Vector2Int cell) => TryGetMineView(cell, out _);

    public bool TryGetPlantView(Vector2Int cell, [NotNullWhen(true)] out PlantView? plantView) => TryGetView(cell, out plantView);

    public bool TryGetMineView(Vector2Int cell, [NotNullWhen(true)] out MineView? mineView) => TryGetView(cell, out mineView);

    public bool TryGetDecorationView(Vector2Int cell, [NotNullWhen(true)] out DecorationView? decorationView) =>
        TryGetView(cell, out decorationView);

    /// <summary>The view on a cell, if it is of this kind.</summary>
    public bool TryGetView<TView>(Vector2Int cell, [NotNullWhen(true)] out TView? view)
        where TView : GridEntityView => (view = _gridEntityViews.GetValueOrDefault(cell) as TView) is not null;

    /// <summary>Moves a view's cells. The caller has made sure that the new ones are free, or the view's own.</summary>
    /// <param name="footprintData">What it covers from now on, if that changes.</param>
    public void UpdateEntityPositions(
        GridEntityView entityView, Vector2Int oldGridPosition, Vector2Int newGridPosition, FootprintData? footprintData = null) =>
        UpdateEntityPositions(
            entityView,
            entityView.Entity.GetFootprintGridPositionsBy(oldGridPosition),
            entityView.Entity.GetFootprintGridPositionsBy(newGridPosition, footprintData));

    /// <summary>Moves a view's cells. The caller has made sure that the new ones are free, or the view's own.</summary>
    public void UpdateEntityPositions(GridEntityView entityView, IEnumerable<Vector2Int> oldPositions, IEnumerable<Vector2Int> newPositions)
    {
        // All old cells go before any new one is added, since the two sets may overlap. A view
        // that moves from (2, 3) and (3, 3) to (3, 3) and (4, 3) would otherwise meet itself on
        // (3, 3), and Add throws on a taken cell. Remove doesn't check whose cell it clears, so
        // the old positions must be the view's own.
        foreach (var cell in oldPositions)
            _gridEntityViews.Remove(cell);
        foreach (var cell in newPositions)
            _gridEntityViews.Add(cell, entityView);
    }

    /// <summary>Appends the accessible cells on which nothing stands.</summary>
    /// <returns>Whether there were any.</returns>
    public bool GetAvailablePlantingTiles(List<Vector2Int> cells)
    {
        // The list may already hold cells, so its growth gives the answer: from 3 to 5 is true,
        // from 3 to 3 is false.
        var before = cells.Count;
        cells.AddRange(FreeCells());
        return cells.Count > before;
    }

    /// <summary>Appends the accessible cells on which no obstacle stands.</summary>
    public void GetUnlockedTilesWithoutMine(List<Vector2Int> cells) => cells.AddRange(AccessibleCells().Where(cell => !HasMine(cell)));

    /// <summary>
    /// On false the position is (0, 0), which looks like any other cell, so the result must be
    /// checked first.
    /// </summary>
    public bool GetRandomEmptyGridPosition(out Vector2Int gridPosition) => TryPick(FreeCells(), out gridPosition);

    public void AddBeeLocation(string beeID, Vector2Int newLocation) => _beeIdleGridLocations[beeID] = newLocation;

    public void RemoveBeeLocation(string beeID) => _beeIdleGridLocations.Remove(beeID);

    /// <summary>A free cell over which no bee idles.</summary>
    public bool TryGetAvailableTileForBee(out Vector2Int tilePos) => TryPick(FreeCells().Except(_beeIdleGridLocations.Values), out tilePos);

    /// <summary>
    /// Reaches just the flower views that exist now. The setting isn't stored, so a view made later
    /// doesn't get it from here.
    /// </summary>
    public void SetFlowerEffectsVisibility(bool newIsVisible)
    {
        foreach (var view in _allFlowerViews.Values.Where(view => !view.Object.IsEnding))
            view.SetEffectsVisibility(newIsVisible);
    }

    public void DiscoveryAnimationStart(GridEntityView discoveredView)
    {
        // The view and the count are set before the event, so that listeners already see the new
        // state. A later discovery replaces the view of an earlier one.
        DiscoveredView = discoveredView;
        _discoveries++;
        OnDiscoveryAnimationStart?.Invoke();
    }

    public void DiscoveryAnimationEnd()
    {
        // With two discoveries overlapping, the count goes 1, 2, 1, 0. The first end leaves
        // DiscoveredView on the later plant, and the second clears it. The end event comes both
        // times, so a listener that needs the last one has to ask IsDiscoveryAnimationPlaying.
        if (--_discoveries == 0)
            DiscoveredView = null;
        OnDiscoveryAnimationEnd?.Invoke();
    }

    protected override void OnStart() => InitialiseAsync().Forget();

    private async Task InitialiseAsync()
    {
        // The registry is empty until this ends, so views made earlier would miss the saved
        // entities.
        await Await(_garden.InitialiseAsync());

        // Each kind is shown first and observed next, with no await between. Entities already
        // present get their views from the loop in Show, and later ones from the event, so none is
        // added twice.
        var flowers = Show(_garden.AllFlowerControllers, _allFlowerViews, _flowerViewFactory.Create);
        Observe(h => _garden.OnFlowerCreated += h, h => _garden.OnFlowerCreated -= h, flowers.Add);
        Observe(h => _garden.OnFlowerDestroyed += h, h => _garden.OnFlowerDestroyed -= h, flowers.Remove);

        var mines = Show(_garden.AllMineControllers, _allMineViews, (mine, _) => _mineViewFactory.Create(mine));
        Observe(h => _garden.OnMineCreated += h, h => _garden.OnMineCreated -= h, mines.Add);
        Observe(h => _garden.OnMineDestroyed += h, h => _garden.OnMineDestroyed -= h, mines.Remove);

        var crops = Show(_garden.AllCropControllers, _allCropViews, _cropViewFactory.Create);
        Observe(h => _garden.OnCropCreated += h, h => _garden.OnCropCreated -= h, crops.Add);
        Observe(h => _garden.OnCropDestroyed += h, h => _garden.OnCropDestroyed -= h, crops.Remove);

        var shrubs = Show(_garden.AllShrubControllers, _allShrubViews, _shrubViewFactory.Create);
        Observe(h => _garden.OnShrubCreated += h, h => _garden.OnShrubCreated -= h, shrubs.Add);
        Observe(h => _garden.OnShrubDestroyed += h, h => _garden.OnShrubDestroyed -= h, shrubs.Remove);

        var trees = Show(_garden.AllTreeControllers, _allTreeViews, _treeViewFactory.Create);
        Observe(h => _garden.OnTreeCreated += h, h => _garden.OnTreeCreated -= h, trees.Add);
        Observe(h => _garden.OnTreeDestroyed += h, h => _garden.OnTreeDestroyed -= h, trees.Remove);

        var weeds = Show(_garden.AllWeedControllers, _allWeedViews, (weed, _) => _weedViewFactory.Create(weed));
        Observe(h => _garden.OnWeedCreated += h, h => _garden.OnWeedCreated -= h, weeds.Add);
        Observe(h => _garden.OnWeedDestroyed += h, h => _garden.OnWeedDestroyed -= h, weeds.Remove);

        var decorations = Show(
            _garden.AllDecorationControllers, _allDecorationViews, (decoration, _) => _decorationViewFactory.Create(decoration));
        Observe(h => _garden.OnDecorationCreated += h, h => _garden.OnDecorationCreated -= h, decorations.Add);
        Observe(h => _garden.OnDecorationDestroyed += h, h => _garden.OnDecorationDestroyed -= h, decorations.Remove);

        // Set last, so that whoever awaits it finds the views of all seven kinds in place.
        _initCompletionSource.SetResult();
    }

    /// <summary>Gives the present entities of one kind their views.</summary>
    /// <param name="create">Is also told whether the entity is new.</param>
    /// <returns>What to do when one of the kind comes or goes.</returns>
    private (Action<TController> Add, Action<string> Remove) Show<TController, TView>(
        IReadOnlyDictionary<string, TController> controllers, Dictionary<string, TView> views, Func<TController, bool, TView> create)
        where TController : GridEntityController
        where TView : GridEntityView
    {
        foreach (var controller in controllers.Values)
            AddView(views, controller, create(controller, false));
        return (controller => AddView(views, controller, create(controller, true)), entityID => RemoveView(views, entityID));
    }

    private void AddView<TView>(Dictionary<string, TView> views, GridEntityController entityController, TView view)
        where TView : GridEntityView
    {
        var (entityID, itemID) = (entityController.EntityID, entityController.ItemID);
        if (!views.TryAdd(entityID, view))
            throw new ArgumentException($"TEntityController ({entityID}) already has a view.", nameof(entityController));

        // The whole footprint is claimed, not just the entity's own cell. TryAdd is used so that a
        // clash is reported with the item and the cell.
        foreach (var cell in entityController.GetFootprintGridPositions())
        {
            if (!_gridEntityViews.TryAdd(cell, view))
            {
                throw new ArgumentException(
                    $"Failed to register entity with ItemID \"{itemID}\" with the grid: ({cell.X}, {cell.Y}) is already occupied!",
                    nameof(entityController));
            }
        }

        // Listeners can already find the view by ID and by cell, but it isn't yet registered with
        // _viewContextListController.
        OnEntityViewCreated?.Invoke(view);
        _viewContextListController.Register(new(entityID), view);
    }

    private void RemoveView<TView>(Dictionary<string, TView> views, string entityID)
        where TView : GridEntityView
    {
        // The registry has dropped the controller by the time it raises the destroyed event, so
        // the entity is reached through its view.
        if (!views.TryGetValue(entityID, out var view))
            throw new KeyNotFoundException($"Entity ID ({entityID}) does not exist in _allFlowerViews or _allMineViews.");

        var cell = view.Entity.GridPosition;
        // The cells to free are worked out from the entity's present position, so that must agree
        // with the map. If an entity went to (4, 2) without UpdateEntityPositions, its view would
        // still be entered at the old cells, and freeing the new ones could wipe out a neighbour.
        // This throws before anything is changed.
        if (_gridEntityViews.GetValueOrDefault(cell) != view)
        {
            var actual = _gridEntityViews.Where(entry => entry.Value == view).Select(entry => $"({entry.Key.X}, {entry.Key.Y})");
            throw new InvalidOperationException(
                $"Attempted to destroy entity view ({entityID}) which has a mismatched grid position. "
                + $"Expected to be ({cell.X}, {cell.Y}) but is actually {actual.FirstOrDefault("not found")}.");
        }

        // With no new positions this just frees the cells.
        UpdateEntityPositions(view, view.Entity.GetFootprintGridPositions(), newPositions: []);
        views.Remove(entityID);
        _viewContextListController.Deregister(new(entityID));
        // Comes last, when no lookup here leads to the view any more.
        view.SignalDestruction();
    }

    private IEnumerable<Vector2Int> AccessibleCells() => _baseTileGridView.AllPositionsWithin.Where(_baseTileGridView.IsTileAccessible);

    /// <summary>
    /// Evaluated lazily: occupation is checked while the result is being enumerated, not when this
    /// is called.
    /// </summary>
    private IEnumerable<Vector2Int> FreeCells() => AccessibleCells().Where(cell => !HasEntity(cell));

    private bool TryPick(IEnumerable<Vector2Int> candidates, out Vector2Int cell)
    {
        // The copy runs the lazy filters once and makes the count and the index refer to the same
        // cells. The random source is asked only if there is a cell to pick.
        var cells = candidates.ToList();
        cell = cells.Count > 0 ? cells[_random.Below(cells.Count)] : default;
        return cells.Count > 0;
    }
}
