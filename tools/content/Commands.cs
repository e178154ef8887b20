/*
 * Picks one command by the shape of the argument list, runs it and turns the outcome into an exit
 * code: 0 when done, 1 with a text on standard error. Program calls Run directly for all commands
 * but --pack, which it lets through only after a build without errors, because Parcel reads what
 * lies in content/built. Expected exceptions from any command end in the one catch of Run.
 */
using System.Globalization;
using System.IO.Enumeration;
using Amberlea.ContentBuild.Pictures;
using Engine;

namespace Amberlea.ContentBuild;

/// <summary>What the program does besides building: pictures for the eye, parcels for players, and a published game's notices.</summary>
public static class Commands
{
    private const string HELP = """
        Without arguments the content is built.
        --sheet FAMILY[,FAMILY] OUT.png [SCALE] [WIDTH]   all pictures of a family, or those whose keys match, as in Pim_*
        --motion FIGURE OUT.png [SKIN] [SIZE]             all animations of a figure
        --pack FOLDER [NAME…]                             data and texts, for the server to hand out; builds them first
        --notices FILES OUT.txt                           licences of the packages that the listed files come from
        """;

    /// <returns>The program's exit code.</returns>
    public static int Run(ContentTree content, string[] args)
    {
        try
        {
            var drawings = PictureLibrary.Read(content).Drawings;
            // Positions count the command itself as 0, so after two required arguments the first
            // optional one is at 3.
            string Or(int at, string otherwise) => args.Length > at ? args[at] : otherwise;
            switch (args)
            {
                case ["--sheet", var names, var file, ..]:
                    var families = drawings.Values.ToLookup(d => d.Family);
                    // Each name is tried both as a family and as a pattern for keys. An unknown
                    // family gives an empty sequence, so the message below appears only if no name
                    // finds anything.
                    var family = names.Split(',').SelectMany(name => families[name].Concat(
                        drawings.Values.Where(d => FileSystemName.MatchesSimpleExpression(name, d.Key, ignoreCase: false)))).ToList();
                    if (family.Count == 0)
                        return Explain($"There is no family {names}. There are {string.Join(", ", families.Select(f => f.Key).Order(StringComparer.Ordinal))}.");

                    ContactSheet.Write(
                        family,
                        file,
                        double.Parse(Or(3, "1"), CultureInfo.InvariantCulture),
                        int.Parse(Or(4, "1500"), CultureInfo.InvariantCulture));
                    return 0;
                case ["--motion", var name, var file, ..]:
                    // Reading a figure needs only the names of the pictures; the drawings
                    // themselves go to MotionSheet.
                    var figure = SkeletonReader.Read(
                        name, File.ReadAllText(content.Source($"skeletons/{name}.json")), SkeletonStep.PicturesOf(drawings.Keys));
                    MotionSheet.Write(figure, Or(3, ""), drawings, file, float.Parse(Or(4, "120"), CultureInfo.InvariantCulture));
                    return 0;
                case ["--pack", var folder, .. var names]:
                    Console.WriteLine($"Packed {string.Join(", ", Parcel.Write(content, folder, ReadContentKey(content), names))}.");
                    return 0;
                // This pattern has no open end: with one argument more or less, the help appears.
                case ["--notices", var files, var file]:
                    File.WriteAllText(file, new Notices(content).Of(File.ReadLines(files)));
                    return 0;
                default:
                    return Explain(HELP);
            }
        }
        catch (Exception wrong) when (wrong is ContentException or FormatException or IOException)
        {
            // A scale that is no number arrives here as a FormatException. Types that the filter
            // doesn't name leave the method.
            return Explain(wrong.Message);
        }
    }

    /// <summary>The key with which the game opens what is packed.</summary>
    private static string ReadContentKey(ContentTree content)
    {
        const string FILE = "desktop/settings.json";
        try
        {
            // The file lies beside content/, hence the step up from its root. JSON null and a
            // missing ContentKey both end in the exception.
            return Json.Read<BuildSettings>(File.ReadAllText(content.Source($"../{FILE}")))?.ContentKey
                ?? throw new ContentException(FILE, "it has no ContentKey.");
        }
        catch (JsonReadException wrong)
        {
            // Wrapped so that the message names the file and the catch in Run takes it.
            throw new ContentException(FILE, wrong.Message, wrong);
        }
    }

    private static int Explain(string text)
    {
        Console.Error.WriteLine(text);
        return 1;
    }

    private sealed record BuildSettings(string? ContentKey);
}
