namespace Amberlea.Tests.Engine;

/// <summary>A game without content: frames go by when the test says so, and everything logged is kept.</summary>
internal sealed class TestRuntime : IDisposable, ILogListener
{
    public const double FRAME = 1 / 60.0;

    private readonly SynchronizationContext? _before = SynchronizationContext.Current;
    private readonly string? _ownFolder;

    /// <param name="content">A folder with other content than the game's.</param>
    /// <param name="folder">A device that has been used before; otherwise it's a new one.</param>
    public TestRuntime(string? content = null, string? folder = null, TimeProvider? calendar = null, int seed = 1)
    {
        folder ??= _ownFolder = Directory.CreateTempSubdirectory("amberlea-").FullName;
        Runtime = new(new()
        {
            WaitsForOutsideWork = true,
            Device = new(folder),
            Content = content ?? ContentFolder.Find(),
            Calendar = calendar ?? TimeProvider.System,
            Seed = seed,
        });
        Runtime.Log.Add(this);
    }

    public Runtime Runtime { get; }

    public List<LogLine> Lines { get; } = [];

    /// <summary>What happened, as the test's own components and services tell it.</summary>
    public List<string> Steps { get; } = [];

    public void Frame(int count = 1, double seconds = FRAME)
    {
        for (; count > 0; count--)
            Runtime.Frame(seconds);
    }

    /// <summary>Lets frames go by until a task has ended, however it did.</summary>
    public void Await(Task task)
    {
        for (var frame = 0; !task.IsCompleted; frame++)
        {
            Assert.True(frame < 1000, $"{task.GetType()} never ended.");
            Frame();
        }
    }

    public Scene Load(Action<Scene> build, Action<Bindings>? bind = null, Container? parent = null)
    {
        Runtime.Scenes.Register("Test", () => new Described(build, bind));
        var handle = Runtime.Scenes.Load("Test", parent);
        Frame();
        handle.Loaded.GetAwaiter().GetResult();
        return handle.Scene;
    }

    public string TakeSteps()
    {
        var steps = string.Join(", ", Steps);
        Steps.Clear();
        return steps;
    }

    public void OnLine(in LogLine line) => Lines.Add(line);

    public void Dispose()
    {
        Runtime.Dispose();
        if (Directory.Exists(_ownFolder))
            Directory.Delete(_ownFolder, true);
        SynchronizationContext.SetSynchronizationContext(_before);
    }

    internal sealed class Described(Action<Scene> build, Action<Bindings>? bind) : SceneDescription
    {
        public override void Build(Scene scene) => build(scene);

        public override void Bind(Bindings bindings) => bind?.Invoke(bindings);
    }
}
