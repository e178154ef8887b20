using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Quillon.Extensions;
using static Amberlea.HUD.PowerItemsHUDSceneAssistant;
using static Amberlea.Shop.ShopOfferController;

namespace Amberlea.Shop;

/// <summary>Chooses the pack that fits the player's situation.</summary>
public sealed class GeneratedOfferRules(
    ShopOfferController offers,
    Inventory inventory,
    NectarCollectionController nectarCollector,
    GardenGridEntityListController garden,
    GardenSceneController gardenScene,
    ObstacleTools tools,
    DataStore dataStore,
    BeeListController bees,
    ExpeditionManager expeditions)
{
    private const float FREE_SHARE_OF_A_FULL_GARDEN = 0.3f;
    private static readonly TimeSpan MAX_TIME_BETWEEN_GENERATED_OFFERS = TimeSpan.FromHours(60);
    private static readonly TimeSpan LONG_TRIP = TimeSpan.FromMinutes(20);

    private static readonly ID[] ALL_PACKS =
    [
        SKU_LTO_FASTNECTAR_01, SKU_LTO_FASTNECTAR_02, SKU_LTO_HURRYEXPEDITIONS_01, SKU_LTO_WATERINGCANS_01,
        SKU_LTO_HC_01, SKU_LTO_SHEARS_01, SKU_LTO_MINECLEARING_01,
    ];

    /// <returns>Null if nothing is lacking and the last offer wasn't long ago.</returns>
    public ID? ChoosePack()
    {
        if (Lacks(FAST_NECTAR_ITEM_ID) && IsFresh(SKU_LTO_FASTNECTAR_01) && IsFresh(SKU_LTO_FASTNECTAR_02)
            && nectarCollector.CurrentCollectedNectar == 0 && !AllFlowersTired() && IsAnyStoryUnaffordable())
        {
            return RandomExtensions.FlipCoin() ? SKU_LTO_FASTNECTAR_01 : SKU_LTO_FASTNECTAR_02;
        }

        if (Lacks(WATER_ITEM_ID) && IsFresh(SKU_LTO_WATERINGCANS_01) && AllFlowersTired())
            return SKU_LTO_WATERINGCANS_01;

        if (Lacks(HURRY_EXPEDITIONS_ITEM_ID) && IsFresh(SKU_LTO_HURRYEXPEDITIONS_01) && AreAllExplorersAwayForLong())
            return SKU_LTO_HURRYEXPEDITIONS_01;

        if (Lacks(SHEARS_ITEM_ID) && IsFresh(SKU_LTO_SHEARS_01) && IsGardenFull() && Remain(MineType.Overgrowth))
            return SKU_LTO_SHEARS_01;

        if (Lacks(SHEARS_ITEM_ID, AXE_ITEM_ID, PICKAXE_ITEM_ID) && IsFresh(SKU_LTO_MINECLEARING_01) && IsGardenFull()
            && Remain(MineType.Overgrowth, MineType.Log, MineType.Rock))
        {
            return SKU_LTO_MINECLEARING_01;
        }

        return offers.TimeSinceLastOffer > MAX_TIME_BETWEEN_GENERATED_OFFERS
            ? ALL_PACKS.Where(sku => IsFresh(sku) && IsOfUse(sku)).RandomItem()
            : null;
    }

    private bool Lacks(params IEnumerable<ID> items) => !items.Any(inventory.HasAny);

    private bool IsFresh(ID sku) => !offers.WasGeneratedRecently(sku);

    private bool IsOfUse(ID sku) => dataStore.Get<ShopPackData>().Get(sku).Items.Any(item => tools.IsOfUse(item.ItemID));

    private bool AllFlowersTired() =>
        !garden.AllFlowerControllers.Values.Any(flower => flower is { Stage: FlowerStage.Harvesting, Model.IsTired: false });

    private bool IsAnyStoryUnaffordable() => expeditions.AllExpeditions.Values.Any(trip =>
        trip is { ExpeditionType: ExpeditionType.STORY, IsInProgress: false, IsComplete: false } && !inventory.HasAmount(trip.CostItems));

    private bool AreAllExplorersAwayForLong() =>
        bees.GetAvailableBeeCount(BeeJob.Explorer) == 0
        && expeditions.AllExpeditions.Values.Where(trip => trip.IsInProgress).Min(trip => trip.Timer?.TimeRemaining) >= LONG_TRIP;

    /// <summary>Only the garden's scene knows its cells, so elsewhere it never counts as full.</summary>
    private bool IsGardenFull()
    {
        if (gardenScene.Scene?.Container.TryResolve<GardenGridEntityViewListController>() is not { } views)
            return false;

        List<Vector2Int> free = [], cleared = [];
        views.GetAvailablePlantingTiles(free);
        views.GetUnlockedTilesWithoutMine(cleared);
        return free.Count / (float)cleared.Count < FREE_SHARE_OF_A_FULL_GARDEN;
    }

    private bool Remain(params IEnumerable<MineType> kinds) =>
        kinds.All(kind => garden.AllMineControllers.Values.Any(mine => mine.MineType == kind));
}
