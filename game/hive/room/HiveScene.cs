using System.Numerics;
using Amberlea.Visitor;

namespace Amberlea.Hive;

/// <summary>The inside of the hive: the great table in the middle, and around it the stations, the generators and Odile's corner.</summary>
[Scene(HiveSceneController.SCENE)]
public sealed class HiveScene : SceneDescription
{
    private static readonly Vector2 MIDDLE = new(0, 1);

    private static readonly Vector2 GUEST_CORNER = new(5.75f, -3.55f);

    private static readonly (string Station, Vector2 Place)[] STATIONS =
    [
        ("STATION_RESEARCH", new(-6.5f, 2.2f)),
        ("STATION_CARPENTRY", new(-6.55f, -1.2f)),
        ("STATION_FOOD", new(6.45f, 2.2f)),
        ("STATION_KILN", new(6.5f, -0.75f)),
    ];

    /// <summary>The crafters at their stations, and the explorers wherever they like to rest.</summary>
    private static readonly (string Bee, Vector2 Place, string Animation, bool FacesRight)[] BEES =
    [
        ("BEE_CRAFTER_01", new(-4.6f, 1.6f), "Idle", false),
        ("BEE_CRAFTER_02", new(-4.95f, -1.5f), "Idle", false),
        ("BEE_CRAFTER_03", new(4.5f, 1.6f), "Idle", true),
        ("BEE_CRAFTER_04", new(4.85f, -0.9f), "Idle", true),
        ("BEE_EXPLORER_01", new(-5.7f, -3.45f), "Idle", true),
        ("BEE_EXPLORER_02", new(-0.7f, 4.05f), "Idle", true),
        ("BEE_EXPLORER_03", new(-3.85f, -3.85f), "Sleep", false),
        ("BEE_EXPLORER_04", new(-7.1f, -3.3f), "Idle", true),
    ];

    /// <summary>Where Odile goes for a change: to the window, the kitchen, the fire and the books.</summary>
    private static readonly Vector2[] GUEST_PLACES = [new(0.6f, 4.65f), new(7.6f, 1.3f), new(3, -3.8f), new(-7.2f, 1.25f)];

    private HiveSceneAssistant _assistant = null!;
    private WorldBounds _worldBounds = null!;
    private MergeGridView _table = null!;
    private SceneObject _bees = null!;
    private HiveHCCharacterInSceneLocations _guestPlaces = null!;
    private OffScreenIndicatorPanel _arrows = null!;

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_worldBounds);
        bindings.Instance<PlaceholderGameSceneAssistant>(_assistant);
        bindings.Bind<ICameraDataSaveTarget>().ToBound<HiveSceneController>();
        bindings.Instance(new SceneAudioSettings { MusicTrack = "event:/Music/Hive", AmbienceTrack = "event:/Ambience/Hive" });
        bindings.Bind<SceneAudioResolver>().AndInterfaces();
        OffScreenIndicatorPanel.Install(bindings, _arrows);
        FullScreenInputBlocker.Install(bindings);

        bindings.Instance(_table);
        bindings.Factory<MergeItemView.Factory>().From(_table.Items, MergeItemView.Build);
        bindings.Factory<FloatingHelpText.Factory>()
            .From("MergeFailedHelpText", MergeGridView.BuildHelpText).Id(MergeGridView.HELP_TEXT_ID);

        bindings.Instance(new HiveBeeAI.Settings(DefaultYHeight: 0.75f));
        bindings.Bind<HiveBeeViewListController>().AndInterfaces();
        bindings.Factory<HiveBeeView.Factory>().From(_bees, HiveBeeView.Build);

        bindings.Instance<HCCharacterInSceneLocations>(_guestPlaces);
        bindings.Bind<HCCharacterViewListController>().AndInterfaces();
        bindings.Factory<HCCharacterView.Factory>().From(_guestPlaces.Object, HCCharacterView.Build);
        bindings.Factory<HCCharacterMarker.Factory>().From(_guestPlaces.Object, HCCharacterMarker.Build);
    }

    public override void Build(Scene scene)
    {
        var hive = scene.Add("Hive");
        HiveRoom.Build(hive.AddAt("Room"));
        _table = MergeGridView.Build(hive.AddAt("Table"));
        MergeGridInputHandler.Build(_table);
        MergeTableCoverButtonView.Build(hive.AddAt("Cover"));

        var honey = ItemGenerator.Build<HoneyGeneratorView>(hive.AddAt("Honey", new(-2.3f, 3.65f), scale: 0.92f), "hive-honey-generator");
        ItemGenerator.Build<SeedGeneratorView>(hive.AddAt("Seeds", new(2.3f, 3.65f), scale: 0.92f), "hive-seed-generator");
        var places = STATIONS.ToDictionary(
            s => s.Station, s => HiveStationView.Build(hive.AddAt(s.Station, s.Place), new(s.Station)).Transform);
        _bees = hive.AddAt("Bees");
        var bees = BEES.Select(b => HiveWorkshopBeeView.Build(_bees.AddAt(b.Bee, b.Place), b.Bee, b.Animation, b.FacesRight)).ToList();
        BuildGuestCorner(hive);
        places["HONEY"] = honey.Transform;
        places["HC_CHARACTER"] = _guestPlaces.HomeLocation;

        _worldBounds = hive.AddAt("Bounds", MIDDLE).Add<WorldBounds>();
        _assistant = hive.Add(new HiveSceneAssistant
        {
            ShouldSetupCamera = false,
            CameraStartingPosition = MIDDLE,
            CameraStartingZoom = HiveRoom.OverviewZoom(scene.Runtime.Screen.Size),
            Camera = hive.Add(new HiveCamera { Places = places, TableBounds = hive.AddAt("Merge mode bounds").Add<WorldBounds>() }),
            SceneBees = bees,
            HCCharacterRootObject = _guestPlaces.Object,
        });
        hive.Add<RuntimeCameraSaver>();
        _arrows = OffScreenIndicatorPanel.Build(scene.AddCanvas("Canvas", CanvasOrder.OFF_SCREEN_ARROWS));
    }

    private void BuildGuestCorner(SceneObject hive)
    {
        hive.AddAt("Guest corner", GUEST_CORNER).Show("hive-guest-corner", HiveLayers.THINGS);
        var guest = hive.AddAt("Guest");
        _guestPlaces = guest.Add(new HiveHCCharacterInSceneLocations
        {
            HomeLocation = guest.AddAt("Home", GUEST_CORNER + new Vector2(0, 0.36f)).Transform,
            Locations = [.. GUEST_PLACES.Select(place => guest.AddAt("Place", place).Transform)],
        });
        HCCharacterGiftView.Build(guest.AddAt("Present", GUEST_CORNER + new Vector2(-1.65f, 0.85f)));
    }
}
