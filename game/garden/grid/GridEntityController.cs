namespace Amberlea.Garden;

/// <summary>The rules of one thing in the garden. It outlives the garden scene, in which its views come and go.</summary>
public abstract class GridEntityController(GridEntityModel model)
{
    [Inject] private readonly DataStore _dataStore = null!;
    private readonly List<Vector2Int> _footprintPositions = [];
    private readonly List<Vector2Int> _adjacentPositions = [];
    private FootprintData? _footprintData;

    public GridEntityModel Model { get; } = model;

    public string EntityID => Model.EntityID;

    public ID ItemID => Model.ItemID;

    public Vector2Int GridPosition
    {
        get => Model.GridPosition;
        set => Model.GridPosition = value;
    }

    public ID FootprintID
    {
        get;
        protected set => (field, _footprintData) = (value, null);
    } = FootprintHelper.ONE_CELL_FOOTPRINT_ID;

    public FootprintData FootprintData => _footprintData ??= _dataStore.Get<FootprintData>().Get(FootprintID);

    /// <summary>It has been taken out of the garden, and nothing can be done with it any more. Its view may still play an end.</summary>
    public bool HasLeft { get; internal set; }

    /// <summary>Whether bees can reach it, as its view last said. False until the garden has been shown.</summary>
    public bool CachedEntityIsOpenState { get; set; }

    public bool SetCachedEntityIsOpenState(bool isOpen) => CachedEntityIsOpenState = isOpen;

    /// <summary>The cells that it covers, or would cover with another footprint. The next call refills the same list.</summary>
    public IReadOnlyList<Vector2Int> GetFootprintGridPositions(FootprintData? footprintData = null) =>
        Refill(_footprintPositions, (footprintData ?? FootprintData).RelativeBaseTiles);

    /// <summary>The cells that it would cover if it stood elsewhere.</summary>
    public IReadOnlySet<Vector2Int> GetFootprintGridPositionsBy(Vector2Int gridPosition, FootprintData? footprintData = null) =>
        (footprintData ?? FootprintData).RelativeBaseTiles.Select(offset => gridPosition + offset).ToHashSet();

    /// <summary>The cells around it. The next call refills the same list.</summary>
    public IReadOnlyList<Vector2Int> GetAdjacentGridPositions() => Refill(_adjacentPositions, FootprintData.RelativeAdjacentTiles);

    /// <summary>Nothing more happens to it.</summary>
    public virtual void StopTimers()
    {
    }

    private List<Vector2Int> Refill(List<Vector2Int> cells, IReadOnlySet<Vector2Int> offsets)
    {
        cells.Clear();
        cells.AddRange(offsets);
        for (var i = 0; i < cells.Count; i++)
            cells[i] += GridPosition;
        return cells;
    }
}
