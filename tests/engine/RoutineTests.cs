namespace Amberlea.Tests.Engine;

public sealed class RoutineTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly Worker _worker;

    public RoutineTests()
    {
        _worker = _game.Runtime.ProjectScene.Add("Worker").Add<Worker>();
        _game.Frame();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_routine_takes_its_first_step_at_once_and_the_others_after_what_it_waits_for()
    {
        var open = false;
        var task = new TaskCompletionSource();
        var routine = _worker.StartRoutine(Steps());
        Assert.Equal("begun", _game.TakeSteps());
        _game.Frame(5, 0.1);
        Assert.Equal("frame, inner, inner ended, seconds", _game.TakeSteps());
        open = true;
        _game.Frame();
        task.SetResult();
        Assert.Equal("open, task", _game.TakeSteps());
        _game.Frame(3);
        Assert.Equal((true, "tween"), (routine.IsOver, _game.TakeSteps()));

        IEnumerator<Wait> Steps()
        {
            _game.Steps.Add("begun");
            yield return Wait.Frame;
            _game.Steps.Add("frame");
            yield return Wait.For(Inner());
            _game.Steps.Add("inner ended");
            yield return Wait.Seconds(0.2);
            _game.Steps.Add("seconds");
            yield return Wait.Until(() => open);
            _game.Steps.Add("open");
            yield return task.Task;
            _game.Steps.Add("task");
            yield return _worker.ScaleTo(2, 0);
            _game.Steps.Add("tween");
        }

        IEnumerator<Wait> Inner()
        {
            yield return Wait.Frame;
            _game.Steps.Add("inner");
        }
    }

    [Theory]
    [InlineData("stop")]
    [InlineData("stop all")]
    [InlineData("deactivate")]
    [InlineData("destroy")]
    public void A_stopped_routine_runs_no_further_step(string how)
    {
        var routine = _worker.StartRoutine(Steps());
        switch (how)
        {
            case "stop": routine.Stop(); break;
            case "stop all": _worker.StopRoutines(); break;
            case "deactivate": _worker.Object.Active = false; _worker.Object.Active = true; break;
            case "destroy": _worker.Object.Destroy(); break;
        }

        Assert.Equal((true, "left"), (routine.IsOver, _game.TakeSteps()));
        _game.Frame(3);
        Assert.Empty(_game.Steps);
        Assert.Empty(_game.Lines);

        IEnumerator<Wait> Steps()
        {
            try
            {
                yield return Wait.Frame;
                _game.Steps.Add("too late");
            }
            finally
            {
                _game.Steps.Add("left");
            }
        }
    }

    [Fact]
    public void A_routine_may_stop_all_routines_itself_and_a_failing_one_is_logged()
    {
        _worker.StartRoutine(StopsItself());
        _worker.StartRoutine(Fails());
        _game.Frame(2);
        Assert.Empty(_game.Steps);
        Assert.Equal("InvalidOperationException: No wax.", Assert.Single(_game.Lines).Text);

        IEnumerator<Wait> StopsItself()
        {
            _worker.StopRoutines();
            yield return Wait.Frame;
            _game.Steps.Add("too late");
        }

        IEnumerator<Wait> Fails()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("No wax.");
        }
    }

    private sealed class Worker : Component;
}
