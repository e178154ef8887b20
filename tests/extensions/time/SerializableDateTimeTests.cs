using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public class SerializableDateTimeTests
{
    [Theory]
    [InlineData("""{"_iDT":0}""", "1601-01-01T00:00:00.0000000Z", """{"_iDT":0}""")]
    [InlineData("""{"InternalDateTime":133542000000000000}""", "2024-03-06T12:00:00.0000000Z", """{"_iDT":133542000000000000}""")]
    [InlineData("""{"_iDT":9223372036854775807}""", "9999-12-31T23:59:59.9999999", """{"_iDT":2650467743999999999}""")]
    [InlineData("""{"_iDT":-1}""", "0001-01-01T00:00:00.0000000", """{"_iDT":-1}""")]
    public void Dates_are_stored_as_file_times(string text, string date, string stored)
    {
        foreach (var fill in new Action<object, string>[] { (target, json) => Json.Fill(target, json), PlainJson.Fill })
        {
            var time = new SerializableDateTime(DateTime.MinValue);
            fill(time, text);
            Assert.Equal(date, time.DateTime.ToString("O"));
            Assert.Equal(stored, Json.Write(time));
        }
    }

    [Fact]
    public void A_zeroed_date_stays_readable_until_it_is_loaded_again()
    {
        var date = new DateTime(2024, 3, 7, 0, 0, 0, DateTimeKind.Utc);
        var time = new SerializableDateTime(date);
        time.SetZero();
        Assert.True(time.IsZero());
        Assert.Equal(date, time);

        Json.Fill(time, "{}");
        Assert.Equal(1601, time.DateTime.Year);
    }
}
