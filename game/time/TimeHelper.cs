using Quillon.Keystrand.Localisation;

namespace Amberlea.Time;

/// <summary>Durations as the short texts of the screens. What lies below zero reads as zero.</summary>
public sealed class TimeHelper(ILocalisationProvider localisationProvider)
{
    private const string DAY = "TIME_TAIL_DAY";
    private const string HOUR = "TIME_TAIL_HOUR";
    private const string MINUTE = "TIME_TAIL_MINUTE";
    private const string SECOND = "TIME_TAIL_SECOND";

    /// <returns>Every unit that isn't zero, such as "1d 5m".</returns>
    public string GetPreviewTimeString(TimeSpan time, bool includeSeconds)
    {
        (int Count, string Tail)[] units =
        [
            (time.Days, DAY), (time.Hours, HOUR), (time.Minutes, MINUTE), (includeSeconds ? time.Seconds : 0, SECOND),
        ];
        return string.Join(' ', units.Where(unit => unit.Count > 0).Select(unit => Unit(unit.Count, unit.Tail)));
    }

    /// <returns>One unit, or two where the larger one says too little: "2 days", "3h", "1h 20m", "12m", "4m 59s".</returns>
    public string GetShortPreviewTimeString(TimeSpan time) => AtLeastZero(time) switch
    {
        { Days: >= 1 } days => Days(days.Days),
        { Hours: >= 2 } hours => Unit(hours.Hours, HOUR),
        { Hours: 1 } hour => $"{Unit(1, HOUR)} {Unit(hour.Minutes, MINUTE)}",
        { Minutes: >= 5 } minutes => Unit(minutes.Minutes, MINUTE),
        { Minutes: >= 1 } minutes => $"{Unit(minutes.Minutes, MINUTE)} {Unit(minutes.Seconds, SECOND)}",
        var seconds => Unit(seconds.Seconds, SECOND),
    };

    /// <returns>A running clock without leading zeros: "1:02:03:04", "5:09", "9".</returns>
    public string GetActiveTimeString(TimeSpan time, bool includeSeconds)
    {
        time = AtLeastZero(time);
        var large = time switch
        {
            { Days: >= 1 } => $"{time.Days}:{time.Hours:00}:{time.Minutes:00}",
            { Hours: >= 1 } => $"{time.Hours}:{time.Minutes:00}",
            { Minutes: >= 1 } => $"{time.Minutes}",
            _ => "",
        };
        return !includeSeconds ? large : large == "" ? $"{time.Seconds}" : $"{large}:{time.Seconds:00}";
    }

    /// <returns>A running clock, and "9s" in its last minute, since a lone number says too little.</returns>
    public string GetCountdownString(TimeSpan time) =>
        AtLeastZero(time) < TimeSpan.FromMinutes(1) ? GetShortPreviewTimeString(time) : GetActiveTimeString(time, includeSeconds: true);

    /// <returns>"2 days", and "05:07:09" on the last one.</returns>
    public string GetEventCountdownTimeString(TimeSpan time)
    {
        time = AtLeastZero(time);
        return time.Days >= 1 ? Days(time.Days) : $"{time:hh\\:mm\\:ss}";
    }

    /// <returns>The beginning of a day, in the date's own kind of time.</returns>
    public DateTime GetMidnightDateTime(DateTime date, int daysAhead) => date.Date.AddDays(daysAhead);

    private static TimeSpan AtLeastZero(TimeSpan time) => time < TimeSpan.Zero ? TimeSpan.Zero : time;

    private string Unit(int count, string tail) => $"{count}{localisationProvider.GetString(tail)}";

    private string Days(int count) => localisationProvider.GetString(count == 1 ? "TIME_DAY" : "TIME_DAY_PLURAL", $"{count}");
}
