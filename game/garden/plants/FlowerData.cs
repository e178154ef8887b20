namespace Amberlea.Garden;

/// <summary>A plant that is no tree: a flower, a vegetable or a shrub. Times are seconds.</summary>
/// <param name="NumHarvests">Vegetables: how often it can be harvested.</param>
/// <param name="HarvestCooldown">Flowers: how long one without nectar rests. Shrubs: the wait between two harvests.</param>
/// <param name="NectarCapacity">Flowers: the nectar of a full one.</param>
/// <param name="ClippingID">Flowers: the sprig that it gives.</param>
/// <param name="FootprintID">None for a plant that covers one cell.</param>
/// <param name="IsEventTransientCrop">Grows only during a timed event and leaves with it.</param>
public sealed record FlowerData(
    ID ID,
    string Name,
    string Plural,
    string SciName,
    string Description,
    RarityType Rarity,
    FlowerGroup Group,
    int NurtureSteps,
    int NurtureCooldown,
    int NumHarvests,
    int HarvestCooldown,
    int NectarCapacity,
    ItemAmount? StoreCost,
    StoreItemSpotDisplayType? StoreDisplayType,
    ID? ItemPerHarvest,
    ReadOnlyItemCollection? PurchaseCost,
    ID? ClippingID,
    ID? FootprintID,
    bool IsEventTransientCrop,
    string GrowingMoundSpriteAddressable,
    string ActiveMoundSpriteAddressable) : BaseData(ID);

public enum FlowerGroup
{
    UNKNOWN = 0,
    FLOWER = 1,
    CROP = 2,
    SHRUB = 3,
}
