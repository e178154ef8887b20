using Amberlea.Events;

namespace Amberlea.Shop;

public enum ShopCardGroup
{
    Small = 0,
    Tall = 1,
    Featured = 2,
}

/// <summary>Knows which packs the player can take now.</summary>
public sealed class ShopCatalogue(DataStore dataStore, ShopOfferController offers, Inventory inventory, EventDirector events, IWaits waits)
{
    private static readonly ID UPGRADE_BUILDING_GARDEN = new("UPGRADE_BUILDING_GARDEN");
    private static readonly ID UPGRADE_BUILDING_DECORATION = new("UPGRADE_BUILDING_DECORATION");
    private static readonly ID UPGRADE_BUILDING_CAFE = new("UPGRADE_BUILDING_CAFE");

    public static ShopCardGroup GetShopCardGroup(int groupID) => groupID switch
    {
        1 => ShopCardGroup.Featured,
        2 => ShopCardGroup.Small,
        3 => ShopCardGroup.Tall,
        _ => throw new ArgumentOutOfRangeException(nameof(groupID), groupID, "There is no such group of cards."),
    };

    public Task InitialiseAsync() => waits.All(offers.InitialiseAsync(), events.InitialiseAsync());

    /// <summary>The packs of each group, the lowest display number first.</summary>
    public ILookup<ShopCardGroup, ShopPackData> GetAvailablePacks() => dataStore.Get<ShopPackData>().Items
        .Where(IsAvailable)
        .OrderBy(pack => pack.DisplayOrderNumber)
        .ToLookup(pack => GetShopCardGroup(pack.Group));

    private bool IsAvailable(ShopPackData pack) =>
        pack.IsInShop
        && (pack.OfferDuration is null || offers.GetShopOfferTimer(pack.ID) is not null)
        && !offers.IsUsedUp(pack)
        && (pack.DisplayRestrictions ?? []).Where(Enum.IsDefined).All(Holds);

    private bool Holds(DisplayRestriction restriction) => restriction switch
    {
        DisplayRestriction.NONE or DisplayRestriction.HC_CHAR_DISCOVERED => true,
        DisplayRestriction.GARDENSTORE_REBUILT => inventory.HasAny(UPGRADE_BUILDING_GARDEN),
        DisplayRestriction.DECORATIONSTORE_REBUILT => inventory.HasAny(UPGRADE_BUILDING_DECORATION),
        DisplayRestriction.CAFE_REBUILT => inventory.HasAny(UPGRADE_BUILDING_CAFE),
        DisplayRestriction.EVENT_HAS_TIMERS => events.ShipmentEventControllers.Values.Any(shipment =>
            shipment.Model.EventVariation is ShipmentEventModel.Variation.CROP_ONLY or ShipmentEventModel.Variation.CROP_CRAFT),
        DisplayRestriction.DOESNT_OWN_PREMIUM_ISLAND => inventory.HasAny(ShopOfferController.PREMIUM_ISLAND_IAP_AVAILABLE_ID)
            && !inventory.HasAny(ShopOfferController.PREMIUM_ISLAND_UPGRADE_TOKEN_ID),
    };
}
