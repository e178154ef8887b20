using System.Numerics;
using Engine;

namespace Amberlea.Garden;

/// <summary>The colony's garden in its meadow.</summary>
[Scene("GardenScene")]
public sealed class GardenScene : SceneDescription
{
    private const int CELLS = 12;

    /// <summary>The garden from above: its upper corner is the last cell of the first row. See <see cref="Plant"/>.</summary>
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

    public override void Build(Scene scene)
    {
        scene.Add("Camera", new Vector3(0, 3, 0)).Add(new Camera { Size = 4.2f });
        scene.Add("Meadow", new Vector3(0, 2.75f, 0)).Add(new Meadow { SortingLayer = GardenLayers.MEADOW });
        scene.Add("Veil").Add(new Veil { SortingLayer = GardenLayers.VEIL });
        scene.Add("Lawn").Add(new Lawn { SortingLayer = GardenLayers.GROUND, OrderInLayer = -1, Cells = new(CELLS, CELLS) });
        scene.Add("Daylight").Add(new Daylight { SortingLayer = GardenLayers.LIGHT });

        var ground = scene.Add("Ground").Add(new Tilemap { SortingLayer = GardenLayers.GROUND });
        var beds = scene.Add("Beds").Add(new Tilemap { SortingLayer = GardenLayers.GROUND, OrderInLayer = 1 });
        var pictures = scene.Runtime.Pictures;
        Tile[] grass =
        [
            new() { Name = "Grass", Picture = pictures.Find("ground-grass") },
            new() { Name = "Grass", Picture = pictures.Find("ground-grass"), Color = Color.Hex("#F5FAF6") },
        ];
        var soil = new Tile { Name = "Soil", Picture = pictures.Find("ground-soil") };
        var path = new Tile { Name = "Path", Picture = pictures.Find("ground-path") };
        for (var row = 0; row < CELLS; row++)
        {
            for (var x = 0; x < CELLS; x++)
            {
                var cell = new Vector2Int(x, CELLS - 1 - row);
                var mark = PLAN[row][x];
                ground.SetTile(cell, grass[(cell.X + cell.Y) % 2]);
                if (mark == ',')
                    beds.SetTile(cell, path);
                else if (mark is >= '1' and <= '9' or >= 'd' and <= 's')
                    beds.SetTile(cell, soil);
                Plant(scene, mark, ground.Layout.CentreOf(cell));
            }
        }

        Place(scene, "HIVE_1", ground.Layout.CentreOf(new(10, 10)), 1.25f, 2.4f, isStill: true);
    }

    private static void Plant(Scene scene, char mark, Vector2 place)
    {
        switch (mark)
        {
            case 'a': Place(scene, "FLOWER_001_Active", place); break;
            case 'b': Place(scene, "FLOWER_002_Active", place); break;
            case 'c': Place(scene, "FLOWER_003_Active", place); break;
            case 'd': Place(scene, "FLOWER_004_Active", place); break;
            case 'm': Place(scene, "FLOWER_007_Active", place); break;
            case 'l': Place(scene, "FLOWER_008_Active", place); break;
            case 'e': Place(scene, "FLOWER_009_Active", place); break;
            case 'i': Place(scene, "FLOWER_010_Active", place); break;
            case 'o': Place(scene, "FLOWER_011_Active", place); break;
            case 's': Place(scene, "FLOWER_011_grow_2", place, shadow: 0.5f); break;
            case '1': Place(scene, "FLOWER_101_Active", place); break;
            case '2': Place(scene, "FLOWER_104_Active", place); break;
            case '3': Place(scene, "FLOWER_107_Active", place); break;
            case '5': Place(scene, "FLOWER_103_Active", place); break;
            case 'T': Place(scene, "tree-linden", place, 1, 1.3f); break;
            case 'S': Place(scene, "FLOWER_024_Active", place); break;
            case 'L': Place(scene, "DECORATION_005_LEFT", place, 1, 0.4f, isStill: true); break;
            case 'R': Place(scene, "MINE_ROCK_01_OPEN", place, isStill: true); break;
            case 'G': Place(scene, "MINE_LOG_01_OPEN", place, isStill: true); break;
            case 'O': Place(scene, "MINE_OVERGROWTH_01_OPEN", place, 1, 1.1f); break;
        }
    }

    private static SceneObject Place(Scene scene, string picture, Vector2 place, float size = 1, float shadow = 0.8f, bool isStill = false, bool isAround = false)
    {
        var pictures = scene.Runtime.Pictures;
        var thing = scene.Add(picture, new Vector3(place, (place.X * 0.001f) + (place.Y * 0.002f)));
        var dark = thing.AddChild("Shadow", new Vector3(0.04f * shadow, -0.023f, 0));
        dark.Transform.LocalScale = new(shadow, shadow, 1);
        dark.Add(new SpriteRenderer { Picture = pictures.Find("shadow"), SortingLayer = isAround ? GardenLayers.WOOD_SHADOWS : GardenLayers.SHADOWS });

        var body = thing.AddChild("Picture");
        body.Transform.LocalScale = new(size, size, 1);
        body.Add(new SpriteRenderer { Picture = pictures.Find(picture), SortingLayer = isAround ? GardenLayers.WOOD : GardenLayers.THINGS });
        if (!isStill)
            body.Add<Sway>();
        return thing;
    }
}
