/*
 * Turns names and numbers into display text and offers a few case-blind or whitespace helpers for
 * strings. Numbers are formatted with the current culture, so separators differ between machines.
 * CreateBuffedValue picks between the shortened and the comma form and delegates to the methods
 * for these.
 */
using System.Globalization;
using System.Text;

namespace Quillon.Extensions;

public static class StringExtensions
{
    /// <summary>
    /// Must stay in descending order, since the first threshold reached wins: with "K" first,
    /// 2,000,000 would give "2000K".
    /// </summary>
    private static readonly (long Threshold, string Suffix)[] MAGNITUDES = [(1_000_000_000, "B"), (1_000_000, "M"), (1_000, "K")];

    public static bool CaseInsensitiveContains(
        this string text, string value, StringComparison stringComparison = StringComparison.CurrentCultureIgnoreCase) =>
        text.Contains(value, stringComparison);

    /// <returns>"Max Health" for "MaxHealth"; capitals in a row stay together.</returns>
    public static string AddSpacesToSentence(this string? text)
    {
        var spaced = new StringBuilder();
        foreach (var letter in text ?? "")
        {
            // Looks at the last character written, so existing spaces aren't doubled and
            // "HTTPServer" stays whole.
            if (char.IsUpper(letter) && spaced.Length > 0 && spaced[^1] != ' ' && !char.IsUpper(spaced[^1]))
                spaced.Append(' ');
            spaced.Append(letter);
        }

        return spaced.ToString();
    }

    /// <summary>
    /// The format "#,###" yields an empty text for 0, hence the separate case.
    /// </summary>
    public static string AddCommasToNumber(this long value) => value == 0 ? "0" : value.ToString("#,###", CultureInfo.CurrentCulture);

    /// <returns>"1.5K", "2M", or the number itself below a thousand.</returns>
    public static string CreateMinifiedValue(this int value)
    {
        foreach (var (threshold, suffix) in MAGNITUDES)
        {
            // Widened to long because Math.Abs throws on int.MinValue. The suffix is chosen before
            // rounding, so 999,999 gives "1000K".
            if (Math.Abs((long)value) >= threshold)
                return Math.Round(value / (double)threshold, 2).ToString(CultureInfo.CurrentCulture) + suffix;
        }

        return value.ToString(CultureInfo.CurrentCulture);
    }

    /// <summary>The value, or struck through above its better one.</summary>
    /// <param name="buffedValue">Negative for none.</param>
    public static string CreateBuffedValue(this int originalValue, int buffedValue = -1, bool minified = true)
    {
        // For 1500 and 2000, minified, this gives "<s>1.5K</s>", a line break and "2K".
        return buffedValue < 0 || buffedValue == originalValue
            ? Text(originalValue)
            : $"<s>{Text(originalValue)}</s>\n{Text(buffedValue)}";

        string Text(int value) => minified ? value.CreateMinifiedValue() : AddCommasToNumber(value);
    }

    public static string RemoveWhitespace(this string input) => string.Concat(input.Where(letter => !char.IsWhiteSpace(letter)));

    public static string FirstLetterToUpperCase(this string? s) => string.IsNullOrEmpty(s) ? "" : char.ToUpperInvariant(s[0]) + s[1..];

    /// <returns>-1 when no element equals the value.</returns>
    public static int IndexOfCaseInsensitive(this string[] array, string value) =>
        Array.FindIndex(array, text => string.Equals(text, value, StringComparison.OrdinalIgnoreCase));
}
