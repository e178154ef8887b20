using Amberlea.Garden;
using Amberlea.Recipes;

namespace Amberlea.Items;

/// <summary>Knows by which key each item's picture is loaded. It is ready before the first screen opens.</summary>
public sealed class SpriteAddressProvider : ICoreInitialiseAsync
{
    private const string UNKNOWN_FLOWER_ICON = "FLOWER_UNKNOWN";
    private const string UNKNOWN_VEGETABLE_ICON = "VEGETABLE_UNKNOWN";
    private const string UNKNOWN_SHRUB_ICON = "SHRUB_UNKNOWN";
    private const string UNKNOWN_TREE_ICON = "TREE_UNKNOWN";

    private readonly DataStore _dataStore;
    private readonly InventoryCategoryLookup _inventoryCategoryLookup;
    private readonly GardenGridEntityListController _garden;
    private readonly Initialisation _initialisation;
    private Dictionary<ID, string>? _specialIconLookup;

    public SpriteAddressProvider(
        DataStore dataStore, InventoryCategoryLookup inventoryCategoryLookup, GardenGridEntityListController garden, IWaits waits)
    {
        (_dataStore, _inventoryCategoryLookup, _garden) = (dataStore, inventoryCategoryLookup, garden);
        _initialisation = new(async () =>
        {
            await waits.All(dataStore.InitialisationAwaiter, inventoryCategoryLookup.InitialisationAwaiter);
            _specialIconLookup = FindSpecialIcons();
        });
    }

    public Task InitialiseAsync() => _initialisation.RunAsync();

    /// <summary>The key of an item's icon.</summary>
    /// <param name="useDiscoveredState">Show a stand-in for a plant that the player has not met.</param>
    public string GetItemAddress(ID itemID, bool useDiscoveredState)
    {
        if (_specialIconLookup is null)
            throw new InvalidOperationException(
                "SpriteAddressProvider has not been initialised yet!\nEnsure you've called and awaited InitialiseAsync before using SpriteAddressProvider.");

        if (_specialIconLookup.TryGetValue(itemID, out var special))
            return special;

        return useDiscoveredState && HasStandIn(itemID) ? GetUnknownAddress(itemID) : itemID;
    }

    /// <summary>
    /// Whether the item is a plant that the player doesn't know yet, so that another picture and name stand in for its own. A fair's kinds
    /// are no secret, since its crates ask for them.
    /// </summary>
    public bool HasStandIn(ID itemID)
    {
        var isPlant = !_inventoryCategoryLookup.TryGetValue(itemID, out var category)
            || category is InventoryCategoryType.Flower or InventoryCategoryType.Tree;
        return isPlant && !_garden.IsPlantKnown(itemID)
            && !(_dataStore.Get<FlowerData>().TryGet(itemID, out var plant) && plant.IsEventTransientCrop);
    }

    /// <summary>The key of what stands in the garden: a flower, a vegetable, a shrub or a decoration.</summary>
    /// <param name="flowerStage">How often a seedling has been cared for.</param>
    public string GetEntityAddress(ID itemID, GrowStage growStage, int flowerStage, RotationDirection rotationDirection) =>
        _inventoryCategoryLookup[itemID] switch
        {
            InventoryCategoryType.Decoration => RotationDirectionHelper.GetRotationDirectionSuffix(itemID, rotationDirection),
            InventoryCategoryType.Flower => $"{itemID}_{GrowStageHelper.GetPlantSuffix(growStage, flowerStage, false)}",
            var category => throw new InvalidOperationException($"Have not provided support for the category type provided - {category}"),
        };

    private string GetUnknownAddress(ID itemID) => _inventoryCategoryLookup[itemID] switch
    {
        InventoryCategoryType.Tree => UNKNOWN_TREE_ICON,
        InventoryCategoryType.Flower => _dataStore.Get<FlowerData>().Get(itemID).Group switch
        {
            FlowerGroup.FLOWER => UNKNOWN_FLOWER_ICON,
            FlowerGroup.CROP => UNKNOWN_VEGETABLE_ICON,
            FlowerGroup.SHRUB => UNKNOWN_SHRUB_ICON,
            FlowerGroup.UNKNOWN => throw new ArgumentException("Can't find the addressable key for itemID", nameof(itemID)),
        },
        _ => UNKNOWN_FLOWER_ICON,
    };

    private Dictionary<ID, string> FindSpecialIcons()
    {
        var icons = new Dictionary<ID, string>();
        Add<UpgradeTokenData>(t => t.SpecialIconAddressable);
        Add<DiscoveryTokenData>(t => t.SpecialIconAddressable);
        Add<RecipeData>(r => r.SpecialIconAddressable);
        Add<RecipeGroupData>(g => g.ImagePath);
        return icons;

        void Add<T>(Func<T, string?> icon)
            where T : BaseData
        {
            foreach (var record in _dataStore.Get<T>().Items)
            {
                if (icon(record) is { Length: > 0 } key)
                    icons.Add(record.ID, key);
            }
        }
    }
}
