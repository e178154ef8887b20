/*
 * Lays out a small published game in a temporary folder, with fonts and licences under content and
 * libraries under packages, and checks the text that Notices makes for it. Read hands over the
 * path of each .dll, whose package is found through the .nuspec in a folder above it. The first
 * test compares the names and licence texts, the second deletes one file and expects the error to
 * say what is missing.
 */
using Amberlea.ContentBuild;

namespace Amberlea.Tests.ContentBuild;

/// <summary>A published game with three packages and a typeface.</summary>
public sealed class NoticesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("amberlea-notices-").FullName;

    public NoticesTests()
    {
        Write("content/fonts/Round-Bold.ttf", "");
        Write("content/fonts/Round-OFL.txt", "Round licence");
        Write("content/licences/.NET launcher.txt", "Launcher licence\n");
        // Free.txt serves the packages that name the licence Free, Plain.txt a package that names
        // none, and Wax.txt comes on top of the licence that Wax carries itself.
        Write("content/licences/Free.txt", "Free licence\n");
        Write("content/licences/Plain.txt", "Plain licence\n");
        Write("content/licences/Wax.txt", "Licence of the library in Wax\n");
        WritePackage("Honey", "<license type=\"expression\">Free</license><copyright>© Colony</copyright>");
        // The expected text has no \r, and the test trims only \n, so Notices itself must turn the
        // line ends.
        Write("packages/Honey/Third-Party-Notices.txt", "\r\nNotices\r\nof Honey\r\n");
        WritePackage("Plain", "");
        WritePackage("Wax", "<license type=\"file\">COPYING</license>");
        Write("packages/Wax/COPYING", "Wax licence");
        WritePackage("Wings", "<license type=\"expression\">Free</license><copyright>© Colony</copyright>");
    }

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void Everything_in_a_published_game_is_named_with_its_licences()
    {
        var notices = Read();
        Assert.Contains(
            "\n    .NET launcher\n    Honey 1.2\n    Plain 1.2\n    Round, a typeface\n    Wax 1.2\n    Wings 1.2\n",
            notices,
            StringComparison.Ordinal);
        Assert.Equal(
            [
                ".NET launcher", "Launcher licence",
                "Honey 1.2\nWings 1.2", "© Colony\n\nFree licence",
                "Honey 1.2", "Notices\nof Honey",
                "Plain 1.2", "Plain licence",
                "Round, a typeface", "Round licence",
                "Wax 1.2", "Wax licence",
                "Wax 1.2", "Licence of the library in Wax",
            ],
            notices.Split(new string('=', 80)).Skip(1).Select(part => part.Trim('\n')));
    }

    [Theory]
    [InlineData("content/licences/Free.txt", "content/licences/Free.txt: is missing. Honey 1.2 comes without")]
    [InlineData("content/licences/Plain.txt", "content/licences/Plain.txt: is missing. Plain 1.2 comes without")]
    [InlineData("content/fonts/Round-OFL.txt", "content/fonts/Round-*.txt: the typeface's licence is missing.")]
    [InlineData("packages/Wings/Wings.nuspec", "Wings.dll: there is no package above it")]
    public void Nothing_is_published_without_its_licence(string missing, string reason)
    {
        File.Delete(Path.Combine(_folder, missing));
        Assert.Contains(reason, Assert.Throws<ContentException>(Read).Message, StringComparison.Ordinal);
    }

    /// <summary>
    /// Sorted by ordinal, so the order in which the disk lists files can't change the outcome.
    /// </summary>
    private string Read() => new Notices(new(Path.Combine(_folder, "content")))
        .Of(Directory.EnumerateFiles(_folder, "*.dll", SearchOption.AllDirectories).Order(StringComparer.Ordinal));

    private void WritePackage(string id, string licence)
    {
        var facts = $"<id>{id}</id><version>1.2</version>{licence}";
        Write($"packages/{id}/{id}.nuspec", $"<package xmlns=\"urn:any\"><metadata>{facts}</metadata></package>");
        // An empty file is enough, since id and version come from the .nuspec.
        Write($"packages/{id}/lib/net10.0/{id}.dll", "");
    }

    private void Write(string path, string text)
    {
        var file = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
