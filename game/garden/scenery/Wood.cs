/*
 * Scatters scenery around the garden's diamond. Build first sets the pond and its stones, then
 * walks a jittered grid for trees and low things, then strews small drifts of meadow plants. Its
 * local function Away measures how far a place lies outside the diamond, and IsByThePond keeps the
 * water free; both passes ask the two before they place anything. All chance comes from one seeded
 * source, so the order of the draws decides the whole picture.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>What grows and lies around the garden: a wood behind it, and a few low things in front.</summary>
public static class Wood
{
    private const int DRIFTS = 60;

    /// <summary>
    /// A fixed place in the world, like the stones: neither moves with the garden that is passed to
    /// Build.
    /// </summary>
    private static readonly Vector2 POND = new(-4.9f, -0.15f);

    /// <summary>Stones that lead from the garden's path down to the water.</summary>
    private static readonly Vector2[] STONES = [new(-4.42f, 1.3f), new(-4.12f, 0.92f)];

    /// <summary>What grows in drifts in the open grass.</summary>
    private static readonly string[] SMALL = ["meadow-daisies", "meadow-asters", "meadow-daisies", "meadow-toadstools"];

    /// <summary>Pictures with the width of their foot and how often they come.</summary>
    private static readonly (string Picture, float Size, float Foot, int Share)[] TALL =
    [
        ("tree-spruce", 1.25f, 1.25f, 9), ("tree-linden", 1.2f, 1.25f, 3), ("FLOWER_021_Active", 1, 1, 1),
        ("MINE_OVERGROWTH_01_OPEN", 1, 1, 2),
    ];

    private static readonly (string Picture, float Size, float Foot, int Share)[] LOW =
    [
        ("MINE_OVERGROWTH_01_OPEN", 1, 1, 5), ("MINE_ROCK_01_OPEN", 1, 0.9f, 2), ("MINE_LOG_01_OPEN", 1, 0.9f, 2),
        ("FLOWER_022_Active", 1, 1, 2), ("FLOWER_002_Active", 0.8f, 0.7f, 1),
    ];

    /// <param name="garden">The middle of the garden's diamond.</param>
    /// <param name="reach">From there to its right and upper corner.</param>
    public static void Build(Scene scene, Vector2 garden, Vector2 reach)
    {
        const float STEP_X = 1.25f;
        const float STEP_Y = 0.85f;
        // The fixed seed gives the same wood on each run. An added, removed or reordered draw
        // changes everything that is placed after it.
        var random = new RandomSource(5);
        scene.AddSurrounding("meadow-pond", POND, 1.15f, 0, flip: false);
        foreach (var stone in STONES)
            scene.AddSurrounding("ground-path", stone, 0.9f, 0, flip: false);
        for (var row = -8; row <= 11; row++)
        {
            for (var column = -11; column <= 11; column++)
            {
                // Odd rows are shifted by half a column, so that the trees don't stand in files.
                // The test with & 1 also holds for negative rows: -7 & 1 is 1.
                var place = garden + new Vector2(
                    (column + (0.5f * (row & 1)) + random.Range(-0.3f, 0.3f)) * STEP_X, (row + random.Range(-0.3f, 0.3f)) * STEP_Y);
                var away = Away(place);
                var isBehind = place.Y > garden.Y;
                // Behind the garden the wood closes quickly: the chance is 0.19 at 0.2 away and is
                // certain from about 0.7. In front it stays thin, with 0.14 at 0.5 away.
                var isThere = random.Unit() < (isBehind ? (away - 0.08f) * 1.6f : away * 0.28f);
                var (picture, size, foot, _) = Pick(isBehind || away > 1.5f ? TALL : LOW, random);
                var flip = random.Below(2) == 0;
                if (isThere && away > 0.16f && !IsByThePond(place))
                    scene.AddSurrounding(picture, place, size * random.Range(0.9f, 1.1f), foot, flip);
            }
        }

        for (var drift = 0; drift < DRIFTS; drift++)
        {
            var picture = SMALL[random.Below(SMALL.Length)];
            var middle = garden + (new Vector2(random.Range(-1.7f, 1.7f), random.Range(-2, 1)) * reach);
            // Below(3) gives 0 to 2 and the loop includes 0, so a drift has one to three plants,
            // all of the same picture.
            for (var i = random.Below(3); i >= 0; i--)
            {
                var place = middle + new Vector2(random.Range(-0.7f, 0.7f), random.Range(-0.35f, 0.35f));
                if (Away(place) > 0.1f && !IsByThePond(place))
                    scene.AddSurrounding(picture, place, random.Range(0.7f, 1), 0.5f, random.Below(2) == 0);
            }
        }

        // Gives -1 in the middle, 0 on the diamond's edge and more outside. With a reach of (4,
        // 2), a place (4, 1) from the middle gives 1 + 0.5 - 1 = 0.5.
        float Away(Vector2 place) => (MathF.Abs(place.X - garden.X) / reach.X) + (MathF.Abs(place.Y - garden.Y) / reach.Y) - 1;
    }

    /// <summary>
    /// Halving x turns the circle into an ellipse that reaches 2.2 to either side and 1.1 up and
    /// down.
    /// </summary>
    private static bool IsByThePond(Vector2 place) => Vector2.Distance(place / new Vector2(2, 1), POND / new Vector2(2, 1)) < 1.1f;

    private static (string Picture, float Size, float Foot, int Share) Pick(
        (string Picture, float Size, float Foot, int Share)[] kinds, RandomSource random)
    {
        // The shares are laid end to end and one number falls into one of them. TALL adds up to
        // 15; a draw of 10 leaves 1 after the spruce's 9 and -2 after the linden's 3, so the
        // linden is picked.
        var left = random.Below(kinds.Sum(k => k.Share));
        foreach (var kind in kinds)
        {
            left -= kind.Share;
            if (left < 0)
                return kind;
        }

        return kinds[^1];
    }
}
