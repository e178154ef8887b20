using Amberlea.Tests.Engine;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Tests.Foundation.Core;

public sealed class AnalyticsTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly TaskCompletionSource<bool> _check = new();
    private readonly TestAnalytics _service;
    private readonly AnalyticsManager _analytics;

    public AnalyticsTests()
    {
        _service = new(_check.Task);
        _analytics = new(_service);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Events_wait_for_the_service_and_come_in_order_as_they_were_logged()
    {
        List<EventParameter> parameters = [new("ItemID", "ITEM_001"), new("Count", 3), new("Share", 0.5)];
        _analytics.LogEvent("Gained", parameters);
        parameters.Clear();
        (_analytics.IsNewUser, _analytics.ENABLE_NEW_USER_ANALYTICS) = (true, true);
        _analytics.LogEventHCSink(5, "Hurry", new EventParameter("Where", "Garden"));
        _analytics.IsNewUser = false;
        Assert.Empty(_service.Logged);

        _check.SetResult(true);
        _game.Frame();
        _analytics.LogEvent("Later");
        _analytics.LogEvent("Empty", []);
        Assert.Equal(
            ["Gained ItemID=ITEM_001 Count=3 Share=0.5", "FTU_HCSink Amount=5 Purpose=Hurry Where=Garden", "Later", "Empty"],
            _service.Logged);
        Assert.Equal(
            ["Gained (ItemID=ITEM_001,Count=3,Share=0.5)", "FTU_HCSink (Amount=5,Purpose=Hurry,Where=Garden)", "Later", "Empty ()"],
            _game.Lines.Select(l => l.Text["Logging analytic event: ".Length..]));
        Assert.True(_service.CrashReportsEnabled);
    }

    [Fact]
    public void Without_the_service_nothing_is_sent_and_one_line_says_why()
    {
        _check.SetResult(false);
        _game.Frame();
        _analytics.LogEvent("Gained");
        Assert.Equal("Could not resolve all analytics dependencies: Unavailable", Assert.Single(_game.Lines).Text);
        Assert.Empty(_service.Logged);
    }
}
