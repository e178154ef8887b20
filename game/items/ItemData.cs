namespace Amberlea.Items;

/// <summary>An ordinary item or a currency.</summary>
/// <param name="HCValue">What it is worth in amber: orders, clearing and shipments count with it.</param>
/// <param name="HCCost">What a missing one costs in amber.</param>
/// <param name="SpecialForestFriendGift">Fits every friend, whatever they asked for.</param>
/// <param name="IsEventTransientItem">Exists only during a timed event.</param>
/// <param name="MergeResultID">What three of them merge into.</param>
/// <param name="SourceIDs">What produces it, the likeliest first. Nobody holds a tree, so its fruit names itself.</param>
/// <param name="SceneID">Where the guide sends the player for it: GARDEN, HIVE, HIVEWORKSHOP or OVERWORLD.</param>
/// <param name="SubCategory">The row of the collection book that lists it.</param>
public sealed record ItemData(
    ID ID,
    string Name,
    string Plural,
    RarityType Rarity,
    float HCValue,
    float HCCost,
    int FriendshipPoints,
    ItemAmount? StoreCost,
    StoreItemSpotDisplayType? StoreDisplayType,
    bool SpecialForestFriendGift,
    string UseDescription,
    string GetDescription,
    bool IsEventTransientItem,
    ID? MergeResultID,
    IReadOnlyList<ID>? ItemTypes,
    IReadOnlyList<ID>? ItemTraits,
    IReadOnlyList<ID>? SourceIDs,
    ID? LocationID,
    ID? SceneID,
    ItemSubCategory? SubCategory) : BaseData(ID);

public enum RarityType
{
    Common = 0,
    Uncommon = 1,
    Rare = 2,
    Epic = 3,
    Legendary = 4,
}

/// <summary>How a spot in a store shows what it sells.</summary>
public enum StoreItemSpotDisplayType
{
    Generic = 0,
    DisplayVersionOfItem = 1,
    Planter = 2,
    ItemIcon = 3,
}

/// <summary>A row of the collection book's inventory.</summary>
public enum ItemSubCategory
{
    TOOLS = 0,
    MATERIALS = 1,
    BUILDING = 2,
    PRODUCE = 3,
    FOOD = 4,
    POTTERY = 5,
}
