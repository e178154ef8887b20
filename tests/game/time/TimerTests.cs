using Amberlea.TimeManagement;

namespace Amberlea.Tests.Time;

public sealed class TimerTests : IDisposable
{
    private readonly GameClock _clock = new();
    private readonly List<string> _told = [];

    public void Dispose() => _clock.Dispose();

    [Fact]
    public void A_saved_timer_goes_on_where_it_would_have_been()
    {
        var timer = _clock.Get<Timer.Factory>().Create(90, () => _told.Add("first"));
        _clock.Game.Frame(seconds: 30);
        var saved = Json.Write(timer.Model);
        Assert.Equal("""{"Duration":90.0,"StartTime":"2030-05-01T12:00:00Z"}""", saved);

        _clock.Restart();
        _clock.Game.Frame(seconds: 100);
        Assert.Empty(_told);

        using var later = new GameClock();
        later.Server.SetEpoch(GameClock.START.AddSeconds(60).ToUnixTimestamp());
        var resumed = later.Get<Timer.ExistingFactory>().Create(Json.Read<TimerBaseModel>(saved)!, () => _told.Add("resumed"));
        later.Game.Frame(seconds: 29);
        Assert.Equal((1, false), (resumed.SecondsRemaining, resumed.IsComplete));
        later.Game.Frame(seconds: 1);
        later.Game.Frame(seconds: 500);
        Assert.Equal(["resumed"], _told);

        later.Get<Timer.ExistingFactory>().Create(resumed.Model, () => _told.Add("over before it was made"));
        Assert.Equal(["resumed", "over before it was made"], _told);
    }

    [Theory]
    [InlineData("hurry", 60, 40)]
    [InlineData("hurry", -10, 110)]
    [InlineData("hurry fully", 0, 0)]
    [InlineData("extend", 25, 125)]
    [InlineData("extend", -200, 0)]
    [InlineData("travel", 70, 30)]
    [InlineData("travel", 3600, 0)]
    public void A_change_moves_the_end_and_the_model_and_the_timer_still_tells_once(string change, int seconds, int secondsLeft)
    {
        var timer = _clock.Get<Timer.Factory>().Create(100, () => _told.Add("over"));
        Action act = change switch
        {
            "extend" => () => timer.ExtendTimeByAmount(seconds),
            "travel" => () => _clock.Get<CheatTimeController>().CheatTime(TimeSpan.FromSeconds(seconds)),
            "hurry" => () => timer.HurryTimeByAmount(TimeSpan.FromSeconds(seconds)),
            _ => timer.HurryTimerFully,
        };
        act();

        if (secondsLeft > 0)
        {
            Assert.Equal(secondsLeft, (timer.Model.StartTime.AddSeconds(timer.Model.Duration) - _clock.Now).TotalSeconds);
            _clock.Game.Frame(seconds: secondsLeft - 1);
            Assert.Empty(_told);
        }

        _clock.Game.Frame(2, 1);
        _clock.Get<CheatTimeController>().CheatTime(TimeSpan.FromHours(1));
        Assert.Equal(["over"], _told);
    }

    [Theory]
    [InlineData(100, 3650, 100)]
    [InlineData(100, -730_000, 0)]
    [InlineData(1e300, 0, 0)]
    [InlineData(-1e300, 0, 0)]
    [InlineData(double.NaN, 0, 0)]
    public void A_saved_timer_that_began_in_the_future_begins_now_and_an_absurd_one_is_over(double duration, int daysAhead, int secondsLeft)
    {
        var timer = _clock.Get<Timer.ExistingFactory>().Create(new(duration, _clock.Now.AddDays(daysAhead)), () => _told.Add("over"));
        Assert.Equal(secondsLeft == 0, timer.IsComplete);
        timer.HurryTimeByAmount(TimeSpan.FromSeconds(secondsLeft));
        Assert.Equal(["over"], _told);
    }

    [Fact]
    public void Listeners_may_stop_and_hurry_every_timer_their_own_too()
    {
        Timer? second = null;
        Timer? own = null;
        var factory = _clock.Get<Timer.Factory>();
        factory.Create(10, () =>
        {
            _told.Add("first");
            second!.Stop();
        });
        second = factory.Create(10, () => _told.Add("second"));
        own = factory.Create(10, () =>
        {
            _told.Add("own");
            own!.HurryTimeByAmount(TimeSpan.FromSeconds(5));
        });
        _clock.Game.Frame(seconds: 10);
        Assert.Equal(["first", "own"], _told);
    }

    [Fact]
    public void Repeating_timers_count_the_periods_that_passed()
    {
        var repeating = _clock.Get<RepeatingTimer.ExistingFactory>();
        var timer = repeating.Create(new(10, GameClock.START.AddSeconds(-35)), Count);
        Assert.Equal(["3"], _told);
        _clock.Game.Frame(seconds: 4);
        Assert.Single(_told);
        _clock.Game.Frame(seconds: 1);
        Assert.Equal(["3", "1"], _told);
        timer.Stop();

        _told.Clear();
        repeating.Create(new(10, GameClock.START.AddSeconds(5 - 19.9995)), Count).Stop();
        Assert.Equal(["2"], _told);
        Assert.Throws<ArgumentException>(() => _clock.Get<RepeatingTimer.Factory>().Create(0, null));
    }

    [Theory]
    [InlineData(0.6, "1", 0)]
    [InlineData(0.4, "", 1)]
    public void A_period_that_the_clock_shows_as_hardly_begun_is_a_fault(double hurried, string told, int faults)
    {
        // The clock steps at whole seconds, so a start between them makes the end seem early.
        using var timer = _clock.Get<RepeatingTimer.ExistingFactory>().Create(new(10, GameClock.START.AddSeconds(-hurried)), Count);
        _clock.Game.Frame(seconds: 10.01 - hurried);
        Assert.Equal(told, string.Join(',', _told));
        Assert.Equal(faults, _clock.Game.Lines.Count(line => line.Exception is InvalidOperationException));
    }

    [Fact]
    public void Repeating_timers_heed_what_their_listeners_do()
    {
        RepeatingTimer? timer = null;
        timer = _clock.Get<RepeatingTimer.Factory>().Create(10, count =>
        {
            Count(count);
            if (_told.Count == 1)
                timer!.HurryTimeByAmount(TimeSpan.FromSeconds(4));
            else
                timer!.Stop();
        });
        _clock.Game.Frame(seconds: 10);
        _clock.Game.Frame(seconds: 5);
        Assert.Equal(["1"], _told);
        _clock.Game.Frame(seconds: 1);
        _clock.Game.Frame(10, 10);
        Assert.Equal(["1", "1"], _told);
        Assert.Equal(GameClock.START.AddSeconds(16), timer.StartTime);

        using var broken = _clock.Get<RepeatingTimer.Factory>().Create(1.5, Count);
        _clock.Game.Frame(69, 0.1);
        Assert.Equal(2 + 4, _told.Count);
        Assert.DoesNotContain(_clock.Game.Lines, line => line.Level == LogLevel.Exception);
    }

    [Fact]
    public void A_view_shows_the_timer_and_cannot_change_it()
    {
        var timer = _clock.Get<Timer.Factory>().Create(10, null);
        var view = timer.AsListenOnly();
        view.OnTimeElapsed += () => _told.Add("over");
        Assert.Throws<NotSupportedException>(view.Stop);
        Assert.Throws<NotSupportedException>(view.HurryTimerFully);
        timer.HurryTimerFully();
        Assert.Equal(["over"], _told);
        Assert.True(view.IsComplete);
    }

    [Fact]
    public void No_timer_runs_before_the_server_has_told_its_time()
    {
        _clock.Server.Invalidate();
        var time = _clock.Get<TimeController>();
        var ready = time.InitialiseAsync();
        Assert.Throws<ServerTimeNotYetValidException>(() => time.Now);
        Assert.Throws<ServerTimeNotYetValidException>(() => _clock.Get<Timer.ExistingFactory>().Create(new(5, GameClock.START), null));
        Assert.Throws<ServerTimeNotYetValidException>(() => _clock.Get<CheatTimeController>().CheatTime(TimeSpan.FromHours(1)));
        _clock.Game.Frame();
        Assert.False(ready.IsCompleted);

        _clock.Server.SetEpoch(5);
        _clock.Game.Frame();
        Assert.True(ready.IsCompletedSuccessfully && time.InitialisationAwaiter.IsCompletedSuccessfully);
        Assert.Equal(5, time.NowUnixTimestamp);
    }

    [Fact]
    public void Time_travel_adds_up_in_whole_seconds_and_is_saved()
    {
        var model = new CheatTimeModel();
        using var first = new GameClock(model);
        first.Get<CheatTimeController>().CheatTime(TimeSpan.FromSeconds(0.5));
        Assert.Equal(GameClock.START, first.Now);
        first.Get<CheatTimeController>().CheatTime(TimeSpan.FromHours(1.5) + TimeSpan.FromSeconds(0.5));
        var saved = Json.Write(model);
        Assert.Equal("""{"TimeCheated":"01:30:01"}""", saved);

        using var second = new GameClock(Json.Read<CheatTimeModel>(saved));
        Assert.Equal(GameClock.START.AddSeconds(5401), second.Now);
    }

    [Fact]
    public void The_game_goes_on_at_the_time_to_which_its_developers_have_travelled()
    {
        using var game = HeadlessGame.New();
        var before = game.Get<TimeController>().Now;
        game.Get<CheatTimeController>().CheatTime(TimeSpan.FromHours(3));
        game.Restart(after: TimeSpan.FromHours(1));
        Assert.InRange(game.Get<TimeController>().Now - before, TimeSpan.FromHours(4), TimeSpan.FromHours(4.1));
    }

    private void Count(int periods) => _told.Add($"{periods}");
}
