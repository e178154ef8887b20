/*
 * Calls the entry point of the server's program inside the test process and judges it by its exit
 * code and by what it leaves on disk. Run puts a data folder before the arguments of the case, so
 * a test can point the program at an empty folder or at the folder of a running TestPlatform.
 */
using Amberlea.Server;
using Amberlea.Tests.Platform;

namespace Amberlea.Tests.Server;

/// <summary>Starts the server's program as its keeper does.</summary>
public sealed class ProgramTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("amberlea");

    public void Dispose() => _folder.Delete(recursive: true);

    /// <summary>
    /// Two strings serve both for a name with its value and for two separate arguments, such as
    /// "--smtp-port=25" followed by a stray "now".
    /// </summary>
    [Theory]
    [InlineData("--publication", "missing.json")]
    [InlineData("--address", "localhost")]
    [InlineData("--address", "http://localhost:99999")]
    [InlineData("--address", "http://192.0.2.1:5080")]
    [InlineData("--public-address", "example.org")]
    [InlineData("--backup", "copy.db")]
    [InlineData("--smtp-host=localhost", "--smtp-from=Amberlea")]
    [InlineData("--adres", "http://localhost:5080")]
    [InlineData("address", "http://localhost:5080")]
    [InlineData("--smtp-port=25", "now")]
    [InlineData("--smtp-port=25", "--backup")]
    public void A_start_that_can_t_be_ends_with_a_failing_code(string setting, string value) =>
        Assert.Equal(1, Run(_folder.FullName, setting, value));

    /// <summary>
    /// The key is compared exactly, so "--Publication" must come out in lower case. Single fails if
    /// a name and its value are read as two settings.
    /// </summary>
    [Theory]
    [InlineData("--publication", "missing.json")]
    [InlineData("--Publication=missing.json")]
    [InlineData("/publication", "missing.json")]
    [InlineData("publication=missing.json")]
    public void A_setting_is_read_in_every_usual_form(params string[] arguments) =>
        Assert.Equal(("publication", "missing.json"), CommandLine.Read(arguments).Select(s => (s.Key, s.Value!)).Single());

    [Fact]
    public void Who_asks_for_help_starts_no_server()
    {
        Assert.Equal(0, Run(_folder.FullName, "--help"));
        Assert.Empty(_folder.GetFileSystemInfos());
    }

    [Fact]
    public void A_backup_brings_back_what_was_saved_a_moment_before_and_only_its_keeper_can_read_it()
    {
        using var platform = new TestPlatform();
        using (var game = platform.Start())
            game.Play(honey: 5).Store();
        var backup = Path.Combine(_folder.FullName, "backup.db");
        // No restart comes between the save and the backup, so the backup must hold what the
        // server has just stored.
        Assert.Equal(0, Run(platform.FolderOf("server"), "--backup", backup));
        // The mode is 600 in octal: the owner reads and writes, others get nothing. Windows has no
        // such modes, so the check passes there.
        foreach (var file in Directory.GetFiles(platform.FolderOf("server")).Append(backup))
            Assert.True(OperatingSystem.IsWindows() || File.GetUnixFileMode(file) == (UnixFileMode)0b110_000_000, file);

        // Those who came later get each other's numbers, and keep their own games.
        PlayOn("ann", honey: 1);
        PlayOn("bob", honey: 2);
        platform.RestartServer(path => File.Move(backup, path, overwrite: true));
        using var elsewhere = platform.Start("another device");
        elsewhere.LogIn().Load();
        // The tuple is evaluated from left to right, so bob returns before ann although she came
        // first the last time. Each must still find the honey of their own: 2 for bob, 1 for ann.
        Assert.Equal((5, 2, 1), (elsewhere.Save.Honey, PlayOn("bob", honey: 3), PlayOn("ann", honey: 3)));

        int PlayOn(string device, int honey)
        {
            using var game = platform.Start(device);
            game.LogIn($"{device}-has-a-long-guest-id").Load();
            var before = game.Save.Honey;
            game.Save.Honey = honey;
            Assert.False(game.Store().HasErrors());
            return before;
        }
    }

    /// <summary>
    /// Invoke wants one array element per parameter, so the whole string array is wrapped as a
    /// single element.
    /// </summary>
    private static int Run(string data, params string[] arguments) =>
        (int)typeof(PlatformApplication).Assembly.EntryPoint!.Invoke(null, [(string[])["--data", data, .. arguments]])!;
}
