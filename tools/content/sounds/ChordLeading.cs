namespace Amberlea.ContentBuild.Sounds;

/// <summary>Spreads a row of chords over a few voices so that each voice moves as little as it can and comes home at the end.</summary>
internal static class ChordLeading
{
    private const int WAYS = 40;

    private sealed record Way(int[] Notes, double Cost);

    public static int[][] Lead(IReadOnlyList<int[]> chords, int low, int high, int voices)
    {
        // The cheapest road through all chords, found from front to back.
        var ways = chords.Select(chord => Spread(chord, low, high, voices)).ToList();
        var costs = ways[0].Select(w => w.Cost).ToArray();
        var origins = new List<int[]>();
        for (var i = 1; i < ways.Count; i++)
        {
            var next = new double[ways[i].Length];
            var origin = new int[next.Length];
            for (var j = 0; j < next.Length; j++)
            {
                next[j] = double.MaxValue;
                for (var k = 0; k < costs.Length; k++)
                {
                    var cost = costs[k] + Distance(ways[i - 1][k].Notes, ways[i][j].Notes);
                    if (cost < next[j])
                        (next[j], origin[j]) = (cost, k);
                }

                next[j] += ways[i][j].Cost;
            }

            origins.Add(origin);
            costs = next;
        }

        var result = new int[ways.Count][];
        var at = Array.IndexOf(costs, costs.Min());
        for (var i = ways.Count - 1; i >= 0; i--)
        {
            result[i] = ways[i][at].Notes;
            if (i > 0)
                at = origins[i - 1][at];
        }

        return result;
    }

    private static double Distance(int[] a, int[] b)
    {
        // A step is best: it flows, and it does not stand still.
        double sum = 0;
        for (var i = 0; i < a.Length; i++)
            sum += Math.Abs(a[i] - b[i]) switch
            {
                0 => 2.2,
                <= 2 => 1,
                var leap => leap * (i == a.Length - 1 ? 1.4 : 1),
            };

        var marchesInOctavesOrFifths = a.Length > 1 && a[0] != b[0] && b[0] - a[0] == b[^1] - a[^1] && (b[^1] - b[0]) % 12 is 0 or 7;
        return sum + (marchesInOctavesOrFifths ? 4 : 0);
    }

    private static Way[] Spread(int[] chord, int low, int high, int voices)
    {
        var pitches = Enumerable.Range(low, high - low + 1).Where(p => chord.Contains(p % 12)).ToArray();
        var found = new List<Way>();
        Choose(0, []);
        return found.Count > 0
            ? [.. found.OrderBy(f => f.Cost).Take(WAYS)]
            : throw new FormatException("A voice has too little room for its chords.");

        void Choose(int first, int[] notes)
        {
            if (notes.Length == voices)
            {
                found.Add(new(notes, Cost(chord, notes, (low + high) / 2.0)));
                return;
            }

            for (var i = first; i < pitches.Length; i++)
                Choose(i + 1, [.. notes, pitches[i]]);
        }
    }

    private static double Cost(int[] chord, int[] notes, double middle)
    {
        var cost = Math.Abs(notes.Average() - middle) * .3;

        // The bass has the root; the third and the colour matter most.
        for (var i = 0; i < chord.Length; i++)
            if (!notes.Any(p => p % 12 == chord[i]))
                cost += i switch { 0 => 1, 1 => 9, 2 => 1.5, 3 => 6, _ => 3 };

        for (var i = 1; i < notes.Length; i++)
            cost += (notes[i] - notes[i - 1]) switch
            {
                1 => 12,
                2 => notes[i] < 60 ? 5 : .8,
                < 4 when notes[i] < 52 => 4,
                > 9 => 3,
                _ => 0,
            };

        for (var i = 0; i < notes.Length; i++)
            for (var j = i + 1; j < notes.Length; j++)
                if (notes[j] - notes[i] == 13)
                    cost += 8;
        return cost;
    }
}
