/*
 * Turns a time span into text with unit words looked up through the localisation provider. The
 * long and medium forms share InWords and differ in their table of keys, while the short form
 * builds its own parts. Below ONLY_SECONDS the whole span is given in seconds; from there on,
 * parts of zero are left out.
 */
using System.Globalization;

namespace Quillon.Keystrand.Localisation;

/// <summary>Durations in the player's language. Below two minutes there are only seconds.</summary>
public static class LocalisedDurations
{
    private const int ONLY_SECONDS = 120;

    /// <summary>
    /// The order matters: singular and plural stand in pairs from days to seconds, so InWords finds
    /// a unit at 0, 2, 4 or 6 and its plural one place further. MEDIUM_UNITS has to keep the same
    /// order.
    /// </summary>
    private static readonly string[] LONG_UNITS = ["DAY", "DAYS", "HOUR", "HOURS", "MINUTE", "MINUTES", "SECOND", "SECONDS"];
    private static readonly string[] MEDIUM_UNITS =
    [
        "MED_DAY", "MED_DAYS", "MED_HOUR", "MED_HOURS", "MED_MIN", "MED_MINS", "MED_SEC", "MED_SECS",
    ];

    /// <returns>The short words for one day, for several, and so on down to seconds.</returns>
    public static string[] GetShortTimeSpanStrings(this ILocalisationProvider texts) =>
        [.. LONG_UNITS.Select(unit => texts.GetString("SHORT_" + unit))];

    /// <param name="includeSeconds">They only ever follow minutes.</param>
    /// <param name="includeAllTimeUnits">Otherwise the largest unit stands alone.</param>
    /// <returns>Such as "2 hours 5 minutes".</returns>
    public static string TimeSpanToLocalisedLongString(
        this ILocalisationProvider texts, TimeSpan time, bool includeSeconds, bool includeAllTimeUnits) =>
        InWords(texts, LONG_UNITS, time, includeSeconds, includeAllTimeUnits);

    /// <inheritdoc cref="TimeSpanToLocalisedLongString"/>
    /// <returns>Such as "2 hrs 5 mins".</returns>
    public static string TimeSpanToLocalisedMediumString(
        this ILocalisationProvider texts, TimeSpan time, bool includeSeconds, bool includeAllTimeUnits) =>
        InWords(texts, MEDIUM_UNITS, time, includeSeconds, includeAllTimeUnits);

    /// <returns>Such as "2h 5m".</returns>
    public static string TimeSpanToLocalisedShortString(this ILocalisationProvider texts, TimeSpan time, bool includeSeconds)
    {
        if (time.TotalSeconds < ONLY_SECONDS)
            return TotalSeconds(time) + "s";

        (int Count, string Unit)[] parts =
        [
            (time.Days, "D"), (time.Hours, "H"), (time.Minutes, "M"), (includeSeconds ? time.Seconds : 0, "S"),
        ];
        return string.Join(' ', parts.Where(p => p.Count >= 1).Select(p => p.Count + texts.GetString(p.Unit)));
    }

    private static string InWords(ILocalisationProvider texts, string[] units, TimeSpan time, bool includeSeconds, bool includeAllTimeUnits)
    {
        // 90 seconds take the plural at index 7; 1 second or less takes the singular at 6.
        if (time.TotalSeconds < ONLY_SECONDS)
            return $"{TotalSeconds(time)} {texts.GetString(units[time.TotalSeconds > 1 ? 7 : 6])}";

        var minutes = Part(time.Minutes, 4);
        // Seconds are joined to the minutes, so they vanish when the minutes are zero, and "5
        // minutes 30 seconds" counts as one part below.
        if (minutes is not null && includeSeconds && Part(time.Seconds, 6) is { } seconds)
            minutes += " " + seconds;
        var parts = new[] { Part(time.Days, 0), Part(time.Hours, 2), minutes }.OfType<string>();
        // From 120 seconds on, days, hours or minutes reach at least 1, so there is a first part
        // to take. For 2 hours and 5 minutes that is "2 hours".
        return string.Join(' ', includeAllTimeUnits ? parts : parts.Take(1));

        string? Part(int count, int unit) => count < 1 ? null : $"{count} {texts.GetString(units[count == 1 ? unit : unit + 1])}";
    }

    private static string TotalSeconds(TimeSpan time) => time.TotalSeconds.ToString(CultureInfo.InvariantCulture);
}
