using System.Security.Cryptography;
using System.Text;
using Engine;

namespace Hubline;

/// <summary>What the client keeps on the device, to play without the server.</summary>
public enum CacheFile
{
    /// <summary>The last settings.</summary>
    SETTINGS,

    /// <summary>The last login's answer.</summary>
    LOGIN_DATA,

    /// <summary>The newest document of the player, loaded or saved.</summary>
    USER_DATA,

    /// <summary>Calls that wait for the server.</summary>
    SPEND_HC,
    INIT_HC,
    ADD_HC,
    MARK_READ,
    ERROR_LOG,

    BACKUP_SAVE,

    /// <summary>The last document before the first that looked wiped. No start reads it: it's for whoever helps the player.</summary>
    BEFORE_WIPE,

    /// <summary>The number of the first save that the server may not have taken. Absent when it has the newest one.</summary>
    PRIOR_SAVE,

    /// <summary>The client is offline.</summary>
    OFFLINE,
}

/// <summary>The client's encrypted files. Their names tell nobody whose they are.</summary>
public sealed class CacheFiles(Device device, ReturnedDataSerialiser serialiser, FileWriter writer)
{
    public bool IsFilePresent(CacheFile file) => File.Exists(Settled(file));

    /// <returns>In bytes; 0 when there is no such file.</returns>
    public long SizeOf(CacheFile file) => new FileInfo(Settled(file)) is { Exists: true } kept ? kept.Length : 0;

    /// <returns>Null when there is no such file, or none that can be read.</returns>
    public string? Read(CacheFile file) =>
        serialiser.Deserialise(Settled(file)) ?? (CopyOf(file) is { } copy ? serialiser.Deserialise(copy) : null);

    public void Write(CacheFile file, string text) => serialiser.Serialise(text, Settled(file), CopyOf(file));

    /// <summary>Encrypts and writes on another thread.</summary>
    /// <returns>Whether it could be written.</returns>
    public async Task<bool> WriteAsync(CacheFile file, string text)
    {
        var (path, isWritten) = (PathOf(file), false);
        await writer.Change(path, () => isWritten = serialiser.Serialise(text, path, CopyOf(file)));
        return isWritten;
    }

    public void DeleteCacheFile(CacheFile file)
    {
        SafeFile.Delete(Settled(file));
        if (CopyOf(file) is { } copy)
            SafeFile.Delete(copy);
    }

    /// <summary>Deletes what belongs to the player. The settings are everybody's, and without them nobody can play offline.</summary>
    public void ForgetPlayer()
    {
        DeleteCacheFile(CacheFile.LOGIN_DATA);
        ForgetGame();
    }

    /// <summary>Deletes what was played, and all that waits for the server.</summary>
    public void ForgetGame()
    {
        foreach (var file in Enum.GetValues<CacheFile>())
        {
            if (file is not (CacheFile.SETTINGS or CacheFile.LOGIN_DATA))
                DeleteCacheFile(file);
        }
    }

    private string Settled(CacheFile file) => writer.Settled(PathOf(file));

    /// <summary>Without the server there is nothing else to go on from, so one damaged file must not be the end.</summary>
    private string? CopyOf(CacheFile file) => file is CacheFile.SETTINGS or CacheFile.LOGIN_DATA or CacheFile.USER_DATA
        ? Path.ChangeExtension(PathOf(file), null) + "_copy.save"
        : null;

    private string PathOf(CacheFile file) => Path.Combine(device.DataFolder, file switch
    {
        CacheFile.SETTINGS => HashedFileName("settings"),
        CacheFile.LOGIN_DATA => HashedFileName("loginData"),
        CacheFile.USER_DATA => HashedFileName("userData"),
        CacheFile.SPEND_HC => HashedFileName("spendHC"),
        CacheFile.INIT_HC => HashedFileName("initHC"),
        CacheFile.ADD_HC => HashedFileName("addHC"),
        CacheFile.MARK_READ => HashedFileName("markRead"),
        CacheFile.ERROR_LOG => HashedFileName("errorLog"),
        CacheFile.BACKUP_SAVE => HashedFileName("userData").Replace(".save", "_backup.save"),
        CacheFile.BEFORE_WIPE => HashedFileName("userData").Replace(".save", "_before_wipe.save"),
        CacheFile.PRIOR_SAVE => "save.performed",
        CacheFile.OFFLINE => "offline.save",
    });

    // Only a name: nothing secret depends on this hash.
#pragma warning disable CA5351
    private string HashedFileName(string type) =>
        Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(device.UniqueId + type))) + ".save";
#pragma warning restore CA5351
}
