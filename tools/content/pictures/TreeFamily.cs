using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Fruit trees in five ages, one to a line of <c>trees.tsv</c>. Each age has a layer of ripe fruit and one of blossoms.</summary>
public static class TreeFamily
{
    private sealed record Shape((double X, double Y, double RadiusX, double RadiusY, double Shade)[] Crowns, (double X, double Y)[] Fruit);

    private static readonly double[] AGES = [.34, .5, .68, .84, 1];

    private static readonly IReadOnlyDictionary<string, Shape> SHAPES = new Dictionary<string, Shape>
    {
        ["round"] = new(
            [(-60, -122, 50, 42, .16), (62, -126, 50, 42, .3), (2, -112, 44, 30, .42), (-30, -184, 58, 50, -.06), (38, -188, 52, 47, .08),
                (2, -150, 52, 40, .04)],
            [(-74, -126), (-44, -190), (24, -206), (68, -146), (-8, -158), (38, -112), (-36, -100), (62, -196), (-2, -226)]),
        ["tall"] = new(
            [(-46, -112, 42, 34, .14), (48, -116, 42, 34, .3), (2, -104, 40, 28, .4), (-28, -164, 42, 38, 0), (30, -168, 40, 38, .14),
                (0, -214, 40, 38, -.08), (2, -140, 42, 34, .06)],
            [(-58, -112), (-34, -164), (18, -200), (54, -122), (-6, -136), (32, -160), (-26, -94), (24, -94), (-10, -228)]),
    };

    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        foreach (var row in Table.Read(content, "art/trees.tsv").Rows)
        {
            var key = row["Key"];
            var shape = SHAPES.GetValueOrDefault(row["Shape"]) ?? throw new ContentException(
                row.Place, $"there is no shape \"{row["Shape"]}\"; there are {string.Join(", ", SHAPES.Keys)}");
            Drawing Picture(string name, string canvas, Action<Art> draw, string cutWith = "")
            {
                var page = canvas == "item" ? "plant-icons" : key + name[..8];
                return Drawing.Of(row, key + name, "trees", Canvas.KINDS[canvas], page, ramps, draw) with { CutWith = cutWith };
            }

            for (var age = 0; age < AGES.Length; age++)
            {
                var (name, size, bears) = ($"_stage{age + 1:00}", AGES[age], age >= 2);
                // The collection shows the grown tree under its fruit on a canvas, where only equal edges keep them together.
                var layered = age == AGES.Length - 1 ? key : "";
                yield return Picture(name, "tree", art =>
                {
                    if (size == AGES[0])
                        Sapling(art, row);
                    else
                        Tree(art, row, shape, size);
                }, layered);
                yield return Picture(name + "_harvest", "tree", art => Fruit(art, row, bears ? shape.Fruit : [], sketches, size), layered);
                yield return Picture(name + "_harvestcooldown", "tree", art => Blossoms(art, row, bears ? shape.Fruit : [], size), layered);
            }

            yield return Picture("", "item", art =>
            {
                art.Begin(row["Shape"] == "tall" ? "translate(0 54) scale(.41)" : "translate(0 54) scale(.44)");
                Tree(art, row, shape, 1);
                Fruit(art, row, shape.Fruit, sketches, 1.2);
                art.End();
            });
        }
    }

    /// <summary>A tree in its first year: a handful of leaves, and a stake that it leans on.</summary>
    private static void Sapling(Art art, Row row)
    {
        const string stake = "M17 4L12 -62";
        art.Line(stake, art.Ramps["wood"].Rim, 10, 1, "translate(.8 1.2)");
        art.Line(stake, art.Ramps["wood"].Light, 5);
        art.Form("M-6 6C-3 -14 -6 -34 -2 -58L4 -58C3 -34 5 -14 8 6C4 9 -2 9 -6 6Z", "wood");
        foreach (var (x, y, turn, scale) in new[] { (-2, -34, -66, .7), (3, -40, 62, .7), (0, -56, -78, .8), (1, -58, 76, .84),
            (0, -62, -40, .86), (1, -62, 38, .9), (0, -64, 0, .94) })
            art.Leaf("oval", x, y, turn, scale, row["Ramp"], turn > 0);
        art.Line("M-5 -28C2 -25 9 -25 17 -29", art.Ramps["berry"].Rim, 7);
        art.Line("M-5 -28C2 -25 9 -25 17 -29", art.Ramps["berry"].Base, 3.6);
        art.Tuft(-14, 8, 1.2);
        art.Tuft(24, 8, 1.1);
    }

    private static void Tree(Art art, Row row, Shape shape, double size)
    {
        art.Begin(Art.Place(0, 0, 0, size));
        art.Form("M-30 8C-23 0 -18 -9 -17 -26C-16 -52 -23 -72 -40 -90L-24 -100C-14 -88 -7 -83 0 -83C9 -88 16 -100 21 -114L40 -104C33 -83 21 -66 20 -35C20 -16 23 -2 35 7C26 14 14 7 7 12C0 16 -7 7 -14 12C-21 14 -28 12 -30 8Z", "wood", width: 5 / size);
        art.Line("M-6 -6C-9 -24 -8 -42 -12 -56M7 -2C6 -16 8 -28 7 -42", art.Ramps["wood"].Shade, 3, .7);
        art.Line("M-15 -12C-13 -26 -14 -38 -17 -50", "#F6D29B", 3, .8);
        foreach (var (crown, i) in shape.Crowns.Select((c, i) => (c, i)))
            art.Canopy(crown.X, crown.Y, crown.RadiusX, crown.RadiusY, row["Ramp"], 26 / Math.Sqrt(size), (uint)(3 + i), crown.Shade);
        art.Tuft(-34, 10, 1.2);
        art.Tuft(36, 11, 1.3);
        art.End();
    }

    private static void Fruit(Art art, Row row, (double X, double Y)[] places, SketchBook sketches, double size)
    {
        var scale = row.Number("FruitSize") * Math.Sqrt(size);
        foreach (var (x, y) in places)
            sketches.Use(
                art,
                row["Fruit"],
                Art.Place(x * Math.Min(1, size), y * Math.Min(1, size), x * .1, scale),
                new Dictionary<string, string> { ["w"] = Art.Number(3.4 / scale) });
    }

    private static void Blossoms(Art art, Row row, (double X, double Y)[] places, double size)
    {
        foreach (var (x, y) in places)
            art.Blossom(x * size, y * size, .46 * Math.Sqrt(size), row["Blossom"], x);
    }
}
