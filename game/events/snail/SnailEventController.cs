using Amberlea.Garden;
using Amberlea.Shop;
using Quillon.Extensions;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Events;

/// <summary>
/// One day's visit of Pockets, who hands out lost things by chance: the first for free, one for an advert, the rest for amber.
/// </summary>
public sealed class SnailEventController(
    SnailEventModel model,
    SnailEventSceneController panel,
    DiscoveryController discovery,
    DataStore dataStore,
    Inventory inventory,
    GardenGridEntityListController garden,
    ObstacleTools tools,
    ShopPrompt shopPrompt,
    AnalyticsManager analytics) : EventController(model, analytics)
{
    public const int EVENT_ITEM_COUNT = 21;
    public const int BUY_ITEM_HC_COST = 10;
    public const int SNAIL_EVENT_DURATION_DAYS = 1;

    /// <summary>The hour of the day, in UTC.</summary>
    public const int SNAIL_EVENT_START_TIME = 10;

    private const int POOL_SELECTION_COUNT = 5;
    private static readonly ID RECORD = new("SNAIL_EVENT");
    private static readonly ID[] FALLBACK_FLOWERS = [new("FLOWER_001"), new("FLOWER_003")];

    public override SnailEventModel Model => (SnailEventModel)base.Model;

    public IReadOnlyList<ID?> ItemList => Model.ItemList;

    public bool IsSoldOut => ItemList.All(item => item is null);

    public bool CanAffordItem => inventory.HasAmount(CurrencyType.HC, BUY_ITEM_HC_COST);

    public override void Setup(EventData? data)
    {
        if (ItemList.Count == 0)
            ClearListAndRepopulate();
    }

    public override void OpenEventPanel() => panel.OpenSceneAsync(this).Forget();

    public void ClearListAndRepopulate()
    {
        var pools = dataStore.Get<SnailEventData>().Get(RECORD);
        List<ID?> items =
        [
            .. pools.BasePool,
            .. pools.ItemPool.Shuffle().OrderByDescending(tools.IsOfUse).Take(POOL_SELECTION_COUNT),
            .. pools.DecorationPool.Shuffle()[..POOL_SELECTION_COUNT],
            .. DrawFlowers(RarityType.Common, count: 2),
            .. DrawFlowers(RarityType.Uncommon, count: 2),
            .. DrawFlowers(RarityType.Rare, count: 1),
        ];
        Model.ItemList = items.Shuffle();
    }

    /// <summary>Takes the price and gives one of the things that are left. Without enough amber the player is shown to the shop.</summary>
    /// <returns>The item and the slot that it lay in; null if nothing was given.</returns>
    public (ID Item, int Slot)? Collect(bool paidByAd = false)
    {
        if (IsSoldOut || !TryPay(paidByAd))
            return null;

        var item = ItemList.OfType<ID>().RandomItem()!;
        var slot = Model.ItemList.IndexOf(item);
        Model.ItemList[slot] = null;
        garden.MarkItemAsNamed(item);
        inventory.AddAmount(item, 1);
        return (item, slot);
    }

    private bool TryPay(bool paidByAd)
    {
        if (!Model.FreeItemGiven)
            return Model.FreeItemGiven = true;

        return paidByAd
            ? Model.AdWatched = true
            : shopPrompt.TryPayAmber(
                BUY_ITEM_HC_COST, "ItemSnail", describeAnswer: result => result == ModalDialogResultType.ACCEPTED ? "Yes" : "No");
    }

    /// <summary>She carries only flowers that the player knows.</summary>
    private IEnumerable<ID> DrawFlowers(RarityType rarity, int count)
    {
        List<ID> known = [.. dataStore.Get<FlowerData>().Items
            .Where(flower => flower.Group == FlowerGroup.FLOWER && flower.Rarity == rarity
                && discovery.AllDiscoveredItems.Contains(flower.ID))
            .Select(flower => flower.ID)];
        return known.Count < count ? FALLBACK_FLOWERS.Take(count) : known.Shuffle().Take(count);
    }

    public sealed class Factory : Factory<SnailEventModel, SnailEventController>;
}
