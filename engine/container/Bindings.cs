namespace Engine;

/// <summary>Writes down what a container gives. The order is the order of lists, starts and frames.</summary>
public sealed class Bindings
{
    internal Bindings(Container container) => Container = container;

    /// <summary>The container that is being filled, for those who must keep it.</summary>
    public Container Container { get; }

    /// <summary>Binds a class under its own name, as one instance that is made when it's first asked for.</summary>
    public Binding Bind<T>()
        where T : class => Bind(typeof(T));

    /// <inheritdoc cref="Bind{T}"/>
    public Binding Bind(Type type) => Container.Add(new(Container, type, type));

    /// <summary>Binds something that exists. The container injects it only if it's told to.</summary>
    public Binding Instance<T>(T instance)
        where T : class
    {
        var binding = Container.Add(new(Container, instance.GetType(), typeof(T)));
        binding.Instance(instance);
        return binding;
    }

    /// <summary>Binds a factory class; what it makes is made and injected by this container.</summary>
    public FactoryBinding Factory<TFactory>()
        where TFactory : FactoryBase
    {
        var binding = new FactoryBinding(Container, typeof(TFactory));
        Container.Add(binding);
        return binding;
    }

    internal void BindEngine(Runtime runtime)
    {
        Instance(runtime);
        Instance<IClock>(runtime.Clock);
        Instance<IWaits>(runtime.Waits);
        Instance<IRandom>(runtime.Random);
        Instance(runtime.Log);
        Instance(runtime.Scenes);
        Instance(runtime.Screen);
        Instance(runtime.Fonts);
        Instance(runtime.Drawing);
        Instance(runtime.Pictures);
        Instance(runtime.Audio);
        Instance(runtime.Skeletons);
        Instance(runtime.Canvases);
        Instance(runtime.Input);
        Instance(runtime.HitShapes);
        Instance(runtime.Context);
        Instance(runtime.Device);
        Bind<Preferences>();
        Bind<FileWriter>().As<IDisposable>();
        Instance<IAssets>(runtime.Assets).As<AssetStore>();
    }
}
