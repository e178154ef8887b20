namespace Amberlea.Tests.Engine;

public sealed class LifeTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_scene_comes_to_life_in_order_and_before_anything_is_drawn()
    {
        Teller child = null!;
        _game.Runtime.Scenes.Register("Hive", () => new TestRuntime.Described(
            scene =>
            {
                var root = scene.Add("Root");
                child = new Teller("child", _game.Steps);
                root.AddChild("Child").Add(child);
                root.Add(new Teller("root", _game.Steps));
                _game.Steps.Add("built");
            },
            bindings =>
            {
                _game.Steps.Add("bound");
                bindings.Instance(new Service(_game.Steps)).AndInterfaces();
            }));
        var handle = _game.Runtime.Scenes.Load("Hive");
        _ = AfterLoadAsync();
        Assert.Empty(_game.Steps);

        _game.Frame();
        Assert.Equal(
            "built, bound, root injected, child injected, root created, root on, child created, child on, service initialised, " +
            "root started, child started, load ended, root after frame, child after frame",
            _game.TakeSteps());

        _game.Frame();
        Assert.Equal("service tick, root frame, child frame, root after frame, child after frame", _game.TakeSteps());

        child.Object.Parent!.Destroy();
        Assert.Empty(_game.Steps);
        Assert.True(child.Exists());
        Assert.Empty(handle.Roots);
        _game.Frame();
        Assert.Equal("service tick, root off, root token, child off, child token, root destroyed, child destroyed", _game.TakeSteps());
        Assert.False(child.Exists());

        async Task AfterLoadAsync()
        {
            await handle.Loaded;
            _game.Steps.Add("load ended");
        }
    }

    [Fact]
    public void What_code_makes_starts_later_than_the_call_and_inactive_things_wait()
    {
        var scene = _game.Load(s => s.Add("Root"));
        var made = scene.Container.Assemble(() => scene.Roots[0].AddChild("New").Add(new Teller("new", _game.Steps)));
        Assert.Equal("new injected, new created, new on", _game.TakeSteps());

        made.Object.Active = false;
        _game.Frame();
        Assert.Equal("new off", _game.TakeSteps());

        made.Object.Active = true;
        _game.Frame();
        Assert.Equal("new on, new started, new after frame", _game.TakeSteps());
    }

    [Fact]
    public void A_step_that_throws_is_logged_and_stops_nobody_else()
    {
        _game.Load(s =>
        {
            s.Add("Broken").Add(new Teller("broken", _game.Steps) { Throws = true });
            s.Add("Sound").Add(new Teller("sound", _game.Steps));
        });

        Assert.Contains("sound started", _game.Steps);
        Assert.Equal(LogLevel.Exception, Assert.Single(_game.Lines).Level);
    }

    [Fact]
    public void The_same_scene_can_be_unloaded_and_loaded_in_one_go_and_leaves_nothing_behind()
    {
        var (living, handlers) = (0, (Action?)null);
        _game.Runtime.Scenes.Register("Garden", () => new TestRuntime.Described(
            s => s.Add("Root").Add(new Counted
            {
                Created = () => Assert.Equal(1, ++living),
                Gone = () => living--,
                Listen = h => handlers += h,
                Unlisten = h => handlers -= h,
            }),
            b => b.Instance(new Service(_game.Steps)).AndInterfaces()));
        var handle = _game.Runtime.Scenes.Load("Garden");
        _game.Frame();
        for (var i = 0; i < 10; i++)
        {
            var leaving = _game.Runtime.Scenes.Unload(handle);
            Assert.False(handle.IsValid);
            handle = _game.Runtime.Scenes.Load("Garden");
            _game.Frame();
            Assert.True(leaving.IsCompletedSuccessfully);
            Assert.True(handle.IsLoaded);
        }

        Assert.Same(handle.Scene, Assert.Single(_game.Runtime.Scenes.Loaded));
        Assert.Equal((1, 1), (handlers!.GetInvocationList().Length, _game.Runtime.Assets.HeldCount));
        _game.Steps.Clear();
        _game.Frame();
        Assert.Equal("service tick", _game.TakeSteps());
        Assert.Empty(_game.Lines);
    }

    [Fact]
    public void What_is_added_to_something_while_that_is_being_destroyed_never_starts()
    {
        var root = _game.Load(s => s.Add("Root")).Roots[0];
        root.Add(new Counted
        {
            Created = () => { },
            Gone = () => root.AddChild("Late").Add(new Teller("late", _game.Steps)),
            Listen = _ => { },
            Unlisten = _ => { },
        });
        _game.Frame();
        root.Destroy();
        _game.Frame(2);
        Assert.Contains("late created", _game.Steps);
        Assert.DoesNotContain("late started", _game.Steps);
    }

    [Fact]
    public void A_load_that_fails_says_why_and_one_that_is_unloaded_too_early_ends_first()
    {
        _game.Runtime.Scenes.Register("Broken", () => new TestRuntime.Described(
            s =>
            {
                s.Add("Half").Add(new Teller("half", _game.Steps));
                throw new InvalidOperationException("No honey.");
            },
            null));
        var broken = _game.Runtime.Scenes.Load("Broken");
        var unknown = _game.Runtime.Scenes.Load("Nowhere");
        _game.Runtime.Scenes.Register("Fine", () => new TestRuntime.Described(s => s.Add("Root"), null));
        var hasty = _game.Runtime.Scenes.Load("Fine");
        var unload = _game.Runtime.Scenes.Unload(hasty);
        _game.Frame();

        Assert.Equal("No honey.", broken.Loaded.Exception!.InnerException!.Message);
        Assert.Contains("Nowhere", unknown.Loaded.Exception!.InnerException!.Message, StringComparison.Ordinal);
        Assert.True(hasty.Loaded.IsCompletedSuccessfully);
        Assert.True(unload.IsCompletedSuccessfully);
        Assert.Empty(_game.Runtime.Scenes.Loaded);
        Assert.Empty(_game.Steps);
    }

    private sealed class Service(List<string> steps) : IInitialisable, ITickable
    {
        public void Initialize() => steps.Add("service initialised");

        public void Tick() => steps.Add("service tick");
    }

    private sealed class Counted : Component
    {
        public Action Created { get; init; } = null!;

        public Action Gone { get; init; } = null!;

        public Action<Action> Listen { get; init; } = null!;

        public Action<Action> Unlisten { get; init; } = null!;

        protected override void OnCreated()
        {
            Created();
            Observe(Listen, Unlisten, Created);
            Own(Object.Runtime.Assets.Load<Picture>("ui-panel"));
        }

        protected override void OnDestroyed() => Gone();
    }

    private sealed class Teller(string name, List<string> steps) : Component
    {
        public bool Throws { get; init; }

        [Inject]
        public void Init() => Tell("injected");

        protected override void OnCreated()
        {
            Tell("created");
            Destroyed.Register(() => Tell("token"));
        }

        protected override void OnStart()
        {
            if (Throws)
                throw new InvalidOperationException("Stung.");
            Tell("started");
        }

        protected override void OnSwitchedOn() => Tell("on");

        protected override void OnSwitchedOff() => Tell("off");

        protected override void OnFrame(float delta) => Tell("frame");

        protected override void OnAfterFrame() => Tell("after frame");

        protected override void OnDestroyed() => Tell("destroyed");

        private void Tell(string what) => steps.Add($"{name} {what}");
    }
}
