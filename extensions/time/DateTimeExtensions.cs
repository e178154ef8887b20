namespace Quillon.Extensions;

public static class DateTimeExtensions
{
    public static DateTime FromUnixEpochToLocal(this uint unixEpochTime) => FromUnixEpochToLocal((long)unixEpochTime);

    public static DateTime FromUnixEpochToLocal(this long unixEpochTime) => DateTime.UnixEpoch.AddSeconds(unixEpochTime).ToLocalTime();

    /// <returns>Month, day and year, such as "3/7/24" for the seventh of March.</returns>
    public static string ConvertDateTimeToDDMMYY(this DateTime dateTime) => $"{dateTime.Month}/{dateTime.Day}/{dateTime.Year % 100}";

    /// <returns>The next multiple of the span, or the date itself if it is one.</returns>
    public static DateTime RoundUp(this DateTime dateTime, TimeSpan span) =>
        span == TimeSpan.Zero ? dateTime : new((dateTime.Ticks + span.Ticks - 1) / span.Ticks * span.Ticks, dateTime.Kind);

    public static DateTime RoundDown(this DateTime dateTime, TimeSpan span) =>
        span == TimeSpan.Zero ? dateTime : new(dateTime.Ticks / span.Ticks * span.Ticks, dateTime.Kind);

    /// <returns>The coming midnight, or the date itself if it is one.</returns>
    public static DateTime Midnight(this DateTime dateTime) => dateTime.RoundUp(TimeSpan.FromDays(1));

    /// <summary>Moves a date that lies between two hours of the day, such as those of the night, to the end of that time.</summary>
    public static DateTime SkipTimeOfDaySegment(this DateTime time, double hourFrom, double hourTo)
    {
        if (hourFrom is not (>= 0 and < 24) || hourTo is not (>= 0 and < 24))
            throw new InvalidOperationException("hourFrom and hourTo must be in the range [0,24)");

        var hour = time.TimeOfDay.TotalHours;
        if (hourTo >= hourFrom)
            return hour < hourFrom || hour >= hourTo ? time : time.AddHours(hourTo - hour);

        return hour >= hourTo && hour < hourFrom ? time : time.AddHours((hourTo + 24 - hour) % 24);
    }
}
