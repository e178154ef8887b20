using Engine;
using Quillon.Keystrand.DLC;

namespace Amberlea.Desktop;

/// <summary>Where the game keeps its files. One running game holds it at a time, so that no two write one save.</summary>
internal sealed class DataFolder : IDisposable
{
    /// <summary>The folder in it that belongs to the game's own server.</summary>
    public const string SERVER = "server";

    private const int PROBE_BYTES = 256 * 1024;

    private readonly FileStream? _hold;

    /// <param name="mayLeaveNoTrace">Whether a folder for this run alone will do while another game has the real one.</param>
    public DataFolder(string location, bool mayLeaveNoTrace)
    {
        Location = location;
        try
        {
            Directory.CreateDirectory(Location);
            Probe(Location);
            var server = Path.Combine(Location, SERVER);
            if (Directory.Exists(server))
                Probe(server);
            foreach (var file in Directory.GetFileSystemEntries(Location).Where(f => ManifestItemData.IsOwnFile(Path.GetFileName(f))))
                TryRead(file);
            var running = Path.Combine(Location, "running");
            Clear(running);
            _hold = TryHold(running);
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

    /// <summary>Where the player wants it, or else where her system keeps such things.</summary>
    public static string Chosen => Environment.GetEnvironmentVariable("AMBERLEA_HOME") is { Length: > 0 } chosen
        ? chosen
        : Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Amberlea");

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
        SafeFile.Unlock(folder);
        using var probe = File.Create(Path.Combine(folder, $"probe-{Environment.ProcessId}"), bufferSize: 1, FileOptions.DeleteOnClose);
        probe.Write(new byte[PROBE_BYTES]);
    }

    /// <summary>Takes out of the way what keeps the game from a file of its own.</summary>
    private static void Clear(string file)
    {
        SafeFile.Unlock(file);
        if (Directory.Exists(file))
            SafeFile.PutAside(file);
    }

    private static void TryRead(string file)
    {
        Clear(file);
        try
        {
            if (File.Exists(file))
                File.OpenHandle(file).Dispose();
        }
        catch (UnauthorizedAccessException) when (file.EndsWith(LastingFile.COPY, StringComparison.Ordinal))
        {
            // A game that was started as administrator has made it for itself. The original brings it back.
            File.Delete(file);
        }
    }

    private static FileStream? TryHold(string file, FileAccess access = FileAccess.ReadWrite)
    {
        try
        {
            return new(file, FileMode.OpenOrCreate, access, FileShare.None, 1, FileOptions.DeleteOnClose);
        }
        catch (UnauthorizedAccessException) when (access != FileAccess.Read)
        {
            // One that another user of the machine has left, such as its administrator, can still be read, which is enough to hold it.
            return TryHold(file, FileAccess.Read);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
