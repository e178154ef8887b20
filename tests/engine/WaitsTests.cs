namespace Amberlea.Tests.Engine;

public sealed class WaitsTests : IDisposable
{
    private readonly TestRuntime _game = new();

    private IWaits Waits => _game.Runtime.Waits;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Waits_end_in_the_update_by_due_time_and_never_inside_the_call()
    {
        var open = false;
        After("two seconds", Waits.UnscaledSeconds(2));
        After("one second", Waits.UnscaledSeconds(1));
        After("condition", Waits.Until(() => open));
        After("frame", Waits.NextFrame());
        After("nothing", Waits.Frames(0));
        open = true;
        Assert.Equal("nothing", _game.TakeSteps());

        _game.Frame(seconds: 5);
        Assert.Equal("condition, frame, one second, two seconds", _game.TakeSteps());
    }

    [Fact]
    public void Game_time_follows_its_scale_and_gains_little_in_a_long_frame()
    {
        After("game", Waits.Seconds(0.15));
        _game.Frame(seconds: 60);
        Assert.Empty(_game.Steps);

        _game.Runtime.Clock.TimeScale = 0;
        _game.Frame(10, 0.1);
        Assert.Empty(_game.Steps);

        _game.Runtime.Clock.TimeScale = 1;
        _game.Frame(seconds: 0.1);
        Assert.Equal("game", _game.TakeSteps());
    }

    [Fact]
    public void Waiting_for_all_fails_with_the_first_failure()
    {
        var all = Waits.All(new TaskCompletionSource().Task, Task.FromCanceled(new(canceled: true)), FailAsync());
        _game.Frame(2);
        Assert.Equal("No bees.", all.Exception!.InnerException!.Message);

        async Task FailAsync()
        {
            await Waits.NextFrame();
            throw new InvalidOperationException("No bees.");
        }
    }

    [Fact]
    public void A_forgotten_failure_is_logged_once_and_a_cancellation_never()
    {
        using var stop = new CancellationTokenSource();
        Waits.Seconds(1, stop.Token).Forget();
        Task.FromException(new InvalidOperationException("Lost.")).Forget();
        stop.Cancel();
        _game.Frame(5);
        Assert.Equal("InvalidOperationException: Lost.", Assert.Single(_game.Lines).Text);
    }

    [Fact]
    public void What_another_thread_ends_comes_back_to_the_loop_in_the_next_frame()
    {
        var thread = Environment.CurrentManagedThreadId;
        var other = thread;
        After("file", ReadAsync());
        Assert.Empty(_game.Steps);

        _game.Frame();
        Assert.Equal("file", _game.TakeSteps());
        Assert.NotEqual(thread, other);

        async Task ReadAsync()
        {
            await _game.Runtime.Context.Outside(() =>
            {
                other = Environment.CurrentManagedThreadId;
                return Task.CompletedTask;
            });
            Assert.Equal(thread, Environment.CurrentManagedThreadId);
        }
    }

    [Fact]
    public void Work_on_other_threads_comes_back_in_the_order_in_which_it_began_whichever_ends_first()
    {
        using var gate = new ManualResetEventSlim();
        After("slow", _game.Runtime.Context.Outside(() => Task.FromResult(gate.Wait(TimeSpan.FromSeconds(10)))));
        After("quick", _game.Runtime.Context.Outside(() =>
        {
            gate.Set();
            return Task.CompletedTask;
        }));
        _game.Frame();
        Assert.Equal("slow, quick", _game.TakeSteps());
    }

    [Fact]
    public void Between_frames_the_loops_thread_may_end_outside_work()
    {
        using var begun = new ManualResetEventSlim();
        var work = new TaskCompletionSource();
        After("file", _game.Runtime.Context.Outside(() =>
        {
            begun.Set();
            return work.Task;
        }));
        begun.Wait();
        SpinWait.SpinUntil(() => false, 50);

        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
        work.SetResult();
        SynchronizationContext.SetSynchronizationContext(context);
        _game.Frame();
        Assert.Equal("file", _game.TakeSteps());
    }

    private void After(string what, Task wait)
    {
        TellAsync().Forget();

        async Task TellAsync()
        {
            await wait;
            _game.Steps.Add(what);
        }
    }
}
