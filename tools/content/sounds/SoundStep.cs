/*
 * Plans the sound files and afterwards writes the bank that describes them. Plan plays nothing
 * itself: it hands out files with a fingerprint and a function that renders, checks and packs the
 * sound when called. Meanwhile it notes the events in _events, still without length and loudness.
 * Finish reads those two from the packed files, so it needs a Plan before it and the files in
 * place.
 */
using Engine;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>Plays the scores and effects of <c>content/sounds/</c> and lists them for the game.</summary>
public sealed class SoundStep : IContentStep
{
    private readonly List<SoundEvent> _events = [];
    private SoundSources? _sources;

    public string Folder => "sounds";

    public IReadOnlyList<string> Sources => ["sounds"];

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        _sources = new(content);
        // Without this a second Plan would list the events twice.
        _events.Clear();
        var code = Fingerprints.OfCode("sounds");
        var files = new List<BuiltFile>();
        foreach (var score in _sources.Scores)
        {
            var category = score.Category;
            Add(score.Path, category, SoundPick.One, isLoop: true, [score.Path], [.. score.Sections]);
            // The fingerprint covers what can be heard. Another bus or duck for the category
            // leaves it as it was, and Finish still tells the game.
            files.Add(new(score.Path + ".ogg",
                Fingerprints.Of([code, score.Text, HearableOf(category), .. score.Patches.Select(p => p.Line)]),
                file => Write(file, score.Path, Studio.Play(score), isLoop: true, category.Loudness, category), score.Seconds));
        }

        foreach (var effect in _sources.Effects)
        {
            // A single root keeps the bare path; three roots give the path with _1, _2 and _3.
            var names = effect.Roots.Length == 1 ? [effect.Path] : effect.Roots.Select((_, i) => $"{effect.Path}_{i + 1}").ToArray();
            Add(effect.Path, effect.Category, effect.Pick, effect.IsLoop, names, []);
            var text = effect.Layers.Select(l => l.Line + "\n" + l.Patch.Line).Prepend($"{effect.Path} {effect.Seconds} {effect.Trim}");
            for (var i = 0; i < names.Length; i++)
            {
                // The function below runs after the loop has moved on, when i itself would no
                // longer be this variation.
                var variation = i;
                files.Add(new(names[i] + ".ogg",
                    Fingerprints.Of([code, HearableOf(effect.Category), $"{variation} {effect.Roots[variation]}", .. text]),
                    file => Write(
                        file,
                        names[variation],
                        Studio.Play(effect, variation),
                        effect.IsLoop,
                        effect.Category.Loudness + effect.Trim,
                        effect.Category), Math.Max(1, effect.Seconds)));
            }
        }

        return files;

        void Add(string path, Category category, SoundPick pick, bool isLoop, string[] names, float[] entries) =>
            _events.Add(new("event:/" + path, category.Bus, pick, isLoop, (float)category.Apart, (float)category.Duck,
                [.. names.Select(n => new Sound(n, content.Output(this, n + ".ogg"), 0, 0) { Entries = entries })]));
    }

    public void Finish(ContentTree content)
    {
        // The entries of a score's sections don't stand in the packed file, so they are carried
        // over from the plan.
        var events = _events.Select(e => e with
        {
            Sounds = [.. e.Sounds.Select(s => SoundFile.Read(s.Key, s.File) with { Entries = s.Entries })],
        });
        new SoundBank(_sources!.Buses, _sources.Parameters, events).Write(content.Output(this));
    }

    /// <summary>What of a category is part of its sounds; the rest is only told to the game.</summary>
    private static string HearableOf(Category c) => $"{c.Loudness} {c.Peak} {c.Room} {c.RoomSeconds} {c.Limits}";

    private static void Write(string file, string name, Mix mix, bool isLoop, double loudness, Category category)
    {
        // The threshold is 10^(-62/20), about .0008. The same count of frames goes to the checks
        // and to the file, and a sound with faults throws before anything is written.
        var frames = mix.Trim(Units.Gain(-62));
        var faults = string.Join(", ", Listener.Faults(mix, frames, isLoop, loudness, category));
        if (faults.Length > 0)
            throw new ContentException("content/sounds", $"{name} breaks the rules for \"{category.Name}\": {faults}.");

        SoundFile.Write(file, mix, frames, isLoop);
    }
}
