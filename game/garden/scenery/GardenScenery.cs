/*
 * Puts the garden's backdrop into a scene, from the meadow behind to the daylight in front. Build
 * is the one entry: it finds the lawn's middle from its cell count, then adds the drawables, tile
 * maps and small creatures. What covers what is set by sorting layer and by the order within it.
 * The lawn's extent comes from the same cells throughout, so slab, grass, fringe and strewn
 * flowers match.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>All of the garden that is only looked at: the lawn, the meadow and the wood around it, and the light over both.</summary>
public static class GardenScenery
{
    private static readonly Color SHADED_GRASS = Color.Hex("#F5FAF6");

    private static readonly (string Picture, Vector2 Home)[] BUTTERFLIES =
    [
        ("meadow-butterfly-1", new(-5.2f, 1.2f)), ("meadow-butterfly-2", new(4.9f, 1.3f)), ("meadow-butterfly-3", new(-3.2f, 4.7f)),
    ];

    /// <param name="cells">The columns and rows of the lawn.</param>
    public static void Build(Scene scene, Vector2Int cells)
    {
        // Cells count from 0, so the middle of 10 by 8 cells is (4.5, 3.5), a point between cells.
        var middle = FootprintHelper.ConvertCellPosToWorldPos(new Vector2(cells.X - 1, cells.Y - 1) / 2);
        scene.Add("Meadow", new Vector3(middle, 0)).Add(new Meadow { SortingLayer = GardenLayers.MEADOW });
        Wood.Build(scene, middle, reach: FootprintHelper.CELL_SIZE * (cells.X + cells.Y) / 4);
        scene.Add("Veil").Add(new Veil { SortingLayer = GardenLayers.VEIL });

        // Within the ground layer the slab has order -1, the strewn things 1 and the fringe 2, so
        // the fringe hangs over both.
        scene.Add("Lawn").Add(new Lawn { SortingLayer = GardenLayers.GROUND, OrderInLayer = -1, Cells = cells });
        SowGrass(scene, cells);
        scene.Add("Fringe").Add(new Fringe { SortingLayer = GardenLayers.GROUND, OrderInLayer = 2, Cells = cells });
        SunnyCorner.Build(scene);
        StrewLawn(scene, cells);

        foreach (var (picture, home) in BUTTERFLIES)
            Butterfly.Build(scene, picture, home);
        Pollen.Build(scene, middle);
        scene.Add("Daylight").Add(new Daylight { SortingLayer = GardenLayers.LIGHT });
    }

    /// <summary>Small flowers and pebbles, which come to light as the wild part is cleared.</summary>
    private static void StrewLawn(Scene scene, Vector2Int cells)
    {
        const float SHARE = 0.3f;
        // Daisies stand here twice to fill two of the four places to pick from.
        string[] pictures = ["ground-daisies", "ground-daisies", "ground-buttercups", "ground-pebbles"];
        var tiles = Array.ConvertAll(pictures, key => new Tile { Name = key, Picture = scene.Runtime.Pictures.Find(key) });
        var map = scene.Add("Strewn").Add(new Tilemap { SortingLayer = GardenLayers.GROUND, OrderInLayer = 1 });
        var random = new RandomSource(7);
        for (var y = 0; y < cells.Y; y++)
        {
            for (var x = 0; x < cells.X; x++)
            {
                // The chance is drawn before the corner is tested, so cells in the sunny corner
                // use up a number too. A tile is picked only on a hit.
                if (random.Unit() < SHARE && !SunnyCorner.Contains(new(x, y)))
                    map.SetTile(new(x, y), random.Pick(tiles));
            }
        }
    }

    private static void SowGrass(Scene scene, Vector2Int cells)
    {
        var ground = scene.Add("Grass").Add(new Tilemap { SortingLayer = GardenLayers.GROUND });
        var grass = new Tile { Name = "Grass", Picture = scene.Runtime.Pictures.Find("ground-grass") };
        var shadedGrass = new Tile { Name = "Grass", Picture = grass.Picture, Color = SHADED_GRASS };
        for (var y = 0; y < cells.Y; y++)
        {
            // A chequerboard: (0, 0) is plain, (1, 0) and (0, 1) are shaded.
            for (var x = 0; x < cells.X; x++)
                ground.SetTile(new(x, y), (x + y) % 2 == 0 ? grass : shadedGrass);
        }
    }
}
