namespace Amberlea.ContentBuild;

/// <summary>
/// What was built once on this machine, by fingerprint: a second checkout, or a change that is taken back, costs no time.
/// </summary>
public sealed class SharedFiles
{
    private static readonly TimeSpan KEPT = TimeSpan.FromDays(14);

    private readonly string _folder = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
        "amberlea-content");

    /// <summary>Brings the file to its place: from the store if it's there, else by writing it.</summary>
    public void Take(string kind, BuiltFile file, string path)
    {
        var stored = Path.Combine(Directory.CreateDirectory(_folder).FullName, $"{kind}-{file.Fingerprint}");
        if (File.Exists(stored))
        {
            File.Copy(stored, path, overwrite: true);
            File.SetLastWriteTimeUtc(stored, TimeProvider.System.GetUtcNow().UtcDateTime);
            return;
        }

        file.Write(path);
        var half = $"{stored}.{Environment.ProcessId}";
        File.Copy(path, half, overwrite: true);
        File.Move(half, stored, overwrite: true);
    }

    /// <summary>Forgets what nobody took for a long time.</summary>
    public void Tidy()
    {
        if (!Directory.Exists(_folder))
            return;

        var limit = TimeProvider.System.GetUtcNow().UtcDateTime - KEPT;
        foreach (var file in Directory.EnumerateFiles(_folder).Where(f => File.GetLastWriteTimeUtc(f) < limit))
            File.Delete(file);
    }
}
