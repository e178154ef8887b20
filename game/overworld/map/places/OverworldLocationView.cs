using System.Numerics;

namespace Amberlea.Overworld;

/// <summary>
/// A place on the map. Until it is discovered a little cloud stands in for it. By itself it is a spot where stories happen; houses,
/// homes and sites derive from it.
/// </summary>
public class OverworldLocationView : Component, IViewContextProvider
{
    public const string HELP_TEXT_ID = "UndiscoveredLocation";

    private const float REVEAL_SECONDS = 0.5f;

    /// <summary>How far a pin's tip reaches into the picture below it.</summary>
    private const float PIN_DEPTH = 0.12f;

    [Inject] private readonly OverworldView _map = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    [Inject, Named(HELP_TEXT_ID)] private readonly FloatingHelpText.Factory _helpTextFactory = null!;

    private OverworldPlaceData _place = null!;
    private SpriteRenderer? _cloud;
    private BoxShape? _tapArea;
    private FloatingHelpText? _undiscoveredHelpText;

    public ID LocationID => _place.ID;

    public ID? RequiredDiscoverTokenID => _place.RequiredDiscoverTokenID;

    public Vector2Int GridPosition => _place.Cell;

    public Vector2 Position => Transform.Position.AsVector2();

    /// <summary>The key of the name that announces its discovery.</summary>
    public virtual string? LocationName => null;

    /// <summary>From its foot to where a pin points.</summary>
    public virtual Vector2 MarkerDisplayOffset => Above(Picture.Picture);

    public bool IsDiscovered => RequiredDiscoverTokenID is null || _inventory.HasAny(RequiredDiscoverTokenID);

    /// <summary>Fog lies over it.</summary>
    public bool IsLocked => _map.IsGridPositionLocked(GridPosition);

    /// <summary>Nothing is there, and it takes no taps: only a pin stands on it.</summary>
    public bool IsDataOnlyLocation => _place.Kind is OverworldPlaceKind.FOG or OverworldPlaceKind.HIVE;

    protected OverworldPlaceData Place => _place;

    protected OverworldView Map => _map;

    protected OverworldManager Overworld => _overworld;

    protected Inventory Inventory => _inventory;

    protected DataStore DataStore => _dataStore;

    /// <summary>Signs and the like are its children, and hide with it.</summary>
    protected SpriteRenderer Picture { get; private set; } = null!;

    protected bool IsDiscoveryPending => _overworld.DiscoveryAnimationPlayingID == LocationID.Value;

    /// <summary>Makes an object this place.</summary>
    public void Build(SceneObject root, OverworldPlaceData place)
    {
        _place = place;
        root.Add(this);
        Picture = root.AddSprite("Picture", place.Kind == OverworldPlaceKind.STORY ? place.ID.Value : null);
        if (IsDataOnlyLocation)
            return;

        root.Add<PassesDragsToCamera>();
        _tapArea = root.Add<BoxShape>();
        if (place.RequiredDiscoverTokenID is not null)
        {
            _cloud = root.AddSprite("Cloud", "map-cloud", new(0, 0, MapLayers.ATTACHED));
            MapEffects.AddWisps(_cloud.Object);
        }

        BuildParts();
    }

    /// <summary>Shows the place as things stand. The map calls it once, when everything that it asks is ready.</summary>
    public void Setup()
    {
        if (IsDataOnlyLocation)
        {
            Object.Active = false;
            return;
        }

        if (RequiredDiscoverTokenID is { } token && !_dataStore.Get<DiscoveryTokenData>().Contains(token))
            throw new InvalidOperationException(
                $"{nameof(RequiredDiscoverTokenID)} {token} could not be found in {nameof(DiscoveryTokenData)}!");

        var isHidden = IsDiscoveryPending || !IsDiscovered;
        Picture.Object.Active = !isHidden;
        _cloud?.Object.Active = isHidden;
        ObserveOwn(h => _map.OnPlayDiscoveryAnimation += h, h => _map.OnPlayDiscoveryAnimation -= h, DiscoverySequenceAsync);
        Observe<OverworldManager.OnDiscoverLocationAnimationHandler>(
            h => _overworld.OnDiscoverLocationAnimationEnded += h,
            h => _overworld.OnDiscoverLocationAnimationEnded -= h,
            OnDiscoverAnimationEnded);
        Observe<Action>(
            h => _map.OnRefreshOverworldLocationAttentionBadges += h,
            h => _map.OnRefreshOverworldLocationAttentionBadges -= h,
            RefreshAttention);
        OnLoadComplete();
        FitTapArea();
    }

    public ViewContext GetViewContext() => new(Transform.Position, isWorldSpace: true);

    public SceneObject GetLifecycleObject() => Object;

    /// <summary>Hands a tap to the pin that stands here. Without one, a place that is yet to be found says so.</summary>
    public void PassPointerClickToExpeditionMarker()
    {
        if (_map.ExpeditionMarkers.Values.FirstOrDefault(marker => marker.LocationID == LocationID) is { } marker)
            marker.PerformTap();
        else if (!_undiscoveredHelpText.Exists() && !IsDiscovered && !IsLocked)
            _undiscoveredHelpText = _helpTextFactory.Create(Transform.Position);
    }

    protected static Vector2 Above(Picture? picture) => new(0, picture is null ? 0 : picture.WorldBounds().Top - PIN_DEPTH);

    /// <summary>Adds what this kind of place has beside its picture.</summary>
    protected virtual void BuildParts()
    {
    }

    protected virtual void OnLoadComplete()
    {
    }

    /// <summary>Shows what a discovered place of this kind shows.</summary>
    protected virtual void SetupOverworldView()
    {
    }

    protected virtual void RefreshAttention()
    {
    }

    protected virtual void PostDiscoverAnimationActions()
    {
    }

    protected virtual void HandleTap()
    {
    }

    protected sealed override void OnTapped() => HandleTap();

    protected void ShowPicture(string key)
    {
        Picture.Picture = Object.Runtime.Pictures.Find(key);
        FitTapArea();
    }

    protected void FitTapArea() => _tapArea!.Fit(Picture.Object.Active || _cloud is null ? Picture.LocalBounds : _cloud.LocalBounds);

    /// <summary>Adds a canvas for a badge at the place's shoulder, clear of a pin above it.</summary>
    protected Canvas AddBadgeCanvas() => this.AddWorldCanvas("Badges", new(-0.72f, 1.15f), new(84, 84), sortingLayer: MapLayers.MARKERS);

    /// <summary>Lets an arrow at the screen's edge point at something while it is out of sight.</summary>
    protected void PointOut(SceneObject target, bool wantsAttention) => _arrows.SetIndicated(target, wantsAttention);

    /// <summary>Plays something whenever one of the map's sequences reaches this very place.</summary>
    protected void ObserveOwn(Action<Action<string>> add, Action<Action<string>> remove, Func<Task> play) => Observe(add, remove, id =>
    {
        if (id == LocationID.Value)
            play().Forget();
    });

    /// <summary>Refreshes the badge at every change of the inventory, but not in the middle of a sequence.</summary>
    protected void RefreshAttentionWithItems() =>
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) =>
        {
            if (!_overworld.AutoPanAnimationPlaying)
                RefreshAttention();
        });

    private async Task DiscoverySequenceAsync()
    {
        if (Picture.Object.Active)
            return;

        Picture.Object.Active = true;
        Picture.Color = Color.White.WithAlpha(0);
        Picture.FadeTo(1, REVEAL_SECONDS, Ease.InSine);
        FitTapArea();
        if (_cloud is null)
            return;

        _cloud.FadeTo(0, REVEAL_SECONDS);
        _cloud.ScaleTo(1.3f, REVEAL_SECONDS);
        MapEffects.Burst(Object);
        var wisps = _cloud.Object.Find<ParticleSystem>()!;
        MapEffects.BlowAway(wisps);
        await Seconds(REVEAL_SECONDS);
        await Until(() => !wisps.IsAlive());
        _cloud.Object.Active = false;
    }

    private void OnDiscoverAnimationEnded(string locationID)
    {
        if (locationID != LocationID.Value)
            return;

        SetupOverworldView();
        PostDiscoverAnimationActions();
    }
}
