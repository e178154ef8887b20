using Amberlea.Bees;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Recipes;

namespace Amberlea.Items;

/// <summary>What a screen says about an item. All texts are keys.</summary>
public sealed record BasicDetails(string Name, string Plural, string? UseDescription, string? GetDescription)
{
    /// <summary>Who needs nothing else asks <see cref="InventoryCategoryLookup"/>.</summary>
    public InventoryCategoryType Category { get; init; }
}

/// <summary>Names, describes, grades and prices any item by its ID, whatever its kind of record. Ready before the first screen.</summary>
public sealed class BasicDetailsProvider : ICoreInitialiseAsync
{
    private readonly DataStore _dataStore;
    private readonly InventoryCategoryLookup _inventoryCategoryLookup;
    private readonly Initialisation _initialisation;

    public BasicDetailsProvider(DataStore dataStore, InventoryCategoryLookup inventoryCategoryLookup, IWaits waits)
    {
        (_dataStore, _inventoryCategoryLookup) = (dataStore, inventoryCategoryLookup);
        _initialisation = new(() => waits.All(dataStore.InitialisationAwaiter, inventoryCategoryLookup.InitialisationAwaiter));
    }

    public Task InitialiseAsync() => _initialisation.RunAsync();

    public BasicDetails Get(ID id) => TryGet(id, out var details)
        ? details
        : throw new InvalidOperationException($"Unable to provide {nameof(BasicDetails)} for id: {id}");

    /// <returns>False for what can't be held, such as an obstacle.</returns>
    public bool TryGet(ID id, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out BasicDetails? basicDetails)
    {
        basicDetails = TryGetCategory(id, out var category) && DetailsOf(id, category) is { } details
            ? details with { Category = category }
            : null;
        return basicDetails is not null;
    }

    /// <returns>False for what has no rarity.</returns>
    public bool TryGetRarity(ID id, out RarityType rarity)
    {
        var found = TryGetCategory(id, out var category) ? RarityOf(id, category) : null;
        rarity = found ?? RarityType.Common;
        return found is not null;
    }

    /// <returns>The name, or a stand-in for what the player has not met yet.</returns>
    public string GetUndiscoveredName(ID id, bool isDiscovered)
    {
        if (isDiscovered)
            return Get(id).Name;

        return TryGetCategory(id, out var category)
            ? StandInFor(id, category)
            : throw new InvalidOperationException($"Can't find any {nameof(InventoryCategoryType)} for id");
    }

    public ItemAmount? GetStoreCostForItem(ID id) => _inventoryCategoryLookup[id] switch
    {
        InventoryCategoryType.Flower => Record<FlowerData>(id).StoreCost,
        InventoryCategoryType.Item => Record<ItemData>(id).StoreCost,
        InventoryCategoryType.ItemBundle => Record<ItemBundleData>(id).StoreCost,
        InventoryCategoryType.Decoration => Record<DecorationData>(id).StoreCost,
        _ => null,
    };

    public StoreItemSpotDisplayType? GetStoreDisplayTypeForItem(ID id) => _inventoryCategoryLookup[id] switch
    {
        InventoryCategoryType.Flower => Record<FlowerData>(id).StoreDisplayType,
        InventoryCategoryType.Item => Record<ItemData>(id).StoreDisplayType,
        InventoryCategoryType.ItemBundle => Record<ItemBundleData>(id).StoreDisplayType,
        InventoryCategoryType.Decoration => Record<DecorationData>(id).StoreDisplayType,
        _ => null,
    };

    private BasicDetails? DetailsOf(ID id, InventoryCategoryType category)
    {
        switch (category)
        {
            case InventoryCategoryType.Flower:
                var flower = Record<FlowerData>(id);
                return new(flower.Name, flower.Plural, "PLANT_USE_DESCRIPTION", null);
            case InventoryCategoryType.Currency or InventoryCategoryType.Item:
                var item = Record<ItemData>(id);
                return new(item.Name, item.Plural, item.UseDescription, item.GetDescription);
            case InventoryCategoryType.Recipe:
                var recipe = Record<RecipeData>(id);
                return new(recipe.Name, id, recipe.Description, "RECIPE_GET_DESCRIPTION");
            case InventoryCategoryType.Tree:
                var tree = Record<TreeData>(id);
                return new(tree.Name, tree.Plural, null, null);
            case InventoryCategoryType.ItemBundle:
                var bundle = Record<ItemBundleData>(id);
                return new(bundle.Name, bundle.Plural, bundle.Description, null);
            case InventoryCategoryType.UpgradeToken:
                var upgrade = Record<UpgradeTokenData>(id);
                return new(upgrade.Name, id, upgrade.Description, null);
            case InventoryCategoryType.DiscoveryToken:
                var discovery = Record<DiscoveryTokenData>(id);
                return new(discovery.Name, id, discovery.Description, "");
            case InventoryCategoryType.Bee:
                var bee = Record<BeeData>(id);
                return new(bee.Name, id, bee.Job.ToString(), "BEE_USE_DESCRIPTION");
            case InventoryCategoryType.ForestFriend:
                return new(Record<ForestFriendData>(id).Name, id, id, id);
            case InventoryCategoryType.Decoration:
                var decoration = Record<DecorationData>(id);
                return new(decoration.Name, decoration.Name, decoration.Description, null);
            case InventoryCategoryType.Unknown:
                return null;
        }

        return null;
    }

    private RarityType? RarityOf(ID id, InventoryCategoryType category) => category switch
    {
        InventoryCategoryType.Flower => Record<FlowerData>(id).Rarity,
        InventoryCategoryType.Item => Record<ItemData>(id).Rarity,
        InventoryCategoryType.Tree => RarityType.Legendary,
        InventoryCategoryType.Decoration => Record<DecorationData>(id).Rarity,
        _ => null,
    };

    private string StandInFor(ID id, InventoryCategoryType category) => category switch
    {
        InventoryCategoryType.Flower => Record<FlowerData>(id).Group switch
        {
            FlowerGroup.FLOWER => "UNKNOWN_FLOWER",
            FlowerGroup.CROP => "UNKNOWN_VEGETABLE",
            FlowerGroup.SHRUB => "UNKNOWN_SHRUB",
            FlowerGroup.UNKNOWN => "UNKNOWN_PLANT",
        },
        InventoryCategoryType.Currency => "UNKNOWN_CURRENCY",
        InventoryCategoryType.Recipe => "UNKNOWN_RECIPE",
        InventoryCategoryType.Tree => "UNKNOWN_TREE",
        InventoryCategoryType.ItemBundle => "UNKNOWN_ITEM_BUNDLE",
        InventoryCategoryType.UpgradeToken => "UNKNOWN_UPGRADE_TOKEN",
        InventoryCategoryType.DiscoveryToken => "UNKNOWN_DISCOVERY_TOKEN",
        InventoryCategoryType.Bee => "NEW_BEE",
        InventoryCategoryType.ForestFriend => "NEW_FOREST_FRIEND",
        InventoryCategoryType.Item or InventoryCategoryType.Decoration or InventoryCategoryType.Unknown => "UNKNOWN_ITEM",
    };

    private T Record<T>(ID id)
        where T : BaseData => _dataStore.Get<T>().Get(id);

    private bool TryGetCategory(ID id, out InventoryCategoryType category)
    {
        if (string.IsNullOrEmpty(id?.Value))
            throw new ArgumentNullException(
                nameof(id), $"{nameof(BasicDetailsProvider)}: Received {(id?.Value is null ? "null" : "empty")} id!");
        if (!_initialisation.IsDone)
            throw new InvalidOperationException(
                $"{nameof(BasicDetailsProvider)} is not initialised! You must wait for {nameof(InitialiseAsync)} to complete before getting {nameof(BasicDetails)}!");

        return _inventoryCategoryLookup.TryGetValue(id, out category);
    }
}
