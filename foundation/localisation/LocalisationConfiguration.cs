namespace Quillon.Keystrand.Localisation;

/// <summary>Which languages there are, and what each of them replaces.</summary>
public sealed class LocalisationConfiguration
{
    public static LanguageId DefaultLanguage => LanguageId.English;

    /// <summary>Any other language becomes English.</summary>
    public LanguageId[] SupportedLanguages { get; init; } = [LanguageId.English];

    /// <summary>Off: always English.</summary>
    public bool EnableLocalisation { get; init; }

    /// <summary>A text that is no key is shown as it is.</summary>
    public bool GracefulLocalisation { get; init; }

    public List<LanguageLookupSet> LanguageLookupSets { get; init; } = [];

    public List<LocalisationSpreadsheetDefinition> LocalisationSpreadsheets { get; init; } = [];

    public List<string> GetLocalisationSheetList() => [.. LocalisationSpreadsheets.SelectMany(s => s.SheetTabs).Select(t => t.TabName)];

    public string GetConnectionPathForTab(string tabName) =>
        LocalisationSpreadsheets.Find(s => s.SheetTabs.Exists(t => t.TabName == tabName))?.ConnectionPath ?? "";

    public LocalisationSpreadsheetTab? GetTabDetails(string tabName) =>
        LocalisationSpreadsheets.SelectMany(s => s.SheetTabs).FirstOrDefault(t => t.TabName == tabName);

    /// <summary>What one language has of its own.</summary>
    public sealed class LanguageLookupSet
    {
        public LanguageId Language { get; init; }

        /// <summary>Key of its style sheet for rich text; empty for the usual one.</summary>
        public string TextStylesheet { get; init; } = "";

        public List<ItemReplacement> ItemReplacements { get; init; } = [];

        public ItemReplacement? GetItemReplacement(string sourceItem) => ItemReplacements.Find(r => r.SourceName == sourceItem);
    }

    /// <summary>An asset that stands in a language for another one.</summary>
    /// <param name="SourceName">A font's name, or the name by which a picture is asked for.</param>
    /// <param name="IsAddressable">Loaded by key; otherwise it's a packaged resource.</param>
    public sealed record ItemReplacement(string SourceName, string Replacement, bool IsAddressable = true);
}

/// <summary>A sheet in which texts are maintained.</summary>
public sealed record LocalisationSpreadsheetDefinition(string SheetName, string ConnectionPath, List<LocalisationSpreadsheetTab> SheetTabs);

/// <summary>A group of texts, and the first part of its tables' names.</summary>
public sealed record LocalisationSpreadsheetTab(string TabName, string AssetPath = "", bool IsAddressable = true);
