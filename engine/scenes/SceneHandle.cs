namespace Engine;

/// <summary>One load of a scene, for its owner alone. Two loads of one key have two handles.</summary>
public sealed class SceneHandle
{
    private readonly TaskCompletionSource _loaded = new();
    private Scene? _scene;

    internal SceneHandle(string key, Container parent)
    {
        Key = key;
        Parent = parent;
    }

    public string Key { get; }

    /// <summary>From the load until it is given up by an unload, or fails.</summary>
    public bool IsValid { get; internal set; } = true;

    /// <summary>Ends when all objects of the scene have started and before anything of it is drawn; fails with the load.</summary>
    public Task Loaded => _loaded.Task;

    public bool IsLoaded => IsValid && _loaded.Task.IsCompletedSuccessfully;

    /// <summary>The scene, from the moment in which its objects stand.</summary>
    public Scene Scene => _scene ?? throw new InvalidOperationException($"The scene \"{Key}\" is not loaded yet.");

    public IReadOnlyList<SceneObject> Roots => Scene.Roots;

    internal Container Parent { get; }

    internal void Stand(Scene scene) => _scene = scene;

    internal void End() => _loaded.TrySetResult();

    internal void Fail(Exception exception)
    {
        IsValid = false;
        _scene = null;
        _loaded.TrySetException(exception);
    }
}
