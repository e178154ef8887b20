/*
 * Renders scores and effects into a Mix. Both public Play methods turn their text into notes,
 * which the last private Play groups into breaths, renders in parallel and adds to the mix. The
 * room is added next and the level set at the end, so that the level takes in the room. Chance
 * comes from seeds made of names and numbers, and the sums are made in a fixed order; repeatable
 * output rests on both.
 */
using static Amberlea.ContentBuild.Sounds.Units;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>Lets the instruments play scores and effects. The same text always gives the same sound.</summary>
internal static class Studio
{
    /// <summary>How many breaths are rendered side by side before they are mixed; more only costs memory.</summary>
    private const int TOGETHER = 64;

    public static Mix Play(Score score)
    {
        var mix = new Mix(score.Seconds, isLoop: true);
        foreach (var (player, notes) in score.Parts.Where(p => p.Notes.Count > 0))
            Play(mix, player.Patch, notes, player.Level, (player.Pan, player.Pan), player.Room, score.Name + player.Name);
        mix.AddRoom(score.RoomSeconds);
        mix.Level(score.Category.Loudness, Gain(score.Category.Peak));
        return mix;
    }

    public static Mix Play(Effect effect, int variation)
    {
        // One sequence serves the layers in turn, so one more note in the first layer changes the
        // draws of those after it.
        var random = new Random(Seed(effect.Path) + variation);
        // A sound that ends gets 8 seconds whatever its text says; SoundStep.Write later keeps the
        // frames that Trim counts.
        var mix = new Mix(effect.IsLoop ? effect.Seconds : 8, effect.IsLoop);
        for (var i = 0; i < effect.Layers.Count; i++)
            Play(mix, effect.Layers[i], effect.Roots[variation], random, Gain(effect.Category.Room), $"{effect.Path} {variation} {i}");
        mix.AddRoom(effect.Category.RoomSeconds);
        mix.Level(effect.Category.Loudness + effect.Trim, Gain(effect.Category.Peak));
        return mix;
    }

    private static void Play(Mix mix, Layer layer, int root, Random random, double room, string seed)
    {
        if (layer.Many != 1)
        {
            Strew(mix, layer, root, random, room, seed);
            return;
        }

        var notes = new List<Note>();
        for (var i = 0; i < layer.Row.Length; i++)
        {
            // Each word takes one step of Every seconds: "-" lengthens the note added last, so it
            // can't come first, and "." is a rest unless it is the whole row. A word with n isn't
            // split, because the plus in "n+2" is a sign. The notes of a chord get parts 0, 1 and
            // so on, which Breaths keeps apart.
            var word = layer.Row[i];
            if (word == "-")
                notes[^1] = notes[^1] with { Length = notes[^1].Length + layer.Every };
            else if (word != "." || layer.Row.Length == 1)
                foreach (var (part, pitch) in (word[0] == 'n' ? [word] : word.Split('+')).Index()) // "c4+g4" sounds together
                    notes.Add(new(layer.At + (layer.Every * i), layer.Length, Pitch(pitch, root), .94 + (.06 * random.NextDouble()), part));
        }

        Play(mix, layer.Patch, notes, layer.Level, (layer.PanFrom, layer.PanTo), room, seed);
    }

    /// <summary>Many notes here and there, like drops or leaves; long stretches of weather are less even.</summary>
    private static void Strew(Mix mix, Layer layer, int root, Random random, double room, string seed)
    {
        var isWeather = layer.Within > 5;
        for (var i = 0; i < layer.Many; i++)
        {
            // With 4 notes within 2 seconds each has its own half second, and the second starts
            // between .5 and 1. Weather spreads a note over three such slots, so neighbours can
            // overlap or change places.
            var start = layer.At + (layer.Within * (i + (random.NextDouble() * (isWeather ? 3 : 1))) / layer.Many);
            var side = layer.PanFrom + ((layer.PanTo - layer.PanFrom) * random.NextDouble());
            // Squaring makes soft notes the more common in weather: a draw of .5 gives about .44,
            // not .63.
            var force = isWeather ? .25 + (.75 * Math.Pow(random.NextDouble(), 2)) : .6 + (.4 * random.NextDouble());
            var length = layer.Length * (.7 + (.6 * random.NextDouble()));
            var pitch = Pitch(layer.Row[random.Next(layer.Row.Length)], root);
            Play(mix, layer.Patch, [new(start, length, pitch, force)], layer.Level, (side, side), room, seed + i);
        }
    }

    private static int Pitch(string word, int root) => word[0] switch
    {
        '.' => 60,
        'n' => Notation.Walk(root, word.Length > 1 ? Notation.Whole(word[1..]) : 0),
        _ => Notation.Note(word),
    };

    private static void Play(Mix mix, Patch patch, List<Note> notes, double gain, (double From, double To) pan, double room, string seed)
    {
        var breaths = Breaths(patch, notes);
        // Breaths and singers are counted as one row: with a choir of 3, number 7 is breath 2,
        // singer 1. Dividing the gain by the root of the choir keeps a larger one from being
        // louder for its number.
        var choir = (int)patch.Get("choir", 1);
        var (cents, width) = (patch.Get("choir", 0, 1), patch.Get("choir", 0, 2));
        foreach (var some in Enumerable.Range(0, breaths.Count * choir).Chunk(TOGETHER))
        {
            var sounds = new float[some.Length][];
            // Each run fills its own slot and has its own Random, so the order of the threads
            // can't change the sound.
            Parallel.For(
                0,
                some.Length,
                i => sounds[i] = Instruments.Render(patch, breaths[some[i] / choir], cents * Side(some[i]), new(Seed(seed) + some[i])));

            // Always in the same order, so that every run gives the same sums.
            for (var i = 0; i < some.Length; i++)
                mix.Add(
                    sounds[i],
                    breaths[some[i] / choir][0].Start,
                    gain / Math.Sqrt(choir),
                    pan.From + (width * Side(some[i])),
                    pan.To + (width * Side(some[i])),
                    room);
        }

        // Spreads the singers evenly from -1 to 1: three stand at -1, 0 and 1. One alone stands at
        // 0, where the formula would divide by zero.
        double Side(int singer) => choir == 1 ? 0 : (2.0 * (singer % choir) / (choir - 1)) - 1;
    }

    /// <summary>What follows without a gap is one breath for those that blow; everything else is struck anew.</summary>
    private static List<Note[]> Breaths(Patch patch, List<Note> notes)
    {
        if (patch.Kind != PatchKind.Blown)
            return [.. notes.Select(n => new[] { n })];

        var breaths = new List<Note[]>();
        foreach (var part in notes.GroupBy(n => n.Part))
        {
            var breath = new List<Note>();
            foreach (var note in part)
            {
                // The notes of a part must come in order of their start. A gap of .02 seconds
                // still joins, one of .04 begins a new breath.
                if (breath.Count > 0 && (note.BeginsBreath || note.Start - breath[^1].End > .03))
                {
                    breaths.Add([.. breath]);
                    breath.Clear();
                }

                // Within a breath the note before is stretched or cut to end just where this one
                // starts.
                if (breath.Count > 0)
                    breath[^1] = breath[^1] with { Length = note.Start - breath[^1].Start };
                breath.Add(note);
            }

            breaths.Add([.. breath]);
        }

        return breaths;
    }
}
