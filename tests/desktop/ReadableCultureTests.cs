using Amberlea.Desktop;

namespace Amberlea.Tests.Desktop;

public sealed class ReadableCultureTests
{
    [Theory]
    [InlineData("de-DE", "1.234,5")]
    [InlineData("fr-FR", "1\u202F234,5")]
    [InlineData("sv-SE", "1\u00A0234,5")]
    [InlineData("ar-EG", "1,234.5")]
    [InlineData("fa-IR", "1,234.5")]
    public void Numbers_have_only_signs_that_the_game_can_write(string system, string number) =>
        Assert.Equal(number, 1234.5.ToString("N1", ReadableCulture.Of(new(system))));
}
