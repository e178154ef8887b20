using Engine;

namespace Amberlea.Tests.Engine;

/// <summary>A game without content: frames go by when the test says so, and everything logged is kept.</summary>
internal sealed class TestRuntime : IDisposable, ILogListener
{
    public const double FRAME = 1 / 60.0;

    private readonly SynchronizationContext? _before = SynchronizationContext.Current;
    private readonly string _folder = Directory.CreateTempSubdirectory("amberlea-").FullName;

    /// <param name="content">A folder with other content than the game's.</param>
    public TestRuntime(string? content = null)
    {
        Runtime = new(new() { WaitsForOutsideWork = true, Device = new(_folder), Content = content ?? ContentFolder.Find() });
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
        if (Directory.Exists(_folder))
            Directory.Delete(_folder, true);
        SynchronizationContext.SetSynchronizationContext(_before);
    }

    internal sealed class Described(Action<Scene> build, Action<Bindings>? bind) : SceneDescription
    {
        public override void Build(Scene scene) => build(scene);

        public override void Bind(Bindings bindings) => bind?.Invoke(bindings);
    }
}
