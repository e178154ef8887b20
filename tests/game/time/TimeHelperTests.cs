using Amberlea.Tests.Engine;
using Amberlea.Tests.Foundation;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Time;

public sealed class TimeHelperTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly TimeHelper _texts;

    public TimeHelperTests()
    {
        var localisation = new LocalisationConfiguration { LocalisationSpreadsheets = [new("Texts", "", [new("Game")])] };
        _game.Runtime.Install(
            bindings => KeystrandGlobalInstaller.InstallBindings(bindings, new(new(), localisation, new(), TestContent.KEY)));
        var provider = _game.Runtime.Project.Resolve<ILocalisationProvider>();
        var loaded = provider.LoadLanguageStrings(default, true);
        _game.Frame(5);
        loaded.GetAwaiter().GetResult();
        _texts = new(provider);
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("1.02:03:04", "1d 2h 3m 4s", "1 day", "1:02:03:04", "1 day")]
    [InlineData("3.00:05:30", "3d 5m 30s", "3 days", "3:00:05:30", "3 days")]
    [InlineData("23:59:59", "23h 59m 59s", "23h", "23:59:59", "23:59:59")]
    [InlineData("02:05:09", "2h 5m 9s", "2h", "2:05:09", "02:05:09")]
    [InlineData("01:00:00", "1h", "1h 0m", "1:00:00", "01:00:00")]
    [InlineData("00:05:09", "5m 9s", "5m", "5:09", "00:05:09")]
    [InlineData("00:04:00", "4m", "4m 0s", "4:00", "00:04:00")]
    [InlineData("00:00:10.9", "10s", "10s", "10", "00:00:10")]
    [InlineData("-1.00:00:05", "", "0s", "0", "00:00:00")]
    public void Durations_read_as_the_screens_show_them(string span, string preview, string shortPreview, string running, string countdown)
    {
        var time = TimeSpan.Parse(span, null);
        Assert.Equal(
            (preview, shortPreview, running, countdown),
            (
                _texts.GetPreviewTimeString(time, true),
                _texts.GetShortPreviewTimeString(time),
                _texts.GetActiveTimeString(time, true),
                _texts.GetEventCountdownTimeString(time)));
    }

    [Fact]
    public void Seconds_can_be_left_out()
    {
        Assert.Equal("2:05", _texts.GetActiveTimeString(new(2, 5, 9), false));
        Assert.Equal("", _texts.GetActiveTimeString(new(0, 0, 40), false));
        Assert.Equal("1d 5m", _texts.GetPreviewTimeString(new(1, 0, 5, 30), false));
    }
}
