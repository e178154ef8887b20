/*
 * Moves text, bytes and JSON between callers and two places: the packaged assets, which are only
 * read, and the device's data folder. Typed loads fetch the text first and then parse it, so a
 * null from the fetch passes through as null. Writes and moves all run through one wrapper that
 * turns file errors into a log entry and false. No state is kept between calls, so each one goes
 * to the asset store or the disk again.
 */
using Engine;
using Quillon.Extensions;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.Utilities;

/// <summary>
/// Reads and writes small files in the game's own folder. What is missing or can't be read is nothing, and a line in the log.
/// </summary>
public sealed class JsonDataUtility(Device device, AssetStore assets)
{
    public string? LoadFromResources(string assetName)
    {
        var text = assets.Resource(assetName)?.Text;
        CLog.LogFormat(text is null ? "Error loading asset from resources: {0}" : "{0} loaded from resources.", assetName);
        return text;
    }

    public T? LoadFromResources<T>(string assetName)
        where T : class => JsonToData<T>(LoadFromResources(assetName));

    public bool ExistsInPersistentDataPath(string assetName) => File.Exists(PathOf(assetName));

    /// <summary>
    /// An empty file gives an empty string, not null; DLCDataManager checks the length to treat
    /// both as missing.
    /// </summary>
    public string? LoadFromPersistentDataPath(string assetName)
    {
        var path = PathOf(assetName);
        if (!File.Exists(path))
        {
            CLog.LogFormat("File does not exist at {0}", path);
            return null;
        }

        // The file can still vanish or be locked after the check above, so the read needs its own
        // guard.
        try
        {
            return File.ReadAllText(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            LogFailure("Error loading from file: {0}", path, exception);
            return null;
        }
    }

    public T? LoadFromPersistentDataPath<T>(string assetName)
        where T : class => JsonToData<T>(LoadFromPersistentDataPath(assetName));

    /// <summary>A list that stands in its file as {"Items":[…]}; nothing if the file has none.</summary>
    public List<T>? LoadFromPersistentDataPathAsList<T>(string assetName) => JsonToDataList<T>(LoadFromPersistentDataPath(assetName));

    public bool SaveToPersistentDataPath(string assetName, string json) => Save(assetName, path => SafeFile.Write(path, json));

    public bool SaveToPersistentDataPath(string assetName, byte[] bytes) => Save(assetName, path => SafeFile.Write(path, bytes));

    public bool SaveToPersistentDataPath<T>(string assetName, T data)
        where T : class => SaveToPersistentDataPath(assetName, DataToJson(data));

    /// <summary>
    /// Save gets the target name, so a failed move is logged under the target's path, not the
    /// source's.
    /// </summary>
    public bool MoveInPersistentDataPath(string from, string to) => Save(to, path => SafeFile.Replace(path, PathOf(from)));

    /// <summary>
    /// Empty text never reaches the parser. What the parser throws goes on to the caller, as no
    /// catch here covers it.
    /// </summary>
    public static T? JsonToData<T>(string? json)
        where T : class => string.IsNullOrEmpty(json) ? null : PlainJson.Read<T>(json);

    public static List<T>? JsonToDataList<T>(string? json) => string.IsNullOrEmpty(json) ? null : JsonHelper.FromJson<T>(json);

    public static string DataToJson<T>(T data)
        where T : class => PlainJson.Write(data);

    private static void LogFailure(string what, string path, Exception exception)
    {
        CLog.LogFormat(what, path);
        CLog.Log(exception.Message);
        CLog.Log(exception.StackTrace);
    }

    private string PathOf(string assetName) => Path.Combine(device.DataFolder, assetName);

    /// <summary>
    /// Only I/O and access errors become false; any other exception from the write passes through.
    /// DLCDataManager.Install stops at the first false.
    /// </summary>
    private bool Save(string assetName, Action<string> write)
    {
        var path = PathOf(assetName);
        try
        {
            write(path);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            LogFailure("Error writing to file: {0}", path, exception);
            return false;
        }
    }
}
