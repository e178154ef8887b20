using Engine;

namespace Quillon.Keystrand.Localisation;

/// <summary>Texts by key in the player's language, with English behind it.</summary>
public interface ILocalisationProvider
{
    /// <summary>The language was switched and all texts of the new one are there.</summary>
    event Action<LanguageId>? OnLanguageChanged;

    /// <summary>The system texts are there, which the login screens use.</summary>
    event Action? OnCoreLocalisationReady;

    /// <summary>The game's texts are there.</summary>
    event Action? OnGameLocalisationsReady;

    LanguageId Language { get; }

    string LanguageCode { get; }

    bool IsCoreLocalisationReady { get; }

    bool IsGameLocalisationsReady { get; }

    /// <summary>Markup for rich text in this language.</summary>
    StyleSheet TextStyleSheet { get; }

    /// <summary>Whether the current language has the key.</summary>
    bool DoesKeyExist(string? key);

    /// <summary>Whether the current language or English has the key.</summary>
    bool ContainsString(string key);

    string GetString(string? key);

    /// <summary>The text with {0}, {1} and so on replaced.</summary>
    string GetString(string? key, params IReadOnlyList<string> strings);

    /// <summary>The English text.</summary>
    string GetStringFallBack(string key);

    void LoadSystemStrings();

    Task LoadLanguageStrings(CancellationToken cancellationToken, bool force);

    /// <summary>Puts downloaded texts over the packaged ones.</summary>
    void LoadDLCLanguageStrings();

    Task UpdateCurrentLanguage(LanguageId language, CancellationToken cancellationToken);

    /// <summary>The font that a language has in place of another; nothing if it keeps that one.</summary>
    Font? GetFontForLanguage(LanguageId language, Font currentFont);

    /// <summary>What a language has in place of a named asset; nothing if it keeps the usual one.</summary>
    Task<TObject?> GetObjectForLanguageAsync<TObject>(LanguageId language, string sourceName, CancellationToken cancellationToken)
        where TObject : class;
}
