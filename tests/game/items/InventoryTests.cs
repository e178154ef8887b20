using Amberlea.Tests.Data;
using Amberlea.Tests.Engine;

namespace Amberlea.Tests.Items;

public sealed class InventoryTests : IDisposable
{
    private static readonly ID NECTAR = CurrencyType.NECTAR;

    private readonly TestRuntime _game = new();
    private readonly InventoryCategories _save = [];
    private readonly List<string> _heard = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_gets_a_bee_and_amber_once()
    {
        _save.PostDeserialise();
        _save.PostDeserialise();
        Assert.Equal("{\"BEE_GARDENER_01\":1}", Json.Write(_save[InventoryCategoryType.Bee]));
        Assert.Equal(20, _save[InventoryCategoryType.Currency][CurrencyType.HC]);

        _save.Clear();
        _save[InventoryCategoryType.Currency].Add(CurrencyType.HC, 7);
        _save.PostDeserialise();
        Assert.Equal(7, _save[InventoryCategoryType.Currency][CurrencyType.HC]);
        Assert.Single(_save[InventoryCategoryType.Bee]);
    }

    [Fact]
    public void Counts_change_by_their_rules_and_a_refused_change_leaves_everything_as_it_was()
    {
        var inventory = Start().Resolve<Inventory>();
        inventory.AddAmount(NECTAR, 5);
        inventory.AddAmount(NECTAR, 2);
        Assert.Throws<InvalidItemAmountException>(() => inventory.RemoveAmount(NECTAR, 8));
        Assert.Throws<InvalidItemAmountException>(() => inventory.AddAmount(NECTAR, int.MaxValue));
        Assert.Throws<ArgumentOutOfRangeException>(() => inventory.AddAmount(NECTAR, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => inventory.RemoveAmount(NECTAR, -1));
        Assert.Throws<KeyNotFoundException>(() => inventory.AddAmount(new ID("MINE_ROCK_01"), 1));
        inventory.RemoveAmount(NECTAR, 7);

        Assert.Equal(["Currency ITEM_NECTAR 0 5", "Currency ITEM_NECTAR 5 7", "Currency ITEM_NECTAR 7 0"], _heard);
        Assert.False(inventory.GetItems(InventoryCategoryType.Currency).ContainsKey(NECTAR));
        Assert.True(inventory.HasAmount(NECTAR, 0) && !inventory.HasAny(NECTAR));
    }

    [Fact]
    public void The_manager_tells_where_a_change_happened_after_everybody_knows_of_it()
    {
        var container = Start();
        var manager = container.Resolve<ItemManager>();
        manager.OnItemChanged += (category, id, before, after, context) => _heard.Add($"{category} {id} {before} {after} at {context}");
        manager.AddItems(new ReadOnlyItemCollection([new(NECTAR, 4), new(new ID("FLOWER_001"), 1)]), new ContextID("Bowl"));
        Assert.Equal(
            ["Currency ITEM_NECTAR 0 4", "Currency ITEM_NECTAR 0 4 at Bowl", "Flower FLOWER_001 0 1", "Flower FLOWER_001 0 1 at Bowl"],
            _heard);
    }

    [Fact]
    public void After_a_restart_a_loaded_save_is_heard_by_the_new_inventory_alone()
    {
        Start().Resolve<Inventory>().AddAmount(NECTAR, 3);
        var saved = Json.Write(_save);
        _save.Restart();
        Assert.All(_save.Values, Assert.Empty);

        _heard.Clear();
        Json.Fill(_save, saved);
        Start().Resolve<Inventory>().AddAmount(NECTAR, 1);
        Assert.Equal(["Currency ITEM_NECTAR 3 4"], _heard);
    }

    private Container Start()
    {
        _save.PostDeserialise();
        var container = DesignData.Load(_game, bindings =>
        {
            bindings.Instance(_save);
            bindings.Bind<InventoryCategoryLookup>();
            bindings.Bind<SaveRestorer>();
            bindings.Bind<Inventory>();
            bindings.Bind<ItemManager>();
        });
        var inventory = container.Resolve<Inventory>();
        inventory.OnItemChanged += (category, id, before, after) => _heard.Add($"{category} {id} {before} {after}");
        inventory.InitialiseAsync().Forget();
        container.Resolve<InventoryCategoryLookup>().InitialiseAsync().Forget();
        _game.Frame(5);
        Assert.True(inventory.IsInitialised);
        return container;
    }
}
