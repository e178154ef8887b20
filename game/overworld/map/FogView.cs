using System.Numerics;

namespace Amberlea.Overworld;

public enum TileState
{
    Empty = 0,
    Fog = 1,

    /// <summary>Over the quarter that opens next: its roofs can be guessed.</summary>
    HalfFog = 2,

    /// <summary>Over the island.</summary>
    Mist = 3,
}

/// <summary>
/// The fog over the quarters, a zone of cells for each. Its banks stand between the houses, so that they never cover an open
/// one in front of them; what stands inside a zone is hidden, or paled, by itself.
/// </summary>
public sealed class FogView : Component
{
    private const float CLEAR_DURATION = 0.5f;
    private const float CLEAR_TILE_DELAY = 0.25f;
    private const float CLEAR_RISE = 0.5f;
    private const float THINNING_SECONDS = 1;
    private const float DRIFT_SECONDS = 14;
    private const float PALENESS = 0.62f;

    private static readonly Vector2 DRIFT = new(0.16f, 0.04f);

    private readonly Dictionary<string, Zone> _zones = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<Vector2Int, Zone> _zonesByCell = [];
    private Tilemap _grid = null!;

    /// <summary>Lays full fog over every quarter.</summary>
    /// <param name="sections">In the order in which they open.</param>
    /// <param name="places">The cells of all that must be seen whole once its own quarter is open.</param>
    public static FogView Build(
        SceneObject root, Tilemap grid, IEnumerable<OverworldSectionData> sections, IReadOnlyList<Vector2Int> places)
    {
        var fog = root.Add<FogView>();
        fog._grid = grid;
        var random = new RandomSource(3);
        foreach (var section in sections.Where(section => section.FogCells is not null))
        {
            var openEarlier = places.Where(fog._zonesByCell.ContainsKey).Select(grid.CellToWorld).ToList();
            var zone = fog._zones[section.ID.Value] = new();
            foreach (var cell in section.FogCells!)
            {
                fog._zonesByCell[cell] = zone;

                // A bank is wide enough for its neighbours too, and out of line so that no grid shows.
                if ((cell.X + cell.Y) % 2 != 0)
                    continue;

                var place = grid.CellToWorld(cell) + new Vector2(random.Range(-0.45f, 0.45f), random.Range(-0.2f, 0.2f));
                zone.Banks.Add(Bank.Build(root, place, openEarlier, random));
            }
        }

        return fog;
    }

    /// <summary>Lets something that stands on the map go pale in half fog and vanish in full fog.</summary>
    public void Shroud(SpriteRenderer thing) => Shroud(thing, _grid.WorldToCell(thing.Transform.Position.AsVector2()));

    /// <inheritdoc cref="Shroud(SpriteRenderer)"/>
    /// <param name="cell">Of the house to which the thing belongs.</param>
    public void Shroud(ITinted thing, Vector2Int cell)
    {
        if (!_zonesByCell.TryGetValue(cell, out var zone))
            return;

        zone.Things.Add(thing);
        zone.Show(thing);
    }

    public bool IsFogActiveAt(Vector2Int cell) => GetStateAt(cell) != TileState.Empty;

    public TileState GetStateAt(Vector2Int cell) => _zonesByCell.GetValueOrDefault(cell)?.State ?? TileState.Empty;

    public void ClearMapZone(string zoneID) => SetFogStateForZone(zoneID, TileState.Empty);

    public void SetMapZoneToHalfFog(string zoneID) => SetFogStateForZone(zoneID, TileState.HalfFog);

    public void SetMapZoneToMist(string zoneID) => SetFogStateForZone(zoneID, TileState.Mist);

    public void SetFogStateForZone(string zoneID, TileState state)
    {
        var zone = ZoneOf(zoneID);
        zone.State = state;
        zone.SetDensity(DensityOf(state));
        foreach (var bank in zone.Banks)
            bank.Show(state);
    }

    /// <summary>Sets half fog like <see cref="SetMapZoneToHalfFog"/>, but lets the full fog melt away while the player looks on.</summary>
    public void ThinMapZoneToHalfFog(string zoneID)
    {
        var zone = ZoneOf(zoneID);
        var (wasFull, density) = (zone.State == TileState.Fog, zone.Density);
        SetMapZoneToHalfFog(zoneID);
        if (!wasFull)
            return;

        zone.SetDensity(density);
        Tweens.Number(this, () => zone.Density, zone.SetDensity, DensityOf(TileState.HalfFog), THINNING_SECONDS);
        foreach (var bank in zone.Banks)
            bank.Melt();
    }

    /// <summary>Lets the banks rise and fade. The zone counts as fogged until the last has gone.</summary>
    public async Task AnimateThenClearMapZoneAsync(string zoneID)
    {
        var zone = ZoneOf(zoneID);
        var lifting = Tweens.Sequence(this).Insert(0, Tweens.Number(this, () => zone.Density, zone.SetDensity, 0, CLEAR_DURATION));
        foreach (var bank in zone.Banks)
            bank.Lift(lifting, Object.Runtime.Looks.Range(0, CLEAR_TILE_DELAY));
        await Await(lifting);
        ClearMapZone(zoneID);
    }

    protected override void OnFrame(float delta)
    {
        var turn = (float)(Object.Runtime.Clock.GameSeconds / DRIFT_SECONDS % 1) * MathF.Tau;
        foreach (var zone in _zones.Values)
        {
            for (var i = 0; i < zone.Banks.Count && zone.State != TileState.Empty; i++)
                zone.Banks[i].Drift(turn);
        }
    }

    private static float DensityOf(TileState state) => state switch
    {
        TileState.Empty => 0,
        TileState.Fog => 1,
        TileState.HalfFog or TileState.Mist => PALENESS,
    };

    private Zone ZoneOf(string zoneID) => _zones.GetValueOrDefault(zoneID) ?? throw new InvalidFogZoneIDException(this, zoneID);

    public sealed class InvalidFogZoneIDException(FogView fogView, string zoneID)
        : Exception($"ZoneID \"{zoneID}\" is invalid! ZoneID must be one of the following:\n{string.Join('\n', fogView._zones.Keys)}");

    private sealed class Zone
    {
        public TileState State { get; set; } = TileState.Fog;

        /// <summary>From 0 in clear air to 1 where nothing is seen.</summary>
        public float Density { get; private set; } = 1;

        public List<Bank> Banks { get; } = [];

        public List<ITinted> Things { get; } = [];

        public void SetDensity(float density)
        {
            Density = density;
            foreach (var thing in Things)
                Show(thing);
        }

        public void Show(ITinted thing)
        {
            if (thing is SpriteRenderer sprite)
            {
                sprite.Cover = Palette.FOG_SHADE.WithAlpha(Density);
                sprite.Color = sprite.Color.WithAlpha(Math.Min(1, (1 - Density) / (1 - PALENESS)));
            }
            else
            {
                thing.Color = thing.Color.WithAlpha(Math.Max(0, 1 - (Density / PALENESS)));
            }
        }
    }

    /// <summary>A thick cloud and the thin veil that takes its place.</summary>
    private sealed class Bank(Transform transform, Vector3 home, SpriteRenderer cloud, SpriteRenderer veil)
    {
        private const int SHAPES = 3;

        /// <summary>A bank is sorted by its foot, which lies this far below its middle.</summary>
        private const float FOOT = 0.45f;

        /// <summary>From its middle to its sides and its top, in its drawn size.</summary>
        private static readonly Vector2 REACH = new(1.25f, 0.8f);

        /// <summary>From a house's foot to its sides, and down to the sign before it.</summary>
        private static readonly Vector2 YARD = new(0.9f, 0.6f);

        public static Bank Build(SceneObject parent, Vector2 place, IReadOnlyList<Vector2> openHouses, RandomSource random)
        {
            var size = random.Range(1.1f, 1.5f);
            foreach (var house in openHouses.OrderByDescending(house => house.Y))
                place = ClearOf(house, place, REACH * size);

            var home = MapLayers.Standing(place - new Vector2(0, FOOT)) with { Y = place.Y };
            var body = parent.AddChild("Bank", home);
            var cloud = body.AddSprite("Cloud", $"map-fog-{random.Below(SHAPES) + 1}");
            var veil = body.AddSprite("Veil", picture: null);
            cloud.Transform.LocalScale = veil.Transform.LocalScale = new(size, size, 1);
            veil.FlipX = random.Below(2) == 0;
            return new(body.Transform, home, cloud, veil);
        }

        public void Show(TileState state)
        {
            cloud.Enabled = state == TileState.Fog;
            veil.Enabled = state is TileState.HalfFog or TileState.Mist;
            veil.Picture = veil.Object.Runtime.Pictures.Find(state == TileState.Mist ? "map-mist" : "map-fog-half");
            foreach (var part in new[] { cloud, veil })
                (part.Color, part.Transform.LocalPosition) = (Color.White, Vector3.Zero);
        }

        public void Melt()
        {
            cloud.Enabled = true;
            cloud.FadeTo(0, THINNING_SECONDS);
        }

        public void Lift(Sequence lifting, float delay)
        {
            foreach (var part in new[] { cloud, veil })
                lifting.Insert(delay, part.MoveLocalYTo(CLEAR_RISE, CLEAR_DURATION)).Join(part.FadeTo(0, CLEAR_DURATION));
        }

        public void Drift(float turn)
        {
            var (sin, cos) = MathF.SinCos(turn + (home.X * 0.7f) + (home.Y * 2.3f));
            transform.LocalPosition = home + new Vector3(new Vector2(sin, cos) * DRIFT, 0);
        }

        /// <summary>Moves a bank that would stand in front of a house aside or down, whichever is nearer.</summary>
        private static Vector2 ClearOf(Vector2 house, Vector2 place, Vector2 reach)
        {
            var aside = reach.X + YARD.X - MathF.Abs(place.X - house.X);
            var down = place.Y + reach.Y - (house.Y - YARD.Y);
            return aside <= 0 || down <= 0 || place.Y - FOOT > house.Y + 0.3f ? place
                : aside < down ? place + new Vector2(MathF.CopySign(aside, place.X - house.X), 0)
                : place - new Vector2(0, down);
        }
    }
}
