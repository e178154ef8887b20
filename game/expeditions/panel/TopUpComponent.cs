/*
 * Prices the missing part of a cost in amber and, once paid, adds that part to the inventory.
 * Setup must give the cost before Refresh is called, which shows or hides the button. Missing is
 * worked out from the inventory at each use, so nothing has to be kept up to date.
 */
using Amberlea.Levels;
using Amberlea.Shop;
using Amberlea.Tutorials;

namespace Amberlea.Expeditions;

/// <summary>Offers what is missing of an expedition's cost for amber, if all of it has a price.</summary>
public sealed class TopUpComponent : Component
{
    public const int LEVEL_TO_SHOW_TOPUP_BUTTON = 4;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly TutorialManager _tutorialManager = null!;
    [Inject] private readonly ShopPrompt _shopPrompt = null!;

    private AmberButton _button = null!;
    private ReadOnlyItemCollection _cost = null!;

    /// <summary>
    /// With a cost of 5 and 2 in stock this holds 3; items in sufficient supply are left out.
    /// </summary>
    private List<ItemAmount> Missing =>
        [.. _cost.Where(item => !_inventory.HasAmount(item))
            .Select(item => new ItemAmount(item.ItemID, item.Amount - _inventory.GetAmount(item.ItemID)))];

    public static TopUpComponent Build(SceneObject footer, Layout layout)
    {
        var topUp = footer.Add<TopUpComponent>();
        topUp._button = AmberButton.Build(footer, "TopUp", "TOP_UP", layout);
        topUp._button.Button.OnClicked += topUp.HandleTopUpButton;
        return topUp;
    }

    public void Setup(ReadOnlyItemCollection cost) => _cost = cost;

    public void Refresh()
    {
        var price = CalculateTopUpHCCost();
        _button.Object.Active = price > 0 && !_tutorialManager.IsMainTutorialActive
            && _milestoneManager.PlayerLevel >= LEVEL_TO_SHOW_TOPUP_BUTTON;
        _button.ShowPrice(price, canAfford: _inventory.HasAmount(CurrencyType.HC, price));
    }

    /// <returns>0 when nothing is missing, or something that amber can't buy.</returns>
    private int CalculateTopUpHCCost()
    {
        var sum = 0f;
        foreach (var item in Missing)
        {
            // One item without data or price makes the whole offer 0, and no partial top-up is
            // sold.
            if (!_dataStore.Get<ItemData>().TryGet(item.ItemID, out var data) || data.HCCost == 0)
                return 0;

            sum += Math.Max(0, data.HCCost * item.Amount);
        }

        // Rounds up the total and not each item: 1.5 and 0.25 make 1.75, so 2.
        return (int)MathF.Ceiling(sum);
    }

    private void HandleTopUpButton()
    {
        var price = CalculateTopUpHCCost();
        if (price > 0 && _shopPrompt.TryPayAmber(price, "ExpeditionTopUp"))
            _inventory.AddItems(new(Missing));
    }
}
