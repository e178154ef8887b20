using System.Numerics;
using Amberlea.Collection;
using Amberlea.Events;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Shop;

namespace Amberlea.Overworld;

/// <summary>The valley with the town, the hive and the island.</summary>
[Scene(OverworldSceneController.SCENE)]
public sealed class OverworldScene : SceneDescription
{
    private const float START_ZOOM = 0.72f;

    private static readonly Vector2 CELL_SIZE = new(2, 1);

    /// <summary>From the hive: the first view shows it and the edge of the fog.</summary>
    private static readonly Vector2 START = new(-2, -0.2f);

    private OverworldSceneAssistant _assistant = null!;
    private WorldBounds _bounds = null!;
    private GridView _grid = null!;
    private FogView _fog = null!;
    private OverworldView _map = null!;
    private InWorldHiveView _hive = null!;
    private OffScreenIndicatorPanel _arrows = null!;
    private SceneObject _markers = null!;
    private SceneObject _eventCharacters = null!;
    private SceneObject _bees = null!;
    private SceneObject _banners = null!;

    public override void Build(Scene scene)
    {
        var data = scene.Container.Resolve<DataStore>();
        var places = data.Get<OverworldPlaceData>().Items;
        _assistant = scene.Add("Assistant").Add(new OverworldSceneAssistant
        {
            CameraStartingPosition = Valley.HIVE + START,
            CameraStartingZoom = START_ZOOM,
            CameraMaxZoomConstraint = 0.85f,
            ShouldSetupCamera = false,
        });
        _assistant.Object.Add<RuntimeCameraSaver>();
        _bounds = scene.Add("Bounds", new Vector3(Valley.HIVE + Valley.BOUNDS.Centre, 0))
            .Add(new WorldBounds { Size = Valley.BOUNDS.Size });

        var layout = CellLayout.IsometricOf(CELL_SIZE);
        var hiveCell = places.Single(place => place.Kind == OverworldPlaceKind.HIVE).Cell;
        var cells = scene.Add("Grid", new Vector3(Valley.HIVE - layout.CentreOf(hiveCell), 0)).Add(new Tilemap { Layout = layout });
        _grid = cells.Object.Add(new GridView { Tilemap = cells, ShowTilemapRenderer = false });

        scene.Add("Ground", new Vector3(Valley.HIVE, 0)).Add(new MapGround { SortingLayer = MapLayers.GROUND });
        var builtOn = places.Where(place => place.Kind != OverworldPlaceKind.FOG).Select(place => place.Cell).ToList();
        _fog = FogView.Build(scene.Add("Fog"), cells, data.Get<OverworldSectionData>().Items, builtOn);
        new MapScenery(scene.Add("Scenery"), _fog, [.. builtOn.Select(cell => cells.CellToWorld(cell) - Valley.HIVE)]).Build();

        _map = scene.Add("Map").Add<OverworldView>();
        foreach (var place in places)
            BuildPlace(_map.Object.AddChild(place.ID.Value, MapLayers.Standing(cells.CellToWorld(place.Cell))), place);

        scene.Add("Daylight").Add(new Daylight { SortingLayer = MapLayers.LIGHT });
        _eventCharacters = scene.Add("Events", MapLayers.Standing(Valley.HIVE + Valley.CART)).Add<EventCharacterOverworldSpawner>().Object;
        _bees = scene.Add("Bees");
        _markers = scene.Add("Markers");
        _arrows = OffScreenIndicatorPanel.Build(scene.AddCanvas("Arrows", CanvasOrder.OFF_SCREEN_ARROWS));
        _banners = scene.AddCanvas("Banners", CanvasOrder.BANNER).Object;
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_assistant).As<PlaceholderGameSceneAssistant>();
        bindings.Instance(_bounds);
        bindings.Instance(_grid);
        bindings.Instance(_fog);
        bindings.Instance(_map);
        bindings.Instance(_hive);
        bindings.Bind<ICameraDataSaveTarget>().ToBound<OverworldSceneController>();
        bindings.Instance(new SceneAudioSettings { MusicTrack = "event:/Music/Map", AmbienceTrack = "event:/Ambience/Map" });
        bindings.Bind<SceneAudioResolver>().AndInterfaces();
        bindings.Bind<OverworldBeeViewListController>().AndInterfaces();
        bindings.Factory<OverworldBeeView.Factory>().From(_bees, OverworldBeeView.Build);
        bindings.Factory<EventCharacterView.Factory>().From(_eventCharacters, EventCharacterView.Build);
        bindings.Factory<ExpeditionViewMarker.Factory>().From(_markers, ExpeditionViewMarker.Build);
        bindings.Factory<NewLocationDiscoveredPanel.Factory>().From(_banners, NewLocationDiscoveredPanel.Build);
        bindings.Factory<FloatingHelpText.Factory>()
            .From("UndiscoveredLocationHelpText", root => FloatingHelpText.Build(root, "UNDISCOVERED_LOCATION", MapLayers.MARKERS))
            .Id(OverworldLocationView.HELP_TEXT_ID);
        FullScreenInputBlocker.Install(bindings);
        OffScreenIndicatorPanel.Install(bindings, _arrows);
    }

    private void BuildPlace(SceneObject root, OverworldPlaceData place)
    {
        OverworldLocationView view = place.Kind switch
        {
            OverworldPlaceKind.BUILDING when place.ID == InWorldOrderBoardView.NOTICE_BOARD_BUILDING_ID => new InWorldOrderBoardView(),
            OverworldPlaceKind.BUILDING => new OverworldBuildingView(),
            OverworldPlaceKind.FRIEND => new OverworldForestFriendView(),
            OverworldPlaceKind.SITE => new OverworldExpeditionSiteView(),
            OverworldPlaceKind.GENERATED => new OverworldGeneratedExpeditionView(),
            OverworldPlaceKind.FOG or OverworldPlaceKind.STORY or OverworldPlaceKind.HIVE => new OverworldLocationView(),
        };
        view.Build(root, place);
        foreach (var sprite in root.FindAll<SpriteRenderer>(inactiveToo: true))
            _fog.Shroud(sprite, place.Cell);
        foreach (var particles in root.FindAll<ParticleSystem>(inactiveToo: true))
            _fog.Shroud(particles, place.Cell);

        if (place.Kind == OverworldPlaceKind.HIVE)
            _hive = BuildHive(root.Scene.Add("Hive", root.Transform.Position));
        if (place.ID == ShopOfferController.PREMIUM_ISLAND_LOCATION_ID)
            PremiumIslandBuyMarker.Build(root.Scene.Add("Letter", root.Transform.Position));
    }

    private static InWorldHiveView BuildHive(SceneObject root)
    {
        root.AddSprite("Shadow", "shadow", new(0.08f, -0.05f, 0), MapLayers.SHADOWS).Transform.LocalScale = new(2.3f, 2.3f, 1);
        var hive = new InWorldHiveView { UseSimplifiedVersion = true };
        return InWorldHiveView.Build(root, hive, new OverworldHiveTapHandler(), MapLayers.THINGS, scale: 1.1f);
    }
}

/// <summary>The root of the map's scene. It counts as loaded only when the map listens, or a sequence could be asked of nobody.</summary>
public sealed class OverworldSceneAssistant : PlaceholderGameSceneAssistant
{
    [Inject] private readonly OverworldView _map = null!;
    [Inject] private readonly InWorldHiveView _hive = null!;

    public override Task LoadCriticalAssets() =>
        Object.Runtime.Waits.All(_map.GetInitialisationAwaiter(), _hive.GetInitialisationAwaiter());
}
