using System.Numerics;

namespace Engine;

/// <summary>A thing in a scene: a name, a place, components and children.</summary>
public sealed class SceneObject : IPlaced
{
    private readonly List<Component> _components = [];
    private readonly List<SceneObject> _children = [];
    private bool _active = true;

    internal SceneObject(string name, Scene scene, SceneObject? parent, Transform transform)
    {
        Name = name;
        Scene = scene;
        Id = scene.Runtime.Assembler.NextId();
        Transform = transform;
        transform.Object = this;
        Parent = parent;
        Siblings.Add(this);
        IsActiveInTree = parent?.IsActiveInTree ?? true;
        parent?.Transform.ChildrenChanged();
        scene.Runtime.Assembler.Made(this);
    }

    public string Name { get; set; }

    /// <summary>Differs from that of every other object of this game.</summary>
    public int Id { get; }

    public Scene Scene { get; private set; }

    public Runtime Runtime => Scene.Runtime;

    public Transform Transform { get; }

    public SceneObject? Parent { get; private set; }

    /// <summary>In drawing order: later ones stand in front on a canvas. Those that are to be destroyed are no longer among them.</summary>
    public IReadOnlyList<SceneObject> Children => _children;

    public IReadOnlyList<Component> Components => _components;

    /// <summary>The object's own switch; it is active only if all above it are as well.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value)
                return;

            _active = value;
            Parent?.Transform.ChildrenChanged();
            RefreshActive();
        }
    }

    public bool IsActiveInTree { get; private set; }

    /// <summary>Destruction was asked for: it gets no frames, no input and no place in a layout.</summary>
    public bool IsEnding { get; private set; }

    public bool IsGone { get; private set; }

    /// <summary>The place among the children of one parent, or among the roots.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            if (!siblings.Remove(this))
                return;

            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.Transform.ChildrenChanged();
        }
    }

    internal List<SceneObject> AllChildren => _children;

    private List<SceneObject> Siblings => Parent?._children ?? Scene.RootList;

    /// <summary>Adds a child with a plain place in the world.</summary>
    public SceneObject AddChild(string name, Vector3 localPosition = default) =>
        AddChild(name, new Transform { LocalPosition = localPosition });

    /// <summary>Adds a child with a place of its own kind.</summary>
    public SceneObject AddChild(string name, Transform transform) => new(name, Scene, this, transform);

    /// <summary>Adds a component. Within building code it is injected and created when the building ends, else at once.</summary>
    public T Add<T>()
        where T : Component, new() => Add(new T());

    /// <inheritdoc cref="Add{T}()"/>
    public T Add<T>(T component)
        where T : Component
    {
        component.Object = this;
        _components.Add(component);
        Transform.ComponentAdded(component);
        Runtime.Assembler.Made(component);
        return component;
    }

    /// <summary>The first component of a kind on this very object.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in _components)
        {
            if (component is T wanted)
                return wanted;
        }

        return null;
    }

    /// <summary>The first component of a kind on this object or below it, depth first.</summary>
    public T? Find<T>(bool inactiveToo = false)
        where T : class
    {
        if (IsEnding || (!inactiveToo && !IsActiveInTree))
            return null;

        if (Get<T>() is { } own)
            return own;

        foreach (var child in _children)
        {
            if (child.Find<T>(inactiveToo) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>All components of a kind on this object and below it, depth first.</summary>
    public IEnumerable<T> FindAll<T>(bool inactiveToo = false)
        where T : class
    {
        if (IsEnding || (!inactiveToo && !IsActiveInTree))
            return [];

        return _components.OfType<T>().Concat(_children.SelectMany(c => c.FindAll<T>(inactiveToo)));
    }

    /// <summary>The first component of a kind on this object or above it.</summary>
    public T? FindAbove<T>()
        where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
        {
            if (at.Get<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>An object below this one by the names on the way to it, such as "Cradle/Count".</summary>
    public SceneObject? At(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
        {
            at = at._children.Find(c => c.Name == name);
            if (at is null)
                return null;
        }

        return at;
    }

    /// <summary>Moves the object with all below it to another parent, or to the roots of its scene.</summary>
    /// <param name="keepPlace">Stay where it is in the world; otherwise keep the place relative to the parent.</param>
    public void SetParent(SceneObject? parent, bool keepPlace = true)
    {
        if (IsEnding || parent == Parent)
            return;

        for (var above = parent; above is not null; above = above.Parent)
        {
            if (above == this)
                throw new InvalidOperationException($"\"{Name}\" can't become a child of \"{parent!.Name}\", which stands below it.");
        }

        var (position, rotation, scale) = (Transform.Position, Transform.Rotation, Transform.WorldScale);
        Siblings.Remove(this);
        Parent?.Transform.ChildrenChanged();
        Parent = parent;
        if (parent is not null && parent.Scene != Scene)
            MoveTo(parent.Scene);
        Siblings.Add(this);
        Transform.ParentChanged();
        parent?.Transform.ChildrenChanged();
        if (keepPlace)
        {
            var above = parent?.Transform.WorldScale ?? Vector2.One;
            Transform.Position = position;
            Transform.Rotation = rotation;
            Transform.LocalScale = new(
                above.X == 0 ? 0 : scale.X / above.X,
                above.Y == 0 ? 0 : scale.Y / above.Y,
                Transform.LocalScale.Z);
        }

        RefreshActive();
    }

    /// <summary>Asks for the destruction of the object and all below it; it happens before the frame is drawn.</summary>
    public void Destroy()
    {
        if (IsEnding)
            return;

        Siblings.Remove(this);
        Parent?.Transform.ChildrenChanged();
        MarkEnding();
        Runtime.Life.Ending(this);
    }

    public void DestroyChildren()
    {
        foreach (var child in _children.ToArray())
            child.Destroy();
    }

    public override string ToString() => Name;

    internal void CollectComponents(List<Component> into)
    {
        into.AddRange(_components);
        foreach (var child in _children)
            child.CollectComponents(into);
    }

    internal void MarkGone()
    {
        IsGone = true;
        foreach (var child in _children)
            child.MarkGone();
    }

    private void MarkEnding()
    {
        IsEnding = true;
        foreach (var component in _components)
            component.Halt();
        foreach (var child in _children)
            child.MarkEnding();
    }

    private void MoveTo(Scene scene)
    {
        Scene = scene;
        foreach (var child in _children)
            child.MoveTo(scene);
    }

    private void RefreshActive()
    {
        var active = _active && (Parent?.IsActiveInTree ?? true);
        if (active == IsActiveInTree)
            return;

        IsActiveInTree = active;
        foreach (var component in _components.ToArray())
            component.Refresh();
        foreach (var child in _children.ToArray())
            child.RefreshActive();
    }
}
