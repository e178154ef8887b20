using Amberlea.Tests.Engine;
using Hubline.Data;
using Hubline.Data.Enums;

namespace Amberlea.Tests.Platform;

public sealed class PlatformSettingsTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(5, null)]
    [InlineData(25, "at/b")]
    [InlineData(30, "at/d")]
    public void The_newest_content_that_is_not_too_new_is_taken(int build, string? address)
    {
        var settings = new PlatformSettingsManager(_game.Runtime.Clock)
        {
            Data = new()
            {
                dlc_url = "at/",
                settings = new()
                {
                    dlcVersionsiOS =
                    [
                        new() { maxBuild = 30, dlcVersion = "c" }, new() { maxBuild = 20, dlcVersion = "b" },
                        new() { maxBuild = 10, dlcVersion = "a" }, new() { maxBuild = 30, dlcVersion = "d" },
                    ],
                },
            },
        };
        Assert.Equal(address, settings.GetDLCEndPoint(build));
    }

    [Fact]
    public void The_first_live_event_of_a_known_kind_counts()
    {
        var now = _game.Runtime.Clock.DeviceTime.ToUnixTimeSeconds();
        var settings = new PlatformSettingsManager(_game.Runtime.Clock)
        {
            Data = new()
            {
                settings = new()
                {
                    platformSettings = new()
                    {
                        Wingdale = new()
                        {
                            calendar =
                            [
                                new() { id = "over", type = "event", startTime = 0, endTime = now },
                                new() { id = "odd", type = "parade", startTime = 0, endTime = now + 60 },
                                new() { id = "bonus", type = "weekendBonus", startTime = now, endTime = now + 60 },
                                new() { id = "event", type = "event", startTime = 0, endTime = now + 60 },
                            ],
                        },
                    },
                },
            },
        };
        Assert.Equal(
            (CalendarEventType.Bonus, "odd"),
            (settings.GetActiveEventTypeForGame(QuillonGame.Wingdale), settings.GetActiveEventCalendarItem(QuillonGame.Wingdale)!.id));
        Assert.Equal(
            (CalendarEventType.None, false),
            (settings.GetActiveEventTypeForGame(QuillonGame.Amberlea), settings.IsEventActiveForGame(QuillonGame.Amberlea)));
    }
}
