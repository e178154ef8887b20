using Amberlea.HUD;

namespace Amberlea.Garden;

/// <summary>A flower in bloom offers its clipping first. It asks for water only while the player holds the can.</summary>
public sealed class FlowerEntityUI : PlantEntityUI
{
    [Inject] private readonly Inventory _inventory = null!;

    private FlowerController Flower => (FlowerController)Plant;

    protected override void OnStart()
    {
        base.OnStart();
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, OnItemChanged);
    }

    protected override Marker? HarvestingMarker()
    {
        if (SelectedPowerItem is { } item)
        {
            // The can is refused as long as a clipping waits.
            var takesWater = item == PowerItemsHUDSceneAssistant.WATER_ITEM_ID && Flower is { Model.IsTired: true, ClippingReady: false };
            return takesWater ? VisitMarker(ActionMarkerIcons.Water) : null;
        }

        return Flower.ClippingReady ? Marker.Collect(Flower.ClippingItemID) : InteractionRewardMarker();
    }

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (itemID == PowerItemsHUDSceneAssistant.WATER_ITEM_ID)
            MarkDirty();
    }
}
