namespace Amberlea.Overworld;

/// <summary>A spot in a store that sells one thing at a time.</summary>
/// <param name="RequiredUpgradeToken">The spot stays empty until it is held.</param>
public sealed record StoreItemSpotData(
    ID ID,
    StoreItemPoolType PoolType,
    IReadOnlyList<ID> ItemPool,
    StoreItemActionAfterPurchase ActionAfterPurchase,
    ID? RequiredUpgradeToken) : BaseData(ID);

public enum StoreItemPoolType
{
    /// <summary>Something out of the spot's own pool.</summary>
    GENERAL = 0,

    /// <summary>A flower that the player knows.</summary>
    FLOWER = 1,
}

public enum StoreItemActionAfterPurchase
{
    CLEAR = 0,
    REFRESH = 1,
    PERSIST = 2,
}
