/*
 * Turns each line of the flower table into its pictures: four growing stages, two blooms, a potted
 * icon and, where the line names one, a sprig. Draw yields them one by one, and each goes through
 * Drawing.Of, which runs the drawing code at once on a fresh Art, so no picture builds on another.
 * Plant, Potted and Sprig set the scene and leave the head to Flower, which picks its shape by the
 * column Head. Later shapes lie over earlier ones, so the order of calls is part of the picture.
 * In the plants y is 0 at the ground and negative above it.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>
/// Flowers, one to a line of <c>flowers.tsv</c>: how they carry their heads, and the petals, leaves and colours. Young
/// stages depend on the leaf only, the last one adds buds, the bloom adds the heads.
/// </summary>
public static class FlowerFamily
{
    /// <summary>
    /// The stage after the four growing ones: Draw counts up to it, and Plant sets heads instead of
    /// buds when it is reached.
    /// </summary>
    private const int BLOOM = 5;

    /// <summary>Where a head sits and the stem that carries it.</summary>
    private sealed record Place(double X, double Y, double Scale, double Rotation, string Stem);

    /// <summary>
    /// The order within a habit is the order of painting, so the middle head of "trio", listed
    /// last, lies over its neighbours. Move a head and its stem together: in "solo" the stem stops
    /// at -70, just under the head at -78, while in "spikes" the middle one runs up to -65 behind a
    /// head whose foot is near -42.
    /// </summary>
    private static readonly IReadOnlyDictionary<string, Place[]> HABITS = new Dictionary<string, Place[]>
    {
        ["solo"] = [new(0, -78, 1.36, -4, "M0 -8C5 -30 -5 -50 0 -70")],
        ["pair"] = [new(-20, -62, 1, -10, "M-2 -8C-2 -30 -16 -40 -20 -58"), new(24, -84, .96, 10, "M2 -8C2 -40 20 -56 24 -78")],
        ["trio"] =
        [
            new(-30, -54, .74, -14, "M-2 -10C-6 -26 -24 -32 -30 -50"),
            new(31, -61, .78, 14, "M2 -10C8 -28 26 -36 31 -56"),
            new(0, -84, 1, -3, "M0 -8C4 -30 -4 -56 0 -78"),
        ],
        ["clump"] =
        [
            new(-36, -46, .56, -20, "M-2 -8C-6 -22 -30 -30 -36 -42"), new(36, -48, .56, 20, "M2 -8C6 -24 30 -32 36 -44"),
            new(-17, -72, .6, -8, "M0 -8C-2 -40 -14 -50 -17 -66"),
            new(20, -76, .62, 8, "M0 -8C4 -40 17 -52 20 -70"), new(0, -98, .6, 0, "M0 -8C2 -50 -2 -70 0 -92"),
            new(1, -50, .62, 0, "M0 -8L1 -44"),
        ],
        ["bells"] =
        [
            new(-43, -64, .98, 10, "M-2 -8C-6 -40 -18 -74 -42 -62"),
            new(44, -58, .98, -10, "M2 -8C8 -38 22 -70 44 -56"),
            new(8, -101, 1.1, -6, "M0 -8C-2 -50 -6 -100 8 -102"),
        ],
        ["cups"] =
        [
            new(-27, -46, .86, -12, "M-3 -8C-8 -30 -27 -20 -27 -46"),
            new(29, -52, .88, 12, "M3 -8C9 -30 29 -26 29 -52"),
            new(0, -70, 1.08, 0, "M0 -8L0 -70"),
        ],
        ["globes"] =
        [
            new(-28, -52, .72, 0, "M-3 -8C-8 -30 -28 -22 -28 -44"),
            new(30, -58, .76, 0, "M3 -8C9 -30 30 -28 30 -50"),
            new(0, -84, 1.06, 0, "M0 -8C0 -30 0 -54 0 -76"),
        ],
        ["spikes"] =
        [
            new(-29, -34, .78, 0, "M-3 -8C-9 -20 -29 -26 -29 -47"),
            new(30, -36, .84, 0, "M3 -8C9 -20 30 -26 30 -50"),
            new(0, -42, 1.08, 0, "M0 -8L0 -65"),
        ],
        ["towers"] =
        [
            new(-27, -26, .74, -5, "M-3 -8C-7 -16 -24 -20 -27 -40"),
            new(28, -28, .8, 5, "M3 -8C8 -16 26 -20 28 -42"),
            new(0, -36, 1.06, 0, "M0 -8L0 -70"),
        ],
    };

    /// <summary>
    /// Pictures are made while the caller walks through them, so a wrong line is reported only when
    /// its turn comes, after earlier lines have given theirs.
    /// </summary>
    public static IEnumerable<Drawing> Draw(ContentTree content, Ramps ramps)
    {
        foreach (var row in Table.Read(content, "art/flowers.tsv").Rows)
        {
            var key = row["Key"];
            // Tested before the first picture of the line, because Plant looks the same habit up
            // again without a test.
            if (!HABITS.TryGetValue(row["Habit"], out var habit))
                throw new ContentException(row.Place, $"there is no habit \"{row["Habit"]}\"; there are {string.Join(", ", HABITS.Keys)}");

            // Pictures on the "item" canvas share one page for all flowers, while the stages and
            // blooms of a flower lie together on a page named after its key.
            Drawing Picture(string name, string canvas, Action<Art> draw) =>
                Drawing.Of(row, key + name, "flowers", Canvas.KINDS[canvas], canvas == "item" ? "plant-icons" : key, ramps, draw);

            for (var stage = 1; stage < BLOOM; stage++)
            {
                // A for loop has one variable for all its turns. The copy ties each lambda to its
                // own stage, whenever it is run.
                var drawn = stage;
                yield return Picture($"_grow_{stage}", "plant", art => Plant(art, row, habit, drawn));
            }

            yield return Picture("_Active", "plant", art => Plant(art, row, habit, BLOOM));
            // The second bloom swaps left and right by numbers, so a head of "pair" at x -20,
            // turned by -10, goes to 20 and 10. The heads themselves are not flipped, which keeps
            // their highlights on the usual side. The stems are emptied here because Plant takes
            // them from HABITS and flips them there.
            yield return Picture("_Active2", "plant", art => Plant(art, row,
                [.. habit.Select(h => h with { X = -h.X, Rotation = -h.Rotation, Stem = "" })], BLOOM, mirrored: true));
            yield return Picture("", "item", art => Potted(art, row));
            // An empty cell means no sprig. The picture is first made under the flower's own key
            // and page, and all three names are then replaced, so it doesn't clash with the potted
            // icon.
            if (row["Sprig"].Length > 0)
                yield return Picture("", "item", art => Sprig(art, row)) with
                {
                    Key = row["Sprig"],
                    Page = "items-sprigs",
                    Family = "sprigs",
                };
        }
    }

    /// <summary>
    /// Stages 1 to 3 are left to Young, 4 gets buds and 5 gets heads. The flag flips only the
    /// stems, so a caller who sets it must pass places that are already mirrored.
    /// </summary>
    private static void Plant(Art art, Row row, Place[] habit, int stage, bool mirrored = false)
    {
        var leaf = row["Leaf"];
        if (stage <= 3)
        {
            Young(art, leaf, stage);
            return;
        }

        if (mirrored)
            art.Begin("scale(-1 1)");
        // Read from the table and not from the parameter, whose stems are empty for the mirrored
        // bloom.
        foreach (var place in HABITS[row["Habit"]])
            art.Stem(place.Stem, row["Habit"] == "bells" ? 5 : 6);
        if (mirrored)
            art.End();

        // The leaves come after the stems to cover their feet, the two dark upright ones first so
        // that they stay behind. They are outside the flipped group, so both blooms have the same
        // leaves and only stems and heads change sides.
        art.Leaf(leaf, -2, -10, -30, .92, "deep");
        art.Leaf(leaf, 2, -10, 26, .95, "deep", true);
        art.Leaf(leaf, -4, -5, -78, .92);
        art.Leaf(leaf, 4, -5, 76, .96, mirrored: true);
        art.Leaf(leaf, -3, -2, -52, .72);
        art.Leaf(leaf, 4, -2, 50, .66, mirrored: true);
        foreach (var place in habit)
        {
            if (stage == BLOOM)
                Flower(art, row, place.X, place.Y, place.Scale, place.Rotation);
            else
                Bud(art, row, place);
        }
    }

    /// <summary>
    /// Reads nothing of the line but its leaf, so flowers with the same leaf look alike up to stage
    /// 3. The stem grows from 20 to 40 to 52 high.
    /// </summary>
    private static void Young(Art art, string leaf, int stage)
    {
        if (stage == 1)
        {
            art.Stem("M0 -2C1 -12 0 -16 0 -20", 5);
            art.Leaf(leaf, 0, -18, -58, .5);
            art.Leaf(leaf, 0, -18, 56, .56, mirrored: true);
            return;
        }

        if (stage == 2)
        {
            art.Stem("M0 -2C2 -18 -2 -30 0 -40", 5.5);
            art.Leaf(leaf, 0, -10, -74, .66, "deep");
            art.Leaf(leaf, 0, -12, 72, .7, "deep", true);
            art.Leaf(leaf, 0, -36, -42, .66);
            art.Leaf(leaf, 0, -36, 40, .72, mirrored: true);
            return;
        }

        art.Stem("M0 -8C3 -26 -2 -40 0 -52");
        art.Leaf(leaf, 0, -36, -44, .58);
        art.Leaf(leaf, 0, -36, 44, .62, mirrored: true);
        art.Leaf(leaf, 0, -50, 4, .48);
        // These six stand at the same points and angles as the leaves in Plant, at about nine
        // tenths of their size (.83 against .92), so the next stage looks like growth and not like
        // another plant. Change both places together.
        art.Leaf(leaf, -2, -10, -30, .83, "deep");
        art.Leaf(leaf, 2, -10, 26, .86, "deep", true);
        art.Leaf(leaf, -4, -5, -78, .83);
        art.Leaf(leaf, 4, -5, 76, .86, mirrored: true);
        art.Leaf(leaf, -3, -2, -52, .65);
        art.Leaf(leaf, 4, -2, 50, .6, mirrored: true);
    }

    /// <summary>
    /// The shape follows the habit, not the head as in Flower, so heads that share a habit also
    /// share their buds.
    /// </summary>
    private static void Bud(Art art, Row row, Place place)
    {
        switch (row["Habit"])
        {
            case "bells":
                // The half turn lets the bud hang: a place turned by 10 gives 190.
                art.Bud(place.X, place.Y - 1, 180 + place.Rotation, .56 * place.Scale + .12, row["Ramp"]);
                break;
            case "spikes" or "towers":
                // The line widths below are divided by the scale of the place because the whole
                // shape is scaled. With 4.5 / Scale under a scale of .8 * Scale, the outline comes
                // out at 3.6 on small and large buds alike.
                var at = Art.Place(place.X, place.Y, place.Rotation, place.Scale * .8);
                art.Form("M0 4C-10 0 -10 -26 0 -46C10 -26 10 0 0 4Z", "leaf", "v", at, 4.5 / place.Scale);
                art.Form("M0 -26C-6 -30 -6 -40 0 -48C6 -40 6 -30 0 -26Z", row["Ramp"], "v", at, 3 / place.Scale);
                break;
            default:
                // Set 10 lower than the head, near the end of the stem: -68 in "solo", where the
                // stem ends at -70. The fixed .3 keeps small buds visible, so a scale of .56 still
                // gives about .65.
                art.Bud(place.X, place.Y + 10, place.Rotation, .62 * place.Scale + .3, row["Ramp"]);
                break;
        }
    }

    /// <summary>One head of the flower, in the shape that its column <c>Head</c> names.</summary>
    public static void Flower(Art art, Row row, double x, double y, double scale, double rotation)
    {
        var ramp = row["Ramp"];
        // Position, turn and scale in one transform, for the shapes drawn as paths. Calls that
        // take x, y and scale themselves must not get it as well, or they would be moved twice.
        var at = Art.Place(x, y, rotation, scale);
        switch (row["Head"])
        {
            case "disc":
                // At least one ring is drawn, even where the table says 0. Decimals in both counts
                // are cut off.
                art.Head(x, y, scale, row["Petal"], (int)row.Number("Count"), ramp, row["Eye"], Math.Max(1, (int)row.Number("Rings")),
                    rotation, mark: row["Mark"], inner: row["Inner"]);
                break;
            case "bell":
                art.Bell(x, y, rotation, scale, ramp);
                break;
            case "cup":
                art.Form(
                    "M-15 -8C-24 -18 -20 -34 -15 -38C-8 -34 -4 -28 0 -24C4 -28 8 -34 15 -38C20 -34 24 -18 15 -8Z",
                    ramp,
                    "v",
                    at,
                    4.5 / scale);
                // The same outline as the form before it, to darken the inside of the cup. Change
                // both paths together, or the shade will spill over the edge. The front petals
                // follow and cover the lower part.
                art.Blob(
                    "M-15 -8C-24 -18 -20 -34 -15 -38C-8 -34 -4 -28 0 -24C4 -28 8 -34 15 -38C20 -34 24 -18 15 -8Z",
                    art.Ramps[ramp].Shade,
                    .45,
                    at);
                art.Form("M0 2C-18 2 -23 -12 -17 -27C-11 -26 -5 -22 -3 -19C-2 -28 -1 -34 0 -37C1 -34 2 -28 3 -19C5 -22 11 -26 17 -27C23 -12 18 2 0 2Z", ramp, "v", at, 2.4 / scale, art.Ramps[ramp].Shade, 0, 0);
                art.Line("M-13 -18C-14 -12 -12 -7 -9 -4", "#FFFFFF", 3, .7, at);
                break;
            case "globe":
                Globe(art, row, x, y, scale);
                break;
            case "spike":
                Spike(art, row, at, scale);
                break;
            case "tower":
                Tower(art, ramp, at, scale);
                break;
            case "iris":
                Iris(art, row, at, scale);
                break;
            case "clock":
                Clock(art, row, x, y, scale, rotation);
                break;
            case "orchid":
                Orchid(art, row, at, scale);
                break;
            case "rose":
                Rose(art, ramp, at, scale);
                break;
            case "trumpet":
                Trumpet(art, row, x, y, scale, rotation);
                break;
            default:
                // Reached only when a head is drawn, so a line with a wrong name still yields its
                // four growing stages first.
                throw new ContentException(row.Place, $"there is no head \"{row["Head"]}\"");
        }
    }

    /// <summary>A ball of small florets.</summary>
    private static void Globe(Art art, Row row, double x, double y, double scale)
    {
        var ramp = art.Ramps[row["Ramp"]];
        // The two discs are the ground that shows between the florets. The lower one is shifted
        // right and down, which makes the rim heavier on that side.
        art.Oval(x + 1, y + 2, 27 * scale + 1, 26 * scale + 1, ramp.Rim);
        art.Oval(x, y, 25.5 * scale, 25.5 * scale, ramp.Shade);
        // Eight florets in a ring, then one in the middle over them. With radius 0 the angle has
        // no effect on the last one.
        foreach (var (radius, count, size) in new[] { (18.5, 8, .31), (0, 1, .36) })
            for (var i = 0; i < count; i++)
            {
                // The .3 radians, about 17 degrees, turn the ring so that no floret sits exactly
                // beside, above or below the middle.
                var angle = 2 * Math.PI * i / count + .3;
                art.Head(x + radius * scale * Math.Cos(angle), y + radius * scale * .95 * Math.Sin(angle), size * scale, "round", 5,
                    row["Ramp"], row["Eye"], 1, i * 25, .95, soft: true);
            }
    }

    /// <summary>A cone of florets, big below and small on top.</summary>
    private static void Spike(Art art, Row row, string at, double scale)
    {
        const string cone = "M-14 2C-17 -16 -8 -44 0 -58C8 -44 17 -16 14 2C8 8 -8 8 -14 2Z";
        var ramp = row["Ramp"];
        art.Form(cone, ramp, "v", at, 4.5 / scale);
        art.Blob(cone, art.Ramps[ramp].Shade, .75, at);
        // The cone was given the transform directly. From here the group carries it, so the
        // florets use plain coordinates of the cone.
        art.Begin(at);
        // From the tip down, so that each lower and larger floret overlaps those above it.
        foreach (var (y, width, size, eye) in new[] { (-50, 0, .22, ""), (-40, 6, .26, ""), (-27, 9, .31, "honey"), (-12, 11, .36, "honey"),
            (2, 0, .4, "honey") })
        {
            // A width of 0 stands for a single floret in the middle, otherwise there is one on
            // each side, leaning outwards: at x 9 it is turned by 18 degrees.
            foreach (var x in width > 0 ? new[] { -width, width } : [0])
                art.Head(x, y, size, row["Petal"], 5, ramp, eye, 1, x * 2, .95, soft: true);
            // The two widest rows get a third floret 7 lower, which closes the gap between the
            // pair. That makes ten in all.
            if (y is -27 or -12)
                art.Head(0, y + 7, size, row["Petal"], 5, ramp, eye, 1, 0, .95, soft: true);
        }

        art.End();
    }

    /// <summary>A tall stalk hung with bells on both sides.</summary>
    private static void Tower(Art art, string ramp, string at, double scale)
    {
        art.Begin(at);
        art.Form("M0 2C-7 -10 -6 -50 0 -72C6 -50 7 -10 0 2Z", "leaf", "v", width: 3.4 / scale);
        // Pairs from the top down, growing from .3 to .6. The right bell hangs 2 lower than the
        // left, so that the stalk doesn't look stamped.
        foreach (var (y, x, size, turn) in new[] { (-60, 5, .3, 26), (-50, 8, .38, 30), (-37, 11, .48, 34), (-21, 14, .6, 36) })
        {
            art.Bell(-x, y, turn, size, ramp);
            art.Bell(x, y + 2, -turn, size, ramp);
        }

        // Last, because these two hang in front of the stalk and cover it between the pairs.
        art.Bell(0, -24, 0, .62, ramp);
        art.Bell(0, -46, 0, .46, ramp);
        art.End();
    }

    /// <summary>Three petals stand up, three fall down with a golden tongue.</summary>
    private static void Iris(Art art, Row row, string at, double scale)
    {
        var ramp = row["Ramp"];
        var width = 4.5 / scale;
        art.Begin(at);
        // From back to front: two petals standing at the sides, the middle one over them, then the
        // falling ones and the tongue. The outer widths are divided by the scale because the group
        // scales them again.
        art.Form("M-2 -6C-24 -14 -27 -34 -14 -43C-4 -38 2 -22 2 -8Z", ramp, "v", width: width);
        art.Form("M2 -6C24 -14 27 -34 14 -43C4 -38 -2 -22 -2 -8Z", ramp, "v", width: width);
        art.Form(
            "M0 -4C-14 -16 -12 -38 0 -48C12 -38 14 -16 0 -4Z", ramp, "v", width: 2.4 / scale, rim: art.Ramps[ramp].Shade, offX: 0, offY: 0);
        art.Form("M-3 -8C-16 -14 -34 -8 -35 6C-34 16 -24 20 -17 15C-12 8 -8 0 -3 -8Z", ramp, "d", width: width);
        art.Form("M3 -8C16 -14 34 -8 35 6C34 16 24 20 17 15C12 8 8 0 3 -8Z", ramp, "d", width: width);
        art.Form("M0 -10C-9 -4 -17 12 -12 24C-7 32 7 32 12 24C17 12 9 -4 0 -10Z", ramp, "d", width: width);
        art.Form("M0 -8C-5 -2 -6 8 0 15C6 8 5 -2 0 -8Z", row["Eye"], "v", width: 2);
        // Looks up the eye as a ramp, so for this head the column has to name one.
        art.Line("M-13 -4C-18 -3 -22 0 -24 4M13 -4C18 -3 22 0 24 4", art.Ramps[row["Eye"]].Base, 4);
        art.End();
    }

    /// <summary>Wide petals under a ring of fine rays, with hands like a clock.</summary>
    private static void Clock(Art art, Row row, double x, double y, double scale, double rotation)
    {
        art.Head(x, y, scale, row["Petal"], (int)row.Number("Count"), row["Ramp"], "", 1, rotation);
        var inner = art.Ramps[row["Inner"]];
        art.Begin(Art.Place(x, y, rotation, scale, scale * .9));
        // 28 rays, about 12.86 degrees apart. The 360d keeps the division from being cut to whole
        // degrees, which would leave a gap at the end. Their inner ends, from 8 outwards, vanish
        // under the disc of 10.6 that follows.
        art.Add($"<g stroke=\"{inner.Shade}\" stroke-width=\"2.6\" stroke-linecap=\"round\">{string.Concat(Enumerable.Range(0, 28).Select(i => $"<path d=\"M0 -8L0 -23\" transform=\"rotate({Art.Number(i * 360d / 28)})\"/>"))}</g>");
        art.Add($"<circle r=\"13\" fill=\"none\" stroke=\"{inner.Rim}\" stroke-width=\"3.4\"/><circle r=\"10.6\" fill=\"{inner.Light}\"/>");
        // Five short hands 72 degrees apart, then three longer ones 120 degrees apart over them,
        // and the eye last to hide where they meet.
        foreach (var turn in new[] { 0, 72, 144, 216, 288 })
            art.Line("M0 0L0 -9", "#8FAE3C", 3.2, at: $"rotate({turn})");
        foreach (var turn in new[] { 36, 156, 276 })
            art.Line("M0 0L0 -10", art.Ramps["berry"].Rim, 3.6, at: $"rotate({turn})");
        art.Eye(row["Eye"], 4);
        art.End();
    }

    /// <summary>Three petals behind a lip that looks like a resting bee.</summary>
    private static void Orchid(Art art, Row row, string at, double scale)
    {
        var ramp = row["Ramp"];
        art.Begin(at);
        // The upright petal comes last and lies over the two at the sides. The narrow green ones
        // then go into the gaps, and the lip covers the point where all of them meet.
        foreach (var turn in new[] { -96, 96, 0 })
            art.Form("M0 0C-16 -8 -18 -30 0 -42C18 -30 16 -8 0 0Z", ramp, "v", $"rotate({turn})", 4.5 / scale);
        foreach (var turn in new[] { -46, 46 })
            art.Form("M0 0C-6 -6 -7 -18 0 -25C7 -18 6 -6 0 0Z", "leaf", "v", $"rotate({turn})", 3 / scale);
        art.Form("M0 -8C-13 -8 -17 4 -14 16C-11 28 -4 32 0 32C4 32 11 28 14 16C17 4 13 -8 0 -8Z", "cocoa", "r", width: 4 / scale);
        art.Line("M-12 7C-5 11 5 11 12 7M-11 18C-5 22 5 22 11 18", art.Ramps["honey"].Base, 5);
        art.Oval(-5, -2, 2.2, 2.8, "#FFFFFF");
        art.Oval(5, -2, 2.2, 2.8, "#FFFFFF");
        art.End();
    }

    /// <summary>Petals wound around each other.</summary>
    private static void Rose(Art art, string ramp, string at, double scale)
    {
        var colours = art.Ramps[ramp];
        art.Begin(at);
        // Position and scale are 0, 0 and 1 because the group already carries them. The inner ring
        // is turned by 56 instead of 20, half of the 72 degrees between petals, so that its petals
        // cover the gaps of the outer one.
        art.Head(0, 0, 1, "wide", 5, ramp, "", 1, 20);
        art.Head(0, 0, .74, "wide", 5, ramp, "", 1, 56, soft: true);
        art.Form(
            "M-15 -2C-17 -14 -6 -19 2 -17C13 -16 18 -7 15 3C12 13 2 17 -6 14C-12 12 -15 6 -15 -2Z",
            ramp,
            "r",
            width: 2 / scale,
            rim: colours.Shade,
            offX: 0,
            offY: 1);
        art.Line("M-9 -3C-9 -10 0 -13 6 -9C12 -4 9 6 2 8C-5 9 -8 3 -5 -1C-3 -5 3 -5 4 -1", colours.Rim, 2.6, .8);
        art.Line("M-24 -14C-21 -20 -17 -23 -12 -25", "#FFFFFF", 3.4, .75);
        art.End();
    }

    /// <summary>One round trumpet with a star on it, and a fold beside each of its rays.</summary>
    private static void Trumpet(Art art, Row row, double x, double y, double scale, double rotation)
    {
        // Five copies of a path, 72 degrees apart, to match the five petals of the head below.
        // Colour and stroke are set once on the group around them.
        string Around(string path) =>
            string.Concat(Enumerable.Range(0, 5).Select(i => $"<path d=\"{path}\" transform=\"rotate({i * 72})\"/>"));

        art.Head(x, y, scale, "wide", 5, row["Ramp"], "", 1, rotation);
        art.Begin(Art.Place(x, y, rotation, scale, scale * .9));
        art.Add($"<g fill=\"{art.Gradient(row["Inner"], "v")}\">{Around("M0 -32C-6 -20 -6 -9 0 0C6 -9 6 -20 0 -32Z")}</g>");
        art.Add($"<g fill=\"none\" stroke=\"{art.Ramps[row["Ramp"]].Shade}\" stroke-width=\"2\" stroke-linecap=\"round\">{Around("M9 -27C8 -20 7 -15 5 -10M-9 -27C-8 -20 -7 -15 -5 -10")}</g>");
        art.Eye(row["Eye"], 6.5);
        art.End();
    }

    /// <summary>The plant as a thing in the bag: one head in a clay pot.</summary>
    private static void Potted(Art art, Row row)
    {
        art.Begin("translate(0 6)");
        art.Stem("M0 22C2 8 -2 -2 0 -12", 5);
        art.Leaf(row["Leaf"], -2, 16, -50, .66, "deep");
        art.Leaf(row["Leaf"], 2, 16, 50, .66, "deep", true);
        var tall = row["Head"] is "spike" or "tower";
        // Spikes and towers stand on their point and go low, near the pot. A bell hangs from its
        // point and needs the most height, and a cup rises above its point, so it sits lower than
        // a disc.
        Flower(art, row, 0, tall ? 4 : row["Head"] switch { "bell" => -30, "cup" or "iris" => -16, _ => -22 }, tall ? .96 : .98, 0);
        // After the plant, so that the rim hides the foot of the stem at 22 and the bases of the
        // leaves at 16.
        Pot(art);
        art.End();
    }

    /// <summary>
    /// Drawn around x 0, from about y 12 down to 52, in whatever group the caller has open. The rim
    /// follows the body to cover its upper edge.
    /// </summary>
    public static void Pot(Art art)
    {
        art.Form("M-22 22L22 22C21 34 18 44 15 50C10 53 -10 53 -15 50C-18 44 -21 34 -22 22Z", "coral", "d", width: 4.5);
        art.Form("M-27 14C-27 11 27 11 27 14L26 25C26 28 -26 28 -26 25Z", "coral", "v", width: 4.5);
        art.Line("M-21 17L-8 16.4", "#FFFFFF", 3, .7);
    }

    /// <summary>A cut head with a short stem, for bouquets.</summary>
    private static void Sprig(Art art, Row row)
    {
        var tall = row["Head"] is "spike" or "tower";
        art.Begin("rotate(14)");
        art.Stem("M0 48C3 30 -3 14 0 0", 6);
        art.Leaf(row["Leaf"], 0, 28, -60, .72);
        art.Leaf(row["Leaf"], 0, 34, 58, .62, "deep", true);
        // Tall heads start 10 below the top of the stem and hide its end, while the others sit 14
        // above it.
        Flower(art, row, 0, tall ? 10 : -14, tall ? 1 : 1.02, 0);
        // The band goes on last, as it has to wrap around the stem.
        art.Form("M-8 35C-4 38 4 38 8 35L8 42C4 45 -4 45 -8 42Z", "coral", "v", width: 3);
        art.End();
    }
}
