namespace Hubline.Data;

/// <summary>The server's settings document: versions, store pages, downloadable content, maintenance and calendars.</summary>
public sealed class PlatformSettingsData
{
    /// <summary>Address of the downloadable content; the content's version is appended to it.</summary>
    public string? dlc_url;
    public List<int> errors = [];
    public int id;
    public bool maintenance;
    public string? name;

    /// <summary>The version of the server's data.</summary>
    public int version;
    public long updated_on;
    public string? update_desc;
    public string? store_url_amazon;
    public string? store_url_android;
    public string? store_url_ios;
    public string? store_url_web;

    /// <summary>The server's time in Unix seconds.</summary>
    public long time;
    public float max_analytics_version_amazon;
    public float max_analytics_version_android;
    public float max_analytics_version_ios;
    public float min_version_amazon;
    public float min_version_android;
    public float min_version_ios;
    public float recommended_version_amazon;
    public float recommended_version_android;
    public float recommended_version_ios;
    public InnerSettings? settings;

    public bool HasErrors() => errors.Count > 0;

    /// <summary>In offline mode one code of either harmless kind is forgotten first.</summary>
    public bool HasErrors(bool inOfflineMode)
    {
        if (inOfflineMode)
        {
            errors.Remove((int)Constants.errors.OFFLINE_OK);
            errors.Remove((int)Constants.errors.OFFLINE_NOPE);
        }

        return HasErrors();
    }
}

public sealed class InnerSettings
{
    public List<DLCBuildVersionPair> dlcVersionsiOS = [];
    public List<DLCBuildVersionPair> dlcVersionsAndroid = [];
    public List<DLCBuildVersionPair> dlcVersionsAmazon = [];
    public InnerPlatformSettings? platformSettings;
}

/// <summary>Builds from <see cref="maxBuild"/> on take this version of the downloadable content.</summary>
public sealed class DLCBuildVersionPair
{
    public float maxBuild;
    public string? dlcVersion;
}

/// <summary>The event calendars of our games.</summary>
public sealed class InnerPlatformSettings
{
    public QuillonGameCalendar? Rippletide;
    public QuillonGameCalendar? Glimmerfall;
    public QuillonGameCalendar? Wingdale;
    public QuillonGameCalendar? Purrloft;
    public QuillonGameCalendar? Nestbury;
    public QuillonGameCalendar? Timberkin;
    public QuillonGameCalendar? Plumewood;
    public QuillonGameCalendar? Reedmarsh;
}

public sealed class QuillonGameCalendar
{
    public const string EVENT_TYPE_EVENT = "event";
    public const string EVENT_TYPE_MINI_EVENT = "miniEvent";
    public const string EVENT_TYPE_WEEKEND_BONUS = "weekendBonus";

    public List<CalendarItem> calendar = [];
}

/// <summary>An event of one of our games, live from its start until its end.</summary>
public sealed class CalendarItem
{
    public string? id;
    public string? name;
    public string? type;
    public int isMiniEvent;
    public string? eventDesc;
    public string? gameDesc;
    public long startTime;
    public long endTime;
    public string? buffID;
    public string? buffIcon;
    public int showShopButton;
    public string? uiVariant;
    public string? narrativeVariant;
    public string? flowerVariant;
    public string? templeVariant;
    public string? backgroundVariant;
    public string? characterVariant;
    public string? plotVariant;

    public bool IsLive(long unixTime) => startTime <= unixTime && unixTime < endTime;

    public override string ToString() => $"CalendarItem({id ?? name ?? "No ID"} - {type ?? "No Type"})";
}
