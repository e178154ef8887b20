/*
 * Draws plants onto an Art, as extension methods that sketches and other pictures call. Most take
 * a position, turn and scale, make one transform of them and lay shapes over each other from back
 * to front: a dark rim, the body, then details. Widths divided by the scale keep their thickness
 * on the page, while undivided ones grow with the plant. Head is the base for Blossom and calls
 * Eye for its middle; Canopy stands apart and builds a crown from many copies of one leaf.
 */
namespace Amberlea.ContentBuild.Pictures;

/// <summary>The growing parts that all pictures share: leaves, stems, blossoms, crowns.</summary>
public static class Strokes
{
    /// <summary>Leaves with their root at 0,0 and the tip straight up, about 50 high, and their vein.</summary>
    public static readonly IReadOnlyDictionary<string, (string Path, string Vein)> LEAVES = new Dictionary<string, (string, string)>
    {
        // Heights are negative because y grows downwards in SVG. Leaf fills the first path and
        // only strokes the second, so a vein can be several loose lines, each with its own M.
        ["oval"] = ("M0 0C-17 -9 -20 -33 0 -50C20 -33 17 -9 0 0Z", "M0 -6C1 -16 1 -28 0 -38"),
        ["long"] = ("M0 0C-10 -14 -11 -40 2 -62C12 -42 10 -14 0 0Z", "M0 -8C-1 -22 0 -36 1 -48"),
        ["heart"] = ("M0 0C-4 -8 -20 -12 -21 -27C-21 -40 -7 -44 0 -56C7 -44 21 -40 21 -27C20 -12 4 -8 0 0Z", "M0 -8L0 -40"),
        ["fern"] = ("M0 0C-6 -3 -13 -3 -17 -9C-14 -12 -12 -13 -11 -15C-17 -18 -19 -23 -18 -28C-14 -28 -11 -29 -9 -31C-12 -38 -7 -46 0 -54C7 -46 12 -38 9 -31C11 -29 14 -28 18 -28C19 -23 17 -18 11 -15C12 -13 14 -12 17 -9C13 -3 6 -3 0 0Z", "M0 -6L0 -40"),
        ["clover"] = ("M0 0C-2 -8 -2 -14 -3 -20C-12 -14 -25 -18 -25 -29C-24 -38 -15 -40 -10 -37C-18 -44 -14 -56 -4 -55C-2 -55 -1 -54 0 -52C1 -54 2 -55 4 -55C14 -56 18 -44 10 -37C15 -40 24 -38 25 -29C25 -18 12 -14 3 -20C2 -14 2 -8 0 0Z", "M-14 -30C-9 -31 -5 -32 0 -34C5 -32 9 -31 14 -30M0 -34L0 -46"),
        ["round"] = (
            "M0 0C-4 -4 -4 -8 -4 -11C-22 -12 -27 -28 -20 -40C-13 -51 13 -51 20 -40C27 -28 22 -12 4 -11C4 -8 4 -4 0 0Z",
            "M0 -12L0 -38M0 -16L-11 -30M0 -16L11 -30"),
        ["frill"] = ("M0 0C-7 -4 -14 -4 -16 -11C-22 -12 -23 -19 -19 -23C-25 -27 -23 -35 -17 -36C-19 -43 -12 -48 -7 -46C-4 -52 4 -52 7 -46C12 -48 19 -43 17 -36C23 -35 25 -27 19 -23C23 -19 22 -12 16 -11C14 -4 7 -4 0 0Z", "M0 -5L0 -38M0 -14L-9 -22M0 -14L9 -22M0 -25L-7 -32M0 -25L7 -32"),
    };

    /// <summary>Petals with their root near 0,0 and the tip up.</summary>
    public static readonly IReadOnlyDictionary<string, string> PETALS = new Dictionary<string, string>
    {
        ["round"] = "M0 -3C-13 -12 -15 -31 0 -33C15 -31 13 -12 0 -3Z",
        ["slim"] = "M0 -3C-7 -12 -8 -30 0 -36C8 -30 7 -12 0 -3Z",
        ["heart"] = "M0 -3C-14 -12 -19 -30 -8 -33C-4 -34 -1 -32 0 -29C1 -32 4 -34 8 -33C19 -30 14 -12 0 -3Z",
        ["point"] = "M0 -3C-15 -10 -14 -23 0 -37C14 -23 15 -10 0 -3Z",
        ["frill"] = "M0 -3C-11 -10 -18 -22 -14 -29C-11 -34 -7 -29 -5 -32C-2 -36 2 -36 5 -32C7 -29 11 -34 14 -29C18 -22 11 -10 0 -3Z",
        ["wide"] = "M0 -2C-24 -8 -28 -28 -15 -33C-9 -36 -4 -33 0 -34C4 -33 9 -36 15 -33C28 -28 24 -8 0 -2Z",
    };

    private const string VEIN = "#E9F7A0";
    /// <summary>
    /// The body of a stem is this fixed green, while its rim comes from the "leaf" ramp; a change
    /// to the ramp alters only the rim.
    /// </summary>
    private const string STEM = "#7DC057";

    public static void Leaf(
        this Art art, string kind, double x, double y, double rotation, double scale, string ramp = "leaf", bool mirrored = false)
    {
        var (path, vein) = LEAVES.TryGetValue(kind, out var leaf) ? leaf : throw new FormatException($"there is no leaf \"{kind}\"");
        // Only the horizontal scale is negated, so a mirrored leaf still points the same way up
        // before it is turned.
        var at = Art.Place(x, y, rotation, mirrored ? -scale : scale, scale);
        // The transform scales the rim too, so the width is divided first: at scale 2 it is 1.91
        // and comes out as 3.83, the same as at scale .5. The scale must be above zero; mirroring
        // has its own flag.
        art.Form(path, ramp, "v", at, 4.5 / scale * .85);
        art.Line(vein, VEIN, 2.2 / scale, .55, at);
    }

    public static void Stem(this Art art, string path, double width = 6, string at = "")
    {
        // The wider rim lies beneath: width 6 gives 10.5. Its shift stands before the placement,
        // so it points to the lower right however the stem is turned.
        art.Line(path, art.Ramps["leaf"].Rim, width + 4.5, 1, $"translate(.8 1.2) {at}");
        art.Line(path, STEM, width, 1, at);
    }

    /// <summary>A flower head that faces the player, tipped a little backwards.</summary>
    /// <param name="rings">Rings of petals, each smaller than the one before.</param>
    /// <param name="soft">Rims in the shade colour, for small florets in a mass.</param>
    public static void Head(this Art art, double x, double y, double scale, string petal, int count, string ramp, string eye = "honey",
        int rings = 1, double rotation = 0, double squash = .9, string mark = "", bool soft = false, string inner = "")
    {
        // The petal is defined once and each ring refers to it by id.
        var shape = art.Shape(PETALS.TryGetValue(petal, out var path) ? path : throw new FormatException($"there is no petal \"{petal}\""));
        var colours = art.Ramps[ramp];
        var rim = soft ? colours.Shade : colours.Rim;
        // Spreads the petals evenly over the circle; five stand at 0, 72, 144, 216 and 288
        // degrees.
        string Ring(string id) => string.Concat(
            Enumerable.Range(0, count).Select(i => $"<use href=\"#{id}\" transform=\"rotate({Art.Number(i * 360d / count)})\"/>"));

        art.Begin(Art.Place(x, y, rotation, scale, scale * squash));
        // One rim lies under the whole flower. It is 4.6 thick on the page but thins out in heads
        // smaller than about half size: at scale .25 it is 2.25. The shift shrinks in the same
        // way, so small flowers don't drown in their rim.
        art.Add($"<g fill=\"{rim}\" stroke=\"{rim}\" stroke-width=\"{Art.Number((soft ? 3 : Math.Min(4.6, 9 * scale)) / scale)}\" stroke-linejoin=\"round\" transform=\"translate({Art.Number(Math.Min(1, 2 * scale) / scale)} {Art.Number(Math.Min(2, 4 * scale) / scale)})\">{Ring(shape)}</g>");
        for (var ring = 0; ring < rings; ring++)
        {
            // Rings measure 1, .7, .4 and .1, so four is the most that keeps a size above zero.
            var size = 1 - .3 * ring;
            // The outermost ring keeps the main ramp even when inner is set.
            var fill = ring > 0 && inner.Length > 0 ? inner : ramp;
            // Each ring turns by half a petal more, 36 degrees for five petals, so its petals
            // cover the gaps of the ring below. The outline is divided by the size to stay equally
            // thick in all rings.
            art.Add($"<g fill=\"{art.Gradient(fill, "v")}\" stroke=\"{art.Ramps[fill].Shade}\" stroke-width=\"{Art.Number(1.5 / size)}\" transform=\"rotate({Art.Number(180d / count * ring)}) scale({Art.Number(size)})\">{Ring(shape)}</g>");
        }

        if (mark.Length > 0)
            art.Add($"<g stroke=\"{mark}\" stroke-width=\"2.4\" stroke-linecap=\"round\" opacity=\".8\">{string.Concat(Enumerable.Range(0, count).Select(i => $"<path d=\"M0 -13L0 -20\" transform=\"rotate({Art.Number(i * 360d / count)})\"/>"))}</g>");
        // Heads with three or more rings get a smaller eye, which leaves their small inner petals
        // in view.
        if (eye.Length > 0)
            art.Eye(eye, rings < 3 ? 9.5 : 6);
        art.End();
    }

    /// <summary>The pollen in the middle of a head.</summary>
    public static void Eye(this Art art, string ramp, double radius)
    {
        // Draws around 0,0 of the open group, so the caller has to begin a group at the right
        // place first.
        var colours = art.Ramps[ramp];
        art.Add($"<circle cx=\".6\" cy=\"1.4\" r=\"{Art.Number(radius + 1.6)}\" fill=\"{colours.Rim}\"/><circle r=\"{Art.Number(radius)}\" fill=\"{art.Gradient(ramp, "r")}\"/>");
        // Six grains on a circle at .62 of the radius. Steps of 1.05 radians are close to 60
        // degrees, so they go round once.
        art.Add($"<g fill=\"{colours.Shade}\" opacity=\".55\">{string.Concat(Enumerable.Range(0, 6).Select(k => $"<circle cx=\"{Art.Number(radius * .62 * Math.Cos(k * 1.05 + .4))}\" cy=\"{Art.Number(radius * .62 * Math.Sin(k * 1.05 + .4))}\" r=\"1.3\"/>"))}</g>");
    }

    /// <summary>A closed bud: a drop of petal colour held by a green cup.</summary>
    public static void Bud(this Art art, double x, double y, double rotation, double scale, string ramp)
    {
        var at = Art.Place(x, y, rotation, scale);
        art.Form("M0 2C-13 0 -15 -16 0 -31C15 -16 13 0 0 2Z", ramp, "v", at, 4.5 / scale);
        art.Line("M-1 -25C-6 -16 -6 -8 -3 -3", art.Ramps[ramp].Shade, 2, .7, at);
        // The cup comes last to cover the root of the petals, and it takes the "leaf" ramp
        // whatever colour the bud has.
        art.Form(
            "M-11 -3C-10 -9 -8 -12 -8 -14C-4 -11 -2 -9 0 -13C2 -9 4 -11 8 -14C8 -12 10 -9 11 -3C8 7 -8 7 -11 -3Z",
            "leaf",
            "v",
            at,
            3 / scale);
    }

    /// <summary>A hanging bell: a flared skirt, and a green cap on top.</summary>
    public static void Bell(this Art art, double x, double y, double rotation, double scale, string ramp)
    {
        var at = Art.Place(x, y, rotation, scale);
        // The skirt reaches down from 0,0, so a bell hangs at rotation 0, where a bud would point
        // up.
        art.Form("M0 -3C-11 -3 -14 7 -14 15C-14 21 -20 23 -20 28C-17 35 -9 35 -6 31C-4 36 4 36 6 31C9 35 17 35 20 28C20 23 14 21 14 15C14 7 11 -3 0 -3Z", ramp, "v", at, 4.4 / scale);
        art.Line("M-6 30C-6 24 -4 18 -3 13M6 30C6 24 5 18 4 14", art.Ramps[ramp].Shade, 2, .75, at);
        art.Line("M-8 5C-10 9 -10 13 -10 17", "#FFFFFF", 3, .65, at);
        // Drawn after the skirt and its gloss, so the cap hides their upper ends.
        art.Form("M-9 3C-9 -5 -4 -8 0 -8C4 -8 9 -5 9 3C6 1 4 3 2 6C0 3 -2 3 -3 5C-5 2 -7 2 -9 3Z", "leaf", "v", at, 2.8 / scale);
    }

    public static void Blossom(this Art art, double x, double y, double scale, string ramp = "cream", double rotation = 0) =>
        art.Head(x, y, scale, "heart", 5, ramp, "honey", 1, rotation, .92);

    /// <summary>Blades of grass that tie a thing to the ground.</summary>
    public static void Tuft(this Art art, double x, double y, double scale = 1, string colour = "#5FA24D", string tip = "#B9E06A") =>
        art.Add($"<g transform=\"{Art.Place(x, y, 0, scale)}\" fill=\"{colour}\"><path d=\"M-1 0C-5 -5 -8 -7 -11 -8C-8 -2 -5 0 -1 0ZM1 0C5 -4 7 -7 10 -10C8 -3 5 0 1 0Z\"/><path d=\"M-2 0C-3 -7 -1 -11 1 -15C3 -9 3 -4 2 0Z\" fill=\"{tip}\"/></g>");

    /// <summary>
    /// A crown of leaves laid like shingles: the outer ring first, tips outwards, each toned by how far it faces the light.
    /// </summary>
    public static void Canopy(this Art art, double x, double y, double radiusX, double radiusY, string ramp, double size = 18,
        uint seed = 1, double shade = 0, string leaf = "M0 7C-11 4 -12 -8 0 -14C12 -8 11 4 0 7Z")
    {
        var dice = new Dice(seed);
        var colours = art.Ramps[ramp];
        var id = art.Shape(leaf);
        // The distance between rings as a share of the mean radius: size 18 with radii 60 and 40
        // gives 11.16 / 50, about .22.
        var step = size * .62 / ((radiusX + radiusY) / 2);
        var leaves = new List<(int Ring, double Tone, string Element)>();
        var ring = 0;
        // Runs one step past zero so that the crown gets its middle leaf. In the same example part
        // goes 1, .78, .55, .33, .11 and then 0.
        for (var part = 1.0; ring == 0 || part > -step; part -= step, ring++)
        {
            // A ring this close to the middle becomes the middle itself, where count comes out as
            // 1 and the loop ends.
            part = part > .05 ? part : 0;
            // The ring's length, roughly, divided by the room for one leaf: radii 60 and 40 at
            // size 18 give 314 / 15.48, so 20 leaves outside.
            var count = Math.Max(1, (int)Math.Round(Math.PI * part * (radiusX + radiusY) / (size * .86)));
            for (var i = 0; i < count; i++)
            {
                // Odd rings are shifted by half a leaf, so that leaves lie over the gaps of the
                // ring before.
                var angle = 2 * Math.PI * (i + (ring % 2 == 1 ? .5 : 0)) / count + dice.Between(-.06, .06);
                var (px, py) = (x + radiusX * part * Math.Cos(angle), y + radiusY * part * Math.Sin(angle));
                // The light comes from the upper left. As y grows downwards, a leaf at the top has
                // a sine of -1 and gets .8, one at the bottom -.8, and the middle 0.
                var lit = (-.55 * Math.Cos(angle) - .8 * Math.Sin(angle)) * part;
                var scale = size / 18 * dice.Between(.94, 1.12);
                // More light gives a lower tone. Rounding to eighths leaves at most nine tones, so
                // many leaves can share one group below. At the top, .5 - .52 * .8 is .084 and
                // becomes .125, before shade and chance.
                var tone = Math.Clamp(Math.Round((.5 - .52 * lit + shade + dice.Between(-.05, .05)) * 8) / 8, 0, 1);
                // The leaf's tip points up, so 90 degrees more than its angle turn it outwards;
                // the middle leaf just tilts a little.
                leaves.Add((ring, tone, $"<use href=\"#{id}\" transform=\"translate({Art.Number(px)} {Art.Number(py)}) rotate({Art.Number(part > 0 ? angle * 180 / Math.PI + 90 : -20)}) scale({Art.Number(scale)})\"/>"));
            }

            if (part == 0)
                break;
        }

        // The outer leaves, shifted and thickly stroked, make the crown's rim. The ellipse behind
        // them keeps the background from showing through between leaves.
        art.Add($"<g fill=\"{colours.Rim}\" stroke=\"{colours.Rim}\" stroke-width=\"6\" stroke-linejoin=\"round\"><g transform=\"translate(1 2)\">{string.Concat(leaves.Where(l => l.Ring == 0).Select(l => l.Element))}</g><ellipse cx=\"{Art.Number(x)}\" cy=\"{Art.Number(y)}\" rx=\"{Art.Number(radiusX)}\" ry=\"{Art.Number(radiusY)}\"/></g>");
        // Sorted by ring first, so inner rings are laid over outer ones as the shingles need; the
        // tone only orders groups within a ring.
        foreach (var group in leaves.GroupBy(l => (l.Ring, l.Tone)).OrderBy(g => g.Key))
        {
            var tone = colours.Tone(group.Key.Tone);
            art.Add($"<g stroke-width=\"1.8\" fill=\"{tone}\" stroke=\"{Ramp.Mix(tone, colours.Rim, .42)}\">{string.Concat(group.Select(l => l.Element))}</g>");
        }
    }
}
