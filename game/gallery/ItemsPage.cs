/*
 * Shows items in four kinds of widget, each made by a factory that puts its products into one card
 * of the page. Bind ties the factories to the cards that Fill has built, and Filler creates the
 * widgets once the inventory is ready. The button then adds or removes what the costs ask for and
 * refreshes the cost widgets, so that both the met and the unmet state can be seen.
 */
namespace Amberlea.Gallery;

/// <summary>Items as icons, costs, rewards and cards. A tap on the button gives the player what she lacks, and takes it again.</summary>
[Scene(KEY + "/Items")]
public sealed class ItemsPage() : GalleryPage("Items")
{
    public override void Bind(Bindings bindings)
    {
        SampleGame.Bind(bindings);
        bindings.Factory<ItemInformationIcon.Factory>().From(PanelOf("Icons"), ItemInformationIcon.Build);
        bindings.Factory<ItemInformationReward.Factory>().From(PanelOf("Rewards"), ItemInformationReward.Build);
        bindings.Factory<ItemInformationCost.Factory>().From(PanelOf("Costs"), ItemInformationCost.Build);
        bindings.Factory<ItemInformationLarge.Factory>().From(PanelOf("Cards"), ItemInformationLarge.Build);

        // Finds the inner panel of a card by its caption, so the names used above must equal the
        // captions in Fill.
        SceneObject PanelOf(string card) => bindings.Container.Scene.At($"Canvas/Paper/Inside/{card}/Inside")!;
    }

    protected override void Fill(SceneObject paper)
    {
        AddCard(paper, "Icons", 0, 0.67f, 0.5f, 1).Add(new LineLayout { Spacing = 14, Align = new(0.5f) });
        AddCard(paper, "Rewards", 0.5f, 0.67f, 1, 1).Add(new LineLayout { Spacing = 14, Align = new(0.5f) });
        AddCard(paper, "Costs", 0, 0.3f, 0.5f, 0.67f).Add(new LineLayout { Spacing = 14, Align = new(0.5f) });
        // The lower edge lies at -0.04, so this card reaches a little below the paper's own area.
        // The cells are 228 wide, the same size that Filler passes to each card.
        AddCard(paper, "Cards", 0.5f, -0.04f, 1, 0.67f).Add(
            new GridLayout { CellSize = new(228, 228), Columns = 3, Spacing = new(8), Align = new(0.5f) });
        var change = paper.AddButton("Change", "Give and take", ButtonStyle.Secondary, Layout.BottomLeft(340, 100).Moved(210, 60));
        paper.Add(new Filler(change));
    }

    private sealed class Filler(Button change) : Component
    {
        /// <summary>
        /// The order matters: the first cost is given to the player at the start and left alone by
        /// the button, while the other three are given and taken.
        /// </summary>
        private static readonly ItemAmount[] COSTS =
        [
            Amount("ITEM_001", 3), Amount("ITEM_030", 1), Amount("ITEM_NECTAR", 50), Amount("ITEM_101", 5),
        ];

        /// <summary>
        /// Kept in the order of COSTS, because these widgets must be refreshed after the inventory
        /// changes.
        /// </summary>
        private readonly List<ItemInformationCost> _costs = [];
        private Inventory _inventory = null!;

        [Inject]
        public void Init(
            Inventory inventory,
            ItemInformationIcon.Factory icons,
            ItemInformationReward.Factory rewards,
            ItemInformationCost.Factory costs,
            ItemInformationLarge.Factory cards)
        {
            _inventory = inventory;
            Fill(icons, rewards, costs, cards).Forget();
        }

        private async Task Fill(
            ItemInformationIcon.Factory icons,
            ItemInformationReward.Factory rewards,
            ItemInformationCost.Factory costs,
            ItemInformationLarge.Factory cards)
        {
            // Amounts are added and widgets created only after the inventory is initialised.
            await Await(_inventory.InitialisationAwaiter);
            _inventory.AddAmount(COSTS[0]);
            foreach (var item in new[] { "ITEM_001", "FLOWER_003", "TREE_001", "DECORATION_014" })
                icons.Create(Amount(item, 1));
            foreach (var (item, amount) in new[] { ("ITEM_NECTAR", 250), ("ITEM_030", 1), ("ITEM_101", 12), ("RECIPE_ITEM_301", 1) })
                rewards.Create(Amount(item, amount));
            foreach (var cost in COSTS)
                _costs.Add(costs.Create(cost));
            foreach (var (item, amount) in new[] { ("FLOWER_004", 1), ("FLOWER_101", 3), ("DECORATION_001", 1), ("DECORATION_009", 1),
                ("ITEM_030", 12), ("FLOWER_201", 1) })
                cards.Create(Amount(item, amount), 228, 0.2f, 0.4f, true, true);
            // Attached last, so a tap has no effect until all the cost widgets exist.
            change.OnClicked += GiveOrTake;
        }

        private static ItemAmount Amount(string item, int amount) => new(new ID(item), amount);

        private void GiveOrTake()
        {
            // Each cost is decided by itself and may not simply alternate. Someone with 120 nectar
            // and a cost of 50 goes to 70, then to 20, and only then is given 50 again.
            foreach (var cost in COSTS[1..])
            {
                if (_inventory.HasAmount(cost))
                    _inventory.RemoveAmount(cost);
                else
                    _inventory.AddAmount(cost);
            }

            // Runs after all the changes, so each widget sees the final amounts. The argument
            // grows with the position: 0, 0.05, 0.1 and 0.15.
            foreach (var (index, cost) in _costs.Index())
                cost.Refresh(index * 0.05f);
        }
    }
}
