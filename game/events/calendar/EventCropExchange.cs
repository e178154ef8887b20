using Amberlea.Garden;

namespace Amberlea.Events;

/// <summary>Takes back what grew only for an event, and pays for it in nectar.</summary>
public sealed class EventCropExchange(DataStore dataStore, Inventory inventory, GardenGridEntityListController garden)
{
    /// <summary>What one of a thing is worth once its event is over.</summary>
    public static int NectarFor(RarityType rarity) => (int)rarity + 1;

    public Task InitialiseAsync() => garden.InitialiseAsync();

    /// <summary>Takes the seedlings, their harvest and the plants in the garden.</summary>
    public void TurnIntoNectar(HashSet<ID> cropIDs)
    {
        // By item, since two crops may give the same harvest.
        var rarities = new Dictionary<ID, RarityType>();
        foreach (var crop in cropIDs.Select(dataStore.Get<FlowerData>().Get))
        {
            rarities[crop.ID] = crop.Rarity;
            if (crop.ItemPerHarvest is { } harvest)
                rarities[harvest] = dataStore.Get<ItemData>().Get(harvest).Rarity;
        }

        ItemAmount[] held = [.. rarities.Keys.Where(inventory.HasAny).Select(id => new ItemAmount(id, inventory.GetAmount(id)))];
        if (held.Length > 0)
        {
            inventory.RemoveItems(new(held));
            inventory.AddAmount(CurrencyType.NECTAR, held.Sum(item => item.Amount * NectarFor(rarities[item.ItemID])));
        }

        garden.DestroyEventCrops(cropIDs);
    }
}
