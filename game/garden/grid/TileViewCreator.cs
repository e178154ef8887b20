namespace Amberlea.Garden;

public interface ITileViewCreator
{
    Task TryCreateEntityAsync();
}

/// <summary>Comes with a tile of the starting garden and creates its entity, unless something has happened on that cell since.</summary>
public abstract class TileViewCreator : Component, ITileViewCreator
{
    /// <summary>The name under which the garden binds the grid of creation tiles.</summary>
    public const string GRID_ID = "GridEntities";

    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject, Named(GRID_ID)] private readonly GridView _gridEntitiesGridView = null!;

    protected ID ItemID { get; private set; } = null!;

    protected Vector2Int GridPosition { get; private set; }

    protected DataStore DataStore => _dataStore;

    /// <summary>What the entity would cover.</summary>
    protected abstract FootprintData Footprint { get; }

    [Inject]
    public void Init(TileViewCreatorListController tileViewCreatorListController) => tileViewCreatorListController.Register(this);

    public void Setup(ID id, Vector2Int gridPosition) => (ItemID, GridPosition) = (id, gridPosition);

    public async Task TryCreateEntityAsync()
    {
        await Await(_garden.InitialiseAsync());
        if (!_garden.HasCellEverBeenModified(GridPosition))
            CreateUnlessTaken();
        _gridEntitiesGridView.RemoveTile(GridPosition);
    }

    /// <summary>Creates the entity and registers it.</summary>
    protected abstract void CreateEntity();

    private void CreateUnlessTaken()
    {
        var occupant = _garden.AllEntities.FirstOrDefault(entity =>
            entity.GetFootprintGridPositions().Any(cell => Footprint.RelativeBaseTiles.Contains(cell - GridPosition)));

        // An obstacle leaves its cell unmodified, so it meets itself here when it is in the save or the garden is opened again.
        if (occupant is null)
            CreateEntity();
        else if (occupant.ItemID != ItemID || occupant.GridPosition != GridPosition)
            Log.Warning($"The starting garden has no room for {ItemID} at {GridPosition}: {occupant.ItemID} stands there.");
    }
}

/// <summary>A tile of the starting garden. It isn't seen, and brings the creator of its entity.</summary>
public class CreationTile<TCreator>(ID itemID) : Tile
    where TCreator : TileViewCreator, new()
{
    public override void GetTileData(Vector2Int cell, Tilemap map, ref TileData data) =>
        data.Template = parent => parent.AddChild("Creator").Add(NewCreator()).Object;

    public override bool StartUp(Vector2Int cell, Tilemap map, SceneObject? made)
    {
        made!.Get<TCreator>()!.Setup(itemID, cell);
        return true;
    }

    protected virtual TCreator NewCreator() => new();
}

/// <summary>Runs the creators of the starting garden, each time the garden is loaded.</summary>
public sealed class TileViewCreatorListController(IGameInitialisationCompleteAwaiter gameInitialisationCompleteAwaiter, IWaits waits)
    : IInitialisable
{
    private readonly List<ITileViewCreator> _tileViewCreators = [];
    private readonly TaskCompletionSource _initialisationCompletionSource = new();

    public Task InitialisationAwaiter => _initialisationCompletionSource.Task;

    public void Register(ITileViewCreator tileViewCreator) => _tileViewCreators.Add(tileViewCreator);

    public void Initialize() => InitialiseAsync().Forget();

    private async Task InitialiseAsync()
    {
        await gameInitialisationCompleteAwaiter.WaitForInitialisationCompleted();
        await waits.All([.. _tileViewCreators.Select(creator => creator.TryCreateEntityAsync())]);
        _initialisationCompletionSource.SetResult();
    }
}
