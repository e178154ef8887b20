using Amberlea.Tests.Engine;
using Quillon.Keystrand.Core;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers;
using Quillon.Keystrand.UI;
using Quillon.Keystrand.Utilities;
using Quillon.Kilnwork;

namespace Amberlea.Tests.Foundation.Core;

public sealed class FoundationCoreTests : IDisposable
{
    private readonly FoundationGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_first_start_finds_no_settings_and_the_next_one_those_that_were_saved()
    {
        Assert.Contains(_game.Frames.Lines, l => l.Text.Contains("Data file doesn't exist", StringComparison.Ordinal));
        _game.Settings.MusicVolume.Value = 0.25f;
        _game.Settings.SaveState(true);
        _game.Restart();
        Assert.Equal((0.25f, 0.5f), (_game.Settings.MusicVolume.Value, _game.Settings.AudioVolume.Value));
    }

    [Fact]
    public void A_start_that_failed_can_be_made_again_and_two_at_once_share_one_view()
    {
        var loads = 0;
        _game.Runtime.Scenes.Register(nameof(FoundationCoreView), () => new TestRuntime.Described(
            s => (loads++ > 0 ? s.Add("View") : throw new InvalidDataException("broken")).Add<FoundationCoreView>(), null));
        _game.Frames.Await(_game.Get<ISceneLoader>().UnloadUIAsync(nameof(FoundationCoreView), null));

        var core = _game.Get<FoundationCore>();
        var focus = new List<bool>();
        core.OnAppFocusChange += focus.Add;
        Assert.All(StartTwice(), t => Assert.True(t.IsFaulted));
        Assert.All(StartTwice(), t => Assert.Null(t.Exception));
        Assert.Equal(2, loads);
        _game.Runtime.ChangeFocus(false);
        Assert.Equal([false], focus);

        Task[] StartTwice()
        {
            Task[] starts = [core.InitialiseAsync(), core.InitialiseAsync()];
            _game.Frames.Frame(3);
            return starts;
        }
    }

    [Fact]
    public void The_servers_time_goes_on_with_real_seconds()
    {
        var time = _game.Get<TimeManager>();
        _game.Frames.Frame(seconds: 12.9 - _game.Runtime.Clock.SecondsSinceStart);
        time.SetEpoch(1000);
        _game.Frames.Frame(seconds: 7.3);
        Assert.Equal(1008, time.GetCurrentTimestamp());
        time.AddTimeCheated(TimeSpan.FromSeconds(-90.9));
        Assert.Equal(DateTime.UnixEpoch.AddSeconds(918), time.GetCheatedDateTime());

        time.Invalidate();
        Assert.Equal(8, time.GetCurrentTimestamp());
        Assert.Equal(LogLevel.Warning, _game.Frames.Lines[^1].Level);
    }

    [Fact]
    public void Whoever_joins_or_leaves_during_a_signal_does_so_for_the_next_one()
    {
        var (events, heard) = (new EventBus(), new List<string>());
        events.AddListener(GlobalEventType.ButtonClicked, Leave);
        events.AddListener(GlobalEventType.ButtonClicked, Stay);
        events.AddListener(GlobalEventType.ButtonClicked, Stay);
        events.FireEvent(GlobalEventType.ButtonClicked);
        Assert.Equal(["leave", "stay", "stay"], heard);

        events.RemoveListener(GlobalEventType.ButtonClicked, Stay);
        events.RemoveListener(GlobalEventType.UIOpen, Stay);
        events.FireEvent(GlobalEventType.ButtonClicked);
        events.FireEvent(GlobalEventType.UIOpen);
        Assert.Equal(["leave", "stay", "stay", "stay", "join"], heard);

        void Stay() => heard.Add("stay");

        void Leave()
        {
            heard.Add("leave");
            events.RemoveListener(GlobalEventType.ButtonClicked, Leave);
            events.AddListener(GlobalEventType.ButtonClicked, () => heard.Add("join"));
        }
    }

    [Theory]
    [InlineData(1080, 1920, 0)]
    [InlineData(1536, 2048, 1)]
    [InlineData(1920, 1080, 1)]
    [InlineData(900, 900, 1)]
    public void A_view_is_measured_by_its_height_unless_the_window_is_narrow(int width, int height, float match)
    {
        Canvas canvas = null!;
        _game.Frames.Load(s => (canvas = s.AddCanvas("Canvas")).Object.Add<View>());
        _game.Runtime.Screen.Size = new(width, height);
        _game.Frames.Frame();
        Assert.Equal(match, canvas.Match);
    }

    [Fact]
    public void Libraries_log_with_a_level_and_what_it_is_about_and_never_assert()
    {
        var bee = _game.Frames.Load(s => s.Add("Bee")).Roots[0];
        _game.Frames.Lines.Clear();
        CLog.LogFormat(LogLevel.Warning, LogOption.NoStacktrace, bee, "{0} of {1}", 1, 2.5);
        CLog.LogErrorFormat(bee, "{0}", "tired");
        CLog.LogFormat("{0}", "plain");
        CLog.LogException(new InvalidDataException("broken"), bee);
        CLog.Assert(false, "nothing");
        CLog.LogAssertionFormat("{0}", "nothing");
        Assert.Equal(
            [(LogLevel.Warning, "1 of 2.5", bee), (LogLevel.Error, "tired", bee), (LogLevel.Log, "plain", null),
                (LogLevel.Exception, "InvalidDataException: broken", bee)],
            _game.Frames.Lines.Select(l => (l.Level, l.Text, l.Context)));
    }

    [Fact]
    public void Developer_switches_work_only_behind_their_master()
    {
        var build = new BuildConfiguration { EnableDeveloperFeatures = false, StagingServer = true, DebugMenu = true };
        Assert.False(build.UseStagingServer || build.DebugMenuEnabled || build.IsProductionSetupCorrect());
        Assert.Equal("Debug options: Dev Menu Enabled, Use Staging Server, ", build.GetDebugOptionsSet());
        Assert.True(new BuildConfiguration { EnableDeveloperFeatures = false }.IsProductionSetupCorrect());
    }

    [Theory]
    [InlineData("bee.keeper+tag@hive.example.org", true)]
    [InlineData("\"a bee\"@HIVE.example", true)]
    [InlineData("@hive.example", true)]
    [InlineData(".bee@hive.example", false)]
    [InlineData("bee..keeper@hive.example", false)]
    [InlineData("bee.@hive.example", false)]
    [InlineData("bee@h.example", false)]
    [InlineData("bee@hive.e", false)]
    [InlineData("bee@hive.example ", false)]
    public void Addresses_are_known_by_their_form(string text, bool isAddress) =>
        Assert.Equal(isAddress, RegexUtility.IsValidEmailString(text));

    private sealed class View : UIViewBase;
}
