/*
 * Checks how things placed in a scene are drawn, found and kept: sorting, cell layouts, tilemaps,
 * the camera, hit shapes and particles. Tests that need a scene load one into their own
 * TestRuntime and keep the components they ask later; the cell layouts are plain calculations and
 * need none. Expected numbers follow from the places and sizes set in each test, so changing one
 * means working out the others again.
 */
using System.Numerics;

namespace Amberlea.Tests.Engine;

public class WorldTests
{
    private static readonly Picture PICTURE = PictureIndex.Missing;

    [Fact]
    public void What_is_in_front_is_drawn_last()
    {
        using var game = new TestRuntime();
        var names = new Dictionary<uint, string>();
        game.Load(scene =>
        {
            scene.Add("Camera").Add(new Camera());

            // The last ones in each group decide only where the ones before are equal.
            Add("older", 0, 0, 0, 0);
            Add("younger", 0, 0, 0, 0);
            // At the same z, what stands higher is drawn earlier; a greater z is further away and
            // comes earlier still. Order outweighs both, and layer outweighs order.
            Add("higher", 0, 0, 0, 1);
            Add("lower", 0, 0, 0, -1);
            Add("nearer", 0, 0, -0.5f, 2);
            Add("further", 0, 0, 0.5f, -2);
            Add("later order", 0, 1, 5, 2);
            Add("earlier order", 0, -1, -5, -2);
            Add("front layer", 1, -5, 5, 2);
            Add("back layer", -1, 5, -5, -2);
            scene.AddCanvas("Canvas", -5).AddImage("Widget", Layout.Fill(), Tint("canvas"));

            // The group is sorted as one thing at its own z of -0.2, between 0 and the nearer
            // sprite at -0.5. The z of 9 and -9 inside it would tear the parts away from each
            // other if they were sorted singly.
            var group = scene.Add("Group", new Vector3(0, 0, -0.2f));
            group.Add(new SortingGroup());
            group.AddChild("Upper part", new Vector3(0, 0, 9)).Add(
                new SpriteRenderer { Picture = PICTURE, Color = Tint("group, upper part"), OrderInLayer = 1 });
            group.AddChild("Lower part", new Vector3(0, 0, -9)).Add(
                new SpriteRenderer { Picture = PICTURE, Color = Tint("group, lower part") });

            void Add(string name, int layer, int order, float z, float y) =>
                scene.Add(name, new Vector3(0, y, z)).Add(
                    new SpriteRenderer { Picture = PICTURE, Color = Tint(name), SortingLayer = layer, OrderInLayer = order });
        });

        var list = game.Runtime.Drawing.Draw();
        // A piece may hold several sprites of four vertices each, so the first vertex of each four
        // gives the colour that names the sprite.
        var drawn = list.Pieces.ToArray().SelectMany(
            p => Enumerable.Range(0, p.VertexCount / 4).Select(i => list.Vertices[p.FirstVertex + (i * 4)].Color));
        Assert.Equal(
            ["back layer", "earlier order", "further", "higher", "older", "younger", "lower", "group, lower part", "group, upper part",
                "nearer", "later order", "front layer", "canvas"],
            drawn.Select(c => names[c]));

        // The red value grows by one step of 255 with each name, so no two share a colour. The key
        // is premultiplied because that is how the vertices carry it.
        Color Tint(string name)
        {
            var color = new Color((names.Count + 1) / 255f, 0, 0);
            names.Add(color.Premultiplied(), name);
            return color;
        }
    }

    /// <summary>
    /// A step in column moves by (0.5, 0.25), a step in row by (-0.5, 0.25), so the column is x +
    /// 2y and the row 2y - x, both rounded. For (0.26, 0.13) that is 0.52 and 0, thus cell (1, 0);
    /// for (0.24, 0.12) the column is 0.48 and stays 0.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0.25f, 1, 0)]
    [InlineData(-0.5f, 0.25f, 0, 1)]
    [InlineData(0.24f, 0.12f, 0, 0)]
    [InlineData(0.26f, 0.13f, 1, 0)]
    [InlineData(0, -0.26f, -1, -1)]
    public void A_point_lies_in_the_diamond_around_it(float x, float y, int column, int row) =>
        Assert.Equal(new Vector2Int(column, row), CellLayout.Isometric.CellAt(new(x, y)));

    [Fact]
    public void Odd_rows_of_hexagons_are_shifted_below_zero_too()
    {
        var layout = CellLayout.Hexagonal(new(1, 1.1547f));
        // In C# -1 % 2 is -1, so a test for odd rows that compares with 1 would miss this one.
        // Rows lie 1.1547 * 0.75 = 0.866 apart.
        Assert.Equal(new Vector2(0.5f, -0.866f), layout.CentreOf(new(0, -1)), (a, b) => Vector2.Distance(a, b) < 0.001f);
        for (var y = -3; y <= 3; y++)
        {
            for (var x = -3; x <= 3; x++)
            {
                // Just within each of the six corners.
                for (var corner = 0; corner < 6; corner++)
                {
                    // Corners lie at 30, 90, 150 degrees and so on, 1.1547 / 2 = 0.577 from the
                    // centre; 0.56 stays just inside.
                    var (sin, cos) = MathF.SinCos(MathF.PI * ((2 * corner) + 1) / 6);
                    Assert.Equal(new Vector2Int(x, y), layout.CellAt(layout.CentreOf(new(x, y)) + (new Vector2(cos, sin) * 0.56f)));
                }
            }
        }
    }

    [Fact]
    public void A_tile_brings_its_object_and_takes_it_away()
    {
        using var game = new TestRuntime();
        Tilemap map = null!;
        game.Load(scene => map = scene.Add("Map", new Vector3(10, 0, 0)).Add(new Tilemap()));
        var tile = new Planter();
        map.SetTile(new(2, 0), tile);
        map.SetTile(new(0, 3), tile);
        // Cell (0, 3) lies at (-1.5, 0.75) from the map, which itself stands at x = 10, hence 8.5.
        Assert.Equal(["(2,0) at <11, 0.5>", "(0,3) at <8.5, 0.75>"], tile.Started);
        Assert.Equal((new Vector2Int(0, 0), new Vector2Int(3, 4)), (map.Origin, map.Size));

        map.SetTile(new(0, 3), null);
        game.Frame();
        Assert.Single(map.Object.Children);
        Assert.False(map.HasTile(new(0, 3)));
        // Taking a tile away doesn't shrink the map, though row 3 is now empty.
        Assert.Equal(new Vector2Int(3, 4), map.Size);
    }

    [Fact]
    public void A_camera_turns_places_into_pixels_and_back()
    {
        using var game = new TestRuntime();
        Camera camera = null!;
        game.Load(
            scene => camera = scene.Add("Camera", new Vector3(3, 1, 0)).Add(new Camera { Size = 2, Viewport = new(0.5f, 0, 0.5f, 1) }));
        // The viewport is the right half of the screen, with its middle at 960. Size is half the
        // height seen, so 4 units fill 720 pixels and one unit is 180.
        Assert.Equal(new Vector2(960, 360), camera.ToScreen(new Vector2(3, 1)));
        Assert.Equal(new Vector2(960 + 180, 360 - 180), camera.ToScreen(new Vector2(4, 0)));
        camera.Transform.Rotation = 30;
        Assert.Equal(new Vector2(4, 0), camera.ToWorld(camera.ToScreen(new Vector2(4, 0))), (a, b) => Vector2.Distance(a, b) < 1e-4f);
    }

    [Fact]
    public void Shapes_are_found_where_they_lie_around_a_point_and_below_it()
    {
        using var game = new TestRuntime();
        game.Load(scene =>
        {
            // A box on its corner, a disc aside from its object and a dart pointing down, one above the other.
            var box = scene.Add("Box", new Vector3(0, 4, 0)).Add(new BoxShape { Size = new(2, 2) });
            box.Transform.LocalRotation = 45;
            scene.Add("Disc", new Vector3(5, 0, 0)).Add(new CircleShape { Offset = new(-5, 0), Radius = 1 });
            scene.Add("Dart", new Vector3(0, -4, 0)).Add(new PolygonShape { Corners = [new(-1, 1), new(0, 0), new(1, 1), new(0, -1)] });
            scene.Add("Off", Vector3.Zero).Add(new BoxShape { Enabled = false });
        });
        var shapes = game.Runtime.HitShapes;

        string Below(float x, float y) => shapes.FindBelow(new(x, y))?.Object.Name ?? "none";
        // The turned box reaches 1.41 to each side, so 1.3 meets it and 1.5 passes everything. At
        // x = 0.9 it ends at about 3.49, so a point at height 3 is already beneath it and finds
        // the disc.
        Assert.Equal(
            ["Box", "Box", "none", "Disc", "Disc", "Dart", "Dart", "none"],
            new[]
            {
                Below(0, 9),
                Below(1.3f, 9),
                Below(1.5f, 9),
                Below(0.9f, 3),
                Below(0, 0.5f),
                Below(0, -2),
                Below(0.5f, -3.4f),
                Below(0, -6),
            });
        // The first point would be in the box if it weren't turned, and the last lies in the notch
        // of the dart.
        Assert.Equal(
            [0, 1, 0], new[] { shapes.AllAt(new(0.9f, 4.9f)).Count, shapes.AllAt(new(1.3f, 4)).Count, shapes.AllAt(new(0, -3.5f)).Count });
    }

    [Fact]
    public void An_effect_is_alive_until_its_last_particle_has_gone_its_children_included()
    {
        using var game = new TestRuntime();
        ParticleSystem effect = null!, child = null!;
        game.Load(scene =>
        {
            effect = scene.Add("Effect").Add(
                new ParticleSystem { Settings = new() { Pictures = [PICTURE], Bursts = [new(0, 6)], Seconds = 0.1f, Lifetime = 0.5f } });
            child = effect.Object.AddChild("Child").Add(
                new ParticleSystem { Settings = new() { Pictures = [PICTURE], Rate = 10, Loops = true, Lifetime = 0.5f } });
        });
        Assert.True(effect.IsAlive());
        game.Frame();
        Assert.Equal(6, effect.Count);

        game.Frame(120);
        Assert.Equal(0, effect.Count);
        // At a rate of 10 and a lifetime of 0.5, about 5 are there at a time. They alone keep the
        // parent alive, whose own count is 0.
        Assert.InRange(child.Count, 4, 6);
        Assert.True(effect.IsAlive());

        child.Stop();
        game.Frame(40);
        Assert.False(effect.IsAlive());
    }

    private sealed class Planter : Tile
    {
        public List<string> Started { get; } = [];

        public override void GetTileData(Vector2Int cell, Tilemap map, ref TileData data) =>
            data.Template = parent => parent.AddChild("Plant");

        public override bool StartUp(Vector2Int cell, Tilemap map, SceneObject? made)
        {
            var place = made!.Transform.Position;
            Started.Add(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"({cell}) at <{place.X}, {place.Y}>"));
            return true;
        }
    }
}
