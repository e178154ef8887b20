namespace Quillon.Extensions;

/// <summary>Durations as English texts, and as texts made of given words.</summary>
public static class TimeSpanExtension
{
    /// <returns>"04:10", "03:20:00" or "2:05:00:00".</returns>
    public static string ToPrettyString(this TimeSpan span) => span switch
    {
        { Days: > 0 } => $"{span.Days}:{span.Hours:00}:{span.Minutes:00}:{span.Seconds:00}",
        { Hours: > 0 } => $"{span.Hours:00}:{span.Minutes:00}:{span.Seconds:00}",
        _ => $"{span.Minutes:00}:{span.Seconds:00}",
    };

    public static string ToShortString(this TimeSpan span) => span.ToString(
        span.Days != 0 ? @"dd\:hh\:mm\:ss" : span.Hours != 0 ? @"hh\:mm\:ss" : @"mm\:ss", null);

    /// <returns>"1 day 2 hrs 3 mins 4 secs"; a text without days begins with a space.</returns>
    public static string ToLongString(this TimeSpan span)
    {
        return (span.Days >= 1 ? Part(span.Days, "day") : "")
            + Spaced(span.Hours, "hr") + Spaced(span.Minutes, "min") + Spaced(span.Seconds, "sec");

        static string Part(int count, string word) => $"{count} {word}{(count > 1 ? "s" : "")}";
        static string Spaced(int count, string word) => count > 0 ? $" {Part(count, word)}" : "";
    }

    /// <summary>Looks at the hours of the day and below; whole days don't show.</summary>
    public static string ToHourString(this TimeSpan span) => span switch
    {
        { Hours: >= 2 } => $"{span.Hours} hours",
        { Hours: 1 } => "1 hour",
        { Minutes: >= 1 } => $"{span.Minutes} minutes",
        _ => span.ToPrettyString(),
    };

    /// <returns>At most two units, such as "2d5h", "4m10s" or "45s".</returns>
    public static string ToHoursHrsMinsSecs(this TimeSpan span) => TwoUnits(span, "d", "d", "h", "h", "m", "m", "s", "s");

    /// <param name="words">hour, hours, minute, minutes, second, seconds.</param>
    public static string ToHoursHrsMinsSecsTranslated(this TimeSpan span, params string[] words)
    {
        int[] counts = [span.Hours, span.Minutes, span.Seconds];
        return string.Join(' ', counts
            .Select((count, i) => count > 0 ? $"{count} {words[(2 * i) + (count == 1 ? 0 : 1)]}" : null)
            .OfType<string>());
    }

    /// <summary>At most two units; the words bring their own spaces.</summary>
    /// <param name="words">day, days, hour, hours, minute, minutes, second, seconds.</param>
    public static string ToDaysHoursHrsMinsSecsLocalised(this TimeSpan span, params string[] words) => TwoUnits(span, words);

    /// <summary>The largest unit and the one below it.</summary>
    private static string TwoUnits(TimeSpan span, params string[] words)
    {
        int[] counts = [span.Days, span.Hours, span.Minutes, span.Seconds];
        var first = Math.Min(Array.FindIndex(counts, count => count >= 1) is var found and >= 0 ? found : 2, 2);
        return Unit(first) + Unit(first + 1);

        string Unit(int i) => counts[i] >= 1 ? counts[i] + words[(2 * i) + (counts[i] == 1 ? 0 : 1)] : "";
    }
}

public class TimeUtils
{
    public static TimeSpan SecondsToTimeSpan(int seconds) => new(0, 0, seconds);

    public static string SecondsToTimeLeftLongString(int seconds) => SecondsToTimeSpan(seconds).ToLongString();

    public static string SecondsToTimeLeftString(int seconds) => SecondsToTimeSpan(seconds).ToShortString();
}
