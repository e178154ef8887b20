/*
 * Hangs a letter on the map that opens the shop pack of the premium island, as long as the
 * inventory holds the item that makes the offer available and not yet the upgrade token.
 */
using Amberlea.Shop;

namespace Amberlea.Overworld;

/// <summary>Rick's letter, which hangs over his island from the day that Millwater opens until the player has taken it.</summary>
public sealed class PremiumIslandBuyMarker : Component
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly ShopPackDialogs _packDialogs = null!;

    /// <summary>
    /// Only this child is hidden; the root, which carries this component, is left active and goes
    /// on observing the inventory.
    /// </summary>
    private SceneObject _panelHolder = null!;

    public static PremiumIslandBuyMarker Build(SceneObject root)
    {
        var marker = root.Add<PremiumIslandBuyMarker>();
        root.Add<PassesDragsToCamera>();
        var pin = root.AddSprite("Pin", "map-letter", layer: MapLayers.MARKERS);
        pin.Transform.LocalScale = new(1.3f, 1.3f, 1);
        pin.Object.Add<BoxShape>().Fit(pin.LocalBounds);
        marker._panelHolder = pin.Object;
        return marker;
    }

    public void UpdateStatus() => _panelHolder.Active =
        _inventory.HasAny(ShopOfferController.PREMIUM_ISLAND_IAP_AVAILABLE_ID)
        && !_inventory.HasAny(ShopOfferController.PREMIUM_ISLAND_UPGRADE_TOKEN_ID);

    public void PerformTap()
    {
        _audio.FireAndForget("event:/SFX/OverworldScene/Map_Pin_Tap");
        _packDialogs.Show(ShopOfferController.SKU_PREMIUM_ISLAND_01);
    }

    protected override void OnStart()
    {
        UpdateStatus();
        // A letter that is hidden at the start neither sways nor follows the inventory; it then
        // takes a call to UpdateStatus to show it.
        if (!_panelHolder.Active)
            return;

        _panelHolder.MoveLocalYTo(0.12f, 0.7, Ease.InOutSine).RepeatForever(backAndForth: true);
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => UpdateStatus());
    }

    protected override void OnTapped() => PerformTap();
}
