namespace Amberlea.ContentBuild.Sounds;

/// <summary>One tone to play. Times are in seconds.</summary>
/// <param name="Pitch">A note number: 69 is the a of 440 Hz.</param>
/// <param name="Force">1 is normal.</param>
/// <param name="Part">Notes of different parts sound side by side, each on a breath of its own.</param>
public readonly record struct Note(double Start, double Length, double Pitch, double Force, int Part = 0, bool BeginsBreath = false)
{
    public double End => Start + Length;
}

/// <summary>How an instrument makes its sound.</summary>
public enum PatchKind
{
    Struck,
    Blown,
    Air,
}

/// <summary>One line of instruments.txt: a name, how the sound is made, and its figures.</summary>
public sealed class Patch
{
    private readonly Dictionary<string, double[][]> _figures = [];

    public Patch(string line)
    {
        Line = line;
        var words = Notation.Words(line);
        Name = words[0];
        Kind = words[1] switch
        {
            "struck" => PatchKind.Struck,
            "blown" => PatchKind.Blown,
            "air" => PatchKind.Air,
            var other => throw new FormatException($"'{other}' is not struck, blown or air."),
        };

        var key = "";
        foreach (var word in words.Skip(2))
            if (char.IsLetter(word[0]))
                _figures[key = word] = [];
            else
                _figures[key] = [.. _figures[key], [.. word.Split(':').Select(Notation.Number)]];
    }

    public string Line { get; }

    public string Name { get; }

    public PatchKind Kind { get; }

    /// <summary>All groups of figures after a key; none when the key is missing.</summary>
    public double[][] All(string key) => _figures.GetValueOrDefault(key, []);

    /// <summary>One figure of the first group after a key.</summary>
    public double Get(string key, double otherwise, int index = 0) =>
        All(key) is [var first, ..] && first.Length > index ? first[index] : otherwise;
}
