namespace Amberlea.Items;

/// <summary>A bundle that the hive opens: one entry of each selection lies in it.</summary>
public sealed record ItemBundleData(
    ID ID,
    string Name,
    string Plural,
    string Description,
    ItemAmount? StoreCost,
    StoreItemSpotDisplayType? StoreDisplayType,
    ReadOnlyItemCollection? ItemSelection1,
    ReadOnlyItemCollection? ItemSelection2,
    ReadOnlyItemCollection? ItemSelection3) : BaseData(ID);
