using Amberlea.App;
using Amberlea.Levels;
using Amberlea.Recipes;
using Amberlea.Save;
using Amberlea.Tests.Data;
using Amberlea.Tests.Engine;
using Amberlea.Tests.Foundation;
using Amberlea.Tests.Platform;
using Hubline;
using Quillon.Gatewise.Installer;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Tests;

/// <summary>A player without screens: her save, the real design data and the rules of items, levels and recipes.</summary>
internal sealed class TestPlayer : IDisposable
{
    private readonly TestRuntime? _ownRuntime;
    private readonly MellixGameData _save;

    public TestPlayer(TestRuntime? runtime = null, Action<TestPlayer>? before = null)
    {
        Game = runtime ?? (_ownRuntime = new());
        var account = Game.Load(_ => { }, BindAccount).Container;
        _save = account.Resolve<MellixGameData>();
        Account = account.Resolve<MellixAccountProvider>();
        before?.Invoke(this);
        Items.PostDeserialise();
        Start();
    }

    public TestRuntime Game { get; }

    public MellixAccountProvider Account { get; }

    public InventoryCategories Items => SavePatcherHelper.GetDataBucket<InventoryCategories>(_save, "_inventoryCategories")!;

    public PlayerProgressionModel Progress => SavePatcherHelper.GetDataBucket<PlayerProgressionModel>(_save, "_playerProgressionModel")!;

    public Container Rules { get; private set; } = null!;

    public Inventory Inventory => Rules.Resolve<Inventory>();

    public MilestoneManager Milestones => Rules.Resolve<MilestoneManager>();

    public TestAnalytics Analytics { get; } = new();

    public void Give(string item, int amount = 1) => Inventory.AddAmount(new ID(item), amount);

    public int Amount(string item) => Inventory.GetAmount(new ID(item));

    /// <summary>Lets time go by, frame by frame.</summary>
    public void Pass(double seconds) => Game.Frame((int)Math.Round(seconds / TestRuntime.FRAME));

    /// <summary>What the core does at each start.</summary>
    public void Start()
    {
        Rules = DesignData.Load(Game, bindings =>
        {
            bindings.Instance(Items);
            bindings.Instance(Progress);
            bindings.Instance(Account);
            bindings.Instance<IAnalyticsService>(Analytics);
            bindings.Bind<AnalyticsManager>();
            bindings.Bind<InventoryCategoryLookup>();
            bindings.Bind<Inventory>();
            bindings.Bind<ItemManager>();
            bindings.Bind<BasicDetailsProvider>();
            bindings.Bind<DiscoveryController>();
            bindings.Bind<MilestoneManager>();
            bindings.Bind<RecipeManager>();
        });
        Rules.Resolve<InventoryCategoryLookup>().InitialiseAsync().Forget();
        Inventory.InitialiseAsync().Forget();
        Game.Frame(2);
        Milestones.OnGameInitialisationCompleted();
        Game.Frame(2);
    }

    public void Dispose() => _ownRuntime?.Dispose();

    private void BindAccount(Bindings bindings)
    {
        GatewiseGlobalInstaller.Install(bindings, new());
        bindings.Instance(new ServerConstants());
        bindings.Instance<KeyChain>(new TestKeyChain());
        bindings.Instance(new KeyChainAccessGroupData("user", "amberlea", "game"));
        bindings.Instance<IAnalyticsService>(Analytics);
        bindings.Bind<AnalyticsManager>();
        MellixGlobalDataBucketInstaller.InstallBindings(bindings);
        SavePatcherInstaller.InstallBindings(bindings);
        bindings.Bind<MellixGameData>();
        bindings.Bind<MellixAccountProvider>();
    }
}
