using System.Numerics;

namespace Amberlea.Overworld;

/// <summary>Paints the <see cref="Valley"/> from shapes, so that it is sharp at every zoom, and lets its waters glint.</summary>
public sealed class MapGround : WorldDrawable
{
    private const float GLINT_SECONDS = 5;
    private const float EDGE_PIXELS = 1.2f;

    private static readonly Color LANE_EDGE = Color.Lerp(Palette.SAND, Palette.WOOD.Base, 0.45f);
    private static readonly Color CLAY = Color.Lerp(Palette.GRASS, Palette.WOOD.Light, 0.75f);
    private static readonly Color WET_GRASS = Color.Lerp(Palette.GRASS_FAR, Palette.TEAL.Base, 0.35f);
    private static readonly Color NIGHT_GRASS = Color.Lerp(Palette.LEAF.Base, Palette.TEAL.Shade, 0.4f);

    private readonly List<Strip> _land = [];
    private readonly List<Speck> _growth = [];
    private readonly List<Strip> _ways = [];
    private readonly List<Speck> _litter = [];
    private readonly List<Speck> _glints = [];

    // The same valley every time: it's a place, not a decoration.
    private readonly RandomSource _random = new(17);

    protected override void OnCreated()
    {
        PaintLand();
        PaintLanes();
        PaintWaters();
        PaintIsland();
    }

    protected override void Draw(DrawList list)
    {
        list.Begin(Key);
        list.Fill(list.Clip, Matrix3x2.Identity, Palette.MEADOW_FAR);
        var view = Transform.World * list.WorldView;
        Matrix3x2.Invert(view, out var back);
        var seen = list.Clip.Around(back).Grow(2);
        Draw(list, view, seen, _land);
        Draw(list, view, seen, _growth);
        Draw(list, view, seen, _ways);
        Draw(list, view, seen, _litter);

        var turn = (float)(Object.Runtime.Clock.GameSeconds / GLINT_SECONDS % 1) * MathF.Tau;
        foreach (var (picture, place, size, color) in _glints)
        {
            var (light, drift) = MathF.SinCos(turn + (place.X * 7) + (place.Y * 3));
            var drifted = place + new Vector2(-0.12f * drift, 0);
            if (light > -0.3f && seen.Contains(place))
                list.Picture(picture, At(drifted, size) * view, color.WithAlpha((light + 0.3f) / 2), picture.WorldUnit());
        }
    }

    private static void Draw(DrawList list, in Matrix3x2 view, Rect seen, List<Strip> strips)
    {
        var edge = EDGE_PIXELS / view.M11;
        foreach (var strip in strips)
        {
            if (!strip.Bounds.Overlaps(seen))
                continue;

            var (near, far) = (strip.Near, strip.Far);
            for (var i = 1; i < near.Length; i++)
                list.Fill(near[i - 1], strip.NearColor, near[i], strip.NearColor, far[i], strip.FarColor, far[i - 1], strip.FarColor, view);

            DrawFringe(list, view, near, strip.NearNormals, edge, strip.NearColor);
            if (far[0] != far[1])
                DrawFringe(list, view, far, strip.FarNormals, edge, strip.FarColor);
        }
    }

    /// <summary>Fills have hard edges; a fringe that fades outwards smooths them.</summary>
    private static void DrawFringe(DrawList list, in Matrix3x2 view, Vector2[] line, Vector2[] normals, float width, Color color)
    {
        for (var i = 1; i < line.Length; i++)
        {
            var (from, to) = (line[i - 1], line[i]);
            list.Fill(from, color, to, color, to + (normals[i] * width), Color.Clear, from + (normals[i - 1] * width), Color.Clear, view);
        }
    }

    private static void Draw(DrawList list, in Matrix3x2 view, Rect seen, List<Speck> specks)
    {
        foreach (var (picture, place, size, color) in specks)
        {
            if (seen.Contains(place))
                list.Picture(picture, At(place, size) * view, color, picture.WorldUnit());
        }
    }

    private static Matrix3x2 At(Vector2 place, float size) => new(size, 0, 0, size, place.X, place.Y);

    private static Strip Patch(Oval oval, Color color, float rim = 0, float drop = 0, Color? middle = null)
    {
        var outline = oval.Outline(rim, drop);
        return new(outline, [.. outline.Select(_ => oval.Centre)], color, middle ?? color);
    }

    private static Strip Band(Course course, Color color, float rim = 0, float drop = 0) =>
        new(course.Bank(side: 1, rim, drop), course.Bank(side: -1, rim, drop), color, color);

    /// <summary>All that lies further out than a line along the coast.</summary>
    private static Strip Seaward(float from, Color color, Color? far = null, float drop = 0) => new(
        [.. Valley.COAST.Points.Select((p, i) => p + new Vector2(from * (1 + (0.2f * MathF.Sin(i * 0.3f))), (from * 0.3f) - drop))],
        [.. Valley.COAST.Points.Select(p => new Vector2(Valley.BOUNDS.Right + 4, p.Y))],
        color,
        far ?? color);

    private void PaintLand()
    {
        _land.Add(Patch(Valley.CLEARING, Color.Lerp(Palette.MEADOW_FAR, Palette.MEADOW, 0.5f), rim: 2.4f));
        _land.Add(Patch(Valley.CLEARING, Palette.MEADOW, middle: Palette.GRASS_FAR));
        _land.Add(Patch(Valley.HOME_MEADOW, Palette.GRASS_FAR, middle: Palette.GRASS));
        _land.Add(Patch(Valley.LANTERN_LANE, Palette.GRASS_FAR, middle: Palette.GRASS));
        _land.Add(Patch(Valley.GREEN, Palette.GRASS_FAR, rim: 3, middle: Palette.GRASS));
        _land.Add(Patch(Valley.MILLWATER, WET_GRASS, middle: Color.Lerp(WET_GRASS, Palette.GRASS, 0.6f)));
        _land.Add(Patch(Valley.WHEAT_FIELD, Palette.WOOD.Light, rim: 0.2f, middle: Palette.HONEY.Base));
        _land.Add(Patch(Valley.KILN_BANK, Color.Lerp(Palette.GRASS_FAR, CLAY, 0.5f), rim: 0.5f));
        _land.Add(Patch(Valley.KILN_BANK, CLAY, middle: Palette.WOOD.Light));
        PaintTerrace(Valley.HILL, NIGHT_GRASS, height: 0.5f);
        PaintTerrace(Valley.HILLTOP, Color.Lerp(NIGHT_GRASS, Palette.GRASS, 0.35f), height: 0.42f);

        var clearing = new Rect(Valley.CLEARING.Centre - Valley.CLEARING.Radius, 2 * Valley.CLEARING.Radius).Grow(2);
        Scatter(_growth, "meadow-patch-1", count: 70, clearing, Palette.GRASS.WithAlpha(0.22f), size: 0.9f);
        Scatter(_growth, "meadow-patch-2", count: 70, clearing, Palette.MEADOW_FAR.WithAlpha(0.16f), size: 0.9f);
        Scatter(_growth, "meadow-grass", count: 700, clearing, Palette.MOSS.Light.WithAlpha(0.6f), size: 0.9f);
        Scatter(_growth, "meadow-grass", count: 700, clearing, Palette.LEAF.Shade.WithAlpha(0.45f), size: 0.9f);
        Scatter(_growth, "meadow-flower", count: 400, clearing, Palette.CREAM.Base, size: 1);
        Scatter(_growth, "meadow-flower", count: 200, clearing, Palette.SUN.Light, size: 1);
    }

    private void PaintTerrace(Oval terrace, Color grass, float height)
    {
        _land.Add(Patch(terrace, Palette.MEADOW_FAR, rim: 0.2f, drop: height + 0.1f));
        _land.Add(Patch(terrace, Palette.SOIL.Shade, drop: height));
        _land.Add(Patch(terrace, Palette.SOIL.Base, drop: height * 0.8f));
        _land.Add(Patch(terrace, Palette.SOIL.Light, drop: height * 0.45f));
        _land.Add(Patch(terrace, Palette.DEEP.Shade, rim: 0.05f, drop: 0.09f));
        _land.Add(Patch(terrace, grass, middle: Color.Lerp(grass, Palette.GRASS, 0.4f)));
    }

    private void PaintLanes()
    {
        // All edges first, so that the lanes run into each other.
        foreach (var (color, rim) in new[] { (LANE_EDGE, 0.045f), (Palette.SAND, 0) })
        {
            _ways.Add(Patch(Valley.GREEN, color, rim + 0.56f));
            _ways.Add(Patch(Valley.MARKET, color, rim));
            foreach (var lane in Valley.LANES)
            {
                _ways.Add(Band(lane, color, rim));
                _ways.Add(Patch(new(lane.Points[^1], new Vector2(1, Course.SLANT) * lane.Width / 2), color, rim));
            }
        }

        _ways.Add(Patch(Valley.GREEN, Palette.MOSS.Shade, rim: 0.04f, drop: 0.04f));
        _ways.Add(Patch(Valley.GREEN, Palette.GRASS, middle: Palette.MOSS.Light));
        Sow(Valley.GREEN);
        _ways.Add(Patch(Valley.MARKET, Palette.CREAM.Shade, rim: -0.2f, middle: Palette.STONE.Light));

        var cobbles = Object.Runtime.Pictures.Find("map-cobbles");
        for (var i = 0; i < 110; i++)
        {
            var row = i / 11;
            var place = Valley.MARKET.Centre + new Vector2(((i % 11) - 5 + (row % 2 * 0.5f)) * 0.6f, (row - 4.5f) * 0.27f);
            if (Valley.MARKET.Reach(place) < 0.8f)
                _litter.Add(new(cobbles, place, 0.85f, Palette.CREAM.Rim.WithAlpha(_random.Range(0.1f, 0.26f))));
        }

        var trodden = Valley.LANES.SelectMany(lane => lane.Points).Where(point => !Valley.BROOK.IsNear(point, margin: 0.4f));
        foreach (var place in trodden.Where(_ => _random.Below(5) == 0))
            _litter.Add(new(cobbles, place, 0.42f, LANE_EDGE.WithAlpha(0.45f)));
    }

    private void PaintWaters()
    {
        _ways.Add(Seaward(from: -0.9f, Palette.MOSS.Shade, drop: -0.02f));
        _ways.Add(Seaward(from: -0.82f, Palette.SAND));
        foreach (var water in new[] { Valley.RIVER, Valley.BROOK })
            _ways.Add(Band(water, water == Valley.RIVER ? Palette.SAND : Palette.MOSS.Shade, rim: water.Width * 0.11f));
        _ways.Add(Patch(Valley.SPRING, Palette.MOSS.Shade, rim: 0.08f));
        foreach (var (color, rim, drop) in new[] { (Palette.WATER_EDGE, 0, 0), (Palette.WATER, -0.04f, 0.04f) })
        {
            _ways.Add(Band(Valley.RIVER, color, 2 * rim, 2 * drop));
            _ways.Add(Band(Valley.BROOK, color, rim, drop));
            _ways.Add(Patch(Valley.SPRING, color, rim, drop));
        }

        _ways.Add(Band(Valley.RIVER, Color.Lerp(Palette.WATER, Palette.WATER_LIGHT, 0.5f), rim: -0.55f, drop: 0.1f));
        _ways.Add(Seaward(from: 0, Palette.TEAL.Light));
        _ways.Add(Seaward(from: 0.14f, Palette.WATER_LIGHT));
        _ways.Add(Seaward(from: 0.9f, Palette.WATER, far: Palette.WATER_EDGE));

        var wave = Object.Runtime.Pictures.Find("map-wave");
        Scatter(_glints, "map-wave", count: 260, Rect.Between(new(5, Valley.BOUNDS.Y), Valley.BOUNDS.Max), Color.White, size: 0.9f);
        _glints.RemoveAll(glint => Valley.Offshore(glint.Place) < 1 || Valley.ISLAND.Reach(glint.Place) < 1.3f);
        foreach (var water in new[] { Valley.RIVER, Valley.BROOK })
        {
            foreach (var point in water.Points.Where(_ => _random.Below(3) == 0))
            {
                var aside = new Vector2(_random.Range(-0.24f, 0.24f) * water.Width, -0.03f);
                _glints.Add(new(wave, point + aside, 0.3f + (0.2f * water.Width), Color.White));
            }
        }
    }

    private void PaintIsland()
    {
        var island = Valley.ISLAND;
        _ways.Add(Patch(island, Palette.WATER_LIGHT, rim: 0.7f, drop: 0.2f));
        _ways.Add(Patch(island, Palette.TEAL.Light, rim: 0.16f, drop: 0.18f));
        _ways.Add(Patch(island, LANE_EDGE, drop: 0.16f));
        _ways.Add(Patch(island, Palette.SAND, middle: Palette.WAX.Base));
        var dune = new Oval(island.Centre + new Vector2(-0.3f, 0.65f), island.Radius * 0.56f);
        _ways.Add(Patch(dune, Palette.MOSS.Shade, rim: 0.04f, drop: 0.08f));
        _ways.Add(Patch(dune, Palette.GRASS_FAR, middle: Palette.GRASS));
        Sow(dune);
    }

    /// <summary>Gives grass that lies on top of a lane or the sand its tufts and flowers.</summary>
    private void Sow(Oval lawn)
    {
        var area = new Rect(lawn.Centre - (0.66f * lawn.Radius), 1.32f * lawn.Radius);
        Scatter(_litter, "meadow-grass", count: 22, area, Palette.LEAF.Base.WithAlpha(0.7f), size: 0.9f);
        Scatter(_litter, "meadow-flower", count: 16, area, Palette.CREAM.Light, size: 1);
    }

    private void Scatter(List<Speck> specks, string key, int count, Rect area, Color color, float size)
    {
        var picture = Object.Runtime.Pictures.Find(key);
        for (var i = 0; i < count; i++)
        {
            var place = area.Min + (new Vector2(_random.Unit(), _random.Unit()) * area.Size);
            specks.Add(new(picture, place, size * _random.Range(0.7f, 1.1f), color));
        }
    }

    private readonly record struct Speck(Picture Picture, Vector2 Place, float Size, Color Color);

    /// <summary>The ground between two lines of equally many points, its colour running from one to the other.</summary>
    private sealed record Strip(Vector2[] Near, Vector2[] Far, Color NearColor, Color FarColor)
    {
        public Rect Bounds { get; } = Rect.Between(Near.Concat(Far).Aggregate(Vector2.Min), Near.Concat(Far).Aggregate(Vector2.Max));

        public Vector2[] NearNormals { get; } = Normals(Near, inside: Far);

        public Vector2[] FarNormals { get; } = Normals(Far, inside: Near);

        private static Vector2[] Normals(Vector2[] line, Vector2[] inside) => [.. line.Select((point, i) =>
        {
            var along = line[Math.Min(i + 1, line.Length - 1)] - line[Math.Max(i - 1, 0)];
            var normal = along == Vector2.Zero ? along : Vector2.Normalize(new(along.Y, -along.X));
            return Vector2.Dot(normal, point - inside[i]) < 0 ? -normal : normal;
        })];
    }
}
