namespace Amberlea.TimeManagement;

/// <summary>Dates as seconds since the beginning of 1970, universal time.</summary>
public static class DateTimeExtensions
{
    public static DateTime ToDateTime(this long unixTimestamp) => DateTime.UnixEpoch.AddSeconds(unixTimestamp);

    /// <returns>Whole seconds, a half going to the even neighbour.</returns>
    public static long ToUnixTimestamp(this DateTime date) => (long)Math.Round(date.SecondsSinceEpoch());

    public static double SecondsSinceEpoch(this DateTime date) => (date.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds;
}
