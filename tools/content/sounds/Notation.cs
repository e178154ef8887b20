using System.Globalization;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>How the texts are read: words, figures, names of notes, the colony's own five notes, and chords.</summary>
internal static class Notation
{
    private static readonly int[] LETTERS = [9, 11, 0, 2, 4, 5, 7];
    private static readonly int[] COLONY = [0, 2, 5, 7, 9];

    private static readonly Dictionary<string, int[]> CHORDS = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["6"] = [0, 4, 7, 9],
        ["69"] = [0, 4, 7, 9, 2],
        ["add9"] = [0, 4, 7, 2],
        ["maj7"] = [0, 4, 7, 11],
        ["maj9"] = [0, 4, 7, 11, 2],
        ["maj7#11"] = [0, 4, 11, 6],
        ["7"] = [0, 4, 7, 10],
        ["9"] = [0, 4, 7, 10, 2],
        ["m6"] = [0, 3, 7, 9],
        ["m7"] = [0, 3, 7, 10],
        ["m9"] = [0, 3, 7, 10, 2],
        ["m11"] = [0, 3, 7, 10, 5],
        ["m7b5"] = [0, 3, 6, 10],
        ["dim7"] = [0, 3, 6, 9],
        ["sus"] = [0, 5, 7],
        ["sus2"] = [0, 2, 7],
        ["7sus"] = [0, 5, 7, 10],
        ["9sus"] = [0, 5, 7, 10, 2],
        ["13sus"] = [0, 5, 10, 2, 9],
    };

    public static string[] Words(string line) => line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    /// <summary>A line without its comment.</summary>
    public static string Content(string line) => line.Split("//")[0].TrimEnd();

    public static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);

    public static int Whole(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>The word after a key.</summary>
    public static string? After(string[] words, string key) => Array.IndexOf(words, key) is var i and > 0
        ? i + 1 < words.Length ? words[i + 1] : throw new FormatException($"Nothing stands after '{key}'.")
        : null;

    /// <summary>The figures after a key, as in "pan -.2:.3", or others when the key is missing.</summary>
    public static double[] Figures(string[] words, string key, params double[] otherwise) =>
        After(words, key) is { } figures ? [.. figures.Split(':').Select(Number)] : otherwise;

    public static double Figure(string[] words, string key, double otherwise) => Figures(words, key, otherwise)[0];

    /// <summary>What has this name.</summary>
    public static T Find<T>(IReadOnlyDictionary<string, T> named, string name, string kind) =>
        named.TryGetValue(name, out var found) ? found : throw new FormatException($"There is no {kind} '{name}'.");

    /// <summary>Reads "c#5" or "bb4". The middle c is c4.</summary>
    public static bool TryNote(string text, out int note)
    {
        note = 0;
        if (text.Length is < 2 or > 3 || text[0] is < 'a' or > 'g' || !char.IsDigit(text[^1])
            || (text.Length == 3 && text[1] is not ('#' or 'b')))
            return false;

        var bend = text.Length == 2 ? 0 : text[1] == '#' ? 1 : -1;
        note = (12 * (text[^1] - '0' + 1)) + LETTERS[text[0] - 'a'] + bend;
        return true;
    }

    public static int Note(string text) => TryNote(text, out var note) ? note : throw new FormatException($"'{text}' is no note.");

    /// <summary>Walks up or down along the five notes c d f g a. Five steps are an octave, and no step can clash with the music.</summary>
    public static int Walk(int note, int steps)
    {
        for (var way = Math.Sign(steps); steps != 0; steps -= way)
            do
                note += way;
            while (!COLONY.Contains(note % 12));
        return note;
    }

    /// <summary>Reads "Gm9" or "F6/A": the bass and all notes of the chord, as distances from c.</summary>
    public static (int Bass, int[] Notes) Chord(string name)
    {
        var (top, bass) = name.Split('/') is [var above, var below] ? (above, below) : (name, null);
        var length = top.Length > 1 && top[1] is 'b' or '#' ? 2 : 1;
        if (!CHORDS.TryGetValue(top[length..], out var steps))
            throw new FormatException($"'{name}' is no chord.");

        var root = Root(top[..length]);
        return (bass is null ? root : Root(bass), [.. steps.Select(s => (root + s) % 12)]);

        int Root(string letter) =>
            TryNote(letter.ToLowerInvariant() + "0", out var note) ? note % 12 : throw new FormatException($"'{name}' is no chord.");
    }
}
