using System.Numerics;

namespace Engine;

/// <summary>A loaded scene: its root objects and the container that serves them.</summary>
public sealed class Scene
{
    internal Scene(string name, Runtime runtime, Container? parent)
    {
        Name = name;
        Runtime = runtime;
        Container = new(this, parent);
    }

    public string Name { get; }

    public Runtime Runtime { get; }

    public Container Container { get; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>The load that made it; nothing for the project's own scene.</summary>
    internal SceneHandle? Handle { get; set; }

    internal List<SceneObject> RootList { get; } = [];

    /// <summary>Adds a root object with a plain place in the world.</summary>
    public SceneObject Add(string name, Vector3 position = default) => Add(name, new Transform { LocalPosition = position });

    /// <summary>Adds a root object with a place of its own kind.</summary>
    public SceneObject Add(string name, Transform transform) => new(name, this, null, transform);

    /// <summary>The first component of a kind on a root object.</summary>
    public T? FindOnRoots<T>()
        where T : class => RootList.Select(r => r.Get<T>()).FirstOrDefault(c => c is not null);

    /// <summary>The first component of a kind in the whole scene, roots first and then depth first.</summary>
    public T? Find<T>(bool inactiveToo = false)
        where T : class
    {
        var onRoot = RootList.Where(r => inactiveToo || r.IsActiveInTree).Select(r => r.Get<T>()).FirstOrDefault(c => c is not null);
        return onRoot ?? RootList.Select(r => r.Find<T>(inactiveToo)).FirstOrDefault(c => c is not null);
    }

    public IEnumerable<T> FindAll<T>(bool inactiveToo = false)
        where T : class => RootList.SelectMany(r => r.FindAll<T>(inactiveToo));

    /// <summary>An object by the names on the way to it, the root's first, such as "Canvas/Cradle".</summary>
    public SceneObject? At(string path)
    {
        var names = path.Split('/', 2);
        var root = RootList.Find(r => r.Name == names[0]);
        return names.Length == 1 ? root : root?.At(names[1]);
    }

    public override string ToString() => Name;
}
