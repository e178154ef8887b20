using System.Numerics;

namespace Amberlea.Garden;

/// <summary>
/// Shows an entity in the middle of its footprint, where its pictures have their pivots. It also decides whether the entity is open,
/// which means that bees can reach it.
/// </summary>
public abstract class GridEntityView : EntityView
{
    private const float ENTITY_SELECTOR_ADDON = 0.25f;

    /// <summary>An egg within the picture's rectangle, so that its empty corners leave taps to the neighbours.</summary>
    private static readonly Vector2[] SILHOUETTE =
        [new(0.3f, 0.04f), new(0.7f, 0.04f), new(0.96f, 0.35f), new(0.96f, 0.72f), new(0.7f, 1), new(0.3f, 1), new(0.04f, 0.72f),
            new(0.04f, 0.35f)];

    [Inject] private readonly BaseTileGridView _baseTileGridView = null!;
    [Inject] private readonly GardenGridEntityViewListController _viewList = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly TileViewCreatorListController _tileViewCreators = null!;
    private SortedView _sortedView = null!;
    private PolygonShape _groundShape = null!;
    private PolygonShape _pictureShape = null!;
    private int _pictureRequests;
    private bool _isShown;

    public GridEntityController Entity { get; private set; } = null!;

    /// <summary>The entity's own picture.</summary>
    public AddressableSpriteRenderer Picture { get; private set; } = null!;

    /// <summary>Stands above the picture; animations scale and turn it about the foot.</summary>
    public SceneObject RendererPivot { get; private set; } = null!;

    public SpriteRenderer Shadow { get; private set; } = null!;

    public SheerPicture? Sheer { get; private set; }

    /// <summary>Off to let taps on the picture go to what stands behind it. The ground always takes them.</summary>
    public bool TakesTapsOnPicture
    {
        set => _pictureShape.Enabled = value;
    }

    /// <summary>What <see cref="IsOpen"/> last found. Once open, a view stays so.</summary>
    public bool EntityIsOpen { get; private set; }

    /// <summary>From the centre of the entity's own cell to the view's place.</summary>
    public Vector2 SortedSortingOffset { get; private set; }

    public virtual bool IsAssetLoaded { get; protected set; }

    /// <summary>How far the picture reaches above the foot; 0 without one.</summary>
    public float PictureHeight => Picture.SpriteRenderer.LocalBounds.Top;

    public BaseTileGridView BaseTileGridView => _baseTileGridView;

    protected GardenGridEntityViewListController ViewList => _viewList;

    protected GardenGridEntityListController Garden => _garden;

    protected virtual float EntitySelectorMultiplier => 0.95f;

    [Inject]
    public void Init(GridEntityController gridEntityController)
    {
        Entity = gridEntityController;
        Object.Name = Entity.ItemID;
    }

    /// <summary>Whether a neighbouring cell leads here. Until the starting garden has put its obstacles up, none does.</summary>
    public bool IsOpen()
    {
        if (EntityIsOpen || !_tileViewCreators.InitialisationAwaiter.IsCompleted)
            return EntityIsOpen;

        var covered = Entity.GetFootprintGridPositions();
        EntityIsOpen = Entity.GetAdjacentGridPositions()
            .Any(cell => !covered.Contains(cell) && _baseTileGridView.IsTileAccessible(cell) && IsReachedThrough(cell));
        Entity.SetCachedEntityIsOpenState(EntityIsOpen);
        if (EntityIsOpen && _isShown)
            OnOpened();
        return EntityIsOpen;
    }

    /// <summary>Takes over the entity's present footprint: its middle, its shadow and the ground that takes taps.</summary>
    public void SetGridEntityFootprint()
    {
        var footprint = Entity.FootprintData;
        var corners = FootprintHelper.GetCorners(footprint.RelativeBaseTiles);
        SortedSortingOffset = footprint.PivotOffset;
        (_groundShape.Corners, _groundShape.Offset) = (corners, -SortedSortingOffset);
    }

    /// <summary>Stands the view on its entity's cell with its present footprint: at the start, after a move and after a turn.</summary>
    public void SortGridEntityOnFootprintDynamically()
    {
        SetGridEntityFootprint();
        UpdateGridEntityViewPositionAndOffset(
            new(_baseTileGridView.ConvertCellPositionToWorldPosition(Entity.GridPosition), 0), updateZPosition: true);
    }

    /// <param name="position">Where the centre of the entity's own cell is to be.</param>
    /// <param name="updateZPosition">Off to keep the given depth, as for something that is held above the others.</param>
    public void UpdateGridEntityViewPositionAndOffset(Vector3 position, bool updateZPosition)
    {
        Transform.Position = position + new Vector3(SortedSortingOffset, 0);
        if (updateZPosition)
            UpdateZPosition();
    }

    public void UpdateZPosition() => _sortedView.UpdateZPosition();

    /// <returns>How far above the view the edit menu's selector floats, once the picture is there.</returns>
    public virtual async Task<float> GetEntitySelectorYOffsetAsync(CancellationToken cancellationToken)
    {
        await Object.Runtime.Waits.Until(() => IsAssetLoaded, cancellationToken);
        return Picture.SpriteRenderer.Picture is null ? 0 : (PictureHeight * EntitySelectorMultiplier) + ENTITY_SELECTOR_ADDON;
    }

    /// <summary>Puts together what every kind has: a shadow, and a picture on its pivot. Both take taps.</summary>
    protected static TView Build<TView>(SceneObject parent)
        where TView : GridEntityView, new()
    {
        var root = parent.AddChild(typeof(TView).Name);
        var view = root.Add<TView>();
        view._sortedView = root.Add(new SortedView { IsByHeightAlone = true });

        var ground = root.AddChild("Ground");
        view._groundShape = ground.Add<PolygonShape>();
        view.Shadow = ground.AddShadow(width: 0);

        view.RendererPivot = root.AddChild("Wind").AddChild("Pivot");
        view.Picture = AddPicture(view.RendererPivot, "Picture");
        view._pictureShape = view.Picture.Object.Add<PolygonShape>();
        view.Sheer = view.AddSheer();
        return view;
    }

    /// <summary>Adds a place for a picture that is loaded by key.</summary>
    /// <param name="isOverlay">It lies just in front of its parent's picture.</param>
    protected static AddressableSpriteRenderer AddPicture(SceneObject parent, string name, bool isOverlay = false)
    {
        var picture = parent.AddChild(name, new Vector3(0, 0, isOverlay ? GardenLayers.OVERLAY_DEPTH : 0));
        picture.Add(new SpriteRenderer { SortingLayer = GardenLayers.THINGS });
        return picture.Add<AddressableSpriteRenderer>();
    }

    protected virtual SheerPicture? AddSheer() => null;

    protected override void OnStart()
    {
        SortGridEntityOnFootprintDynamically();
        Entity.CachedEntityIsOpenState = EntityIsOpen;
        WaitForGardenAsync().Forget();
    }

    /// <summary>The starting garden stands, so <see cref="IsOpen"/> tells the truth from now on. Show the entity here.</summary>
    protected virtual void OnGardenReady()
    {
    }

    /// <summary>Any obstacle of the garden is gone, and its cells are free already.</summary>
    protected virtual void OnMineDestroyed(string entityID) => IsOpen();

    /// <summary>The entity was shown closed and is open now. A neighbour that asks may be the first to find that out.</summary>
    protected virtual void OnOpened()
    {
    }

    /// <summary>Whether an accessible neighbouring cell opens the entity.</summary>
    protected virtual bool IsReachedThrough(Vector2Int cell) => !_viewList.HasMine(cell);

    /// <summary>Loads the entity's picture, and fits the shadow and the hit shape to it. Of two calls the later one wins.</summary>
    protected async Task ShowPictureAsync(string key)
    {
        var request = ++_pictureRequests;
        IsAssetLoaded = false;
        await Await(Picture.LoadSpriteAsync(key));
        if (request != _pictureRequests || IsGone)
            return;

        FitTo(Picture.SpriteRenderer.LocalBounds);
        IsAssetLoaded = true;
        OnPictureShown();
    }

    protected virtual void OnPictureShown()
    {
    }

    /// <summary>Sizes the shadow and the hit shape for what is drawn on the pivot.</summary>
    protected void FitTo(Rect bounds)
    {
        _pictureShape.Corners = [.. SILHOUETTE.Select(share => bounds.Min + (share * bounds.Size))];
        Shadow.FitShadow(Math.Min(bounds.Width * 0.9f, _groundShape.Bounds.Width * 0.85f));
    }

    private async Task WaitForGardenAsync()
    {
        await Await(_tileViewCreators.InitialisationAwaiter);
        OnGardenReady();
        _isShown = true;
        Observe(h => _garden.OnMineDestroyed += h, h => _garden.OnMineDestroyed -= h, OnMineDestroyed);
    }
}
