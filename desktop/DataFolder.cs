namespace Amberlea.Desktop;

/// <summary>Where the game keeps its files. One running game holds it at a time, so that no two write one save.</summary>
internal sealed class DataFolder : IDisposable
{
    private const int PROBE_BYTES = 256 * 1024;

    private readonly FileStream? _hold;

    /// <param name="mayLeaveNoTrace">Whether a folder for this run alone will do while another game has the real one.</param>
    public DataFolder(bool mayLeaveNoTrace)
    {
        Location = Environment.GetEnvironmentVariable("AMBERLEA_HOME") is { Length: > 0 } chosen
            ? chosen
            : Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.Create), "Amberlea");
        try
        {
            Directory.CreateDirectory(Location);
            Probe(Location);
            _hold = TryHold(Location);
        }
        catch (Exception wrong) when (wrong is IOException or UnauthorizedAccessException)
        {
            throw new UsageException($"The game can't keep its files in {Location}. {wrong.Message}");
        }

        if (_hold is not null)
            return;

        Location = mayLeaveNoTrace
            ? Directory.CreateTempSubdirectory("amberlea-").FullName
            : throw new UsageException($"A game with its files in {Location} is running already. AMBERLEA_HOME gives another one its own.");
    }

    public string Location { get; }

    public void Dispose()
    {
        if (_hold is null)
            Directory.Delete(Location, recursive: true);
        _hold?.Dispose();
    }

    /// <summary>Fails with the true reason where the disk is full or read-only, which the lock would take for a second game.</summary>
    private static void Probe(string folder)
    {
        using var probe = File.Create(Path.Combine(folder, $"probe-{Environment.ProcessId}"), bufferSize: 1, FileOptions.DeleteOnClose);
        probe.Write(new byte[PROBE_BYTES]);
    }

    private static FileStream? TryHold(string folder)
    {
        try
        {
            return new(
                Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
