using Amberlea.Desktop;

namespace Amberlea.Tests.Desktop;

public sealed class DataFolderTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("amberlea");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void What_keeps_the_game_from_its_files_is_cleared_away_or_told()
    {
        var (key, running) = (PathOf("cache.key"), PathOf("running"));
        File.WriteAllText(key, "secret");
        File.SetAttributes(key, FileAttributes.ReadOnly);
        Directory.CreateDirectory(running);
        using (new DataFolder(_folder.FullName, mayLeaveNoTrace: false))
        {
            Assert.False(File.GetAttributes(key).HasFlag(FileAttributes.ReadOnly));
            Assert.Contains("running already", Refusal(_folder.FullName), StringComparison.Ordinal);
        }

        Assert.Equal("secret", File.ReadAllText(key));
        Assert.False(Path.Exists(running));
        Assert.Contains("can't keep its files", Refusal(key), StringComparison.Ordinal);
    }

    private static string Refusal(string folder) =>
        Assert.Throws<UsageException>(() => new DataFolder(folder, mayLeaveNoTrace: false)).Message;

    private string PathOf(string file) => Path.Combine(_folder.FullName, file);
}
