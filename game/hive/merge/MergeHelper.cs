using System.Globalization;
using Amberlea.Garden;
using Quillon.Extensions;

namespace Amberlea.Hive;

/// <summary>What the merge table knows about items: what they become, and which of them are finished.</summary>
public sealed class MergeHelper(
    DataStore dataStore,
    InventoryCategoryLookup inventoryCategoryLookup,
    GardenGridEntityListController gardenEntities,
    IRandom random,
    IWaits waits)
{
    public static readonly ID MERGE_TABLE_OFFERS_DATA_ID = new("MergeTableOffers");

    private const string SEED_ID_PART = "ITEM_FLOWER";
    private const float UNDISCOVERED_CROP_CHANCE = 0.015f;

    private readonly List<ID> _discoveredCrops = [];
    private readonly List<ID> _undiscoveredCrops = [];

    public Task InitialisationAwaiter =>
        waits.All(dataStore.InitialisationAwaiter, inventoryCategoryLookup.InitialisationAwaiter, gardenEntities.InitialiseAsync());

    /// <summary>The view context from which a cell's gains fly.</summary>
    public static ContextID GetCellContextID(Vector2Int cell) =>
        new(string.Create(CultureInfo.InvariantCulture, $"MergeTableCell({cell.X},{cell.Y})"));

    /// <summary>What one new item of a merge is. Seeds become a crop of their rarity, drawn anew each time.</summary>
    public ID? GetMergeResultItemID(ID itemID)
    {
        var item = dataStore.Get<ItemData>().Get(itemID);
        return itemID.Value.Contains(SEED_ID_PART, StringComparison.Ordinal) ? DrawCrop(item.Rarity) : item.MergeResultID;
    }

    /// <summary>Three of it make something else.</summary>
    public bool IsMergeable(ID itemID) => dataStore.Get<ItemData>().TryGet(itemID, out var item) && item.MergeResultID is not null;

    /// <summary>A tap takes it from the table into the inventory.</summary>
    public bool IsItemCollectable(ID? itemID) => itemID is not null
        && (inventoryCategoryLookup[itemID] != InventoryCategoryType.Item || (!IsMergeTableOffer(itemID) && !IsMergeable(itemID)));

    public bool IsMergeTableOffer(ID itemID) =>
        dataStore.Get<MergeGridOfferData>().Get(MERGE_TABLE_OFFERS_DATA_ID).OfferLookup.ContainsKey(itemID);

    private ID? DrawCrop(RarityType rarity)
    {
        _discoveredCrops.Clear();
        _undiscoveredCrops.Clear();
        foreach (var plant in dataStore.Get<FlowerData>().Items)
        {
            if (plant is { Group: FlowerGroup.CROP, IsEventTransientCrop: false } && plant.Rarity == rarity)
                (gardenEntities.IsEntityDiscovered(plant.ID) ? _discoveredCrops : _undiscoveredCrops).Add(plant.ID);
        }

        var isSurprise = _discoveredCrops.Count == 0 || (_undiscoveredCrops.Count > 0 && random.Unit() < UNDISCOVERED_CROP_CHANCE);
        return (isSurprise ? _undiscoveredCrops : _discoveredCrops).RandomItem();
    }
}
