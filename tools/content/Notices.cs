/*
 * Turns a list of published files into one text: first the names of all works, then each distinct
 * licence text under the names that share it. Works come from the packages above the files, from
 * the typefaces in content/fonts and from the launcher. Texts that a package lacks are read from
 * content/licences, and a missing one throws, so Commands writes no incomplete notices.
 */
using System.Xml.Linq;

namespace Amberlea.ContentBuild;

/// <summary>Names all whose work comes with a published game, and gives the licences that ask for it.</summary>
public sealed class Notices(ContentTree content)
{
    private const string HEAD = """
        Amberlea contains these works of others. Their licences follow below.

        """;

    private static readonly string LINE = new('=', 80);

    /// <param name="files">The published files that come out of packages.</param>
    public string Of(IEnumerable<string> files)
    {
        // Many files lead to the same package, so Distinct works on package paths before anything
        // is read.
        var works = files.Select(PackageOf).Distinct().Select(ReadPackage)
            .Concat(content.Files("fonts", "*.ttf").Select(font => Path.GetFileName(font).Split('-')[0]).Distinct().Select(ReadFont))
            // It starts the game in every copy, but comes with the SDK and not in a package.
            .Append(new(".NET launcher", [ReadHeld(".NET launcher", "The .NET launcher")]))
            .OrderBy(work => work.Name, StringComparer.OrdinalIgnoreCase).ToList();

        // Many share a text, and some are long.
        var texts = works.SelectMany(work => work.Texts, (work, text) => (work.Name, text)).GroupBy(t => t.text, t => t.Name);
        // Two packages with the same text give one block headed by both names.
        return HEAD + string.Concat(works.Select(work => $"\n    {work.Name}")) + "\n" + string.Concat(texts.Select(text => $"""


            {LINE}
            {string.Join('\n', text)}
            {LINE}

            {text.Key}

            """));
    }

    private static string PackageOf(string file)
    {
        // Climbs to the nearest folder with a .nuspec: for foo/1.0/lib/a.dll it looks in lib, then
        // in 1.0.
        for (var folder = Path.GetDirectoryName(file); folder is not null; folder = Path.GetDirectoryName(folder))
            if (Directory.EnumerateFiles(folder, "*.nuspec").FirstOrDefault() is { } package)
                return package;

        throw new ContentException(file, "there is no package above it that tells its licence.");
    }

    private Work ReadPackage(string package)
    {
        var folder = Path.GetDirectoryName(package)!;
        // Looked up by local name, because the XML namespace of a .nuspec differs between schema
        // versions.
        var facts = XDocument.Load(package).Descendants().ToLookup(e => e.Name.LocalName);
        string? Fact(string name) => facts[name].FirstOrDefault()?.Value;
        IEnumerable<string> Files(string names) => Directory
            .EnumerateFiles(folder, names, new EnumerationOptions { MatchCasing = MatchCasing.CaseInsensitive })
            .Order(StringComparer.Ordinal);

        var id = Fact("id")!;
        var name = $"{id} {Fact("version")}";
        var licence = facts["license"].FirstOrDefault();
        var isFile = licence?.Attribute("type")?.Value == "file";
        // A licence of type "file" names a path within the package; otherwise the pattern finds
        // both LICENSE and LICENCE.
        var texts = (isFile ? [Path.Combine(folder, licence!.Value)] : Files("LICEN*")).Select(Read).ToList();
        if (texts.Count == 0 && licence is not null)
            texts.Add($"{Fact("copyright") ?? $"Copyright (c) {Fact("authors")}"}\n\n{ReadHeld(licence.Value, name)}");

        // What is inside may have a licence that the package is silent about.
        if (texts.Count == 0 || File.Exists(Held(id)))
            texts.Add(ReadHeld(id, name));
        return new(name, [.. texts, .. Files("*NOTICE*").Select(Read)]);
    }

    private Work ReadFont(string name)
    {
        // Serif-Bold.ttf and Serif-Italic.ttf both arrive as Serif, and the first Serif-*.txt
        // serves for both.
        var licence = content.Files("fonts", $"{name}-*.txt").FirstOrDefault()
            ?? throw new ContentException($"content/fonts/{name}-*.txt", "the typeface's licence is missing.");
        return new($"{name}, a typeface", [Read(licence)]);
    }

    private string Held(string name) => content.Source($"licences/{name}.txt");

    private string ReadHeld(string name, string work) => File.Exists(Held(name)) ? Read(Held(name)) : throw new ContentException(
        content.NameOf(Held(name)), $"is missing. {work} comes without the text of its licence, which belongs there.");

    /// <summary>
    /// Evens out line endings and outer line breaks, since Of merges only texts that are exactly
    /// equal.
    /// </summary>
    private static string Read(string path) => File.ReadAllText(path).ReplaceLineEndings("\n").Trim('\n');

    private sealed record Work(string Name, string[] Texts);
}
