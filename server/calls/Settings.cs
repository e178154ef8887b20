using Engine;
using Hubline.Data;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Amberlea.Server;

/// <summary>The settings document: what was published, completed by what only the running server knows.</summary>
internal static class Settings
{
    private const string DOCUMENT = "document";

    /// <summary>What a game on a desktop fetches or opens.</summary>
    private static readonly string[] ADDRESSES = ["dlc_url", "store_url_android"];

    public static object Get(Call call)
    {
        var settings = Published(call.Data);
        settings["errors"] = new JArray();
        settings["name"] ??= call.Options.ApiName;
        settings["version"] ??= 1;
        settings["time"] = call.Now;
        settings["dlc_url"] ??= $"{call.Options.PublicAddress}{PlatformApplication.CONTENT_PATH}/";
        return settings.ToString(Formatting.None);
    }

    public static int Version(Database data) => (int?)Published(data)["version"] ?? 1;

    /// <exception cref="JsonReadException">No game could open it.</exception>
    public static void CheckAddress(string setting, string address)
    {
        if (!(Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https"))
            throw new JsonReadException($"\"{setting}\" must be a whole address, beginning with \"http://\" or \"https://\".");
    }

    public static bool IsInMaintenance(Database data) => (bool?)Published(data)["maintenance"] ?? false;

    /// <summary>Members that aren't given stay as they are. A null or an empty text takes back what was published.</summary>
    /// <exception cref="JsonReadException">The game couldn't read the result, or doesn't know what is changed.</exception>
    public static void Publish(Database data, JObject changes)
    {
        _ = PlainJson.Read<PlatformSettingsData>(changes.ToString(Formatting.None), new() { RefuseUnknown = true });
        foreach (var name in ADDRESSES)
        {
            if ((string?)changes[name] is { Length: > 0 } address)
                CheckAddress(name, address);
        }

        var settings = Published(data);
        settings.Merge(
            changes, new() { MergeArrayHandling = MergeArrayHandling.Replace, MergeNullValueHandling = MergeNullValueHandling.Merge });
        foreach (var takenBack in settings.Descendants().OfType<JProperty>().Where(p => p.Value is JValue { Value: null or "" }).ToList())
            takenBack.Remove();
        var text = settings.ToString(Formatting.None);
        _ = PlainJson.Read<PlatformSettingsData>(text);
        data.Run($"INSERT OR REPLACE INTO settings (name, value) VALUES ({DOCUMENT}, {text})");
    }

    private static JObject Published(Database data) =>
        data.Value<string>($"SELECT value FROM settings WHERE name = {DOCUMENT}") is { } text ? JObject.Parse(text) : [];
}
