namespace Engine;

/// <summary>What a host gives to the game that it runs.</summary>
public sealed class RuntimeOptions
{
    /// <summary>The device's calendar.</summary>
    public TimeProvider Calendar { get; init; } = TimeProvider.System;

    public int Seed { get; init; } = 1;

    /// <summary>The folder of the built content.</summary>
    public string Content { get; init; } = ContentFolder.Find();

    /// <summary>The machine, with the folder for the game's files.</summary>
    public required Device Device { get; init; }

    /// <summary>Lets every frame wait for work on other threads, so that a test sees the same frames each time.</summary>
    public bool WaitsForOutsideWork { get; init; }
}

/// <summary>
/// One running game: its times, objects, scenes and the project's container. Many can run side by side in one process;
/// each has its own of everything that changes.
/// </summary>
public sealed class Runtime : IDisposable
{
    private const int MAX_FINISHING_ROUNDS = 1000;
    private const int MAX_LAYOUT_ROUNDS = 10;

    private static readonly AsyncLocal<Runtime?> _running = new();

    private readonly bool _waitsForOutsideWork;
    private readonly string _content;
    private readonly Scene _projectScene;
    private bool _isDisposed;

    public Runtime(RuntimeOptions options)
    {
        _waitsForOutsideWork = options.WaitsForOutsideWork;
        _content = options.Content;
        Clock = new(options.Calendar);
        Waits = new(Clock);
        Random = new(options.Seed);
        Looks = new(options.Seed + 1);
        Fonts = new(Path.Combine(options.Content, "fonts"));
        Drawing = new(Screen, Fonts);
        Canvases = new(Screen);
        Input = new(this);
        Audio = new(SoundBank.Read(Path.Combine(options.Content, "sounds")), Looks);
        Scenes = new(this);
        Device = options.Device;
        Assets = new(Context, options.Content);
        Assets.AddLoader(key => Task.FromResult(Audio.Bank.Find(key)));
        Pictures = PictureIndex.Read(Path.Combine(options.Content, "pictures"));
        Assets.AddLoader<Picture>(key => Task.FromResult<Picture?>(Pictures.Find(key)));
        Skeletons = new(Path.Combine(options.Content, "skeletons"), Pictures);
        Assets.AddLoader(key => Task.FromResult<SkeletonData?>(Skeletons.Find(key)));
        Enter();
        _projectScene = new("Project", this, null);
        new Bindings(Project).BindEngine(this);
    }

    /// <summary>The game in whose frame loop, or for whom, the calling code runs.</summary>
    public static Runtime Current => _running.Value ?? throw new InvalidOperationException("No game runs here.");

    /// <summary><see cref="Current"/>, or nothing.</summary>
    public static Runtime? Running => _running.Value;

    public LogSink Log { get; } = new();

    public Clock Clock { get; }

    public Waits Waits { get; }

    /// <summary>Chance that matters to the rules of the game.</summary>
    public RandomSource Random { get; }

    /// <summary>Chance that only shows: particles, blinking, variations of a sound.</summary>
    public RandomSource Looks { get; }

    public FrameContext Context { get; } = new();

    public Screen Screen { get; } = new();

    public Fonts Fonts { get; }

    public Drawing Drawing { get; }

    /// <summary>Every picture by its key.</summary>
    public PictureIndex Pictures { get; }

    public AudioSystem Audio { get; }

    /// <summary>Every moving figure by its key.</summary>
    public SkeletonLibrary Skeletons { get; }

    /// <summary>Every written scene; read when the first one is asked for.</summary>
    public DialogueScript Dialogues => field ??= DialogueScript.ReadAll(Path.Combine(_content, "scripts"));

    public Canvases Canvases { get; }

    public Input Input { get; }

    /// <summary>What in the world can be tapped or met.</summary>
    public HitShapes HitShapes { get; } = new();

    public Scenes Scenes { get; }

    public Device Device { get; }

    public AssetStore Assets { get; }

    /// <summary>The container that lives as long as the game; every other one stands below it.</summary>
    public Container Project => _projectScene.Container;

    /// <summary>Where objects live that no scene change touches.</summary>
    public Scene ProjectScene => _projectScene;

    internal Life Life { get; } = new();

    internal Assembler Assembler { get; } = new();

    internal Motion Motion { get; } = new();

    /// <summary>
    /// Makes the calling thread this game's: awaits come back to the frame loop. The host calls it once, a test whenever
    /// it turns to another game.
    /// </summary>
    public void Enter()
    {
        _running.Value = this;
        if (SynchronizationContext.Current != Context)
            SynchronizationContext.SetSynchronizationContext(Context);
        Context.Enter();
    }

    /// <summary>Binds the services of the whole run, then makes those that are to be there from the start. Once for each game.</summary>
    public void Install(params IReadOnlyList<Action<Bindings>> installers)
    {
        var bindings = new Bindings(Project);
        foreach (var install in installers)
            install(bindings);
        Project.Start();
    }

    /// <summary>Lives through one frame, up to the point where it can be drawn.</summary>
    /// <param name="seconds">Real time since the last one.</param>
    public void Frame(double seconds)
    {
        Clock.Advance(seconds);
        Drawing.DebugLines.Clear();
        Input.Step();
        Context.RunForeign(_waitsForOutsideWork);
        Context.RunOwn();
        Waits.Step();
        Context.RunOwn();
        Project.Tick();
        Life.RunFrames(Clock.Delta);
        Context.RunOwn();
        Motion.Step(Clock.Delta, Clock.UnscaledDelta);
        Life.RunAfterFrames();
        Finish();

        // Who hears of a new size may make or destroy something, which is finished before it can be drawn.
        for (var round = 0; round < MAX_LAYOUT_ROUNDS && Canvases.TellSizes(); round++)
            Finish();
        Audio.Advance(Clock.UnscaledDelta);
    }

    /// <summary>Tells everybody that the window gained or lost the player's attention.</summary>
    public void ChangeFocus(bool hasFocus)
    {
        Life.TellFocus(hasFocus);
        Project.Each<IFocusListener>(l => l.OnFocusChanged(hasFocus));
        if (!hasFocus)
            Input.Cancel();
    }

    /// <summary>Tells everybody that the game was minimised, or came back.</summary>
    public void ChangePause(bool isPaused)
    {
        Life.TellPause(isPaused);
        Project.Each<IPauseListener>(l => l.OnPauseChanged(isPaused));
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        foreach (var scene in Scenes.Loaded.Reverse().ToArray())
        {
            foreach (var root in scene.Roots.ToArray())
                root.Destroy();
            Life.RunEndings();
            scene.Container.Dispose();
        }

        foreach (var root in _projectScene.Roots.ToArray())
            root.Destroy();
        Life.RunEndings();
        Project.Dispose();
    }

    /// <summary>Ends what was destroyed and completes what is new, until nothing is left, so that nothing is drawn half made.</summary>
    private void Finish()
    {
        for (var round = 0; round < MAX_FINISHING_ROUNDS; round++)
        {
            var any = Life.RunEndings();
            any |= Scenes.RunUnloads();
            any |= Scenes.RunLoads();
            any |= Life.RunStarts();
            any |= Scenes.RunLoadEnds();
            any |= Life.RunFirstAfterFrames();
            any |= Motion.Begin();
            any |= Context.RunOwn();
            if (!any)
                return;
        }

        Engine.Log.Error("A frame could not be finished: objects go on making objects.");
    }
}
