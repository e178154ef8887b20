namespace Amberlea.UI;

/// <summary>Mends sentences that were joined from several texts.</summary>
public static class LanguageConnectionOperator
{
    private static readonly string[] NO_BLANK_LANGUAGE_CODES = ["zh-Hans", "zh-Hant", "ja"];

    /// <summary>Takes the blanks out where a language writes without them.</summary>
    public static string GetPolishedConnectedLocalizedContent(string originalContent, string languageCode) =>
        NO_BLANK_LANGUAGE_CODES.Contains(languageCode, StringComparer.Ordinal)
            ? originalContent.Replace(" ", "", StringComparison.Ordinal)
            : originalContent;
}
