/*
 * Adds a badge to the plain tab with the total amount that the inventory holds in one category.
 * SetTabActive recounts and decides whether the badge is seen; a change to an item of the category
 * renews the number.
 */
using System.Globalization;

namespace Amberlea.UI;

/// <summary>A tab for one category of the player's things. While it rests, a badge tells how many there are.</summary>
public sealed class ButtonTabInventoryCategoryType : ButtonTab
{
    [Inject] private readonly Inventory _inventory = null!;

    private Label _quantityText = null!;
    private Image _quantityBackingImage = null!;

    public InventoryCategoryType InventoryCategoryType { get; private set; }

    /// <summary>The key of the category's name.</summary>
    public string DisplayName { get; private set; } = "";

    public static ButtonTabInventoryCategoryType Build(
        IPlaced parent, InventoryCategoryType category, string displayName, string icon, Layout layout)
    {
        var tab = Build<ButtonTabInventoryCategoryType>(parent, category.ToString(), icon, layout);
        (tab.InventoryCategoryType, tab.DisplayName) = (category, displayName);
        tab._quantityBackingImage = tab.AddImage("Quantity", "ui-badge", Layout.TopRight(0, 0).Moved(14, 14));
        tab._quantityText = tab._quantityBackingImage.AddLabel("Text", "", TextStyle.Badge.OneLine(), Layout.Fill(6, 0, 6, 4));
        return tab;
    }

    /// <summary>Counts all things of the category and shows the number.</summary>
    public int RefreshQuantity()
    {
        // Adds up amounts, not kinds: two items with 3 and 4 give 7. An empty category gives 0.
        var quantity = _inventory.GetItems(InventoryCategoryType).Values.Sum();
        _quantityText.Text = quantity.ToString(CultureInfo.InvariantCulture);
        return quantity;
    }

    public override void SetTabActive(bool active)
    {
        base.SetTabActive(active);
        // The count stands first because && skips its right side when the left is false: swapped,
        // an active tab would keep its old number.
        _quantityBackingImage.Object.Active = RefreshQuantity() > 0 && !active;
    }

    protected override void OnCreated() => _quantityBackingImage.Object.Active = false;

    protected override void OnStart() =>
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (category, _, _, _) =>
    {
        // Recounts the whole category instead of applying the change, so the number can't drift
        // from the inventory.
        if (category == InventoryCategoryType)
            RefreshQuantity();
    });
}
