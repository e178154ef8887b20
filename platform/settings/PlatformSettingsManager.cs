using Engine;
using Hubline.Data.Enums;

namespace Hubline.Data;

/// <summary>Answers from the server's settings what holds for the build that runs here.</summary>
public sealed class PlatformSettingsManager(IClock clock)
{
    private const float NO_LIMIT = 9999999;

    private bool _isAmazonBuild;

    /// <summary>The last settings that the server has sent; there are some from the login's first step on.</summary>
    public PlatformSettingsData? Data { get; set; }

    public int ServerVersion => Settings.version;
    public bool ServerVersionHasValue => ServerVersion > 0;

    public float MinVersion => OfStore(Settings.min_version_amazon, Settings.min_version_android, Settings.min_version_ios);
    public float RecommendedVersion =>
        OfStore(Settings.recommended_version_amazon, Settings.recommended_version_android, Settings.recommended_version_ios);
    public float MaxAnalyticsBuild => Data is null
        ? NO_LIMIT
        : OfStore(Data.max_analytics_version_amazon, Data.max_analytics_version_android, Data.max_analytics_version_ios);

    public string? StoreURL =>
        _isAmazonBuild ? Settings.store_url_amazon
        : OperatingSystem.IsIOS() ? Settings.store_url_ios
        : Settings.store_url_android;

    public List<DLCBuildVersionPair> BuildVersionList => Settings.settings is { } inner
        ? OfStore(inner.dlcVersionsAmazon, inner.dlcVersionsAndroid, inner.dlcVersionsiOS)
        : [];

    private PlatformSettingsData Settings => Data ?? throw new InvalidOperationException("The server's settings haven't been read yet.");

    /// <summary>Whole seconds, by the device's own clock.</summary>
    public long GetUnixTimeStampNow() => clock.DeviceTime.ToUnixTimeSeconds();

    public void Initialise(bool isAmazonBuild) => _isAmazonBuild = isAmazonBuild;

    /// <returns>The content of the newest build that is no newer than this one, or null.</returns>
    public string? GetDLCVersion(int currentBuildNumber)
    {
        var version = BuildVersionList.Where(p => p?.maxBuild <= currentBuildNumber).OrderBy(p => p.maxBuild).LastOrDefault()?.dlcVersion;
        Log.Info($"BuildVersion: {currentBuildNumber} <==requires==> DLC version: {version}");
        return version;
    }

    /// <returns>Where the content for this build is, or null when there is none.</returns>
    public string? GetDLCEndPoint(int currentBuildNumber) =>
        Settings.dlc_url is { } address && GetDLCVersion(currentBuildNumber) is { } version ? address + version : null;

    /// <returns>Null for a game without a calendar.</returns>
    public List<CalendarItem>? GetCalendarForGame(QuillonGame game)
    {
        var calendars = Settings.settings?.platformSettings;
        return game switch
        {
            QuillonGame.Wingdale => calendars?.Wingdale,
            QuillonGame.Glimmerfall => calendars?.Glimmerfall,
            QuillonGame.Rippletide => calendars?.Rippletide,
            QuillonGame.Purrloft => calendars?.Purrloft,
            QuillonGame.Nestbury => calendars?.Nestbury,
            QuillonGame.Plumewood => calendars?.Plumewood,
            QuillonGame.WingdaleVR or QuillonGame.Timberkin or QuillonGame.Burrowmere or QuillonGame.Amberlea => null,
        }
        is { calendar: { } calendar } ? calendar : null;
    }

    /// <summary>The kind of the first live event that has one of the known kinds.</summary>
    public CalendarEventType GetActiveEventTypeForGame(QuillonGame game) =>
        LiveItems(game)
            .Select(item => item.type switch
            {
                QuillonGameCalendar.EVENT_TYPE_WEEKEND_BONUS => CalendarEventType.Bonus,
                QuillonGameCalendar.EVENT_TYPE_EVENT => CalendarEventType.Event,
                QuillonGameCalendar.EVENT_TYPE_MINI_EVENT => CalendarEventType.MiniEvent,
                _ => CalendarEventType.None,
            })
            .FirstOrDefault(type => type != CalendarEventType.None, CalendarEventType.None);

    public CalendarItem? GetActiveEventCalendarItem(QuillonGame game) => LiveItems(game).FirstOrDefault();

    public CalendarItem? GetEventCalendarItem(QuillonGame game, string id) => GetCalendarForGame(game)?.Find(item => item.id == id);

    /// <returns>Null for a game without events.</returns>
    public List<CalendarItem>? GetEventCalendarItemsForID(QuillonGame game, string id) =>
        GetCalendarForGame(game) is { Count: > 0 } calendar ? calendar.FindAll(item => item.id == id) : null;

    public bool IsEventActiveForGame(QuillonGame game) => LiveItems(game).Any();

    private IEnumerable<CalendarItem> LiveItems(QuillonGame game) =>
        GetCalendarForGame(game)?.Where(item => item.IsLive(GetUnixTimeStampNow())) ?? [];

    private T OfStore<T>(T amazon, T android, T ios) => _isAmazonBuild ? amazon : OperatingSystem.IsAndroid() ? android : ios;
}
