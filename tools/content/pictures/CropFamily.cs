using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>
/// Vegetables in their beds, one to a line of <c>crops.tsv</c>: how the plant grows, its leaf, and the picture of the
/// harvest that hangs on it; for roots and heads also their green, how far their leaves spread, and the colour of their stalks.
/// The top soil lies over the crop and hides what is still in the ground.
/// </summary>
public static class CropFamily
{
    private const int RIPE = 5;
    private static readonly (double X, double Y, double Size)[] ROW = [(-30, -10, .92), (31, -12, .92), (0, 2, 1.1)];

    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps, SketchBook sketches)
    {
        foreach (var row in Table.Read(content, "art/crops.tsv").Rows)
        {
            var key = row["Key"];
            Drawing Picture(string name, string canvas, Action<Art> draw) =>
                Drawing.Of(row, key + name, "crops", Canvas.KINDS[canvas], canvas == "item" ? "plant-icons" : key, ramps, draw);

            for (var stage = 1; stage < RIPE; stage++)
            {
                var drawn = stage;
                yield return Picture($"_grow_{stage}", "plant", art => Growing(art, row, drawn, sketches));
            }

            yield return Picture("_Active", "plant", art => Ripe(art, row, sketches));
            yield return Picture("_TopSoil", "plant", art => TopSoil(art, row));
            yield return Picture("", "item", art => Seedling(art, row, sketches));
        }
    }

    private static void Growing(Art art, Row row, int stage, SketchBook sketches)
    {
        var leaf = row["Leaf"];
        if (stage == 1)
        {
            foreach (var (x, y, size) in ROW)
            {
                art.Stem(Art.Text($"M{x} {y}C{x + 1} {y - 8} {x} {y - 12} {x} {y - 15 * size}"), 4);
                art.Leaf(leaf, x, y - 14 * size, -58, .34 * size, row["Green"]);
                art.Leaf(leaf, x, y - 14 * size, 56, .38 * size, row["Green"], mirrored: true);
            }

            return;
        }

        switch (row["Habit"])
        {
            case "vine":
                Vine(art, leaf, .48 + .1 * stage);
                break;
            case "stake":
                Stakes(art);
                Climbers(art, leaf, stage / 4d);
                break;
            case "stalk":
                Stalks(art, leaf, .4 + .15 * stage, stage == 4);
                break;
            case "bush":
                Bush(art, leaf, .4 + .15 * stage);
                break;
            default:
                Young(art, row, stage, sketches);
                break;
        }

        if (stage == 4 && row["Blossom"] is { Length: > 0 } blossom)
            foreach (var (x, y, size) in new[] { (-27, -44, .44), (24, -52, .48), (-2, -26, .46) })
                art.Blossom(x, y, size, blossom);
    }

    /// <summary>A root or a head gains leaves with each stage, and in the last a small harvest begins to show.</summary>
    private static void Young(Art art, Row row, int stage, SketchBook sketches)
    {
        foreach (var (x, y, size) in ROW)
            Rosette(art, row, x, y, size * (.3 + (.08 * stage)), leaves: stage + 1);
        if (stage < 4 || row["Blossom"].Length > 0)
            return;

        var isRoot = row["Habit"] == "root";
        foreach (var (x, y, size) in ROW)
        {
            art.BeginInside(Art.Text($"M-99 -199L99 -199L99 {y + 2:0.#}L-99 {y + 2:0.#}Z"));
            Thing(art, row, sketches, x, y - ((isRoot ? 4 : 9) * size), size * .48);
            art.End();
            if (isRoot)
                Soil(art, x, y + 1, size * .6);
        }
    }

    private static void Thing(Art art, Row row, SketchBook sketches, double x, double y, double scale, double lean = 0)
    {
        var size = scale * row.Number("Size");
        var rim = new Dictionary<string, string> { ["w"] = Art.Number(4.2 / size) };
        sketches.Use(art, row["Thing"], Art.Place(x, y, row.Number("Turn") + lean, size), rim);
    }

    private static void Ripe(Art art, Row row, SketchBook sketches)
    {
        var leaf = row["Leaf"];
        void Thing(double x, double y, double scale, double lean = 0) => CropFamily.Thing(art, row, sketches, x, y, scale, lean);

        switch (row["Habit"])
        {
            case "root":
                foreach (var (x, y, scale) in ROW)
                    Rosette(art, row, x, y - 14, scale * .64, leaves: 5);
                foreach (var (x, y, scale) in ROW)
                {
                    art.BeginInside(Art.Text($"M-99 -199L99 -199L99 {y:0.#}L-99 {y:0.#}Z"));
                    Thing(x, y - 17 * scale, scale);
                    art.End();
                    Soil(art, x, y, scale);
                }

                break;
            case "head":
                foreach (var (x, y, scale) in ROW)
                    Thing(x, y - 24 * scale, scale);
                break;
            case "vine":
                Vine(art, leaf, .9);
                Thing(-27, -24, .82, -6);
                Thing(27, -27, .86, 6);
                Thing(0, -12, .96);
                art.Leaf(leaf, 38, 4, 74, .42);
                art.Leaf(leaf, -38, 6, -74, .42, mirrored: true);
                break;
            case "stake":
                Stakes(art);
                Climbers(art, leaf, 1);
                Thing(-26, -42, .92, -8);
                Thing(25, -52, .92, 8);
                Thing(0, -24, 1);
                break;
            case "stalk":
                Stalks(art, leaf, 1, true);
                Thing(-29, -38, .92, -10);
                Thing(33, -42, .96, 24);
                Thing(5, -34, 1.1, 8);
                break;
            case "bush":
                Bush(art, leaf, 1);
                Thing(-28, -32, 1, -6);
                Thing(28, -38, 1, 6);
                Thing(0, -18, 1.08);
                break;
            case var habit:
                throw new FormatException($"there is no habit \"{habit}\"; there are root, head, vine, stake, stalk and bush");
        }
    }

    private static void TopSoil(Art art, Row row)
    {
        foreach (var (x, y, size) in ROW)
            Soil(art, x, y, row["Habit"] == "root" ? size : size * .72);
    }

    /// <summary>A little earth drawn up around one plant.</summary>
    private static void Soil(Art art, double x, double y, double size)
    {
        art.Form(
            "M-26 3C-24 -6 -14 -8 -8 -5C-3 -10 6 -9 9 -5C16 -9 24 -5 26 3C18 11 -18 11 -26 3Z",
            "soil",
            "v",
            Art.Place(x, y + 2, 0, size * .76),
            3);
        art.Oval(x - 7 * size, y - 1, 2.6, 1.6, art.Ramps["soil"].Light);
        art.Oval(x + 6 * size, y + 2, 2.2, 1.4, art.Ramps["soil"].Light, .8);
    }

    /// <summary>The crop as a thing in the bag: a seedling in a pot of its own colour, behind a sign that shows what it will be.</summary>
    private static void Seedling(Art art, Row row, SketchBook sketches)
    {
        art.Begin("translate(-19 6) scale(.94)");
        art.Stem("M0 6C2 -8 -2 -18 0 -26", 6);
        art.Leaf(row["Leaf"], 0, -12, -64, .58, "deep");
        art.Leaf(row["Leaf"], 0, -24, -30, .66);
        art.Leaf(row["Leaf"], 0, -24, 36, .7, mirrored: true);
        art.Form("M-34 6L34 6C32 26 28 42 24 50C14 55 -14 55 -24 50C-28 42 -32 26 -34 6Z", row["Pot"], "d");
        art.Form("M-39 0C-39 -3 39 -3 39 0L37 12C37 15 -37 15 -37 12Z", row["Pot"], "v");
        art.Line("M-31 4L-14 3.4", "#FFFFFF", 3, .7);
        art.End();
        art.Form(Outlines.Hexagon(41, 12), "wax", "v", Art.Place(22, 17), 4);
        sketches.Use(art, row["Thing"], Art.Place(22, 17, 0, .58), new Dictionary<string, string> { ["w"] = "6" });
    }

    /// <summary>Leaves on stalks that fan out from one foot, the outer ones last.</summary>
    private static void Rosette(Art art, Row row, double x, double y, double size, int leaves)
    {
        var (spread, stalk) = (row.Number("Spread"), art.Ramps[row["Stalk"]]);
        var length = row["Habit"] == "root" ? 26 * size : 0;
        var turns = Enumerable.Range(0, leaves).Select(i => (i - ((leaves - 1) / 2d)) * spread * (52 - (4 * leaves)));
        foreach (var turn in turns.OrderBy(Math.Abs))
        {
            art.Begin(Art.Place(x, y, turn));
            art.Leaf(row["Leaf"], 0, -length, 0, size * .9, row["Green"], mirrored: turn > 0);
            if (length > 0)
            {
                var path = Art.Text($"M0 0L0 {-length:0.#}");
                art.Line(path, stalk.Rim, 5.6, at: "translate(.4 .6)");
                art.Line(path, stalk.Base, 2.8);
            }

            art.End();
        }
    }

    private static void Vine(Art art, string leaf, double size)
    {
        art.Stem(
            Art.Text(
                $"M{-44 * size:0.#} 0C{-24 * size:0.#} {-22 * size:0.#} {20 * size:0.#} {-20 * size:0.#} {46 * size:0.#} {-6 * size:0.#}"),
            5);
        foreach (var (x, y, turn, scale, ramp) in new[] { (-16, -12, -22, 1.0, "deep"), (16, -12, 20, 1.04, "deep"),
            (-40, -4, -58, .86, "leaf"), (42, -8, 58, .86, "leaf"), (0, -10, 0, .9, "leaf") })
            art.Leaf(leaf, x * size, y * size, turn, scale * size, ramp, turn > 0);
    }

    /// <summary>Three tall stalks with hanging leaves, and later a tassel on each.</summary>
    private static void Stalks(Art art, string leaf, double size, bool flowers)
    {
        const string tassel = "M0 2C-1 -5 -6 -9 -10 -12M0 2L0 -16M0 2C1 -5 6 -9 10 -12";
        foreach (var (x, y, tall) in new[] { (-27, -8, .84), (28, -9, .9), (0, 3, 1) })
        {
            var top = -88 * size * tall;
            if (flowers)
            {
                art.Line(tassel, art.Ramps["honey"].Rim, 6.4, 1, Art.Place(x + .6, y + top + 1));
                art.Line(tassel, art.Ramps["honey"].Base, 3, 1, Art.Place(x, y + top));
            }

            art.Stem(Art.Text($"M{x} {y}C{x + 2} {y + top * .4:0.#} {x - 2} {y + top * .7:0.#} {x} {y + top:0.#}"), 5.5);
            foreach (var (part, turn, scale, ramp) in new[] { (.84, -30, .56, "deep"), (.86, 28, .58, "deep"), (.5, -38, .66, "leaf"),
                (.58, 36, .66, "leaf"), (.1, -52, .72, "leaf"),
                (.14, 50, .72, "leaf") }.Where(l => l.Item1 > (x == 0 ? .2 : .8) || l.Item2 * x > 0))
                art.Leaf(leaf, x, y + top * part, turn, scale * Math.Sqrt(size) * tall, ramp, turn > 0);
        }
    }

    private static void Bush(Art art, string leaf, double size)
    {
        var top = -60 * size;
        art.Stem(Art.Text($"M0 0C2 {top * .4:0.#} -2 {top * .7:0.#} 0 {top:0.#}"), 6);
        art.Stem(Art.Text($"M-2 -2C-10 {top * .3:0.#} {-24 * size:0.#} {top * .5:0.#} {-27 * size:0.#} {top * .72:0.#}M2 -2C10 {top * .3:0.#} {24 * size:0.#} {top * .5:0.#} {27 * size:0.#} {top * .8:0.#}"), 5);
        foreach (var (x, y, turn, scale, ramp) in new[]
        {
            (0, .96, -28, .78, "deep"), (0, .96, 26, .82, "deep"), (-27, .68, -50, .7, "deep"), (27, .76, 50, .7, "deep"),
            (0, .98, 0, .7, "leaf"),
            (-8, .36, -74, .86, "leaf"), (8, .4, 74, .86, "leaf"), (-2, .12, -56, .8, "leaf"), (3, .12, 54, .78, "leaf"),
            (-27, .7, -8, .6, "leaf"), (27, .78, 8, .6, "leaf"),
        })
            art.Leaf(leaf, x * size, top * y, turn, scale * size, ramp, turn > 0);
    }

    private static void Stakes(Art art)
    {
        const string stakes = "M-34 2L-8 -92M34 0L8 -92M0 8L0 -96M-27 -30L27 -32";
        art.Line(stakes, art.Ramps["wood"].Rim, 8, 1, "translate(.8 1.2)");
        art.Line(stakes, art.Ramps["wood"].Base, 4);
    }

    private static void Climbers(Art art, string leaf, double part)
    {
        foreach (var (x, y, turn, scale) in new[]
        {
            (-31, -4, -60, .62), (31, -6, 60, .62), (0, 4, -40, .56), (-27, -24, 40, .58), (27, -26, -40, .58), (0, -20, 50, .56),
            (-20, -46, -60, .58), (20, -50, 62, .58), (0, -46, -46, .5), (-13, -68, -40, .5), (13, -72, 44, .5), (0, -82, 8, .5),
        }.Where(l => l.Item2 > -92 * part))
            art.Leaf(leaf, x, y, turn, scale, (x + y) % 2 == 0 ? "deep" : "leaf", turn > 0);
    }
}
