namespace Engine;

/// <summary>
/// Lets building code put a whole scene or template together before any of its components takes a step.
/// Objects made outside of building code are injected and created at once.
/// </summary>
internal sealed class Assembler
{
    private readonly Stack<Work> _open = new();
    private int _lastId;

    public int NextId() => ++_lastId;

    public void Made(SceneObject sceneObject)
    {
        if (_open.TryPeek(out var work))
            work.Objects.Add(sceneObject);
    }

    public void Made(Component component)
    {
        if (_open.TryPeek(out var work))
        {
            if (!work.Objects.Contains(component.Object))
                work.Loose.Add(component);
            return;
        }

        component.Object.Scene.Container.Inject(component);
        component.Create();
    }

    /// <summary>Runs building code and gives back what it made, parents first, untouched by any step.</summary>
    public IReadOnlyList<Component> Build(Action build)
    {
        var work = new Work();
        _open.Push(work);
        try
        {
            build();
        }
        catch
        {
            foreach (var made in work.Objects)
                made.Destroy();
            throw;
        }
        finally
        {
            _open.Pop();
        }

        var components = new List<Component>(work.Loose);
        foreach (var made in work.Objects)
        {
            if (!made.IsEnding && (made.Parent is not { } parent || !work.Objects.Contains(parent)))
                made.CollectComponents(components);
        }

        return components;
    }

    public static void Create(IReadOnlyList<Component> components)
    {
        foreach (var component in components)
        {
            if (!component.Object.IsEnding)
                component.Create();
        }
    }

    private sealed class Work
    {
        public HashSet<SceneObject> Objects { get; } = [];

        public List<Component> Loose { get; } = [];
    }
}
