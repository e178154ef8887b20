/*
 * Dresses one corner of the garden with fixed scenery: a border of plants, pictures on the ground,
 * two glows and light rays. Build goes through two tables: it hands BORDER to the scene as
 * surroundings and lays PAINTED on the ground layer below one corner object. The light is placed
 * from a single cell instead. Contains is a separate test of whether a cell belongs to the corner
 * and doesn't need Build to have run.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>
/// The corner before the hive, which is all that a new player sees: a path from the door, small flowers in the grass and along the
/// border, and the one ray of sun in which her first seedling stands.
/// </summary>
public static class SunnyCorner
{
    /// <summary>
    /// Build turns this cell into the world position of both glows and the rays, so a change here
    /// moves all the light but none of the pictures. The cell passes Contains: 7 &gt;= 6 and 8
    /// &gt;= 5.
    /// </summary>
    private static readonly Vector2Int SUNLIT_CELL = new(7, 8);

    private static readonly (string Picture, Vector2 Place, float Size)[] PAINTED =
    [
        ("ground-path", new(0.06f, 4.08f), 0.8f), ("ground-path", new(0.48f, 3.78f), 0.74f), ("ground-path", new(0.62f, 3.42f), 0.66f),
        ("ground-path", new(0.34f, 3.1f), 0.56f),
        ("ground-daisies", new(-1.3f, 4.5f), 1), ("ground-daisies", new(-1.2f, 3.36f), 1), ("ground-daisies", new(1.42f, 3.86f), 1),
        ("ground-daisies", new(2.3f, 4.14f), 0.9f), ("ground-daisies", new(-0.3f, 3.12f), 0.85f),
        ("ground-buttercups", new(-1.9f, 4.3f), 1), ("ground-buttercups", new(-0.72f, 4.3f), 0.9f),
        ("ground-buttercups", new(1.3f, 3.3f), 1), ("ground-buttercups", new(0.84f, 4.26f), 0.9f),
        ("ground-pebbles", new(-1.44f, 3.9f), 1), ("ground-pebbles", new(1.96f, 3.7f), 0.9f),
    ];

    /// <summary>What grows in the meadow along the lawn's two far edges.</summary>
    private static readonly (string Picture, Vector2 Place, float Size)[] BORDER =
    [
        ("FLOWER_022_Active", new(-1.7f, 5.72f), 1.05f), ("FLOWER_021_Active", new(1.72f, 5.8f), 1.05f),
        ("FLOWER_002_Active", new(-2.42f, 5.2f), 0.8f), ("FLOWER_002_Active", new(2.55f, 5.3f), 0.75f),
        ("meadow-daisies", new(-1.86f, 5.16f), 1), ("meadow-daisies", new(-3.5f, 4.4f), 1), ("meadow-daisies", new(-3.2f, 5.06f), 0.85f),
        ("meadow-asters", new(-2.86f, 4.68f), 1), ("meadow-toadstools", new(-4.2f, 4.1f), 0.9f), ("meadow-asters", new(-4.8f, 3.76f), 0.9f),
        ("meadow-daisies", new(2.9f, 4.7f), 1), ("meadow-asters", new(2.1f, 5.14f), 0.9f), ("meadow-asters", new(3.56f, 4.42f), 1),
        ("meadow-toadstools", new(3.3f, 5.2f), 0.9f), ("meadow-daisies", new(4.3f, 4.02f), 0.9f),
    ];

    /// <summary>
    /// Both limits are inclusive and there is no upper one: (6, 5) is inside, (5, 9) is not.
    /// </summary>
    public static bool Contains(Vector2Int cell) => cell is { X: >= 6, Y: >= 5 };

    public static void Build(Scene scene)
    {
        // The foot shrinks with the picture, so size 0.8 gets a foot of 0.48. Plants right of x =
        // 0 are flipped, which keeps a picture used on both sides from looking the same.
        foreach (var (picture, place, size) in BORDER)
            scene.AddSurrounding(picture, place, size, foot: 0.6f * size, flip: place.X > 0);

        var corner = scene.Add("Sunny corner");
        var sunlit = FootprintHelper.ConvertCellPosToWorldPos(SUNLIT_CELL);
        // The wide, half transparent glow lies a little to the right of the small one. Both have
        // order 1, so the pictures painted with order 2 stay on top of the light.
        Paint("glow", sunlit + new Vector2(0.3f, 0), new(5.5f, 2.6f), order: 1).Color = Palette.SUNLIGHT.WithAlpha(0.5f);
        Paint("glow", sunlit, new(1.9f, 0.95f), order: 1).Color = Palette.HONEY.Light;
        foreach (var (picture, place, size) in PAINTED)
            Paint(picture, place, new(size), order: 2);

        corner.AddChild("Light rays", new Vector3(sunlit, 0)).Add(new LightRayController
        {
            HorizontalExtent = 0.3f,
            Layers =
            [
                new(MoveSpeed: 0.03f, NumRays: 3, Opacity: 0.34f),
                new(MoveSpeed: 0.07f, NumRays: 2, HeightOffset: -0.08f, Opacity: 0.2f),
            ],
        });

        SpriteRenderer Paint(string picture, Vector2 place, Vector2 size, int order) => corner
            .AddChild(picture, new Transform { LocalPosition = new(place, 0), LocalScale = new(size, 1) })
            .Add(new SpriteRenderer
            {
                Picture = scene.Runtime.Pictures.Find(picture),
                SortingLayer = GardenLayers.GROUND,
                OrderInLayer = order
            });
    }
}
