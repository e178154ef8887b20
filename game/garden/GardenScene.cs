using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The colony's garden in its meadow.</summary>
[Scene("GardenScene")]
public sealed class GardenScene : SceneDescription
{
    private const int CELLS = 12;
    private const float HOME_ZOOM = 0.725f;

    private static readonly Vector2 HOME = new(0, 3.5f);
    private static readonly Vector2 MIDDLE = new(0, 2.75f);
    private static readonly Vector2 HIVE = new(0, 6.1f);

    /// <summary>The garden from above: its upper corner is the last cell of the first row.</summary>
    private static readonly string[] PLAN =
    [
        ".T..dd.b,HHH",
        "...bbb.m,HHH",
        "S.L.aa.m,HHH",
        ",,,,,,,,,,,,",
        ".22.oooo,ss.",
        ".22.eeee,ssT",
        ".55.llll,...",
        ".55.iiii,R.O",
        ".,,,,,,,,.OO",
        "..1111.3,GOO",
        "a.1111.L,.RO",
        "Sac....c..GO",
    ];

    /// <summary>What the marks of the plan stand for.</summary>
    private static readonly Dictionary<char, string> PICTURES = new()
    {
        ['a'] = "FLOWER_001_Active",
        ['b'] = "FLOWER_002_Active",
        ['c'] = "FLOWER_003_Active",
        ['d'] = "FLOWER_004_Active",
        ['m'] = "FLOWER_007_Active",
        ['l'] = "FLOWER_008_Active",
        ['e'] = "FLOWER_009_Active",
        ['i'] = "FLOWER_010_Active",
        ['o'] = "FLOWER_011_Active",
        ['s'] = "FLOWER_011_grow_2",
        ['1'] = "FLOWER_101_Active",
        ['2'] = "FLOWER_104_Active",
        ['3'] = "FLOWER_107_Active",
        ['5'] = "FLOWER_103_Active",
        ['T'] = "tree-linden",
        ['S'] = "FLOWER_024_Active",
        ['O'] = "MINE_OVERGROWTH_01_OPEN",
        ['L'] = "DECORATION_005_LEFT",
        ['R'] = "MINE_ROCK_01_OPEN",
        ['G'] = "MINE_LOG_01_OPEN",
    };

    /// <summary>The colours of the petals that they shed.</summary>
    private static readonly Dictionary<char, Color> PETALS = new()
    {
        ['a'] = Color.White,
        ['b'] = Palette.SKY.Base,
        ['c'] = Palette.ROSE.Base,
        ['d'] = Palette.BERRY.Base,
        ['m'] = Color.Hex("#FFB45E"),
        ['l'] = Palette.VIOLET.Base,
        ['e'] = Palette.SKY.Base,
        ['i'] = Palette.VIOLET.Base,
        ['o'] = Palette.ROSE.Base,
    };

    private PlaceholderGameSceneAssistant _sceneAssistant = null!;
    private WorldBounds _worldBounds = null!;

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_sceneAssistant);
        bindings.Instance(_worldBounds);
        bindings.Bind<ICameraDataSaveTarget>().ToBound<GardenSceneController>();
        bindings.Instance(new SceneAudioSettings { MusicTrack = "event:/Music/Garden", AmbienceTrack = "event:/Ambience/Garden" });
        bindings.Bind<SceneAudioResolver>().AndInterfaces();
    }

    public override void Build(Scene scene)
    {
        _sceneAssistant = scene.Add("Garden").Add(new PlaceholderGameSceneAssistant { CameraStartingPosition = HOME, CameraStartingZoom = HOME_ZOOM, ShouldSetupCamera = false });
        _worldBounds = scene.Add("Bounds", new Vector3(0, 3, 0)).Add(new WorldBounds { Size = new(21, 12.4f) });
        _sceneAssistant.Object.Add<RuntimeCameraSaver>();

        scene.Add("Meadow", new Vector3(MIDDLE, 0)).Add(new Meadow { SortingLayer = GardenLayers.MEADOW });
        Wood.Build(scene, MIDDLE, new(CELLS / 2f, CELLS / 4f));
        scene.Add("Veil").Add(new Veil { SortingLayer = GardenLayers.VEIL });
        scene.Add("Lawn").Add(new Lawn { SortingLayer = GardenLayers.GROUND, OrderInLayer = -1, Cells = new(CELLS, CELLS) });
        scene.Add("Fringe").Add(new Fringe { SortingLayer = GardenLayers.GROUND, OrderInLayer = 2, Cells = new(CELLS, CELLS) });
        var flowers = Plant(scene);
        scene.AddThing("HIVE_1", CellLayout.Isometric.CentreOf(new(10, 10)), 1.25f, 2.4f, sways: false)
            .Add(new Wobble { Particle = "particle-star", Sound = "event:/SFX/HiveScene/Merge_Table_Honey_Tap" });
        foreach (var (skin, place) in new[] { ("BEE_GARDENER_01", new Vector2(1.2f, 3.4f)), ("BEE_EXPLORER_01", new(4.2f, 3.9f)), ("BEE_CRAFTER_01", new(-2.9f, 1.9f)) })
            FlyingBee.Build(scene, skin, place, flowers);
        foreach (var (picture, place) in new[] { ("meadow-butterfly-1", new Vector2(-5.2f, 1.2f)), ("meadow-butterfly-2", new(4.9f, 1.3f)), ("meadow-butterfly-3", new(-3.2f, 5)) })
            Butterfly.Build(scene, picture, place);
        Pollen.Build(scene, MIDDLE);
        scene.Add("Daylight").Add(new Daylight { SortingLayer = GardenLayers.LIGHT });
        GardenButtons.Build(scene.AddCanvas("Canvas"), HIVE, MIDDLE);
    }

    /// <summary>Paints the ground and plants the plan.</summary>
    /// <returns>Where flowers stand.</returns>
    private static List<Vector2> Plant(Scene scene)
    {
        var ground = scene.Add("Ground").Add(new Tilemap { SortingLayer = GardenLayers.GROUND });
        var beds = scene.Add("Beds").Add(new Tilemap { SortingLayer = GardenLayers.GROUND, OrderInLayer = 1 });
        var pictures = scene.Runtime.Pictures;
        var grass = new Tile { Name = "Grass", Picture = pictures.Find("ground-grass") };
        var shadedGrass = new Tile { Name = "Grass", Picture = grass.Picture, Color = Color.Hex("#F5FAF6") };
        var soil = new Tile { Name = "Soil", Picture = pictures.Find("ground-soil") };
        var path = new Tile { Name = "Path", Picture = pictures.Find("ground-path") };
        var flowers = new List<Vector2>();
        for (var row = 0; row < CELLS; row++)
        {
            for (var x = 0; x < CELLS; x++)
            {
                var cell = new Vector2Int(x, CELLS - 1 - row);
                var mark = PLAN[row][x];
                ground.SetTile(cell, (cell.X + cell.Y) % 2 == 0 ? grass : shadedGrass);
                if (mark == ',')
                    beds.SetTile(cell, path);
                if (!PICTURES.TryGetValue(mark, out var picture))
                    continue;

                var place = ground.Layout.CentreOf(cell);
                if (char.IsUpper(mark))
                {
                    var thing = scene.AddThing(picture, place, foot: mark == 'T' ? 1.3f : 0.9f, sways: mark is 'T' or 'S' or 'O');
                    thing.Add(new Wobble { Particle = mark switch { 'R' => "particle-dirt", 'G' => "particle-chip", 'L' => "particle-sparkle", _ => "particle-leaf" } });
                    if (mark == 'S')
                        thing.AddFruits("FLOWER_024_Harvest");
                    continue;
                }

                if (mark is > 'c' or < 'A')
                    beds.SetTile(cell, soil);
                scene.AddThing(picture, place, foot: mark == 's' ? 0.5f : 0.8f)
                    .Add(PETALS.TryGetValue(mark, out var petals) ? new Wobble { Tint = petals } : new Wobble { Particle = "particle-leaf" });
                if (char.IsLower(mark))
                    flowers.Add(place);
            }
        }

        return flowers;
    }
}
