using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Overworld;

/// <summary>Plants the woods around the valley and furnishes its quarters, clear of houses, lanes and waters.</summary>
public sealed class MapScenery(SceneObject root, FogView fog, IReadOnlyList<Vector2> places)
{
    private static readonly string[] WOODS =
        ["map-spruce", "map-spruce", "map-spruce", "map-spruce", "map-tree", "map-tree", "map-tree-light"];
    private static readonly Growth OPEN_LAND =
        new(["map-tree", "map-tree-light", "map-spruce"], ["map-bush", "map-daisies", "map-stones", "map-buttercups"]);

    /// <summary>What grows in and around each part of the valley.</summary>
    private static readonly (Oval Ground, float Reach, Growth Growth)[] QUARTERS =
    [
        (Valley.ISLAND, 1, new(["map-palm"], ["map-shells", "map-shells", "map-stones"])),
        (Valley.HILL, 1, new(["map-spruce-night"], ["map-glowcaps", "map-asters", "map-stones"])),
        (Valley.KILN_BANK, 1.1f, new(["map-tree-gold"], ["map-pots", "map-poppies", "map-stones"])),
        (Valley.LANTERN_LANE, 1, new(["map-tree"], ["map-bush-roses", "map-daisies", "map-buttercups"])),
        (Valley.HOME_MEADOW, 1.2f, new(["map-tree-blossom", "map-tree"], ["map-daisies", "map-poppies", "map-buttercups", "map-asters"])),
        (Valley.GREEN, 2.6f, new(["map-tree-blossom", "map-tree-light"], ["map-bush-roses", "map-daisies"])),
        (Valley.MARKET, 2, new(["map-tree-apple"], ["map-bush", "map-poppies"])),
        (Valley.MILLWATER, 1.1f, new(["map-tree-light"], ["map-reeds", "map-buttercups", "map-bush"])),
    ];

    /// <summary>A negative size mirrors the picture.</summary>
    private static readonly (string Picture, float X, float Y, float Size)[] FURNITURE =
    [
        ("DECORATION_005_LEFT", -1.5f, -0.75f, 0.62f), ("DECORATION_005_LEFT", -3.6f, -1.1f, 0.62f),
        ("DECORATION_005_RIGHT", -5.1f, -2.75f, 0.62f), ("DECORATION_005_LEFT", -6.7f, -2.75f, 0.62f),
        ("DECORATION_005_RIGHT", -2.7f, -3.65f, 0.62f), ("DECORATION_005_LEFT", -7.3f, -0.55f, 0.62f),
        ("DECORATION_001_LEFT", 0.75f, -1.1f, 0.62f),
        ("DECORATION_006_LEFT", -13.3f, 1.35f, 0.7f), ("DECORATION_011_LEFT", -13.7f, 2.75f, 0.7f), ("map-daisies", -13.2f, 0.4f, 1),
        ("map-stall", -13.3f, -6.2f, 1), ("map-stall-blue", -9.7f, -6.1f, 1), ("DECORATION_007_LEFT", -12.2f, -7, 0.6f),
        ("map-tree-apple", -15.2f, -8, 0.9f), ("map-tree-apple", -10.8f, -8.5f, 0.85f), ("map-tree-gold", 0.4f, -3.4f, 0.8f),
        ("map-tree-gold", 7, -8, 0.9f), ("map-spruce-night", -9.9f, -11.2f, 0.9f), ("map-spruce-night", -2.2f, -11.9f, 0.8f),
        ("map-spruce-night", -3.4f, -8.6f, 0.75f), ("map-glowcaps", -5.4f, -11.3f, 1), ("map-glowcaps", -8.6f, -10.6f, -1),
        ("map-footbridge", 2.45f, -8.9f, 1),
        ("map-lilies", -12.1f, -2.2f, 1), ("map-reeds", -12.8f, -2, 0.9f), ("map-lilies", -23.2f, 0, 1), ("map-lilies", -21.3f, -7.2f, -1),
        ("map-rowing-boat", -22.4f, -5.2f, 1), ("map-rowing-boat", -22.3f, 1.8f, -1),
        ("map-sailboat", 9, 2.6f, 1.1f), ("map-sailboat", 16, -8.5f, -1.1f), ("map-rowing-boat", 7.2f, -1.5f, 1),
        ("map-palm", 12.1f, -1.1f, 1), ("map-palm", 16.6f, -1.1f, -1.1f), ("map-palm", 17.5f, -1.8f, 0.9f), ("map-shells", 14, -3.6f, 1),
        ("map-bush-roses", 12.7f, -1.55f, 1), ("map-poppies", 13.7f, -2.05f, 1), ("map-bush", 15.3f, -1.5f, 0.9f),
        ("map-stones", 10.7f, -2.4f, 1.2f), ("map-shells", 11, -1.6f, -1), ("map-rowing-boat", 11.2f, -4.4f, -1),
    ];

    // The same valley every time: it's a place, not a decoration.
    private readonly RandomSource _random = new(23);
    private readonly List<Vector2> _taken = [.. FURNITURE.Select(thing => new Vector2(thing.X, thing.Y))];
    private readonly Vector2[] _keptFree = [.. places, Valley.CART, Valley.CART + new Vector2(-3.5f, 1.4f)];

    public void Build()
    {
        foreach (var (picture, x, y, size) in FURNITURE)
            Add(picture, new(x, y), size);

        foreach (var place in Lattice(step: new(0.44f, 0.26f), jitter: 0.1f).Where(p => Valley.WHEAT_FIELD.Reach(p) < 0.95f))
            Add("map-wheat", place, size: 0.9f, sways: true);

        foreach (var place in Lattice(step: new(1.15f, 0.72f), jitter: 0.3f))
        {
            var outside = Valley.CLEARING.Reach(place) - 0.92f;
            if (outside <= 0 || Valley.Offshore(place) > 0 || Valley.HILL.Reach(place + new Vector2(0, 1)) < 1.15f)
                Grow(place);
            else if (_random.Unit() < 0.3f + (outside * 5) && IsDry(place, margin: 0.7f))
                Add(Pick(WOODS), place, _random.Range(1, 1.3f), sways: true).Cover = Palette.VEIL.WithAlpha(Math.Min(0.4f, 0.1f + outside));
        }
    }

    private static bool IsDry(Vector2 place, float margin) => Valley.ISLAND.Reach(place) < 0.8f
        || (Valley.Offshore(place) < -1 - margin && Valley.SPRING.Reach(place) > 1.4f
            && !Valley.RIVER.IsNear(place, margin + 0.2f) && !Valley.BROOK.IsNear(place, margin));

    private static bool IsPaved(Vector2 place, float margin) =>
        Valley.GREEN.Reach(place) < 1.45f || Valley.MARKET.Reach(place) < 1.15f || Valley.WHEAT_FIELD.Reach(place) < 1.3f
        || Valley.HILL.Reach(place + new Vector2(0, 0.25f)) is > 0.88f and < 1.14f
        || Valley.HILLTOP.Reach(place + new Vector2(0, 0.2f)) < 1.35f
        || Valley.LANES.Any(lane => lane.IsNear(place, margin));

    private void Grow(Vector2 place)
    {
        var growth = QUARTERS.FirstOrDefault(quarter => quarter.Ground.Reach(place) < quarter.Reach).Growth ?? OPEN_LAND;
        var chance = _random.Unit();
        if (chance < 0.42f && HasRoom(place, height: 1.1f))
            Add(Pick(growth.Trees), place, _random.Range(0.8f, 1.05f), sways: true);
        else if (chance < 0.72f && HasRoom(place, height: 0.3f))
            Add(Pick(growth.Small), place, _random.Range(0.85f, 1.1f));
    }

    /// <summary>Whether something can stand here without hiding a place, a lane or a water behind it.</summary>
    private bool HasRoom(Vector2 place, float height)
    {
        var crown = place + new Vector2(0, height / 2);
        return IsDry(place, margin: 0.3f) && !IsPaved(place, margin: 0.35f) && !IsPaved(crown, margin: 0.2f)
            && !Valley.BROOK.IsNear(crown, 0.2f)
            && !_keptFree.Any(p => MathF.Abs(p.X - place.X) < 1.15f + (height / 3)
                && place.Y < p.Y + 0.8f + height && place.Y + height > p.Y - 0.5f)
            && !_taken.Any(p => MathF.Abs(p.X - place.X) < 0.9f && place.Y < p.Y + 0.5f && place.Y + height > p.Y - 0.2f);
    }

    private IEnumerable<Vector2> Lattice(Vector2 step, float jitter)
    {
        var area = Valley.BOUNDS.Grow(2.5f);
        for (var row = 0; row * step.Y < area.Height; row++)
        {
            for (var column = row % 2 * 0.5f; column * step.X < area.Width; column++)
                yield return area.Min + (new Vector2(column + _random.Range(-jitter, jitter), row + _random.Range(-jitter, jitter)) * step);
        }
    }

    private string Pick(string[] pictures) => pictures[_random.Below(pictures.Length)];

    private SpriteRenderer Add(string picture, Vector2 place, float size, bool sways = false)
    {
        var thing = root.AddSprite(picture, picture, MapLayers.Standing(Valley.HIVE + place));
        thing.Transform.LocalScale = new(size, MathF.Abs(size), 1);
        if (sways)
            thing.Object.Add<Sway>();
        fog.Shroud(thing);
        return thing;
    }

    private sealed record Growth(string[] Trees, string[] Small);
}
