using Amberlea.Tests.Engine;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Foundation.Localisation;

/// <summary>Durations in a language that has no words for them, so that keys stand in the texts.</summary>
public sealed class DurationTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly ILocalisationProvider _texts;

    public DurationTests()
    {
        _game.Runtime.Install(
            b => KeystrandGlobalInstaller.InstallBindings(b, new(new(), new() { GracefulLocalisation = true }, new(), TestContent.KEY)));
        _texts = _game.Runtime.Project.Resolve<ILocalisationProvider>();
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("0:00:01", true, true, "1 SECOND", "1s")]
    [InlineData("0:01:30.5", false, false, "90.5 SECONDS", "90.5s")]
    [InlineData("1.02:03:04", true, true, "1 DAY 2 HOURS 3 MINUTES 4 SECONDS", "1D 2H 3M 4S")]
    [InlineData("1.02:03:04", true, false, "1 DAY", "1D 2H 3M 4S")]
    [InlineData("0:05:30", true, false, "5 MINUTES 30 SECONDS", "5M 30S")]
    [InlineData("0:05:30", false, true, "5 MINUTES", "5M")]
    [InlineData("3:00:30", true, true, "3 HOURS", "3H 30S")]
    public void Durations_are_written_out_or_shortened(string time, bool seconds, bool allUnits, string words, string letters)
    {
        var span = TimeSpan.Parse(time, null);
        Assert.Equal(words, _texts.TimeSpanToLocalisedLongString(span, seconds, allUnits));
        Assert.Equal(letters, _texts.TimeSpanToLocalisedShortString(span, seconds));
    }
}
