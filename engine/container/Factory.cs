namespace Engine;

/// <summary>
/// Makes objects for code that can't know the container. Bound with <see cref="Bindings.Factory{TFactory}"/>; one with
/// rules of its own takes what they need like any other class, and overrides its Create.
/// </summary>
public abstract class FactoryBase
{
    private Container? _container;
    private FactoryBinding? _binding;

    internal void Bind(Container container, FactoryBinding binding) => (_container, _binding) = (container, binding);

    /// <summary>Makes one, with the arguments matched to its parameters by declared type.</summary>
    protected object Make(Type type, object?[] arguments, params Type[] declared)
    {
        var container = _container ?? throw new InvalidOperationException($"{GetType()} is not bound as a factory.");
        return _binding!.Template is { } template ? template(container, arguments, declared) : container.Create(type, arguments, declared);
    }
}

/// <summary>Says where a factory's objects come from, if they are more than plain instances.</summary>
public sealed class FactoryBinding : Binding
{
    internal FactoryBinding(Container container, Type factory)
        : base(container, factory, factory) => base.From(Make);

    internal Func<Container, object?[], Type[], object>? Template { get; private set; }

    /// <summary>Objects of building code, under a parent.</summary>
    public Binding From(SceneObject parent, Func<SceneObject, Component> build) => From(() => build(parent));

    /// <summary>Objects of building code, as new roots of the container's scene.</summary>
    public Binding From(string name, Func<SceneObject, Component> build) =>
        Use((container, arguments, declared) => container.Assemble(() => build(container.Scene.Add(name)), arguments, declared));

    /// <summary>Objects of building code, wherever it puts them.</summary>
    public Binding From(Func<Component> build) => Use((container, arguments, declared) => container.Assemble(build, arguments, declared));

    private FactoryBinding Use(Func<Container, object?[], Type[], object> template)
    {
        Template = template;
        return this;
    }

    private object Make(Container container)
    {
        var factory = (FactoryBase)container.Create(Type, [], []);
        factory.Bind(container, this);
        return factory;
    }
}

public abstract class Factory<TResult> : FactoryBase
    where TResult : class
{
    public virtual TResult Create() => (TResult)Make(typeof(TResult), []);
}

public abstract class Factory<T1, TResult> : FactoryBase
    where TResult : class
{
    public virtual TResult Create(T1 argument1) => (TResult)Make(typeof(TResult), [argument1], typeof(T1));
}

public abstract class Factory<T1, T2, TResult> : FactoryBase
    where TResult : class
{
    public virtual TResult Create(T1 argument1, T2 argument2) =>
        (TResult)Make(typeof(TResult), [argument1, argument2], typeof(T1), typeof(T2));
}

public abstract class Factory<T1, T2, T3, TResult> : FactoryBase
    where TResult : class
{
    public virtual TResult Create(T1 argument1, T2 argument2, T3 argument3) =>
        (TResult)Make(typeof(TResult), [argument1, argument2, argument3], typeof(T1), typeof(T2), typeof(T3));
}

public abstract class Factory<T1, T2, T3, T4, TResult> : FactoryBase
    where TResult : class
{
    public virtual TResult Create(T1 argument1, T2 argument2, T3 argument3, T4 argument4) =>
        (TResult)Make(typeof(TResult), [argument1, argument2, argument3, argument4], typeof(T1), typeof(T2), typeof(T3), typeof(T4));
}

public abstract class Factory<T1, T2, T3, T4, T5, TResult> : FactoryBase
    where TResult : class
{
    public virtual TResult Create(T1 argument1, T2 argument2, T3 argument3, T4 argument4, T5 argument5) => (TResult)Make(
        typeof(TResult),
        [argument1, argument2, argument3, argument4, argument5],
        typeof(T1),
        typeof(T2),
        typeof(T3),
        typeof(T4),
        typeof(T5));
}

public abstract class Factory<T1, T2, T3, T4, T5, T6, TResult> : FactoryBase
    where TResult : class
{
    public virtual TResult Create(T1 argument1, T2 argument2, T3 argument3, T4 argument4, T5 argument5, T6 argument6) => (TResult)Make(
        typeof(TResult),
        [argument1, argument2, argument3, argument4, argument5, argument6],
        typeof(T1),
        typeof(T2),
        typeof(T3),
        typeof(T4),
        typeof(T5),
        typeof(T6));
}
