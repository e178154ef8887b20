using Amberlea.TimeManagement;
using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public class TimeTextsTests
{
    private static readonly string[] WORDS = ["day", "days", "hour", "hours", "min", "mins", "sec", "secs"];

    [Theory]
    [InlineData("0:00:00", "00:00", "00:00", "", "00:00", "", "", "")]
    [InlineData("0:05:03", "05:03", "05:03", " 5 mins 3 secs", "5 minutes", "5m3s", "5 mins 3 secs", "5mins3secs")]
    [InlineData("2:00:05", "02:00:05", "02:00:05", " 2 hrs 5 secs", "2 hours", "2h", "2 hours 5 secs", "2hours")]
    [InlineData("1.01:02:01", "1:01:02:01", "01:01:02:01", "1 day 1 hr 2 mins 1 sec", "1 hour", "1d1h", "1 hour 2 mins 1 sec", "1day1hour")]
    public void Durations_have_their_texts(
        string span, string pretty, string brief, string full, string hours, string compact, string translated, string localised)
    {
        var time = TimeSpan.Parse(span, null);
        Assert.Equal(
            [pretty, brief, full, hours, compact, translated, localised],
            [time.ToPrettyString(), time.ToShortString(), time.ToLongString(), time.ToHourString(), time.ToHoursHrsMinsSecs(),
                time.ToHoursHrsMinsSecsTranslated(WORDS[2..]), time.ToDaysHoursHrsMinsSecsLocalised(WORDS)]);
    }

    [Theory]
    [InlineData(23, 22, 7, 31)]
    [InlineData(6, 22, 7, 7)]
    [InlineData(12, 22, 7, 12)]
    [InlineData(12, 10, 14, 14)]
    [InlineData(14, 10, 14, 14)]
    [InlineData(5, 5, 5, 5)]
    public void Dates_leave_a_part_of_the_day(int hour, int from, int to, int expected)
    {
        var day = new DateTime(2024, 3, 7);
        Assert.Equal(day.AddHours(expected), day.AddHours(hour).SkipTimeOfDaySegment(from, to));
        Assert.Throws<InvalidOperationException>(() => day.SkipTimeOfDaySegment(from, 24));
    }

    [Fact]
    public void Dates_are_rounded_and_counted_in_seconds()
    {
        var time = new DateTime(2024, 3, 7, 10, 15, 0, DateTimeKind.Utc);
        Assert.Equal(time.AddMinutes(15), time.RoundUp(TimeSpan.FromMinutes(30)));
        Assert.Equal(time.AddMinutes(-15), time.RoundDown(TimeSpan.FromHours(1)));
        Assert.Equal(time.Date.AddDays(1), time.Midnight().Midnight());
        Assert.Equal("3/7/24", time.ConvertDateTimeToDDMMYY());

        Assert.Equal(2, DateTime.UnixEpoch.AddSeconds(2.5).ToUnixTimestamp());
        Assert.Equal(4, DateTime.UnixEpoch.AddSeconds(3.5).ToUnixTimestamp());
        Assert.Equal(time, time.ToUnixTimestamp().ToDateTime());
        Assert.Equal(time.ToLocalTime(), time.ToUnixTimestamp().FromUnixEpochToLocal());
    }

    private sealed class Plan
    {
        public Preproduction.Serialization.SerializableDateTime Begin = new(DateTime.UnixEpoch.AddSeconds(90));
        public Preproduction.Serialization.SerializableTimeSpan Length = new(TimeSpan.FromSeconds(2.5));
    }

    [Fact]
    public void Planned_times_are_stored_as_seconds()
    {
        const string TEXT = """{"Begin":{"unixTimestamp":90},"Length":{"ts":2}}""";
        Assert.Equal(TEXT, PlainJson.Write(new Plan()));

        var plan = PlainJson.Read<Plan>(TEXT)!;
        Assert.Equal((DateTime.UnixEpoch.AddSeconds(90), TimeSpan.FromSeconds(2)), (plan.Begin.DateTime, plan.Length.TimeSpan));
    }
}
