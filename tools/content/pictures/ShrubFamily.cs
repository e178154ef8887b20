/*
 * Draws eight pictures for each row of the shrub table: four stages of growth, the grown bush, its
 * fruit and its blossoms as separate layers, and an icon in a pot. All are put together from Bush,
 * Fruit and Blossoms, which share the row's Shape, so that fruit and blossoms sit at the same
 * spots of the crowns. The coordinates start at the foot of the bush, and up is negative.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Bushes that bear fruit for ever, one to a line of <c>shrubs.tsv</c>. Ripe and unripe fruit are layers over the bush.</summary>
public static class ShrubFamily
{
    /// <summary>
    /// Crowns make up the foliage, and Bush hands them to the art in this order. The Fruit spots
    /// serve the blossoms as well, so moving one moves both.
    /// </summary>
    private sealed record Shape((double X, double Y, double RadiusX, double RadiusY, double Shade)[] Crowns, (double X, double Y)[] Fruit);

    private static readonly IReadOnlyDictionary<string, Shape> SHAPES = new Dictionary<string, Shape>
    {
        ["round"] = new(
            [(-25, -32, 28, 23, .1), (26, -34, 28, 23, .22), (0, -56, 36, 31, -.08)],
            [(-30, -38), (-14, -66), (14, -50), (34, -36), (20, -76), (-6, -34)]),
        ["wide"] = new(
            [(-34, -28, 28, 20, .08), (35, -30, 27, 20, .24), (-12, -46, 32, 23, -.04), (17, -50, 28, 22, .06)],
            [(-46, -30), (-24, -50), (-12, -22), (10, -46), (40, -48), (26, -20)]),
        ["tall"] = new(
            [(0, -34, 30, 24, .26), (-18, -58, 26, 23, .04), (20, -62, 25, 23, .18), (2, -86, 28, 24, -.08)],
            [(-24, -56), (0, -92), (26, -64), (-4, -62), (16, -34), (-16, -28)]),
        ["low"] = new(
            [(-30, -20, 26, 16, .08), (31, -22, 25, 16, .24), (0, -32, 34, 22, -.04)],
            [(-38, -18), (-18, -38), (0, -14), (14, -42), (40, -22)]),
    };

    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        foreach (var row in Table.Read(content, "art/shrubs.tsv").Rows)
        {
            var key = row["Key"];
            var shape = SHAPES.GetValueOrDefault(row["Shape"]) ?? throw new ContentException(
                row.Place, $"there is no shape \"{row["Shape"]}\"; there are {string.Join(", ", SHAPES.Keys)}");
            // An empty name gives the bare key, which is the icon. Icons of all shrubs share one
            // page, while the other pictures go on a page named after the shrub. Layered pictures
            // carry the key as CutWith, so Raster cuts them to one common area.
            Drawing Picture(string name, string canvas, Action<Art> draw, bool layered = false)
            {
                var page = canvas == "item" ? "plant-icons" : key;
                var drawing = Drawing.Of(row, key + name, "shrubs", Canvas.KINDS[canvas], page, ramps, draw);
                return drawing with { CutWith = layered ? key : "" };
            }

            yield return Picture("_grow_1", "plant", art =>
            {
                art.Stem("M0 0C1 -10 0 -14 0 -20", 5);
                art.Leaf("oval", 0, -18, -58, .5);
                art.Leaf("oval", 0, -18, 56, .56, mirrored: true);
            });
            yield return Picture("_grow_2", "plant", art => Bush(art, row, shape, .5));
            yield return Picture("_grow_3", "plant", art => Bush(art, row, shape, .7));
            yield return Picture("_grow_4", "plant", art =>
            {
                // Both calls need the same size, otherwise the blossoms would miss the crowns.
                Bush(art, row, shape, .88);
                Blossoms(art, row, shape, .88);
            });
            // This and the next two are the layers. They are drawn at size 1 from the same foot
            // and are cut alike, so they fit when laid over each other.
            yield return Picture("_Active", "plant", art => Bush(art, row, shape, 1), true);
            yield return Picture("_Harvest", "plant", art => Fruit(art, row, shape, sketches, 1), true);
            yield return Picture("_HarvestCooldown", "plant", art => Blossoms(art, row, shape, 1), true);
            yield return Picture("", "item", art =>
            {
                // Higher shapes are scaled down more: the tall bush reaches 86 + 24 = 110 up,
                // which at .66 is about 73, and the round one 87, which at .82 is about 71.
                art.Begin(Art.Place(0, 22, 0, row["Shape"] switch { "tall" => .66, "wide" => .76, _ => .82 }));
                Bush(art, row, shape, 1);
                Fruit(art, row, shape, sketches, 1.2);
                art.End();
                art.Begin("translate(0 14) scale(.8)");
                FlowerFamily.Pot(art);
                art.End();
            });
        }
    }

    /// <summary>
    /// The group scales everything about the foot. Dividing Leaf by the root of the size makes
    /// leaves shrink less than the bush: at .5 a leaf of 10 is passed as 14.1 and comes out near
    /// 7.1, not 5.
    /// </summary>
    private static void Bush(Art art, Row row, Shape shape, double size)
    {
        art.Begin(Art.Place(0, 0, 0, size));
        art.Form("M-8 4C-6 -10 -10 -20 -16 -28L14 -28C8 -18 6 -8 9 4C4 8 -4 8 -8 4Z", "wood");
        foreach (var (crown, i) in shape.Crowns.Select((c, i) => (c, i)))
            art.Canopy(
                crown.X,
                crown.Y,
                crown.RadiusX,
                crown.RadiusY,
                row["Ramp"],
                row.Number("Leaf") / Math.Sqrt(size),
                (uint)(3 + 5 * i),
                crown.Shade);
        art.Tuft(-28, 4, 1);
        art.Tuft(26, 5, 1.1);
        art.End();
    }

    /// <summary>
    /// The value w undoes the scale of the sketch, so w times size is always 3: at size .5 it is 6.
    /// The tilt grows with the distance from the middle, so x -30 gives -9.
    /// </summary>
    private static void Fruit(Art art, Row row, Shape shape, SketchBook sketches, double bigger)
    {
        var size = row.Number("FruitSize") * bigger;
        foreach (var (x, y) in shape.Fruit)
            sketches.Use(
                art, row["Fruit"], Art.Place(x, y + 6, x * .3, size), new Dictionary<string, string> { ["w"] = Art.Number(3 / size) });
    }

    /// <summary>
    /// Runs outside the scaled group of Bush and so scales the spots itself: (20, -76) at .88
    /// becomes (17.6, -66.9). The blossoms keep their .34 at every size.
    /// </summary>
    private static void Blossoms(Art art, Row row, Shape shape, double size)
    {
        foreach (var (x, y) in shape.Fruit)
            art.Blossom(x * size, y * size, .34, row["Blossom"], x);
    }
}
