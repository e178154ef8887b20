/*
 * Reads the news answer and serves each item's texts in a chosen language. NewsData.Read builds
 * the items one by one through NewsItem.From, which copies the plain fields, then reads the
 * reward, then the language table of an international item. The Localised members stay null until
 * CacheLocalisedText or CacheLocalisation is called, so one of them must run before the texts are
 * shown.
 */
using Engine;
using Newtonsoft.Json.Linq;

namespace Hubline;

public delegate void ProcessNewsDelegate(NewsData reply);

/// <summary>A piece of news, in one language or in several.</summary>
public sealed class NewsItem
{
    /// <summary>
    /// Filled only for international items, once, while From builds the item.
    /// </summary>
    private readonly List<NewsLanguage> _localisedNews = [];

    public int id { get; private init; }
    public int created_on { get; private init; }
    public string? titleText { get; private init; }

    /// <summary>For an international item: a JSON object with the texts of each language.</summary>
    public string? bodyText { get; private init; }
    public string? dateText { get; private init; }
    public string? discussLink { get; private init; }
    public string? imageUrl { get; private init; }
    public string? inGameMenu { get; private init; }
    public bool isActive { get; private init; }
    public bool isInternational { get; private init; }
    public bool isShareable { get; private init; }
    /// <summary>
    /// -1 when the answer doesn't give it.
    /// </summary>
    public int activeOn { get; private init; }
    public string? rewardData { get; private init; }
    /// <summary>
    /// Null when there is no reward text, when it is "{}", or when it can't be read.
    /// </summary>
    public NewsReward? RewardObject { get; private set; }

    public string? LocalisedTitle { get; private set; }
    public string? LocalisedBody { get; private set; }
    public string? LocalisedButton { get; private set; }
    public string? LocalisedDateText { get; private set; }
    /// <summary>
    /// The code tried last, even if it had no texts. After a fallback it is "en", so asking for
    /// "fr" again repeats the lookup.
    /// </summary>
    public string? CachedLanguageCode { get; private set; }

    /// <summary>Takes the texts of a language, or the English ones.</summary>
    public void CacheLocalisedText(string languageCode)
    {
        // Does nothing if a title is cached for this very language. Otherwise, if "fr" is missing,
        // "en" is tried; if that is missing too, title, body and date are the item's own.
        if ((string.IsNullOrEmpty(LocalisedTitle) || CachedLanguageCode != languageCode) && !CacheLocalisation(languageCode))
            CacheLocalisation("en");
    }

    /// <returns>Whether the item has texts in that language.</returns>
    public bool CacheLocalisation(string languageCode)
    {
        CachedLanguageCode = languageCode;
        (LocalisedTitle, LocalisedBody, LocalisedDateText) = (titleText, bodyText, dateText);
        // An item in one language serves any code, so it reports true and the English fallback
        // isn't tried.
        if (!isInternational)
            return true;

        // Codes must match exactly: "en-GB" doesn't find "en".
        if (_localisedNews.Find(l => l.LanguageCode == languageCode) is not { } language)
            return false;

        (
            LocalisedTitle,
            LocalisedBody,
            LocalisedButton,
            LocalisedDateText) = (language.Title, language.Body, language.Button, language.DateText);
        return true;
    }

    public override string ToString() => $"NewsItem(id:{id}, Title:{(string.IsNullOrEmpty(LocalisedTitle) ? titleText : LocalisedTitle)})";

    /// <summary>
    /// Absent or null fields take the defaults given here, while a value that can't be converted
    /// throws. NewsData.Read catches that and leaves the item out.
    /// </summary>
    internal static NewsItem From(JToken json)
    {
        var item = new NewsItem
        {
            id = (int?)json["id"] ?? 0,
            created_on = (int?)json["created_on"] ?? 0,
            titleText = (string?)json["titleText"],
            bodyText = (string?)json["bodyText"],
            dateText = (string?)json["dateText"],
            discussLink = (string?)json["discussLink"],
            imageUrl = (string?)json["imageUrl"],
            inGameMenu = (string?)json["inGameMenu"],
            isActive = (bool?)json["isActive"] ?? false,
            isInternational = (bool?)json["isInternational"] ?? false,
            isShareable = (bool?)json["isShareable"] ?? false,
            activeOn = (int?)json["activeOn"] ?? -1,
            rewardData = (string?)json["rewardData"],
        };
        // A bad reward is caught inside and costs only the reward; a bad language table throws and
        // costs the whole item.
        item.ReadReward();
        if (item.isInternational)
            item.ReadLanguages();
        return item;
    }

    private void ReadReward()
    {
        if (rewardData is null or "" or "{}")
            return;

        try
        {
            RewardObject = Json.Read<NewsReward>(rewardData);
        }
        catch (JsonReadException)
        {
            Log.Info($"NewsItem {id} ({titleText}) didn't have valid rewardData");
        }
    }

    private void ReadLanguages()
    {
        // An international item without bodyText fails here, as an empty text is no JSON object. A
        // single language that is no object is just logged and skipped.
        foreach (var language in ServerJson.Parse(bodyText ?? "").Properties())
        {
            if (language.Value is JObject texts)
            {
                // A text that is absent becomes null; one that isn't a string becomes its JSON
                // text.
                _localisedNews.Add(new(
                    language.Name,
                    texts["Title"]?.ToString(),
                    texts["Body"]?.ToString(),
                    texts["Button"]?.ToString(),
                    texts["Date"]?.ToString()));
            }
            else
            {
                Log.Info($"Error parsing news item language {language}");
            }
        }
    }

    private sealed record NewsLanguage(string LanguageCode, string? Title, string? Body, string? Button, string? DateText);

    [SavedObject]
    public sealed class NewsReward
    {
        [Saved("Rewards")] public List<Reward> Rewards { get; set; } = [];
    }

    [SavedObject]
    public sealed class Reward
    {
        [Saved("ID")] public string? ID { get; set; }
        [Saved("ItemTypeString")] public string? ItemTypeString { get; set; }
        [Saved("ItemCount")] public int ItemCount { get; set; }
    }
}

/// <summary>The current news. An item that can't be read is left out.</summary>
[SavedObject]
public sealed class NewsData : ReturnedData
{
    /// <summary>
    /// The property's name doubles as the key in the answer, so renaming it changes what Read looks
    /// for.
    /// </summary>
    public List<NewsItem> newsItems { get; private set; } = [];

    /// <summary>
    /// For an answer that is unreadable as a whole; a single bad item doesn't set it.
    /// </summary>
    protected override Constants.errors? CodeIfUnreadable => Constants.errors.ERROR_MAILITEM_NOT_FOUND;

    protected override void Read(string body)
    {
        var reply = ServerJson.Parse(body);
        errors.AddRange((reply["errors"] as JArray)?.Values<int>() ?? []);
        foreach (var json in reply[nameof(newsItems)] ?? new JArray())
        {
            // Inside the loop, unlike in MailboxData, so that one bad item doesn't cost the
            // others. InvalidOperationException is on the list because indexing a plain value,
            // such as 5 in place of an item, throws it.
            try
            {
                newsItems.Add(NewsItem.From(json));
            }
            catch (Exception exception) when (exception
                is JsonReadException or ArgumentException or InvalidOperationException or FormatException or OverflowException)
            {
                Log.Warning($"Got Exception while building localised newsItem (id:{(json as JObject)?["id"]}): {exception.Message}");
            }
        }
    }
}
