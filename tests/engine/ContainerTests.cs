namespace Amberlea.Tests.Engine;

public sealed class ContainerTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void An_overlay_sees_what_its_screen_bound_and_lists_begin_at_home()
    {
        var screen = _game.Load(s => s.Add("Screen"), b => b.Bind<IFood>().To<Honey>());
        var overlay = _game.Load(s => s.Add("Overlay"), b => b.Bind<IFood>().To<Pollen>(), screen.Container);

        Assert.IsType<Pollen>(overlay.Container.Resolve<IFood>());
        Assert.Equal([typeof(Pollen), typeof(Honey)], overlay.Container.All<IFood>().Select(f => f.GetType()));
        Assert.Same(screen.Container.Resolve<IFood>(), overlay.Container.All<IFood>()[1]);
    }

    [Fact]
    public void A_binding_for_one_class_is_refused_to_another_by_name()
    {
        var scene = _game.Load(s => s.Add("Root"), b =>
        {
            b.Bind<Honey>().OnlyFor(typeof(Keeper));
            b.Bind<Keeper>();
            b.Bind<Thief>();
        });

        Assert.NotNull(scene.Container.Resolve<Keeper>().Honey);
        var refused = Assert.Throws<InvalidOperationException>(() => scene.Container.Resolve<Thief>());
        Assert.Equal("Thief needs Honey, which is not bound for it.", refused.Message);
    }

    [Fact]
    public void Contracts_are_served_once_for_each_binding_and_end_with_the_container()
    {
        var hive = new Hive(_game.Steps);
        _game.Load(s => s.Add("Root"), b =>
        {
            b.Bind<Hive>().AndInterfaces().From(_ => hive);
            b.Bind<object>().Id("hive").ToBound<Hive>();
        });
        Assert.Equal("initialised", _game.TakeSteps());

        _game.Frame();
        Assert.Equal("tick", _game.TakeSteps());

        _game.Dispose();
        Assert.Equal("disposed", _game.TakeSteps());
    }

    [Fact]
    public void Factories_match_arguments_by_declared_type_across_all_marked_methods()
    {
        var scene = _game.Load(s => s.Add("Root"), b =>
        {
            b.Bind<Honey>();
            b.Factory<Bee.Factory>().From("Bee", o => o.Add<Bee>());
        });
        var bee = scene.Container.Resolve<Bee.Factory>().Create("Bo", 3, 4);

        Assert.Equal(("Bo", 3, 4), (bee.Name, bee.Age, bee.Rank));
        Assert.NotNull(bee.Honey);
        Assert.Equal(["Root", "Bee"], scene.Roots.Select(r => r.Name));
    }

    [Fact]
    public void A_factory_has_services_of_its_own_and_a_pool_gives_out_what_came_back()
    {
        var scene = _game.Load(s => s.Add("Root"), b =>
        {
            b.Bind<Honey>();
            b.Instance(_game.Steps);
            b.Factory<Comb.Pool>().From(b.Container.Scene.Roots[0], o => o.AddChild("Comb").Add<Comb>()).OnlyFor(typeof(Beekeeper));
            b.Bind<Beekeeper>();
        });
        Assert.Null(scene.Container.TryResolve<Comb.Pool>());
        var pool = scene.Container.Resolve<Beekeeper>().Combs;

        var (first, second) = (pool.Spawn("first"), pool.Spawn("second"));
        pool.Despawn(first);
        pool.Despawn(first);
        Assert.False(first.IsOn);
        Assert.Same(first, pool.Spawn("third"));
        Assert.Equal([second.Object, first.Object], scene.Roots[0].Children);
        Assert.NotSame(first, pool.Spawn("fourth"));
        Assert.Equal("first, second, first emptied, third, fourth", _game.TakeSteps());

        pool.Despawn(second);
        second.Object.Destroy();
        Assert.NotSame(second, pool.Spawn("fifth"));
    }

    [Fact]
    public void A_circle_is_named_and_a_lazy_reference_opens_it()
    {
        var scene = _game.Load(s => s.Add("Root"), b =>
        {
            b.Bind<Hen>();
            b.Bind<Egg>();
            b.Bind<Nest>();
            b.Bind<Twig>();
        });

        Assert.Contains(
            "Hen needs Egg needs Hen",
            Assert.Throws<InvalidOperationException>(() => scene.Container.Resolve<Hen>()).Message,
            StringComparison.Ordinal);
        var nest = scene.Container.Resolve<Nest>();
        Assert.Same(nest, nest.Twig.Nest.Value);
    }

    private interface IFood;

    private sealed class Honey : IFood;

    private sealed class Pollen : IFood;

    private sealed record Keeper(Honey Honey);

    private sealed record Thief(Honey Honey);

    private sealed record Beekeeper(Comb.Pool Combs);

    private sealed record Hen(Egg Egg);

    private sealed record Egg(Hen Hen);

    private sealed record Nest(Twig Twig);

    private sealed record Twig(Lazy<Nest> Nest);

    private sealed class Hive(List<string> steps) : IInitialisable, ITickable, IDisposable
    {
        public void Initialize() => steps.Add("initialised");

        public void Tick() => steps.Add("tick");

        public void Dispose() => steps.Add("disposed");
    }

    private abstract class Insect : Component
    {
        public string Name { get; private set; } = "";

        [Inject]
        public void Init(string name) => Name = name;
    }

    private sealed class Bee : Insect
    {
        public int Age { get; private set; }

        public int Rank { get; private set; }

        public Honey? Honey { get; private set; }

        [Inject]
        public void Init(int age, int rank, Honey honey) => (Age, Rank, Honey) = (age, rank, honey);

        public sealed class Factory : Factory<string, int, int, Bee>;
    }

    private sealed class Comb : Component
    {
        public string Label { get; private set; } = "";

        public sealed class Pool(Honey honey, List<string> steps) : Pool<Comb>
        {
            public Comb Spawn(string label)
            {
                Assert.NotNull(honey);
                steps.Add(label);
                var comb = Spawn();
                comb.Label = label;
                return comb;
            }

            protected override void OnDespawned(Comb item) => steps.Add($"{item.Label} emptied");
        }
    }
}
