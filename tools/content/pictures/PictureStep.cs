/*
 * Plans one page file for each page name among the drawings and, in Finish, joins the index lines
 * of all pages into one file. Finish reads them back from the page files, so these must be written
 * before it runs.
 */
using Amberlea.ContentBuild.Tables;
using Engine;
using SkiaSharp;
using Svg.Skia;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Draws all pictures and packs them on pages.</summary>
public sealed class PictureStep : IContentStep
{
    // Another version of these may paint differently.
    private static readonly string PAINTER = Fingerprints.OfPrograms(typeof(SKSvg), typeof(SKCanvas));

    public string Folder => "pictures";

    public IReadOnlyList<string> Sources => ["art", ContentTables.FOLDER];

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        var library = PictureLibrary.Read(content);
        // Comes before any page is planned, so a missing picture stops the build before the
        // painting starts.
        PictureNeeds.Check(content, library.Drawings.Values.SelectMany(d => d.Keys).ToHashSet());
        return library.Drawings.Values.GroupBy(d => d.PageName).Select(page =>
        {
            // Sorted, so that neither page nor fingerprint depends on the order of the dictionary.
            var (file, drawings) = ($"{page.Key}.page", page.OrderBy(d => d.Key, StringComparer.Ordinal).ToList());
            // Whatever changes a page's pixels or entries has to go in here; a property of Drawing
            // left out would let an old page pass as current.
            var fingerprint = Fingerprints.Of(drawings.SelectMany(d => new[]
            {
                d.Key, d.Svg, d.Canvas.ToString(), string.Join(' ', d.Border ?? []), d.CutWith, d.Tint, string.Join(' ', d.OtherKeys ?? []),
            }).Prepend(PageBuilder.VERSION + PAINTER));
            return new BuiltFile(file, fingerprint, path => PageBuilder.Write(path, file, drawings), drawings.Sum(d => d.Svg.Length));
        });
    }

    public void Finish(ContentTree content)
    {
        var folder = content.Output(this);
        var pages = Directory.EnumerateFiles(folder, "*.page").Order(StringComparer.Ordinal);
        File.WriteAllText(Path.Combine(folder, PictureIndex.FILE), string.Concat(pages.Select(PicturePageFile.ReadLines)));
    }
}
