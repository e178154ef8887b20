using System.Globalization;

namespace Amberlea.Collection;

/// <summary>An item in the bag with its amount, which may be none. A tap tells how to get one.</summary>
public sealed class InventoryIconButton : EntityIconBase
{
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly GuideTooltipSceneController _guideTooltipSceneController = null!;
    private RaritySparkles _raritySparkles = null!;
    private Label _amountText = null!;

    protected override bool EntityIsDiscovered => true;

    protected override string IconImageSpriteAddress => EntityID.Value;

    protected override Action OnButtonClicked => () => _guideTooltipSceneController.OpenMenuAsync(EntityID).Forget();

    public static InventoryIconButton Build(IPlaced parent, ID id, int amount)
    {
        var icon = BuildInSlot<InventoryIconButton>(parent, id);
        icon._raritySparkles = RaritySparkles.Build(icon);
        icon._amountText = icon.AddLabel("Amount", "", TextStyle.Outlined.At(1, 0).OneLine(), Layout.Fill(22, 0, 22, 16));
        icon.ShowAmount(amount);
        return icon;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _raritySparkles.SetSparkleRarity(_dataStore.Get<ItemData>().Get(EntityID).Rarity);
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, itemID, _, amount) =>
        {
            if (itemID == EntityID)
                ShowAmount(amount);
        });
    }

    private void ShowAmount(int amount)
    {
        Portrait.Alpha = amount > 0 ? 1 : 0.5f;
        _amountText.Text = amount.ToString(CultureInfo.InvariantCulture);
    }
}
