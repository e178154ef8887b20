/*
 * Runs behaviour trees frame by frame and compares the order in which their nodes begin, get
 * frames and stop with an expected text. Own puts a tree on a new object and collects what it
 * reports at its end in _results, which is shared by the owners of one test. Told nodes write
 * their steps into the list of the TestRuntime and end only when the test tells them to, so a test
 * decides when a branch succeeds or fails.
 */
namespace Amberlea.Tests.Engine;

public sealed class BehaviourTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly List<bool> _results = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_tree_goes_on_through_its_branches_by_success_and_failure()
    {
        var (login, account) = (new Told("login", _game.Steps), new Told("account", _game.Steps));
        // The first check fails as there is no name yet, so Do sets it, and the condition before
        // login holds. All this happens within StartBehaviour, before any frame.
        var owner = Own(Behave.InOrder(
            Behave.FirstOf(Behave.Check(v => v.Find<string>("name") is not null), Behave.Do(v => v.Set("name", "Pim"))),
            Behave.FirstOf(Behave.If(v => v.Get<string>("name") == "Pim", login), account),
            Behave.Not(Behave.Check(_ => false)),
            Behave.Wait(_ => 0.1f)));
        owner.StartBehaviour();
        Assert.Equal("login begins", _game.TakeSteps());

        _game.Frame(2);
        // A reported end is only noted. The node stops, and the next branch begins, in the frame
        // that follows.
        login.Report(false);
        Assert.Equal("login frame, login frame", _game.TakeSteps());
        _game.Frame();
        Assert.Equal("login stops, account begins", _game.TakeSteps());
        account.Report(true);
        _game.Frame(3, 0.1);
        Assert.Equal("account stops", _game.TakeSteps());
        Assert.Equal([true], _results);
        Assert.False(owner.IsRunning);
    }

    [Fact]
    public void Only_the_first_stop_reports_and_a_stopped_node_is_not_heard()
    {
        var node = new Told("download", _game.Steps);
        var owner = Own(node);
        owner.StartBehaviour();
        // This end belongs to the first run. Called during the second one, it must not end it.
        var late = node.TakeEnd();
        owner.StopBehaviour(false);
        owner.Tree!.Stop(true);
        Assert.Equal([false], _results);
        Assert.Equal("download begins, download stops", _game.TakeSteps());

        node.Report(true);
        owner.StartBehaviour();
        late(true);
        _game.Frame();
        Assert.True(owner.IsRunning);
        owner.Object.Destroy();
        _game.Frame();
        // Destroying the object counts as a failure, which adds the second false.
        Assert.Equal([false, false], _results);
    }

    [Fact]
    public void Side_by_side_the_first_failure_stops_the_others()
    {
        var (sing, fly) = (new Told("sing", _game.Steps), new Told("fly", _game.Steps));
        var tired = false;
        var owner = Own(Behave.Repeat(Behave.Together(sing, Behave.While(_ => !tired, fly)), until: false));
        owner.StartBehaviour();
        sing.Report(true);
        fly.Report(true);
        _game.Frame(2);
        // Both succeeded, so Repeat begins them anew; it goes on until a failure.
        Assert.Equal("sing begins, fly begins, sing stops, fly stops, sing begins, fly begins", _game.TakeSteps());

        tired = true;
        _game.Frame();
        // Sing still gets its frame, then the condition fails and stops fly, and that failure
        // stops sing. Repeat was waiting for a failure, so the tree itself reports success.
        Assert.Equal("sing frame, fly stops, sing stops", _game.TakeSteps());
        Assert.Equal([true], _results);
    }

    [Fact]
    public void Work_is_cancelled_with_its_node_and_a_failing_node_ends_the_tree()
    {
        var stopped = false;
        var owner = Own(Behave.Run(async (_, token) =>
        {
            // Registered before the wait, so that the cancelling is noticed while the work hangs
            // in it.
            using var end = token.Register(() => stopped = true);
            await _game.Runtime.Waits.Seconds(1, token);
            return true;
        }));
        owner.StartBehaviour();
        owner.StopBehaviour(true);
        _game.Frame();
        Assert.True(stopped);
        // Cancelled work is no error and leaves no line in the log, unlike the exception below.
        Assert.Empty(_game.Lines);

        Own(Behave.Do(_ => throw new InvalidOperationException("No nectar."))).StartBehaviour();
        Assert.Equal([true, false], _results);
        Assert.Equal("InvalidOperationException: No nectar.", Assert.Single(_game.Lines).Text);
    }

    private BehaviourOwner Own(BehaviourNode root)
    {
        var owner = _game.Runtime.ProjectScene.Add("Bee").Add<BehaviourOwner>();
        owner.Tree = new(root);
        owner.Tree.OnFinished += _results.Add;
        // The frame comes after the tree is set and before any test calls StartBehaviour.
        _game.Frame();
        return owner;
    }

    private sealed class Told(string name, List<string> steps) : BehaviourNode
    {
        public void Report(bool success) => End(success);

        /// <summary>
        /// Lets a test keep the end of one run beyond its stop.
        /// </summary>
        public Action<bool> TakeEnd() => EndOfThisRun;

        protected override void OnExecute() => steps.Add($"{name} begins");

        protected override void OnFrame(float delta) => steps.Add($"{name} frame");

        protected override void OnStop() => steps.Add($"{name} stops");
    }
}
