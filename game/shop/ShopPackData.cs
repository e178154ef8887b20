namespace Amberlea.Shop;

/// <summary>A parcel from the shop.</summary>
/// <param name="Count">How often it can be taken; -1 for as often as one likes.</param>
/// <param name="Group">The card that shows it: 1 featured, 2 small, 3 tall.</param>
/// <param name="OfferDuration">Seconds; only a parcel with a time can be put on offer.</param>
/// <param name="DisplayRestrictions">All must hold before it is shown.</param>
public sealed record ShopPackData(
    ID ID,
    string Name,
    string? Description,
    ReadOnlyItemCollection Items,
    bool IsInShop,
    int Count,
    int Group,
    int DisplayOrderNumber,
    string? IconImagePath,
    double? OfferDuration,
    IReadOnlyList<DisplayRestriction>? DisplayRestrictions) : BaseData(ID)
{
    public const int UNLIMITED = -1;
}

public enum DisplayRestriction
{
    NONE = 0,
    GARDENSTORE_REBUILT = 1,
    DECORATIONSTORE_REBUILT = 2,
    CAFE_REBUILT = 3,
    EVENT_HAS_TIMERS = 4,
    HC_CHAR_DISCOVERED = 5,
    DOESNT_OWN_PREMIUM_ISLAND = 6,
}
