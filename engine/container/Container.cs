using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Makes things and gives them what they need. What it lacks it asks of its parent, so an overlay sees what its screen bound.
/// </summary>
public sealed class Container : IDisposable
{
    private const BindingFlags DECLARED = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, MarkedField[]> _markedFields = new();
    private static readonly ConcurrentDictionary<Type, MethodInfo[]> _markedMethods = new();
    private static readonly ConcurrentDictionary<Type, ConstructorInfo> _constructors = new();
    private static readonly List<Binding> _none = [];

    private readonly Container? _parent;
    private readonly List<Container> _children = [];
    private readonly List<Binding> _bindings = [];
    private readonly Dictionary<Type, List<Binding>> _byContract = [];
    private readonly List<Binding> _made = [];
    private readonly List<Binding> _making = [];
    private readonly List<ITickable> _ticking = [];
    private bool _isDisposed;

    internal Container(Scene scene, Container? parent)
    {
        Scene = scene;
        _parent = parent;
        parent?._children.Add(this);
    }

    /// <summary>The scene that this container serves.</summary>
    public Scene Scene { get; }

    /// <summary>The one thing bound under a contract. Without a binding, or with several, it fails and says so.</summary>
    public T Resolve<T>(string? id = null)
        where T : class => (T)Resolve(typeof(T), id, null);

    /// <summary>As <see cref="Resolve{T}"/>, but nothing if nothing is bound.</summary>
    public T? TryResolve<T>(string? id = null)
        where T : class => Find(typeof(T), id, null) is { } binding ? (T)Get(binding) : null;

    /// <summary>Everything bound under a contract: this container's first, in binding order, then its parent's.</summary>
    public IReadOnlyList<T> All<T>()
        where T : class => [.. Visible(typeof(T), null, null).Select(b => (T)Get(b))];

    /// <summary>Fills the marked fields of an object that exists and runs its marked methods, where the arguments serve first.</summary>
    public void Inject(object target, params object?[] arguments) =>
        Inject(target, arguments, [.. arguments.Select(a => a?.GetType() ?? typeof(object))]);

    /// <summary>Makes an object that nothing binds, with what the container has and the arguments, by their type.</summary>
    public T Make<T>(params object?[] arguments)
        where T : class => (T)Create(typeof(T), arguments, [.. arguments.Select(a => a?.GetType() ?? typeof(object))]);

    /// <summary>Runs building code as one piece: all that it makes is injected and created together.</summary>
    public T Assemble<T>(Func<T> build)
        where T : class => Assemble(build, [], []);

    /// <summary>Disposes what it made, the youngest first, and what stands below it.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        foreach (var child in _children.ToArray())
            child.Dispose();
        _parent?._children.Remove(this);
        for (var i = _made.Count - 1; i >= 0; i--)
        {
            if (_made[i].Contracts.Contains(typeof(IDisposable)) && _made[i].Made is IDisposable disposable)
                Guarded(disposable, disposable.Dispose);
        }
    }

    internal Binding Add(Binding binding)
    {
        _bindings.Add(binding);
        ContractsChanged();
        return binding;
    }

    internal void ContractsChanged() => _byContract.Clear();

    /// <summary>Makes what is to be there from the start, in binding order, then initialises it.</summary>
    internal void Start()
    {
        foreach (var binding in _bindings.ToArray())
        {
            if (binding.IsEager || Serves<IInitialisable>(binding) || Serves<ITickable>(binding))
                _ = Get(binding);
        }

        foreach (var binding in _bindings.ToArray())
        {
            if (Serves<IInitialisable>(binding) && binding.Made is IInitialisable initialisable)
                initialisable.Initialize();
            if (Serves<ITickable>(binding) && binding.Made is ITickable tickable)
                _ticking.Add(tickable);
        }
    }

    internal void Tick()
    {
        for (var i = 0; i < _ticking.Count && !_isDisposed; i++)
        {
            try
            {
                _ticking[i].Tick();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _ticking[i]);
            }
        }

        for (var i = 0; i < _children.Count; i++)
            _children[i].Tick();
    }

    /// <summary>Calls everything that was made under a contract, here and below.</summary>
    internal void Each<T>(Action<T> call)
        where T : class
    {
        foreach (var binding in _made.ToArray())
        {
            if (binding.Contracts.Contains(typeof(T)) && binding.Made is T listener)
                Guarded(listener, () => call(listener));
        }

        foreach (var child in _children.ToArray())
            child.Each(call);
    }

    internal void WasMade(Binding binding) => _made.Add(binding);

    internal object Create(Type type, object?[] arguments, Type[] declared)
    {
        if (type.IsAbstract || type.IsInterface)
            throw new InvalidOperationException($"{type.Name} is bound, but nothing says which class to make for it.");

        var values = new Arguments(arguments, declared);
        var constructor = _constructors.GetOrAdd(type, ConstructorOf);
        var made = Invoke(constructor, null, type, values)!;
        InjectMembers(made, values);
        values.MustBeUsed(type);
        return made;
    }

    internal T Assemble<T>(Func<T> build, object?[] arguments, params Type[] declared)
        where T : class
    {
        T? built = null;
        var components = Scene.Runtime.Assembler.Build(() => built = build());
        foreach (var component in components)
        {
            if (ReferenceEquals(component, built))
                Inject(component, arguments, declared);
            else
                Inject(component);
        }

        Assembler.Create(components);
        return built!;
    }

    internal void Inject(object target, object?[] arguments, Type[] declared)
    {
        var values = new Arguments(arguments, declared);
        InjectMembers(target, values);
        values.MustBeUsed(target.GetType());
    }

    private static ConstructorInfo ConstructorOf(Type type)
    {
        var constructors = type.GetConstructors(BindingFlags.Instance | BindingFlags.Public);
        return constructors.FirstOrDefault(c => c.IsDefined(typeof(InjectAttribute)))
            ?? constructors.MaxBy(c => c.GetParameters().Length)
            ?? throw new InvalidOperationException($"{type.Name} has no public constructor.");
    }

    private static MarkedField[] MarkedFieldsOf(Type type)
    {
        var nullability = new NullabilityInfoContext();
        var fields = new List<MarkedField>();
        for (var at = type; at is not null; at = at.BaseType)
        {
            fields.InsertRange(0, at.GetFields(DECLARED).Where(f => f.IsDefined(typeof(InjectAttribute))).Select(f => new MarkedField(
                f, f.GetCustomAttribute<NamedAttribute>()?.Id, nullability.Create(f).ReadState == NullabilityState.Nullable)));
        }

        return [.. fields];
    }

    private static MethodInfo[] MarkedMethodsOf(Type type)
    {
        var methods = new List<MethodInfo>();
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
        {
            methods.InsertRange(0, at
                .GetMethods(DECLARED)
                .Where(m => m.IsDefined(typeof(InjectAttribute), false) && m.GetBaseDefinition() == m)
                .OrderBy(m => m.MetadataToken));
        }

        return [.. methods];
    }

    private static Type? ItemOfList(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(IReadOnlyList<>)
            || type.GetGenericTypeDefinition() == typeof(IEnumerable<>)
            || type.GetGenericTypeDefinition() == typeof(List<>)) ? type.GetGenericArguments()[0]
        : null;

    private static bool Serves<T>(Binding binding) => binding.Contracts.Contains(typeof(T));

    private static void Guarded(object context, Action call)
    {
        try
        {
            call();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, context);
        }
    }

    private void InjectMembers(object target, Arguments values)
    {
        foreach (var (field, id, isOptional) in _markedFields.GetOrAdd(target.GetType(), MarkedFieldsOf))
        {
            if (TryGetValue(field.FieldType, id, target.GetType(), out var value))
                field.SetValue(target, value);
            else if (!isOptional)
                throw NotBound(field.FieldType, id, target.GetType());
        }

        foreach (var method in _markedMethods.GetOrAdd(target.GetType(), MarkedMethodsOf))
            Invoke(method, target, target.GetType(), values);
    }

    private object? Invoke(MethodBase method, object? target, Type consumer, Arguments values)
    {
        values.NextMethod();
        var parameters = method.GetParameters();
        var given = new object?[parameters.Length];
        for (var i = 0; i < parameters.Length; i++)
            given[i] = values.TryTake(parameters[i], out var value) ? value : ValueFor(parameters[i], consumer);

        const BindingFlags PLAIN = BindingFlags.DoNotWrapExceptions;
        return method is ConstructorInfo constructor
            ? constructor.Invoke(PLAIN, null, given, null)
            : method.Invoke(target, PLAIN, null, given, null);
    }

    private object? ValueFor(ParameterInfo parameter, Type consumer)
    {
        var id = parameter.GetCustomAttribute<NamedAttribute>()?.Id;
        if (TryGetValue(parameter.ParameterType, id, consumer, out var value))
            return value;

        return parameter.HasDefaultValue ? parameter.DefaultValue : throw NotBound(parameter.ParameterType, id, consumer);
    }

    private bool TryGetValue(Type type, string? id, Type consumer, out object? value)
    {
        value = null;
        if (type == typeof(Container))
            value = this;
        else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Lazy<>))
            value = Invoke(nameof(LazyFor), type.GetGenericArguments()[0], id, consumer);
        else if (Find(type, id, consumer) is { } binding)
            value = Get(binding);
        else if (ItemOfList(type) is { } item)
            value = Invoke(type.IsAssignableFrom(item.MakeArrayType()) ? nameof(ArrayFor) : nameof(ListFor), item, id, consumer);

        return value is not null;
    }

    private object? Invoke(string generic, Type item, string? id, Type consumer) =>
        typeof(Container).GetMethod(generic, BindingFlags.Instance | BindingFlags.NonPublic)!
            .MakeGenericMethod(item).Invoke(this, BindingFlags.DoNotWrapExceptions, null, [id, consumer], null);

    private Lazy<T> LazyFor<T>(string? id, Type consumer) => ItemOfList(typeof(T)) is { } item && Find(typeof(T), id, consumer) is null
        ? new(() => (T)Invoke(nameof(ArrayFor), item, id, consumer)!)
        : new(() => (T)Resolve(typeof(T), id, consumer));

    private T[] ArrayFor<T>(string? id, Type consumer) => [.. Visible(typeof(T), id, consumer).Select(b => (T)Get(b))];

    private List<T> ListFor<T>(string? id, Type consumer) => [.. ArrayFor<T>(id, consumer)];

    private object Resolve(Type contract, string? id, Type? consumer) =>
        Find(contract, id, consumer) is { } binding ? Get(binding) : throw NotBound(contract, id, consumer);

    private Binding? Find(Type contract, string? id, Type? consumer)
    {
        Binding? found = null;
        foreach (var binding in Own(contract))
        {
            if (!binding.Serves(contract, id, consumer))
                continue;

            if (found is not null)
                throw new InvalidOperationException(
                    $"{consumer?.Name ?? "Somebody"} needs one {Describe(contract, id)}, but both {found} and {binding} are bound.");

            found = binding;
        }

        return found ?? _parent?.Find(contract, id, consumer);
    }

    private IEnumerable<Binding> Visible(Type contract, string? id, Type? consumer)
    {
        for (var at = this; at is not null; at = at._parent)
        {
            foreach (var binding in at.Own(contract).Where(b => b.Serves(contract, id, consumer)))
                yield return binding;
        }
    }

    private List<Binding> Own(Type contract)
    {
        if (_byContract.Count == 0)
        {
            foreach (var binding in _bindings)
            {
                foreach (var served in binding.Contracts)
                    (CollectionsMarshal.GetValueRefOrAddDefault(_byContract, served, out _) ??= []).Add(binding);
            }
        }

        return _byContract.GetValueOrDefault(contract, _none);
    }

    private object Get(Binding binding)
    {
        if (binding.Made is { } made)
            return made;

        if (_making.Contains(binding))
            throw new InvalidOperationException(
                $"{string.Join(" needs ", _making.SkipWhile(b => b != binding))} needs {binding}: take one of them as Lazy<T>.");

        _making.Add(binding);
        try
        {
            return binding.Get();
        }
        finally
        {
            _making.Remove(binding);
        }
    }

    private static InvalidOperationException NotBound(Type type, string? id, Type? consumer) =>
        new($"{consumer?.Name ?? "Somebody"} needs {Describe(type, id)}, which is not bound for it.");

    private static string Describe(Type type, string? id) => id is null ? type.Name : $"{type.Name} \"{id}\"";

    private readonly record struct MarkedField(FieldInfo Field, string? Id, bool IsOptional);
}
