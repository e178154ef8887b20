namespace Engine;

/// <summary>One thing that a container can give, and under which names. Its methods refine it while it is written down.</summary>
public class Binding
{
    private readonly Container _container;
    private List<Type>? _onlyFor;
    private Func<object>? _make;
    private object? _instance;

    internal Binding(Container container, Type type, params IEnumerable<Type> contracts)
    {
        _container = container;
        Type = type;
        Contracts = [.. contracts];
    }

    /// <summary>What is made.</summary>
    public Type Type { get; private set; }

    internal List<Type> Contracts { get; }

    internal string? Name { get; private set; }

    internal bool IsTransient { get; private set; }

    internal bool IsEager { get; private set; }

    internal object?[] Arguments { get; private set; } = [];

    /// <summary>The instance, once there is one.</summary>
    internal object? Made => _instance;

    /// <summary>The class that is made for the contract.</summary>
    public Binding To<T>()
        where T : class
    {
        Type = typeof(T);
        return this;
    }

    /// <summary>Gives the same instance as another binding.</summary>
    public Binding ToBound<T>()
        where T : class => From(container => container.Resolve<T>());

    /// <summary>Also stands for all interfaces of its class.</summary>
    public Binding AndInterfaces()
    {
        foreach (var contract in Type.GetInterfaces())
            Add(contract);
        return this;
    }

    /// <summary>Stands for the interfaces of its class, and no longer for the class.</summary>
    public Binding OnlyInterfaces()
    {
        Contracts.Clear();
        _container.ContractsChanged();
        return AndInterfaces();
    }

    public Binding As<T>()
        where T : class
    {
        Add(typeof(T));
        return this;
    }

    /// <summary>Takes one contract away again, such as the disposal with the container.</summary>
    public Binding Except<T>()
    {
        Contracts.Remove(typeof(T));
        _container.ContractsChanged();
        return this;
    }

    /// <summary>Found only by who asks for this identifier, see <see cref="NamedAttribute"/>.</summary>
    public Binding Id(string id)
    {
        Name = id;
        return this;
    }

    /// <summary>Made when the container starts, not when it's first asked for.</summary>
    public Binding AtStart()
    {
        IsEager = true;
        return this;
    }

    /// <summary>Made anew for everyone who asks.</summary>
    public Binding Transient()
    {
        IsTransient = true;
        return this;
    }

    /// <summary>Given only to these classes, and to those that derive from or implement them. All others find no binding.</summary>
    public Binding OnlyFor(params Type[] consumers)
    {
        (_onlyFor ??= []).AddRange(consumers);
        return this;
    }

    /// <summary>Values for constructor and marked methods, matched by their type.</summary>
    public Binding With(params object?[] arguments)
    {
        Arguments = arguments;
        return this;
    }

    /// <summary>Made by a method, which sees the container.</summary>
    public Binding From(Func<Container, object> make)
    {
        _make = () => make(_container);
        return this;
    }

    /// <summary>Made as a component on a new root object of this name in the container's scene.</summary>
    public Binding OnNewObject(string name) =>
        From(container => container.Scene.Add(name).Add((Component)Activator.CreateInstance(Type)!));

    /// <summary>Made by building code, as the component that it gives back.</summary>
    public Binding FromTemplate(string name, Func<SceneObject, Component> build) =>
        From(container => container.Assemble(() => build(container.Scene.Add(name)), []));

    internal bool Serves(Type contract, string? id, Type? consumer) =>
        Name == id && Contracts.Contains(contract)
            && (_onlyFor is null || (consumer is not null && _onlyFor.Exists(t => t.IsAssignableFrom(consumer))));

    internal void Instance(object instance) => _instance = instance;

    internal object Get()
    {
        if (_instance is not null)
            return _instance;

        var made = _make?.Invoke()
            ?? _container.Create(Type, Arguments, Arguments.Length == 0 ? [] : [.. Arguments.Select(a => a?.GetType() ?? typeof(object))]);
        if (!IsTransient)
        {
            _instance = made;
            _container.WasMade(this);
        }

        return made;
    }

    public override string ToString() => Type.Name;

    private void Add(Type contract)
    {
        if (Contracts.Contains(contract))
            return;

        Contracts.Add(contract);
        _container.ContractsChanged();
    }
}
