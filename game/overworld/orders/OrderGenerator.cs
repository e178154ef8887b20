/*
 * Makes up new orders of a given difficulty, either for a neighbour's house or for the garden
 * store. For a neighbour it draws houses at random until one has rewards to give and a cost that
 * the player can get together. For the garden store it draws on the flowers that the player owns.
 * Terms holds the numbers for both. An order becomes Active only once it can be filled in;
 * otherwise it is returned in the state in which it was created, so callers have to check
 * OrderState.
 */
using Amberlea.Garden;
using Quillon.Extensions;

namespace Amberlea.Overworld;

/// <summary>Thinks up what the neighbours and the garden store ask for. Where there is nothing to ask for, the order is disabled.</summary>
public sealed class OrderGenerator(
    DataStore dataStore,
    Inventory inventory,
    DiscoveryController discoveryController,
    GardenGridEntityListController garden,
    Lazy<OverworldManager> overworldManager)
{
    private const int MOST_KINDS_IN_AN_ORDER = 3;
    private const int KINDS_IN_A_BOUQUET = 3;

    /// <param name="board">The orders that hang there: a house asks for one thing at a time.</param>
    public OrderInfoModel GenerateNewGeneralOrder(OrderDifficultyLevel difficulty, IReadOnlyList<OrderInfoModel> board)
    {
        var terms = Terms.Of(difficulty);
        var candidates = GetPotentialRequesters(board);
        // PopRandom takes the house out of the list, so each is tried once at most and the loop
        // ends when none is left.
        while (candidates.PopRandom() is { } house)
        {
            // A house that has no rewards at this level, or wants nothing attainable, is passed
            // over for the next one.
            if (RewardsOf(house, difficulty) is not { Count: > 0 } rewards || GenerateCost(house, terms.Worth) is not { } cost)
                continue;

            return new(difficulty)
            {
                OrderState = OrderInfoState.Active,
                RequesterID = house.ID,
                CostList = cost,
                RewardList = [rewards.RandomItem(), new(CurrencyType.XP, terms.XP)],
            };
        }

        return new(difficulty);
    }

    /// <summary>Asks for sprigs of three kinds of flowers, the more the more of them the player has.</summary>
    public OrderInfoModel GenerateGardenStoreOrder(OrderDifficultyLevel difficulty)
    {
        var terms = Terms.Of(difficulty);
        var order =
            new OrderInfoModel(difficulty) { RewardList = [new(StoreItemSpotListController.ITEM_TOKEN_GARDEN, terms.GardenTokens)] };
        var owned = GenerateDictionaryOfAllOwnedFlowers();
        // With fewer than three kinds the order goes back without costs and isn't made active,
        // though its reward is already filled in.
        if (owned.Count < KINDS_IN_A_BOUQUET)
            return order;

        order.OrderState = OrderInfoState.Active;
        // The kinds are all different. With 4 of a flower on Hard, 4 * 3 = 12 of its clippings are
        // asked for.
        foreach (var flower in owned.Keys.UniqueRandomItems(KINDS_IN_A_BOUQUET))
            order.CostList.Add(GetClippingItemID(flower), owned[flower] * terms.ClippingsPerFlower);
        return order;
    }

    /// <summary>
    /// Flower and clipping share the last three characters of their IDs: one that ends in 012 gives
    /// ITEM_CLIPPING_012. An ID shorter than three characters throws.
    /// </summary>
    private static ID GetClippingItemID(ID flowerID) => new($"ITEM_CLIPPING_{flowerID.Value[^3..]}");

    /// <summary>
    /// A house needs rewards for all three levels, even though an order uses one. GenerateCost
    /// relies on the item types being there.
    /// </summary>
    private static bool IsRequester(OverworldBuildingData house) =>
        house is { OrderItemTypes.Count: > 0, OrderRewardsEasy: not null, OrderRewardsMedium: not null, OrderRewardsHard: not null };

    private static ReadOnlyItemCollection? RewardsOf(OverworldBuildingData house, OrderDifficultyLevel difficulty) => difficulty switch
    {
        OrderDifficultyLevel.Easy => house.OrderRewardsEasy,
        OrderDifficultyLevel.Medium => house.OrderRewardsMedium,
        OrderDifficultyLevel.Hard => house.OrderRewardsHard,
    };

    private List<OverworldBuildingData> GetPotentialRequesters(IReadOnlyList<OrderInfoModel> board)
    {
        var houses = new List<OverworldBuildingData>();
        foreach (var buildingID in overworldManager.Value.GetDiscoveredRebuiltBuildings())
        {
            // Only an active order blocks its house. One that is cooling down doesn't.
            if (board.Any(order => order.OrderState == OrderInfoState.Active && order.RequesterID == buildingID))
                continue;

            // An unknown ID is logged and skipped, so the other houses can still ask.
            if (!dataStore.Get<OverworldBuildingData>().TryGet(buildingID, out var house))
                Log.Error($"OverworldManager GenerateNewGeneralOrder: buildingID not in building List: {buildingID}");
            else if (IsRequester(house))
                houses.Add(house);
        }

        return houses;
    }

    /// <summary>Piles up things of one type until they are worth enough.</summary>
    /// <returns>Nothing if the player can't get anything that the house wants.</returns>
    private ItemCollection? GenerateCost(OverworldBuildingData house, float worth)
    {
        // A pile of worthless things would never be worth enough.
        bool Suits(ItemData item) => item.HCValue > 0 && item.HCValue <= worth;

        var attainableTypes = discoveryController.GetTypesForAttainableItems(Suits) ?? [];
        // Chooses among the types that the house wants and the player can get. If they have none
        // in common, this house can't ask for anything.
        if (house.OrderItemTypes!.Where(attainableTypes.Contains).RandomItem() is not { } type)
            return null;

        var pool = discoveryController.GetAttainableItemsOfType(type, Suits).ToList();
        if (pool.Count == 0)
            return null;

        var cost = new OrderedDictionary<ID, int>();
        // Adds one item at a time until the worth is reached. No item is worth more than the
        // target, so the total stays below twice the target. For a worth of 3, picks of 1, 1 and 2
        // end at 4.
        for (var sum = 0f; sum < worth;)
        {
            // Until there are three kinds any item of the pool may come, also one picked before.
            // From then on only the chosen kinds grow, which keeps the list at three.
            var item = cost.Count < MOST_KINDS_IN_AN_ORDER ? pool.RandomItem()! : cost.Keys.ToList().RandomItem()!;
            cost[item] = cost.GetValueOrDefault(item) + 1;
            sum += dataStore.Get<ItemData>().Get(item).HCValue;
        }

        return [.. cost.Select(entry => new ItemAmount(entry.Key, entry.Value))];
    }

    /// <summary>Those within reach in the garden, and those in the bag.</summary>
    private Dictionary<ID, int> GenerateDictionaryOfAllOwnedFlowers()
    {
        // Only flowers that are open in the garden count, added up by item.
        var owned = garden.AllFlowerControllers.Values.Where(flower => flower.CachedEntityIsOpenState)
            .CountBy(flower => flower.ItemID).ToDictionary();
        foreach (var (plant, amount) in inventory.GetItems(InventoryCategoryType.Flower))
        {
            // The bag's Flower category also holds other groups, which are left out here. The rest
            // add to the garden's count: 2 open and 3 in the bag make 5.
            if (dataStore.Get<FlowerData>().TryGet(plant, out var data) && data.Group == FlowerGroup.FLOWER)
                owned[plant] = owned.GetValueOrDefault(plant) + amount;
        }

        return owned;
    }

    /// <param name="Worth">What a neighbour's wish is worth in amber.</param>
    private readonly record struct Terms(float Worth, int XP, int GardenTokens, int ClippingsPerFlower)
    {
        /// <summary>
        /// Neighbours' orders use Worth and XP, the garden store's use GardenTokens and
        /// ClippingsPerFlower, so a change to one pair leaves the other kind of order as it is.
        /// </summary>
        public static Terms Of(OrderDifficultyLevel difficulty) => difficulty switch
        {
            OrderDifficultyLevel.Easy => new(Worth: 3, XP: 5, GardenTokens: 1, ClippingsPerFlower: 1),
            OrderDifficultyLevel.Medium => new(Worth: 12, XP: 10, GardenTokens: 2, ClippingsPerFlower: 2),
            OrderDifficultyLevel.Hard => new(Worth: 30, XP: 15, GardenTokens: 3, ClippingsPerFlower: 3),
        };
    }
}
