using System.Numerics;
using Amberlea.Expeditions;

namespace Amberlea.Overworld;

/// <summary>Ties the map together: knows its places, keeps a pin for each expedition, sets the fog and plays the sequences.</summary>
public sealed partial class OverworldView : Component
{
    public const float PAN_DURATION = 0.5f;

    private const float MARKER_SPACING = 0.75f;

    private static readonly Vector2 UNSDISCOVERED_LOCATION_MARKER_OFFSET = new(0, 0.35f);

    /// <summary>The first stories, to which the map leads the player by itself.</summary>
    private static readonly HashSet<ID> EXPEDITIONS_SHOULD_PAN_IF_CAN_DO =
    [
        new("DISCOVER_FORESTFRIEND_001"), .. Episodes("CLEARFOG", 15), .. Episodes("C001", 2), .. Episodes("C002", 3),
        .. Episodes("C003", 3), .. Episodes("C003A", 4), .. Episodes("C004", 2), .. Episodes("C005", 4),
    ];

    [Inject] private readonly FogView _fog = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly ExpeditionManager _expeditions = null!;
    [Inject] private readonly ExpeditionViewMarker.Factory _markerFactory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly CameraController _camera = null!;
    [Inject] private readonly TooltipTravelController _travel = null!;

    private readonly Dictionary<ID, OverworldLocationView> _overworldLocations = [];
    private readonly Dictionary<string, ExpeditionViewMarker> _expeditionMarkers = [];
    private readonly TaskCompletionSource _initCompletionSource = new();

    /// <summary>Somebody has chosen what the player is to see, so the map suggests nothing.</summary>
    private bool _hasDestination;

    public IReadOnlyDictionary<ID, OverworldLocationView> OverworldLocations => _overworldLocations;

    /// <summary>By the expedition's ID.</summary>
    public IReadOnlyDictionary<string, ExpeditionViewMarker> ExpeditionMarkers => _expeditionMarkers;

    /// <summary>Ends when places, fog and pins stand.</summary>
    public Task GetInitialisationAwaiter() => _initCompletionSource.Task;

    public bool IsOverworldLocationViewRegistered(ID locationID) => _overworldLocations.ContainsKey(locationID);

    public void RegisterOverworldLocationView(OverworldLocationView view)
    {
        if (!_overworldLocations.TryAdd(view.LocationID, view))
            throw new InvalidOperationException($"Location {view.LocationID} has already been registered!");
    }

    public void DeregisterOverworldLocationView(ID locationID) =>
        _overworldLocations.Remove(GetOverworldLocationView(locationID).LocationID);

    public OverworldLocationView GetOverworldLocationView(ID locationID) => _overworldLocations.GetValueOrDefault(locationID)
        ?? throw new InvalidOperationException($"Location {locationID} has not been registered!");

    public bool IsGridPositionLocked(Vector2Int cell) => _fog.IsFogActiveAt(cell);

    /// <summary>Brings a place into the middle of the screen, whatever the camera was doing. An unknown one changes nothing.</summary>
    public void PanTo(ID locationID, float seconds = PAN_DURATION)
    {
        if (!_overworldLocations.TryGetValue(locationID, out var view))
            return;

        _hasDestination = true;
        _camera.InterruptAutoSequence(nameof(PanTo));
        StartPan(view.Position, seconds);
    }

    public async Task HoldCameraDuringPanAsync()
    {
        using var hold = _camera.CreatePlayerInputBlockerScope(new object());
        await _camera.GetAutoSequenceTask();
    }

    /// <summary>Finds a house or a site that the player knows.</summary>
    public bool GetLocationToPan(string? locationID, out Vector2 position)
    {
        position = default;
        if (string.IsNullOrEmpty(locationID) || !_overworldLocations.TryGetValue(new(locationID), out var view))
            return false;

        var isKnown = _dataStore.Get<OverworldBuildingData>().Contains(view.LocationID)
            ? _overworld.IsBuildingDiscovered(view.LocationID)
            : _expeditions.ExpeditionSites.ContainsKey(locationID);
        position = isKnown ? view.Position : default;
        return isKnown;
    }

    public void CreateExpeditionMarker(Expedition expedition)
    {
        ArgumentNullException.ThrowIfNull(expedition);
        var id = expedition.ExpeditionID;
        if (_expeditionMarkers.ContainsKey(id.Value))
            throw new InvalidOperationException($"{id} already has a view!");
        if (expedition.LocationID is not { } location || expedition.IsComplete || !expedition.CanInteract)
            return;

        if (!_overworldLocations.TryGetValue(location, out var view))
        {
            Log.Warning($"Failed to find location view for location ID \"{location}\"!");
            return;
        }

        var offset = view.IsDiscovered ? view.MarkerDisplayOffset : UNSDISCOVERED_LOCATION_MARKER_OFFSET;
        offset.X = FindRoomBeside(location);
        _expeditionMarkers.Add(id.Value, _markerFactory.Create(expedition, view.GridPosition, offset));
    }

    protected override void OnStart() => StartUpAsync().Forget();

    private static IEnumerable<ID> Episodes(string campaign, int count) =>
        Enumerable.Range(1, count).Select(n => new ID($"{campaign}_E{n:000}"));

    private async Task StartUpAsync()
    {
        try
        {
            await Await(_overworld.InitialiseAsync());
            await NextFrame();
            foreach (var view in Object.FindAll<OverworldLocationView>().ToList())
            {
                RegisterOverworldLocationView(view);
                view.Setup();
            }

            SetUpFog();
            SetUpMarkers();
            ListenForSequences();
            SuggestExpeditionAsync().Forget();
            await NextFrame();
            _initCompletionSource.SetResult();
        }
        finally
        {
            _initCompletionSource.TrySetCanceled();
        }

        await FollowTravelRequestAsync();
    }

    private void SetUpFog()
    {
        foreach (var (token, section) in _overworld.GetUnlockedSectionInfo())
        {
            if (token.Value != _overworld.FogSectionTransitionPlayingID)
                _fog.ClearMapZone(section.Value);
        }

        foreach (var section in _overworld.GetLockedPremiumSectionList())
            _fog.SetMapZoneToMist(section.Value);
        if (_overworld.TryGetNextSectionToUnlock(out var next))
            _fog.SetMapZoneToHalfFog(next);
    }

    private void SetUpMarkers()
    {
        foreach (var expedition in _expeditions.AllExpeditions.Values)
            CreateExpeditionMarker(expedition);

        Observe<ExpeditionManager.ExpeditionChangedHandler>(
            h => _expeditions.OnExpeditionCreated += h, h => _expeditions.OnExpeditionCreated -= h, OnExpeditionCreated);
        Observe<ExpeditionManager.ExpeditionDestroyedHandler>(
            h => _expeditions.OnExpeditionDestroyed += h, h => _expeditions.OnExpeditionDestroyed -= h, OnExpeditionDestroyed);
    }

    /// <summary>Pins at one place stand in a row that grows to the right and the left in turn, so that it stays over its place.</summary>
    private float FindRoomBeside(ID location)
    {
        var taken = _expeditionMarkers.Values.Where(marker => marker.LocationID == location)
            .Select(marker => (int)MathF.Round(marker.DisplayOffset.X / MARKER_SPACING)).ToList();
        var spots = Enumerable.Range(0, taken.Count + 1).SelectMany(distance => new[] { distance, -distance });
        return MARKER_SPACING * spots.First(spot => !taken.Contains(spot));
    }

    private void OnExpeditionCreated(ID expeditionID) => CreateExpeditionMarker(_expeditions.AllExpeditions[expeditionID.Value]);

    private void OnExpeditionDestroyed(ID expeditionID, bool showsSequenceOnCollect)
    {
        // A trip that was back before the map was opened has no pin.
        if (_expeditionMarkers.Remove(expeditionID.Value, out var marker))
            marker.Object.Destroy();
    }

    private async Task SuggestExpeditionAsync()
    {
        var story = _expeditions.ExpeditionStories.Values.FirstOrDefault(story =>
            EXPEDITIONS_SHOULD_PAN_IF_CAN_DO.Contains(story.ExpeditionID)
            && story.CanStartAndCanAfford()
            && IsOverworldLocationViewRegistered(story.LocationID));
        if (story is null)
            return;

        await Seconds(0.5);
        if (!_hasDestination && !_camera.IsAutoSequencePlaying)
            StartPan(_overworldLocations[story.LocationID].Position);
    }

    private async Task FollowTravelRequestAsync()
    {
        if (_travel is not { TargetTravelDestination: OverworldSceneController.SCENE, InScenePanLocation: { } location })
            return;

        _travel.ResetValues();
        if (!GetLocationToPan(location, out var position))
            return;

        _hasDestination = true;
        await Seconds(1);
        if (!_camera.IsAutoSequencePlaying)
            StartPan(position);
    }

    private void StartPan(Vector2 position, float seconds = PAN_DURATION) =>
        _camera.AutoPanSequence(position, seconds, Ease.InOutQuad, nameof(OverworldView));
}
