/*
 * Keeps the game's texts in two tables, one for the player's language and one for the default
 * language, and looks a key up in the first before the second. The constructor settles the
 * language and its style sheet but loads no texts. Those arrive through LoadSystemStrings,
 * LoadLanguageStrings and LoadDLCLanguageStrings, where a later load overwrites the same key from
 * an earlier one. GetString passes a found text to Resolve, which calls GetString again for the
 * texts it refers to. A language switch empties the first table and repeats the loads in that
 * order.
 */
using System.Globalization;
using Engine;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Utilities;
using Quillon.Lists;

namespace Quillon.Keystrand.Localisation;

/// <inheritdoc/>
public class LocalisationProvider : ILocalisationProvider
{
    private const int MAX_REFERENCES = 21;

    private readonly LocalisationConfiguration _localisationConfiguration;
    private readonly FoundationUserData _foundationUserData;
    private readonly DLCDataManager? _dlcDataManager;
    private readonly Fonts _fonts;
    private readonly AssetStore _assets;
    private readonly Canvases _canvases;
    private readonly Dictionary<string, string> _localisedStrings = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, string> _localisedStringsFallback = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Keys whose references are being filled in further up the call stack. Nested Resolve calls
    /// share it, so a key left behind after an exception would keep its references unfilled from
    /// then on.
    /// </summary>
    private readonly HashSet<string> _resolving = new(StringComparer.OrdinalIgnoreCase);
    private bool _systemStringsLoaded;
    private bool _customStringsLoaded;
    private StyleSheet? _languageStyleSheet;
    /// <summary>
    /// The latest language switch. UpdateCurrentLanguage gives it to the new switch to wait for and
    /// then stores the new one here, so switches run one after another.
    /// </summary>
    private Task _switch = Task.CompletedTask;

    public LocalisationProvider(
        LocalisationConfiguration localisationConfiguration,
        FoundationUserData foundationUserData,
        Device device,
        Fonts fonts,
        AssetStore assets,
        Canvases canvases,
        DLCDataManager? dlcDataManager = null)
    {
        _localisationConfiguration = localisationConfiguration;
        _foundationUserData = foundationUserData;
        _dlcDataManager = dlcDataManager;
        _fonts = fonts;
        _assets = assets;
        _canvases = canvases;
        // The device's culture is a first guess, which EnsureValidLanguage replaces with the saved
        // choice if there is one. The style sheet comes after that because it depends on the
        // settled language.
        Language = LanguageOf(device.Culture);
        EnsureValidLanguage();
        UpdateTextStyleSheet(Language);
        CLog.LogFormat("Language is initialised: {0}", Language);
    }

    public event Action<LanguageId>? OnLanguageChanged;

    public event Action? OnCoreLocalisationReady;

    public event Action? OnGameLocalisationsReady;

    public LanguageId Language { get; private set; }

    public bool IsCoreLocalisationReady => _systemStringsLoaded;

    public bool IsGameLocalisationsReady => _customStringsLoaded;

    public StyleSheet TextStyleSheet => _languageStyleSheet ?? _canvases.StyleSheet;

    public IReadOnlyList<LanguageId> AvailableLanguages => _localisationConfiguration.SupportedLanguages;

    public string LanguageCode => Language switch
    {
        LanguageId.Chinese or LanguageId.ChineseSimplified or LanguageId.ChineseTraditional => "zh-Hans",
        LanguageId.Danish => "da",
        LanguageId.Dutch => "nl",
        LanguageId.Finnish => "fi",
        LanguageId.French => "fr",
        LanguageId.German => "de",
        LanguageId.Greek => "el",
        LanguageId.Indonesian => "id",
        LanguageId.Italian => "it",
        LanguageId.Japanese => "ja",
        LanguageId.Korean => "ko",
        LanguageId.Norwegian => "nb",
        LanguageId.Portuguese => "pt-br",
        LanguageId.Russian => "ru",
        LanguageId.Spanish => "es",
        LanguageId.Swedish => "sv",
        LanguageId.Thai => "th",
        LanguageId.Turkish => "tr",
        LanguageId.Vietnamese => "vi",
        _ => "en",
    };

    /// <summary>How far apart the language's lines want to stand, as a share of the usual distance.</summary>
    public float GetLineSpacing() => Language switch
    {
        LanguageId.Chinese or LanguageId.ChineseSimplified or LanguageId.ChineseTraditional or LanguageId.Japanese => 1,
        LanguageId.Korean => 0.8f,
        _ => 0.7f,
    };

    /// <summary>The smallest letters in which the language can be read.</summary>
    public int GetMinFontSize() => Language switch
    {
        LanguageId.Chinese or LanguageId.ChineseSimplified or LanguageId.ChineseTraditional or LanguageId.Korean => 60,
        LanguageId.Japanese => 80,
        _ => 70,
    };

    /// <summary>Texts of the language keep their size where others shrink to fit.</summary>
    public bool GetShouldDisableBestFit() =>
        Language is LanguageId.Chinese or LanguageId.ChineseSimplified or LanguageId.ChineseTraditional or LanguageId.Japanese;

    public bool DoesKeyExist(string? key) => Holds(_localisedStrings, key);

    public bool DoesKeyExistInFallback(string? key) => Holds(_localisedStringsFallback, key);

    public bool DoesKeyExistWithFallback(string? key) => DoesKeyExist(key) || DoesKeyExistInFallback(key);

    public bool ContainsString(string key) => _localisedStrings.ContainsKey(key) || _localisedStringsFallback.ContainsKey(key);

    public virtual string GetString(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return "";

        if (_localisedStrings.TryGetValue(key, out var text))
            return Resolve(key, text);

        CLog.LogWarningFormat(
            "Key: \"<color=red>{0}</color>\" not found for Language {1}. Falling back to language: {2}", key, Language,
            LocalisationConfiguration.DefaultLanguage);
        return GetStringFallBack(key);
    }

    /// <summary>
    /// Fills placeholders by plain replacement instead of string.Format, so stray braces don't
    /// throw and a placeholder without a value stays visible. "{0} of {1}" with the values "3" and
    /// "10" becomes "3 of 10".
    /// </summary>
    public string GetString(string? key, params IReadOnlyList<string> strings)
    {
        var text = GetString(key);
        for (var i = 0; i < strings.Count; i++)
            text = text.Replace($"{{{i}}}", strings[i], StringComparison.Ordinal);
        return text;
    }

    public string GetStringFallBack(string key) =>
        _localisedStringsFallback.TryGetValue(key, out var text) ? Resolve(key, text) : $"Key not found: \"<color=red>{key}</color>\"";

    public void LoadSystemStrings()
    {
        if (_systemStringsLoaded)
            return;

        EnsureValidLanguage();
        LoadSystemStrings(Language, _localisedStrings);
        LoadSystemStrings(LocalisationConfiguration.DefaultLanguage, _localisedStringsFallback);
        // Set before the event, because listeners such as LocalisedFont check the ready flag and
        // would turn back otherwise.
        _systemStringsLoaded = true;
        OnCoreLocalisationReady?.Invoke();
    }

    /// <summary>
    /// With force the sheets are written over the present entries; nothing is removed first. If a
    /// load throws, the ready event isn't raised, but entries written by then stay in the tables.
    /// </summary>
    public async Task LoadLanguageStrings(CancellationToken cancellationToken, bool force)
    {
        if (_customStringsLoaded && !force)
            return;

        await LoadGameStrings(Language, _localisedStrings, cancellationToken);
        await LoadGameStrings(LocalisationConfiguration.DefaultLanguage, _localisedStringsFallback, cancellationToken);
        UpdateTextStyleSheet(Language);
        _customStringsLoaded = true;
        OnGameLocalisationsReady?.Invoke();
    }

    public void LoadDLCLanguageStrings()
    {
        LoadDLCStrings(Language, _localisedStrings);
        LoadDLCStrings(LocalisationConfiguration.DefaultLanguage, _localisedStringsFallback);
    }

    /// <summary>Switches the language. One switch waits for the other; English stays there for lookups meanwhile.</summary>
    public Task UpdateCurrentLanguage(LanguageId language, CancellationToken cancellationToken) =>
        _switch = SwitchAfterAsync(_switch, language, cancellationToken);

    /// <summary>
    /// Null tells the caller to keep its font: the language has no set, the set has no replacement
    /// for this font's key, or the replacement isn't there.
    /// </summary>
    public Font? GetFontForLanguage(LanguageId language, Font currentFont) =>
        SetOf(language)?.GetItemReplacement(currentFont.Key) is { } replacement && _fonts[replacement.Replacement] is { IsThere: true } font
            ? font
            : null;

    public async Task<TObject?> GetObjectForLanguageAsync<TObject>(
        LanguageId language, string sourceName, CancellationToken cancellationToken)
        where TObject : class
    {
        if (SetOf(language)?.GetItemReplacement(sourceName) is not { } replacement)
            return null;

        // Cancellation is logged and answered with null, just like a missing replacement, so it
        // doesn't reach the caller as an exception. Other exceptions pass through.
        try
        {
            return await _assets.GetAssetAsync<TObject>(replacement.Replacement, true, cancellationToken);
        }
        catch (OperationCanceledException exception)
        {
            Engine.Log.Error($"Unable to load replacement font {replacement.Replacement} {exception.Message}");
            return null;
        }
    }

    private static LanguageId LanguageOf(CultureInfo culture)
    {
        // Chinese is split by script: "zh-Hans-HK", "zh-CN" and "zh-SG" count as simplified, other
        // Chinese cultures such as "zh-TW" or plain "zh" as traditional.
        if (culture.TwoLetterISOLanguageName == "zh")
            return culture.Name.Contains("Hans", StringComparison.Ordinal) || culture.Name is "zh-CN" or "zh-SG"
                ? LanguageId.ChineseSimplified
                : LanguageId.ChineseTraditional;

        // Drops the region so that the English name begins with the bare language: "nb-NO" becomes
        // "nb", whose name "Norwegian Bokmål" yields "Norwegian". A culture directly under the
        // invariant one is used itself, since its parent names no language.
        var neutral = culture.IsNeutralCulture || culture.Parent == CultureInfo.InvariantCulture ? culture : culture.Parent;
        return Enum.TryParse<LanguageId>(neutral.EnglishName.Split(' ')[0], out var language)
            ? language
            : LocalisationConfiguration.DefaultLanguage;
    }

    private static bool Holds(Dictionary<string, string> texts, string? key)
    {
        if (!string.IsNullOrEmpty(key))
            return texts.ContainsKey(key);

        Engine.Log.Warning("Null key passed to localisation manager!");
        return false;
    }

    private async Task SwitchAfterAsync(Task before, LanguageId language, CancellationToken cancellationToken)
    {
        // An earlier switch that failed or was cancelled must not stop this one, so its exception
        // is suppressed here and remains with that switch's own task. Language is compared only
        // after the wait, as the earlier switch may have changed it.
        await before.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (language == Language)
            return;

        Engine.Log.Info($"Updating local language from {Language} to {language}");
        Language = language;
        // Must be stored before LoadSystemStrings runs: EnsureValidLanguage takes Language from
        // the saved choice and would otherwise bring the old language back.
        _foundationUserData.UserSelectedLanguage = language;
        _foundationUserData.SaveState(true);
        // Emptied so that keys the new language lacks don't go on showing the old language's text.
        // The fallback table stays filled and answers lookups until the new sheets are in.
        _localisedStrings.Clear();
        // Both loaders return early while their flag is set, so the flags have to drop before the
        // calls below.
        _systemStringsLoaded = false;
        _customStringsLoaded = false;
        LoadSystemStrings();
        await LoadLanguageStrings(cancellationToken, false);
        LoadDLCLanguageStrings();
        // Raised last, once the downloaded texts are in too, because listeners such as
        // LocalisedText look their text up again at once.
        OnLanguageChanged?.Invoke(language);
    }

    /// <summary>
    /// A saved choice wins over the present Language; if none is saved, the present one is stored
    /// before the checks below. Those checks change Language alone, so an unsupported choice stays
    /// in the user data while the default language is shown.
    /// </summary>
    private void EnsureValidLanguage()
    {
        if (_foundationUserData.UserSelectedLanguage == LanguageId.Unknown)
            _foundationUserData.UserSelectedLanguage = Language;
        else
            Language = _foundationUserData.UserSelectedLanguage;

        if (Language == LanguageId.Chinese)
            Language = LanguageId.ChineseTraditional;
        if (!_localisationConfiguration.EnableLocalisation || !_localisationConfiguration.SupportedLanguages.Contains(Language))
            Language = LocalisationConfiguration.DefaultLanguage;
    }

    /// <summary>
    /// The core sheet is expected, and LoadLanguageText warns when it is missing, while the game's
    /// own sheet may be absent. Being read second, the game's sheet replaces core texts of the same
    /// key.
    /// </summary>
    private void LoadSystemStrings(LanguageId language, Dictionary<string, string> target)
    {
        var core = $"Localisation/Core_{language}";
        LoadLanguageAsset(_assets.Resource(core), language, core, target);

        var game = $"Localisation/GameCore_{language}";
        if (_assets.Resource(game) is { } texts)
            LoadLanguageAsset(texts, language, game, target);
        else
            Engine.Log.Info($"No fact text to load. Add to '{game}' localisation sheet");
    }

    private async Task LoadGameStrings(LanguageId language, Dictionary<string, string> target, CancellationToken cancellationToken)
    {
        var keys = _localisationConfiguration.GetLocalisationSheetList()
            .Where(s => s is not ("Core" or "GameCore"))
            .Select(s => $"{s}_{language}.json")
            .ToArray();
        if (keys.Length == 0)
            Engine.Log.Warning($"No language asset files found for language : {language}");

        // Sheets load one after another, so for a key in several sheets the last in the list wins.
        // A missing sheet is passed over and the rest still load.
        foreach (var key in keys)
        {
            var texts = await _assets.GetAssetAsync<TextAsset>(key, true, cancellationToken);
            if (texts is null)
            {
                Engine.Log.Warning($"Unable to load Localisation asset {key} from bundle Localisation");
                continue;
            }

            CLog.Log("loading Language asset:" + key);
            LoadLanguageAsset(texts, language, key, target);
        }
    }

    private void LoadDLCStrings(LanguageId language, Dictionary<string, string> target)
    {
        // Nothing downloaded yet is how every game begins.
        var name = $"LocalisationDLC_{language}.json";
        if (_dlcDataManager?.LoadAndDecrypt(name) is not { } text)
            return;

        // The text is parsed before its first entry is written, so a damaged file leaves the table
        // as it was.
        try
        {
            LoadLanguageText(text, language, name, target);
        }
        catch (JsonReadException exception)
        {
            Engine.Log.Warning($"The downloaded texts \"{name}\" are damaged and left out: {exception.Message}");
        }
    }

    private static void LoadLanguageAsset(TextAsset? texts, LanguageId language, string address, Dictionary<string, string> target)
    {
        var count = LoadLanguageText(texts?.Text, language, address, target);
        if (texts is not null)
            CLog.LogFormat("Loaded {0} strings for {1} from {2} in {3}", count, language, texts.Name, address);
    }

    private static int LoadLanguageText(string? text, LanguageId language, string address, Dictionary<string, string> target)
    {
        if (string.IsNullOrEmpty(text))
        {
            Engine.Log.Warning($"Unable to load Localisation asset {language} from {address}");
            return 0;
        }

        var table = PlainJson.Read<SerializableStringDictionary>(text) ?? new();
        foreach (var entry in table)
            target[entry.K ?? ""] = entry.V ?? "";
        return table.Count;
    }

    /// <summary>
    /// Puts line breaks and referenced texts in their places. A text that is being resolved already isn't resolved in itself.
    /// </summary>
    private string Resolve(string key, string text)
    {
        // Line breaks go first, so that "[[BR]]" isn't taken for a reference to a key called BR.
        // The first replacement turns a written backslash and n into a real break.
        text = text.Replace("\\n", "\n", StringComparison.Ordinal).Replace("[[BR]]", "\n", StringComparison.Ordinal);
        if (!text.Contains("[[", StringComparison.Ordinal) || !_resolving.Add(key))
            return text;

        try
        {
            foreach (var reference in ReferencesIn(text))
            {
                // Cuts off the brackets. A key still being resolved keeps its marker, which ends
                // circular references: with A = "x [[B]]" and B = "y [[A]]", asking for A gives "x
                // y [[A]]".
                var referenced = reference[2..^2];
                if (!_resolving.Contains(referenced))
                    text = text.Replace(reference, GetString(referenced), StringComparison.Ordinal);
            }

            return text;
        }
        finally
        {
            _resolving.Remove(key);
        }
    }

    /// <summary>
    /// Collects markers from left to right, brackets included, up to MAX_REFERENCES. In "Hi
    /// [[NAME]]!" start is 3 and end is 9, so "[[NAME]]" is taken and the search goes on at 11. An
    /// opening without a closing ends the search.
    /// </summary>
    private static List<string> ReferencesIn(string text)
    {
        var references = new List<string>();
        var from = 0;
        while (references.Count < MAX_REFERENCES
            && text.IndexOf("[[", from, StringComparison.Ordinal) is >= 0 and var start
            && text.IndexOf("]]", start, StringComparison.Ordinal) is >= 0 and var end)
        {
            references.Add(text[start..(end + 2)]);
            from = end + 2;
        }

        return references;
    }

    private LocalisationConfiguration.LanguageLookupSet? SetOf(LanguageId language) =>
        _localisationConfiguration.LanguageLookupSets.Find(s => s.Language == language);

    private void UpdateTextStyleSheet(LanguageId language)
    {
        Engine.Log.Info($"Language Changed to {language}");
        // Cleared first, so a language without a sheet, or whose sheet isn't found, gets the
        // canvases' sheet through TextStyleSheet instead of the previous language's.
        _languageStyleSheet = null;
        if (SetOf(language)?.TextStylesheet is not { Length: > 0 } path)
            return;

        Engine.Log.Info("Updating Language Stylesheet asset to:" + path);
        if (_assets.Resource(path) is { } markup)
            _languageStyleSheet = StyleSheet.Read(markup.Text);
    }
}

/// <summary>Shows a text that is no key as it is, so that finished texts can be handed over where keys are taken.</summary>
public sealed class PassthroughLocalisationProvider(
    LocalisationConfiguration localisationConfiguration,
    FoundationUserData foundationUserData,
    Device device,
    Fonts fonts,
    AssetStore assets,
    Canvases canvases,
    DLCDataManager? dlcDataManager = null)
    : LocalisationProvider(localisationConfiguration, foundationUserData, device, fonts, assets, canvases, dlcDataManager)
{
    /// <summary>
    /// Empty keys and keys known in either table take the usual path. Other text comes back without
    /// a warning and with its line break marks and references untouched, while the overload with
    /// values still fills its placeholders.
    /// </summary>
    public override string GetString(string? key) => string.IsNullOrEmpty(key) || ContainsString(key) ? base.GetString(key) : key;
}
