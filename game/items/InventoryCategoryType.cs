namespace Amberlea.Items;

/// <summary>What kind of thing an item is. The save names its shelves after these.</summary>
public enum InventoryCategoryType
{
    Unknown = 0,
    Flower = 1,
    Currency = 2,
    Item = 3,
    Recipe = 4,
    Tree = 5,
    ItemBundle = 6,
    UpgradeToken = 7,
    DiscoveryToken = 8,
    Bee = 9,
    ForestFriend = 10,
    Decoration = 11,
}
