using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public sealed class StringExtensionsTests
{
    [Theory]
    [InlineData(999, "999", "999")]
    [InlineData(1500, "1.5K", "1,500")]
    [InlineData(-2500, "-2.5K", "-2,500")]
    [InlineData(1234567, "1.23M", "1,234,567")]
    [InlineData(int.MinValue, "-2.15B", "-2,147,483,648")]
    [InlineData(0, "0", "0")]
    public void Numbers_are_shown_short_or_grouped(int value, string brief, string grouped)
    {
        Assert.Equal(brief, value.CreateMinifiedValue());
        Assert.Equal(grouped, StringExtensions.AddCommasToNumber(value));
    }

    [Fact]
    public void A_better_value_stands_under_the_old_one()
    {
        Assert.Equal("<s>1.5K</s>\n3K", 1500.CreateBuffedValue(3000));
        Assert.Equal("<s>1,500</s>\n3,000", 1500.CreateBuffedValue(3000, minified: false));
        Assert.Equal("100", 100.CreateBuffedValue(100));
        Assert.Equal("100", 100.CreateBuffedValue());
    }

    [Theory]
    [InlineData("MaxHealth", "Max Health")]
    [InlineData("HUDPanel", "HUDPanel")]
    [InlineData("a B cD", "a B c D")]
    [InlineData(null, "")]
    public void Words_are_parted_at_capitals(string? text, string expected) => Assert.Equal(expected, text.AddSpacesToSentence());
}
