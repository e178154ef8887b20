using System.Reflection;

namespace Engine;

/// <summary>Loads and unloads scenes, each on top of what is there.</summary>
public sealed class Scenes
{
    private readonly Runtime _runtime;
    private readonly Dictionary<string, Func<SceneDescription>> _descriptions = [];
    private readonly List<Scene> _loaded = [];
    private readonly List<SceneHandle> _ended = [];
    private readonly List<(Scene Scene, TaskCompletionSource Done)> _leaving = [];
    private List<SceneHandle> _asked = [];
    private Scene? _active;

    internal Scenes(Runtime runtime) => _runtime = runtime;

    /// <summary>Another scene became the active one: the scene that was, and the one that is.</summary>
    public event Action<Scene?, Scene?>? OnActiveChanged;

    /// <summary>All scenes that stand, in the order in which they were loaded.</summary>
    public IReadOnlyList<Scene> Loaded => _loaded;

    /// <summary>The main scene of the moment. Nothing but its name and <see cref="OnActiveChanged"/> depends on it.</summary>
    public Scene? Active
    {
        get => _active;
        set
        {
            if (_active == value)
                return;

            var before = _active;
            _active = value;
            OnActiveChanged?.Invoke(before, value);
        }
    }

    /// <summary>Makes all scenes of an assembly known that carry a <see cref="SceneAttribute"/>.</summary>
    public void Register(System.Reflection.Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsSubclassOf(typeof(SceneDescription)) && type.GetCustomAttribute<SceneAttribute>() is { } scene)
                Register(scene.Key, () => (SceneDescription)Activator.CreateInstance(type)!);
        }
    }

    public void Register(string key, Func<SceneDescription> describe) => _descriptions[key] = describe;

    public bool Knows(string key) => _descriptions.ContainsKey(key);

    /// <summary>Loads a new copy of a scene; it stands before the frame is drawn.</summary>
    /// <param name="parent">The container of the screen or system that owns the scene: its bindings are seen from inside.</param>
    public SceneHandle Load(string key, Container? parent = null)
    {
        var handle = new SceneHandle(key, parent ?? _runtime.Project);
        _asked.Add(handle);
        return handle;
    }

    /// <summary>Gives the scene up at once and destroys it before the frame is drawn. A load that is under way ends first.</summary>
    public async Task Unload(SceneHandle handle)
    {
        if (!handle.IsValid)
            throw new InvalidOperationException($"The scene \"{handle.Key}\" can't be unloaded: it is not loaded.");

        handle.IsValid = false;
        if (!handle.Loaded.IsCompleted)
        {
            await ((Task)handle.Loaded).ConfigureAwait(
                ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
            if (!handle.Loaded.IsCompletedSuccessfully)
                return;
        }

        await Leave(handle.Scene);
    }

    /// <summary>Unloads this very scene, if it isn't on its way already.</summary>
    public Task Unload(Scene scene) => scene.Handle is { IsValid: true } handle ? Unload(handle) : Task.CompletedTask;

    /// <summary>The first component of a kind in any scene.</summary>
    public T? Find<T>(bool inactiveToo = false)
        where T : class => _loaded.Select(s => s.Find<T>(inactiveToo)).FirstOrDefault(c => c is not null);

    /// <summary>Builds the scenes that were asked for.</summary>
    /// <returns>Whether there was anything.</returns>
    internal bool RunLoads()
    {
        if (_asked.Count == 0)
            return false;

        var asked = _asked;
        _asked = [];
        foreach (var handle in asked)
            Build(handle);
        return true;
    }

    /// <summary>Ends the loads whose objects have started.</summary>
    /// <returns>Whether there was anything.</returns>
    internal bool RunLoadEnds()
    {
        if (_ended.Count == 0)
            return false;

        var ended = _ended.ToArray();
        _ended.Clear();
        foreach (var handle in ended)
            handle.End();
        return true;
    }

    /// <summary>Takes down the containers of scenes whose objects are gone.</summary>
    /// <returns>Whether there was anything.</returns>
    internal bool RunUnloads()
    {
        if (_leaving.Count == 0)
            return false;

        var leaving = _leaving.ToArray();
        _leaving.Clear();
        foreach (var (scene, done) in leaving)
        {
            scene.Container.Dispose();
            done.SetResult();
        }

        return true;
    }

    private void Build(SceneHandle handle)
    {
        if (!_descriptions.TryGetValue(handle.Key, out var describe))
        {
            handle.Fail(new InvalidOperationException($"There is no scene \"{handle.Key}\"."));
            return;
        }

        var scene = new Scene(handle.Key, _runtime, handle.Parent);
        try
        {
            var description = describe();
            var components = _runtime.Assembler.Build(() => description.Build(scene));
            description.Bind(new(scene.Container));
            foreach (var component in components)
                scene.Container.Inject(component);
            handle.Stand(scene);
            scene.Handle = handle;
            _loaded.Add(scene);
            Assembler.Create(components);
            scene.Container.Start();
            _ended.Add(handle);
        }
        catch (Exception exception)
        {
            Leave(scene).Forget();
            handle.Fail(exception);
        }
    }

    private Task Leave(Scene scene)
    {
        _loaded.Remove(scene);
        _runtime.Input.Leave(scene);
        if (Active == scene)
            Active = null;
        foreach (var root in scene.Roots.ToArray())
            root.Destroy();
        var done = new TaskCompletionSource();
        _leaving.Add((scene, done));
        return done.Task;
    }
}
