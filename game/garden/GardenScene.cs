using System.Numerics;
using Amberlea.Bees;
using Amberlea.Hive;

namespace Amberlea.Garden;

/// <summary>The colony's garden in its meadow.</summary>
[Scene("GardenScene")]
public sealed class GardenScene : SceneDescription
{
    private static readonly Vector2Int HIVE_CELL = new(10, 10);
    private static readonly Vector2Int BOWL_CELL = new(11, 8);

    private GardenSceneAssistant _sceneAssistant = null!;
    private WorldBounds _worldBounds = null!;
    private BaseTileGridView _baseGrid = null!;
    private GridView _creationGrid = null!;
    private GardenGridEntityViewListController _viewList = null!;
    private TimerTextCrowd _timerTexts = null!;
    private GardenInWorldHiveView _hive = null!;
    private NectarCollectorView _nectarCollector = null!;
    private GridViewHighlighter _highlighter = null!;
    private SceneObject _bees = null!;
    private OffScreenIndicatorPanel _arrows = null!;

    public override void Build(Scene scene)
    {
        var settings = scene.Container.Resolve<SettingsTable>().Read<Settings>("Garden");
        _sceneAssistant = scene.Add("Garden").Add(new GardenSceneAssistant
        {
            CameraStartingPosition = FootprintHelper.ConvertCellPosToWorldPos(settings.StartCameraCell),
            CameraStartingZoom = settings.StartZoom,
            ShouldSetupCamera = false,
        });
        _sceneAssistant.Object.Add<RuntimeCameraSaver>();
        _worldBounds = scene.Add("Bounds", new Vector3(0, 3, 0)).Add(new WorldBounds { Size = new(21, 12.4f) });

        var dataStore = scene.Container.Resolve<DataStore>();
        _baseGrid = StartingGarden.BuildBaseGrid(scene, dataStore);
        _creationGrid = StartingGarden.BuildCreationGrid(scene, dataStore);
        GardenScenery.Build(scene, _baseGrid.GridSize);
        _viewList = scene.Add("Entities").Add<GardenGridEntityViewListController>();
        _hive = GardenInWorldHiveView.Build(scene, _baseGrid.ConvertCellPositionToWorldPosition(HIVE_CELL));
        var bowl = scene.Add("NectarCollector", new Vector3(_baseGrid.ConvertCellPositionToWorldPosition(BOWL_CELL), 0));
        _nectarCollector = NectarCollectorView.Build(bowl);
        _highlighter = GridViewHighlighter.Build(_baseGrid);
        _viewList.Object.Add<GardenEntityViewListController>();
        _timerTexts = scene.Add("TimerTexts").Add<TimerTextCrowd>();
        _bees = scene.Add("Bees");
        _arrows = OffScreenIndicatorPanel.Build(scene.AddCanvas("Canvas", CanvasOrder.OFF_SCREEN_ARROWS));
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_sceneAssistant).As<PlaceholderGameSceneAssistant>();
        bindings.Instance(_worldBounds);
        bindings.Bind<ICameraDataSaveTarget>().ToBound<GardenSceneController>();
        bindings.Instance(new SceneAudioSettings { MusicTrack = "event:/Music/Garden", AmbienceTrack = "event:/Ambience/Garden" });
        bindings.Bind<SceneAudioResolver>().OnlyInterfaces();
        bindings.Factory<LightRayView.Factory>().From("Ray", LightRayView.Build);
        FullScreenInputBlocker.Install(bindings);
        OffScreenIndicatorPanel.Install(bindings, _arrows);

        bindings.Instance(_baseGrid).As<GridView>();
        bindings.Instance(_creationGrid).Id(TileViewCreator.GRID_ID);
        bindings.Instance(_viewList).As<ITileOccupationChecker>();
        bindings.Bind<TileViewCreatorListController>().AndInterfaces();
        bindings.Instance(_hive).As<InWorldHiveView>();
        bindings.Instance(_nectarCollector);
        bindings.Instance(_timerTexts);
        bindings.Instance(_highlighter);

        bindings.Factory<GardenBeeView.Factory>().From(_bees, GardenBeeView.Build);
        bindings.Bind<GardenBeeViewListController>().AndInterfaces().As<BeeViewListControllerBase>();

        var entities = _viewList.Object;
        bindings.Factory<FlowerView.Factory>().From(entities, FlowerView.Build);
        bindings.Factory<CropView.Factory>().From(entities, CropView.Build);
        bindings.Factory<ShrubView.Factory>().From(entities, ShrubView.Build);
        bindings.Factory<TreeView.Factory>().From(entities, TreeView.Build);
        bindings.Factory<EntityActionMarker.Factory>().From("Marker", EntityActionMarker.Build);
        bindings.Factory<TimerTextDisplay.Factory>().From("Timer", root => TimerTextDisplay.Build(root, GardenLayers.MARKERS));
        bindings.Factory<FlowerProgressionSequenceController.Factory>();
        bindings.Bind<PlantDiscoverySequence>();
        bindings.Settings<MineView.Settings>("Garden");
        bindings.Factory<MineView.Factory>().From(entities, MineView.Build);
        bindings.Factory<WeedView.Factory>().From(entities, WeedView.Build);
        bindings.Factory<DecorationView.Factory>().From(entities, DecorationView.Build);
        bindings.Factory<FloatingSeedView.Factory>().From("FloatingSeed", FloatingSeedView.Build);
        bindings.Factory<FloatingHelpText.Factory>()
            .From("WeedHelpText", root => FloatingHelpText.Build(root, "WEED_HELP", GardenLayers.MARKERS)).Id("WeedHelpText");
    }

    /// <summary>How a player first sees the garden.</summary>
    public sealed record Settings(Vector2 StartCameraCell, float StartZoom);
}
