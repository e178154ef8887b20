using Amberlea.Data;
using Amberlea.Friends;
using Amberlea.Items;

namespace Amberlea.Simulation;

/// <summary>Everybody who asks for something or gives something: the notice board, the stores, the friends and the guest.</summary>
internal sealed class Neighbours(Player player)
{
    private const double ORDER_SECONDS = 10800;
    private const double WISH_SECONDS = 14400;
    private const double GIFT_SECONDS = 21600;

    private static readonly string[] SEEDLINGS = ["FLOWER_002", "FLOWER_005", "FLOWER_007", "FLOWER_008", "FLOWER_009", "FLOWER_021"];
    private static readonly string[] BUNDLES = ["BUNDLE_WALNUT", "BUNDLE_WOOD", "BUNDLE_GRAIN"];

    /// <summary>How much the goods of an order are worth, and the star dust for them.</summary>
    private static readonly (string Grade, int Worth, int Dust)[] GRADES = [("Easy", 3, 5), ("Easy", 3, 5), ("Medium", 12, 10), ("Hard", 30, 15)];

    private readonly Dictionary<string, Friendship> _friends = [];
    private readonly Order[] _bouquets = [new(), new(), new()];
    private Order[] _orders = [];
    private int _ordersOf = -1;
    private int _rentOf = -1;
    private double _nextGift;
    private bool _hasMapGifts;

    public IEnumerable<int> FriendLevels => _friends.Values.Select(f => f.Level);

    private Design Design => player.Design;
    private int Today => (int)(player.Now / Player.DAY);

    public static bool Answers(ItemData item, string wish) => item.ID == wish || (item.ItemTypes?.Contains(new ID(wish)) ?? false);

    public void Meet(string friend) => _friends[friend] = new(Design.Friends[friend]);

    /// <summary>The wishes that nothing in the inventory answers.</summary>
    public IEnumerable<string> Wishes() => _friends.Values.Select(f => f.Wish).OfType<string>().Where(wish => !Held().Any(i => Answers(i, wish)));

    public int Visit() => TradeOrders() + _friends.Values.Sum(VisitFriend);

    /// <summary>Odile pays once a day and has a small present every six hours.</summary>
    public int VisitGuest()
    {
        var acts = 0;
        if (_rentOf != Today)
        {
            _rentOf = Today;
            player.Give(Design.Visitor.DailyRewards);
            acts++;
        }

        if (_nextGift > player.Now)
            return acts;

        _nextGift = player.Now + GIFT_SECONDS;
        player.Give(player.Luck.Pick(Design.Visitor.GiftPool));
        return acts + 1;
    }

    public void Shop()
    {
        if (player.Level >= 4 && !_hasMapGifts)
        {
            _hasMapGifts = true;
            player.Give("ITEM_035");
            player.Give("FLOWER_101");
            player.Give("FLOWER_102");
        }

        if (player.Town.IsRebuilt("BUILDING_GARDEN") && player.Things["ITEM_TOKEN_GARDEN"] >= 4 && player.Garden.FreeCells > 10)
            Buy(player.Luck.Pick(SEEDLINGS), id => Design.Plants[id].StoreCost);
        if (player.Town.IsRebuilt("BUILDING_DECORATION") && player.Things["ITEM_TOKEN_DECORATION"] >= 6)
            Buy(player.Luck.Pick(Design.Decorations.Keys.Take(9).ToList()), id => Design.Decorations[id].StoreCost);
        if (player.Town.IsRebuilt("BUILDING_CAFE") && player.Things["ITEM_TOKEN_CAFE"] >= 4)
            Buy(player.Luck.Pick(BUNDLES), id => Design.Bundles[id].StoreCost);
    }

    private void Buy(string thing, Func<string, ItemAmount?> price)
    {
        if (price(thing) is not { } cost || !player.HasAll([cost]))
            return;

        player.Pay([cost]);
        player.Give(thing);
    }

    private IEnumerable<ItemData> Held() => player.Things.Where(t => t.Value > 0).Select(t => Design.Items.GetValueOrDefault(t.Key)).OfType<ItemData>();

    private int TradeOrders()
    {
        if (!player.Town.IsRebuilt("BUILDING_NOTICEBOARD"))
            return 0;

        if (_ordersOf != Today)
            (_ordersOf, _orders) = (Today, [.. GRADES.Select(_ => new Order())]);
        var acts = player.Town.IsRebuilt("BUILDING_GARDEN") ? TradeBouquets() : 0;
        for (var i = 0; i < GRADES.Length; i++)
        {
            var (order, (grade, worth, dust)) = (_orders[i], GRADES[i]);
            if (order.NextAt > player.Now)
                continue;

            order.Goods ??= Ask(worth);
            if (order.Goods is null || !order.Goods.TrueForAll(g => player.Things[g.ItemID] - g.Amount >= Math.Min(player.Hive.Needed[g.ItemID], 4)))
                continue;

            Deliver(order);
            var neighbour = Design.Buildings.Values.First(b => b.OrderItemTypes is not null);
            player.Give(player.Luck.Pick(grade switch { "Easy" => neighbour.OrderRewardsEasy!, "Medium" => neighbour.OrderRewardsMedium!, _ => neighbour.OrderRewardsHard! }));
            player.Give("ITEM_XP", dust);
            player.Today.Orders++;
            acts++;
        }

        return acts;
    }

    /// <summary>As many sprigs as there are flowers, of three kinds.</summary>
    private int TradeBouquets()
    {
        var acts = 0;
        var flowers = player.Garden.Flowers();
        for (var i = 0; i < _bouquets.Length; i++)
        {
            var order = _bouquets[i];
            if (order.NextAt <= player.Now && order.Goods is null && flowers.Count >= 3)
            {
                var kinds = flowers.Keys.ToArray();
                player.Luck.Shuffle(kinds);
                order.Goods = [.. kinds.Take(3).Select(f => new ItemAmount(Design.Plants[f].ClippingID!, (i + 1) * flowers[f]))];
            }

            if (order.Goods is null || !player.HasAll(order.Goods))
                continue;

            Deliver(order);
            player.Give("ITEM_TOKEN_GARDEN", i + 1);
            acts++;
        }

        return acts;
    }

    private void Deliver(Order order)
    {
        player.Pay(order.Goods);
        (order.Goods, order.NextAt) = (null, player.Now + ORDER_SECONDS);
    }

    /// <summary>Up to three kinds of things of one type that the player has had before.</summary>
    private List<ItemAmount>? Ask(int worth)
    {
        var asked = Design.Buildings.Values.Where(player.Town.IsRebuilt).SelectMany(b => b.OrderItemTypes ?? []).ToHashSet();
        var pools = player.Journal.EverHeld.Order(StringComparer.Ordinal).Select(i => Design.Items.GetValueOrDefault(i)).OfType<ItemData>()
            .Where(i => i.HCValue <= worth && i.ItemTypes?.Any(asked.Contains) == true).GroupBy(i => i.ItemTypes![0]).ToList();
        if (pools.Count == 0)
            return null;

        var pool = player.Luck.Pick(pools).ToList();
        var goods = new Counter();
        for (var sum = 0f; sum < worth;)
        {
            var item = goods.Count < 3 ? player.Luck.Pick(pool) : Design.Items[player.Luck.Pick(goods.Keys.ToList())];
            goods[item.ID]++;
            sum += item.HCValue;
        }

        return [.. goods.Select(g => new ItemAmount(new ID(g.Key), g.Value))];
    }

    private int VisitFriend(Friendship friend)
    {
        if (friend.Data.RequiredDiscoverTokenID is { } token && !player.Has(token))
            return 0;

        var acts = 0;
        if (friend.Level == 0)
        {
            RiseInFriendship(friend);
            friend.Wish = friend.Now.PostCutsceneStorylineRequest;
            acts++;
        }

        if (friend.VisitedOn != Today && player.Luck.NextDouble() < .34)
            player.Give(player.Luck.Pick(friend.Now.VisitRewards));
        friend.VisitedOn = Today;
        if (friend.IsFamily)
            return acts;

        if (friend.Wish is null && friend.NextWish <= player.Now)
            friend.Wish = MakeWish(friend.Data);
        if (friend.Wish is { } wish && Present(wish, friend.Data) is { } present)
        {
            player.Pay([new(present.ID, 1)]);
            friend.Points += PointsOf(present, friend.Data);
            (friend.Wish, friend.NextWish) = (null, player.Now + WISH_SECONDS);
            acts++;
        }

        if (friend.Points < friend.Now.TargetPoints)
            return acts;

        friend.Points -= friend.Now.TargetPoints;
        RiseInFriendship(friend);
        return acts;
    }

    private void RiseInFriendship(Friendship friend)
    {
        friend.Level++;
        player.LookAt(friend.Data.ID);
        player.Give(friend.Now.LevelReachedRewards);
        if (friend.Now.PostCutsceneCampaignID is { } campaign)
            player.Town.Begin(campaign);
    }

    private string MakeWish(ForestFriendData friend)
    {
        var types = player.Journal.EverHeld.Select(i => Design.Items.GetValueOrDefault(i)).OfType<ItemData>()
            .Where(i => i.FriendshipPoints > 0 && IsLoved(i, friend)).SelectMany(i => i.ItemTypes ?? []).Where(friend.LegalItemTypes.Contains)
            .Select(t => t.Value).Distinct().Order(StringComparer.Ordinal).ToList();
        return types.Count > 0 ? player.Luck.Pick(types) : "FRUIT";
    }

    /// <summary>The best answer that isn't needed elsewhere.</summary>
    private ItemData? Present(string wish, ForestFriendData friend) => Held()
        .Where(i => i.FriendshipPoints > 0 && Answers(i, wish) && player.Things[i.ID] > Math.Min(2, player.Hive.Needed[i.ID] - player.Hive.Presents[i.ID]))
        .MaxBy(i => PointsOf(i, friend));

    private static bool IsLoved(ItemData item, ForestFriendData friend) => item.ItemTraits?.Any(friend.PreferredItemTraits.Contains) ?? false;

    private static int PointsOf(ItemData item, ForestFriendData friend) => item.FriendshipPoints * (IsLoved(item, friend) ? 2 : 1);

    private sealed class Order
    {
        public List<ItemAmount>? Goods { get; set; }
        public double NextAt { get; set; }
    }

    private sealed class Friendship(ForestFriendData data)
    {
        public ForestFriendData Data => data;
        public int Level { get; set; }
        public int Points { get; set; }
        public string? Wish { get; set; }
        public double NextWish { get; set; }
        public int VisitedOn { get; set; } = -1;
        public FriendshipLevelData Now => data.Levels[Level - 1];
        public bool IsFamily => Level == data.Levels.Count;
    }
}
