using Amberlea.Desktop;

namespace Amberlea.Tests.Desktop;

public sealed class BuildSettingsTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("amberlea");

    public void Dispose() => _folder.Delete(recursive: true);

    [Theory]
    [InlineData(null, "find")]
    [InlineData("", "nothing")]
    [InlineData("""{ "Build": 1 "Server": "" }""", "'Build'")]
    [InlineData("""{ "Build": "one" }""", "'Build'")]
    [InlineData("""{ "Sever": "" }""", "'Sever'")]
    public void A_fault_in_the_settings_is_told_with_their_file(string? settings, string fault)
    {
        var file = Path.Combine(_folder.FullName, "settings.json");
        if (settings is not null)
            File.WriteAllText(file, settings);
        var told = Assert.Throws<UsageException>(() => BuildSettings.Read(_folder.FullName)).Message;
        Assert.StartsWith(file, told, StringComparison.Ordinal);
        Assert.Contains(fault, told, StringComparison.Ordinal);
    }
}
