/*
 * Trades away what the player can spare and buys from the stores, by driving the game's scenes
 * through taps. Play deals with the notice board first and then calls on each rebuilt store. The
 * garden store can hold bouquet orders too, and these go through the same Trade loop and board
 * scene as the notice board's. Decisions are read from the game's data before any travel, so a
 * place with nothing to do is passed over.
 */
using Amberlea.Garden;
using Amberlea.Overworld;

namespace Amberlea.Simulation;

/// <summary>The notice board, the bouquet orders and the three stores.</summary>
internal sealed class Trading(Player player) : Activity(player)
{
    /// <summary>Of what she needs herself she keeps at most so many from the neighbours.</summary>
    private const int MOST_KEPT = 4;
    /// <summary>
    /// Limits only flowers that are already discovered; an undiscovered one may be bought above
    /// this count.
    /// </summary>
    private const int MOST_PLANTS = 60;

    private static readonly ID[] STORES =
        [BuildingSceneLookup.GARDEN_STORE, BuildingSceneLookup.DECORATION_STORE, BuildingSceneLookup.CAFE];

    [Inject] private readonly OrderManager _orders = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly StoreItemSpotListController _spots = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly OverworldSceneController _map = null!;
    [Inject] private readonly OrderBoardSceneController _board = null!;
    [Inject] private readonly BuildingSceneLookup _interiors = null!;

    public override void Play()
    {
        var noticeBoard = InWorldOrderBoardView.NOTICE_BOARD_BUILDING_ID;
        if (_overworld.IsBuildingRebuilt(noticeBoard) && _orders.OrderBoardOrders.Any(CanSpare))
        {
            Hands.GoTo(Place.Map);
            Trade(Hands.Await(_board, () => Knock(noticeBoard)), _orders.OrderBoardOrders, Deed.TradeOrder);
        }

        foreach (var store in STORES.Where(_overworld.IsBuildingRebuilt))
            Visit(store);
    }

    private void Knock(ID house) => Hands.TryTapInWorld(_map.TargetComponent.GetOverworldLocationView(house).Object);

    /// <summary>
    /// What remains after paying must cover the need, capped at MOST_KEPT, for each cost. With a
    /// need of 6 and a cost of 3, she must hold 7, since 7 - 3 = 4.
    /// </summary>
    private bool CanSpare(OrderInfoModel order) => order.OrderState == OrderInfoState.Active
        && order.CostList.All(cost => Inventory.GetAmount(cost.ItemID) - cost.Amount >= Math.Min(Needs.Of(cost.ItemID), MOST_KEPT));

    private void Trade(Scene board, IReadOnlyList<OrderInfoModel> orders, Deed deed)
    {
        // Searches afresh on each pass, because a trade changes the stock and may put the next
        // order out of reach.
        while (orders.FirstOrDefault(CanSpare) is { } order)
        {
            Hands.Until(() => order.OrderState != OrderInfoState.Active, "an order to be traded", () =>
            {
                // The cell may not be on the board at this moment; then nothing is tapped.
                if (board.FindAll<OrderCell>().FirstOrDefault(cell => cell.OrderBoardID == order.OrderID) is { } note)
                    Hands.TryTap(note.Object.At("Note/Trade")!);
            });
            Did(deed);
            Hands.Settle();
        }

        Hands.Close(_board);
    }

    private void Visit(ID store)
    {
        var hasBouquet = store == BuildingSceneLookup.GARDEN_STORE
            && _orders.AreBouquetOrdersUnlocked && _orders.GardenStoreOrders.Any(CanSpare);
        if (!hasBouquet && Choose(store) is null)
            return;

        Hands.GoTo(Place.Map);
        var interior = _interiors.Get(store);
        var room = Hands.Await(interior, () => Knock(store));
        if (hasBouquet)
        {
            var button = room.Find<GardenStoreOrderButton>()!.Object.Find<Button>()!;
            Trade(Hands.Await(_board, () => Hands.TryTap(button.Object)), _orders.GardenStoreOrders, Deed.TradeBouquet);
        }

        // Chosen again here, as bouquet trades may have changed the stock since the check above.
        // Items she is short of rank before all others, and price decides only within each group:
        // a needed item at 50 beats an unneeded one at 200. At most one item is bought per visit.
        if (Choose(store) is { } spot)
        {
            Hands.Tap(room.FindAll<StoreItemView>().First(view => view.StoreItemSpotID == spot).Object.Find<Button>()!.Object);
            Did(Deed.Buy);
        }

        Hands.Until(() => !interior.IsLoadingOrLoaded, "the way out of the store", () => Hands.TryTap("Back"));
    }

    /// <returns>The spot of the dearest thing that she can pay and use.</returns>
    private ID? Choose(ID store) => DataStore.Get<OverworldBuildingData>().Get(store).StoreItemSpots!
        .Select(spot => (Spot: spot, Item: _spots.AllStoreItemSpots.GetValueOrDefault(spot)?.CurrentItemID))
        .Where(offer => offer.Item is { } item && Inventory.HasAmount(_spots.GetCost(item)) && HasUseFor(item))
        .OrderByDescending(offer => (Needs.Spare(offer.Item!) < 0, _spots.GetCost(offer.Item!).Amount))
        .Select(offer => offer.Spot)
        .FirstOrDefault();

    /// <summary>
    /// Decorations count as useful only until discovered, whatever the inventory holds; other goods
    /// only while she has none.
    /// </summary>
    private bool HasUseFor(ID item) => Inventory.GetItemCategory(item) switch
    {
        InventoryCategoryType.Flower =>
            !Inventory.HasAny(item) && (!_garden.IsEntityDiscovered(item) || _garden.AllPlants.Count() < MOST_PLANTS),
        InventoryCategoryType.Decoration => !_garden.IsEntityDiscovered(item),
        _ => !Inventory.HasAny(item),
    };
}
