using Amberlea.Tests.Engine;
using Quillon.Awaiting;
using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public sealed class TasksTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Work_is_done_one_after_the_other_and_completed_on_the_frame_loop()
    {
        var loop = Environment.CurrentManagedThreadId;
        var done = new List<string>();
        var queue = new BackgroundWorkerQueue();
        queue.Enqueue("a", Work, result =>
        {
            done.Add($"{result}!");
            queue.Enqueue("d", Work, Complete);
        });
        queue.Enqueue("b", _ => throw new InvalidDataException("spoilt"), Complete);
        queue.Enqueue("c", null, Complete);

        _game.Frame(8);

        Assert.Equal(["a", "a!", "", "d", "d"], done);
        Assert.Contains("spoilt", Assert.Single(_game.Lines).Text);

        object? Work(object? name)
        {
            Assert.NotEqual(loop, Environment.CurrentManagedThreadId);
            done.Add($"{name}");
            return name;
        }

        void Complete(object? result)
        {
            Assert.Equal(loop, Environment.CurrentManagedThreadId);
            done.Add($"{result}");
        }
    }

    [Fact]
    public void A_forgotten_task_warns_once_of_its_failure()
    {
        var (late, cancelled) = (new TaskCompletionSource(), new TaskCompletionSource());
        var steps = late.Task.AsEnumerator();
        Assert.True(steps.MoveNext());
        Quillon.Awaiting.TaskExtensions.Forget(Task.CompletedTask);
        Quillon.Awaiting.TaskExtensions.Forget(late.Task);
        Quillon.Awaiting.TaskExtensions.Forget(cancelled.Task);
        Assert.Empty(_game.Lines);

        late.SetException(new InvalidDataException("spoilt"));
        cancelled.SetCanceled();
        _game.Frame();

        Assert.False(steps.MoveNext());
        Assert.Equal([LogLevel.Warning, LogLevel.Warning], _game.Lines.Select(line => line.Level));
        Assert.StartsWith("Fire and forget Task threw an exception: spoilt at ", _game.Lines[0].Text);
    }
}
