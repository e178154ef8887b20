using Amberlea.Tests.Engine;

namespace Amberlea.Tests.Core;

public sealed class SceneControllerTests : IDisposable, IRestartCancellationTokenProvider, IGameContextAsyncRestartableRegistrationProvider
{
    private readonly TestRuntime _game = new();
    private readonly List<IGameContextAsyncRestartable> _restartables = [];
    private readonly Scene _core;
    private CancellationTokenSource _run = new();

    public SceneControllerTests()
    {
        foreach (var key in new[] { "Garden", "Hive", "House", "Shed", "HUD", "Panel", "Cover" })
            _game.Runtime.Scenes.Register(key, () => new TestRuntime.Described(s => s.Add(key).Add<Assistant>(), null));
        _core = _game.Load(s => s.Add("Core"), b =>
        {
            b.Instance<IRestartCancellationTokenProvider>(this);
            b.Instance<IGameContextAsyncRestartableRegistrationProvider>(this);
            b.Bind<MellixSceneControllerDirector>().As<IInitialisable>();
            SceneControllerSystemInstaller.Install<MellixSceneControllerDirector>(b, false);
            b.Bind<Cover>();
            SceneControllerSystemInstaller.BindSceneTransitionSceneController<Cover>(b);
        });
        HUD = Screen("HUD", SceneControllerMode.Overlay);
        Garden = Screen("Garden", SceneControllerMode.Root, HUD);
        Hive = Screen("Hive", SceneControllerMode.Root);
        House = Screen("House", SceneControllerMode.Standard);
        Panel = Screen("Panel", SceneControllerMode.Overlay);
        Tell(_core.Container.Resolve<Cover>(), "Cover");
        Open(Garden);
        _game.Steps.Clear();
    }

    public CancellationToken CancellationToken => _run.Token;

    private TestScreen HUD { get; }

    private TestScreen Garden { get; }

    private TestScreen Hive { get; }

    private TestScreen House { get; }

    private TestScreen Panel { get; }

    private MellixSceneControllerDirector Director => _core.Container.Resolve<MellixSceneControllerDirector>();

    private string Loaded =>
        string.Join(' ', _game.Runtime.Scenes.Loaded.Select(s => s.Name).Where(n => n != "Test").Order(StringComparer.Ordinal));

    void IGameContextAsyncRestartableRegistrationProvider.Register(IGameContextAsyncRestartable iGameContextAsyncRestartable) =>
        _restartables.Add(iGameContextAsyncRestartable);

    public void Dispose()
    {
        _game.Dispose();
        _run.Dispose();
    }

    [Fact]
    public void Going_back_and_asking_for_the_screen_below_loads_it_once()
    {
        Open(House);
        Director.NavigateBack();
        var request = Garden.Load();
        _game.Frame(60);
        Assert.Equal((TaskStatus.RanToCompletion, "Garden HUD"), (request.Status, Loaded));
        Assert.DoesNotContain(_game.Lines, l => l.Level == LogLevel.Exception);
        Open(Hive);
        Assert.Equal("Hive", Loaded);
    }

    [Fact]
    public void A_panel_whose_screen_goes_while_it_loads_ends_cancelled()
    {
        Panel.Before = new();
        var request = Panel.Load();
        Open(Hive);
        Panel.Before.SetResult();
        _game.Frame(5);
        Assert.Equal((TaskStatus.Canceled, "Hive"), (request.Status, Loaded));
    }

    [Fact]
    public void Only_the_top_screen_is_loaded_and_each_change_is_covered()
    {
        Director.OnActiveSceneChangeStarted += () => _game.Steps.Add("change");
        Director.OnActiveSceneChangeComplete += () => _game.Steps.Add("changed");
        Open(Panel);
        Assert.Equal("Garden HUD Panel", Loaded);
        Assert.Equal("Panel loading, Panel loaded", _game.TakeSteps());

        Open(House);
        Assert.Equal("House", Loaded);
        Assert.Equal(
            "Cover loading, change, Cover loaded, Garden unloading, HUD unloading, Panel unloading, House loading, " +
            "HUD unloaded, Panel unloaded, Garden unloaded, House loaded, changed, Cover unloading, Cover unloaded",
            _game.TakeSteps());

        Director.NavigateBack();
        Settle();
        Assert.Equal("Garden HUD", Loaded);
        Assert.Same(Garden, Director.ActiveSceneController);
        Assert.Throws<InvalidOperationException>(Director.NavigateBack);
        Assert.Empty(_game.Lines.Where(l => l.Level is LogLevel.Exception or LogLevel.Error));
    }

    [Fact]
    public void Hasty_players_get_one_screen_after_the_other()
    {
        var taps = new[] { House.Load(), House.Load(), Hive.Load() };
        Settle();
        Assert.All(taps, t => Assert.True(t.IsCompletedSuccessfully));
        Assert.Equal("Hive", Loaded);

        Open(House);
        var back = House.Unload();
        var again = House.Unload();
        Settle();
        Assert.True(back.IsCompletedSuccessfully && again.IsCompletedSuccessfully);
        Assert.Equal("Hive", Loaded);
        Assert.DoesNotContain(_game.Lines, l => l.Level == LogLevel.Exception);
    }

    [Fact]
    public void An_overlay_that_still_loads_goes_quietly_with_its_screen()
    {
        Panel.Before = new();
        var panel = Panel.Load();
        Open(Hive);
        Assert.Equal("Hive", Loaded);
        Panel.Before.SetResult();
        Settle();
        Assert.Equal("Hive", Loaded);
        Assert.False(panel.IsFaulted);
        Assert.DoesNotContain("Panel loaded", _game.Steps);

        Panel.Before = null;
        Open(Panel);
        Assert.Equal("Hive Panel", Loaded);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(5)]
    public void A_restart_in_the_middle_of_a_change_leaves_nothing_on_the_screen(int frames)
    {
        House.Load().Forget();
        Hive.Load().Forget();
        _game.Frame(frames);
        _run.Cancel();
        _run = new();
        var down = Assert.Single(_restartables).RestartAsync();
        Settle();
        Assert.True(down.IsCompletedSuccessfully);
        Assert.Equal("", Loaded);
        Assert.DoesNotContain(_game.Lines, l => l.Level is LogLevel.Exception or LogLevel.Error);
    }

    [Fact]
    public void Misuse_is_refused_in_words()
    {
        Open(House);
        Assert.Equal(
            "Attempted to parent TestScreen to TestScreen\nTestScreen is a Standard controller; it cannot have a parent!",
            Screen("Shed", SceneControllerMode.Standard).Load(House).Exception!.InnerException!.Message);
        Assert.Equal("", Panel.Unload().Exception?.Message ?? "");
        Assert.Throws<InvalidOperationException>(() => Panel.TargetComponent);
    }

    private void Open(TestScreen screen)
    {
        var load = screen.Load();
        Settle();
        Assert.True(load.IsCompletedSuccessfully, load.Exception?.ToString());
    }

    private void Settle() => _game.Frame(60);

    private TestScreen Screen(string name, SceneControllerMode mode, params SceneController[] children)
    {
        var screen = new TestScreen(name, mode, children);
        _core.Container.Inject(screen);
        Tell(screen, name);
        return screen;
    }

    private void Tell(SceneController screen, string name)
    {
        screen.OnSceneLoadStarted += () => _game.Steps.Add($"{name} loading");
        screen.OnSceneLoaded += () => _game.Steps.Add($"{name} loaded");
        screen.OnSceneUnloadStarted += () => _game.Steps.Add($"{name} unloading");
        screen.OnSceneUnloaded += () => _game.Steps.Add($"{name} unloaded");
    }

    private sealed class TestScreen(string name, SceneControllerMode mode, SceneController[] children)
        : PlaceholderSceneController<Assistant>(children)
    {
        public override SceneControllerMode Mode => mode;

        public override string SceneAssetID => name;

        public TaskCompletionSource? Before { get; set; }

        public Task Load(SceneController? parent = null) => LoadSceneAsync(parent);

        public Task Unload() => UnloadSceneAsync();

        protected override Task PreSceneLoadAsync(CancellationToken cancellationToken) => Before?.Task ?? Task.CompletedTask;
    }

    private sealed class Cover : SceneTransitionSceneControllerBase
    {
        public override string SceneAssetID => "Cover";
    }

    private sealed class Assistant : Component, ISceneControllerAssistant, ISceneTransitionSceneAssistant
    {
        public Task LoadCriticalAssets() => NextFrame();

        public Task FadeOutAsync() => Seconds(0.2);
    }
}
