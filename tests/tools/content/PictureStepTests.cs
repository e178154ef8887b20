/*
 * Follows pictures from their drawings to a built page and back. One test spoils a copy of the
 * real drawings and reads the faults of PictureStep; two write small pages with PageBuilder, which
 * either refuses a drawing or stores it so that PictureIndex and PicturePageFile can find its
 * place and pixels. The last compares the keys in the game's source with the pictures already
 * built, so it needs a finished content build.
 */
using System.Text.RegularExpressions;
using Amberlea.ContentBuild;
using Amberlea.ContentBuild.Pictures;
using Canvas = Amberlea.ContentBuild.Pictures.Canvas;
using Drawing = Amberlea.ContentBuild.Pictures.Drawing;

namespace Amberlea.Tests.ContentBuild;

public sealed partial class PictureStepTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("amberlea-pictures-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Theory]
    [InlineData("items/honey.sketch", "form honey d w=15", "form hony d w=15",
        "content/art/items/honey.sketch, line {0}: there is no ramp \"hony\"")]
    [InlineData("items/honey.sketch", "use jar-label at=0,5", "use jar-lable at=0,5", "there is no part \"jar-lable\"")]
    [InlineData("items/honey.sketch", "  end\n", "", "has a group without an end, or an end too many")]
    [InlineData("items/bundles.sketch", "picture BUNDLE_WALNUT", "picture BUNDLE_NUT",
        "There is no picture BUNDLE_WALNUT. Add it to content/art.")]
    [InlineData("flowers.tsv", "FLOWER_001\ttrio", "FLOWER_001\ttrios", "content/art/flowers.tsv line {0}: there is no habit \"trios\"")]
    [InlineData("bees.tsv", "honey\thead-round", "plaid\thead-round", "there is no ramp \"plaid\"")]
    [InlineData("garden/shadow.svg", "viewBox", "viewbox", "content/art/garden/shadow.svg: needs a viewBox")]
    public void A_wrong_drawing_stops_the_build_with_its_place(string file, string right, string wrong, string reason)
    {
        var content = Path.Combine(ContentFolder.Find(), "..");
        string[] folders = [Path.Combine(content, "art"), Path.Combine(content, "data")];
        foreach (var source in folders.SelectMany(folder => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)))
        {
            var copy = Path.Combine(_folder, Path.GetRelativePath(content, source));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(source, copy);
        }

        var changed = Path.Combine(_folder, "art", file);
        var text = File.ReadAllText(changed);
        // Guards the case itself: if the real drawing no longer holds this text, Replace would
        // change nothing.
        Assert.Contains(right, text, StringComparison.Ordinal);
        File.WriteAllText(changed, text.Replace(right, wrong, StringComparison.Ordinal));

        // Counts the line breaks before the first match and adds one, since lines are numbered
        // from 1.
        var line = text[..text.IndexOf(right, StringComparison.Ordinal)].Count(c => c == '\n') + 1;
        Assert.Contains(
            reason.Replace("{0}", $"{line}", StringComparison.Ordinal),
            string.Join('\n', new ContentBuilder(new(_folder), [new PictureStep()], TextWriter.Null).Run()),
            StringComparison.Ordinal);
    }

    [Fact]
    public void A_picture_comes_back_from_its_page_with_its_pivot_its_border_and_all_its_keys()
    {
        // The box spans -10 to 2 across and -4 to 4 down, on a canvas that begins at -30, -20. The
        // page holds two pixels for each unit, which gives the numbers below.
        const string dot = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"40\" height=\"40\" viewBox=\"-30 -20 40 40\"><rect x=\"-10\" y=\"-4\" width=\"12\" height=\"8\" fill=\"#FF0000\"/></svg>";
        var canvas = new Canvas(-30, -20, 40, 40, Cut: true);
        PageBuilder.Write(Path.Combine(_folder, "dots.page"), "dots.page",
        [
            new Drawing("dot", "dots", canvas, dot, OtherKeys: ["same"]),
            new Drawing("slice", "dots", canvas with { Cut = false }, dot, Border: [3, 4, 5, 6]),
            new Drawing("far", "dots", canvas, dot, Tint: "#0000FF,0.5"),
        ]);
        // The index is made from the lines that the page itself holds, so what Read returns has
        // been through the file.
        File.WriteAllText(Path.Combine(_folder, PictureIndex.FILE), PicturePageFile.ReadLines(Path.Combine(_folder, "dots.page")));

        var index = PictureIndex.Read(_folder).Pictures;
        var (picture, slice) = (index["dot"], index["slice"]);
        // Cut trims the canvas to the box: 12 by 8 units become 24 by 16 pixels. The point 0, 0
        // lies 10 and 4 units inside it, so the pivot is 20, 8.
        Assert.Equal((24, 16, 20f, 8f, 256f), (picture.Width, picture.Height, picture.PivotX, picture.PivotY, picture.PixelsPerUnit));
        // Uncut, the 40 units stay 80 pixels, the pivot lies 30 and 20 units in, and the border
        // doubles too.
        Assert.Equal(
            (80, 80, 60f, 40f, new PictureBorder(6, 8, 10, 12)), (slice.Width, slice.Height, slice.PivotX, slice.PivotY, slice.Border));
        Assert.Equal(picture with { Key = "same" }, index["same"]);

        var levels = PicturePageFile.Read(picture.Page);
        Assert.Equal(new byte[] { 255, 0, 0, 255 }, PixelAt(picture, levels, 0));
        // Half blue over red: 255 * 0.5 is 127.5, which ends as 127 in both channels.
        Assert.Equal(new byte[] { 127, 0, 127, 255 }, PixelAt(index["far"], levels, 0));
        // At level 2 the picture is only 6 by 4 pixels, and its middle must still be pure red.
        Assert.Equal(new byte[] { 255, 0, 0, 255 }, PixelAt(picture, levels, 2));
    }

    [Fact]
    public void A_thing_that_its_canvas_would_cut_off_is_refused_but_the_bust_of_a_figure_is_not()
    {
        // The box reaches from 20 to 50 on a canvas 40 wide. Both calls draw it and only the key
        // differs; wide/body passes if Write doesn't throw.
        const string wide = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"40\" height=\"40\" viewBox=\"0 0 40 40\"><rect x=\"20\" y=\"10\" width=\"30\" height=\"8\"/></svg>";
        void Write(string key) => PageBuilder.Write(
            Path.Combine(_folder, "wide.page"), "wide.page", [new Drawing(key, "wide", new Canvas(0, 0, 40, 40, Cut: true), wide)]);

        Assert.StartsWith(
            "picture wide: reaches over the edge", Assert.Throws<ContentException>(() => Write("wide")).Message, StringComparison.Ordinal);
        Write("wide/body");
    }

    [Fact]
    public void Every_picture_that_the_code_names_is_drawn()
    {
        var checkout = Path.GetFullPath(Path.Combine(ContentFolder.Find(), "..", ".."));
        var drawn = PictureIndex.Read(Path.Combine(ContentFolder.Find(), "pictures")).Pictures;
        // A key may stand in either branch of a condition, and both land in the group named key:
        // its Captures hold both, its Value just the last. Keys put together with braces are left
        // out, as the pattern allows none.
        var named = new[] { "engine", "platform", "login", "game" }.SelectMany(
            layer => Directory.EnumerateFiles(Path.Combine(checkout, layer), "*.cs", SearchOption.AllDirectories))
            .SelectMany(
                file => NamedPicture().Matches(File.ReadAllText(file)).SelectMany(m => m.Groups["key"].Captures)
                    .Select(c => (Key: c.Value, File: Path.GetRelativePath(checkout, file)))).ToList();

        // Shows that the folders and the pattern still find something; an empty list would pass
        // the next check.
        Assert.Contains("ui-dialog", named.Select(n => n.Key));
        Assert.Empty(named.Where(n => !drawn.ContainsKey(n.Key)));
    }

    /// <summary>
    /// Calls that take a picture's key as it stands, one of two if it depends; and whatever is named like the interface's pictures.
    /// </summary>
    [GeneratedRegex("""(?:"(?<key>(?:bg|hint|icon|meadow|particle|ui)-[a-z0-9-]+)")|(?:AddImage\([^,()]+, |[pP]ictures\.Find\(|ButtonStyle\.Of\(|AddThing\([^,()]+, )(?:[^",()]*\? )?"(?<key>[^"{}]+)"(?: : "(?<key>[^"{}]+)")?""")]
    private static partial Regex NamedPicture();

    private static byte[] PixelAt(Picture picture, byte[][] levels, int level)
    {
        // Each level halves the one before, so the picture's middle is shifted right by the level.
        // A pixel takes 4 bytes, and a row is as wide as the page at that level.
        var (x, y) = ((picture.X + (picture.Width / 2)) >> level, (picture.Y + (picture.Height / 2)) >> level);
        return [.. levels[level].AsSpan(4 * ((y * PicturePageFile.SizeOfLevel(picture.Page.Width, level)) + x), 4)];
    }
}
