using System.Globalization;
using System.Numerics;

namespace Amberlea.Friends;

/// <summary>A card of the gifting menu: an item, how many there are, and a heart if the friend is known to love it.</summary>
public sealed class InventoryItemView : Button
{
    public static readonly Vector2 SIZE = new(156, 164);

    [Inject] private readonly Inventory _inventory = null!;

    private AddressableImage _itemImage = null!;
    private Label _itemQuantityLabel = null!;
    private Image _forestFriendHeart = null!;
    private Image _selectedBacking = null!;
    private RaritySparkles _raritySparkles = null!;
    private ItemData _item = null!;

    public static InventoryItemView Build(SceneObject list)
    {
        var card = list.AddPanel("InventoryItem", Layout.Centre(SIZE.X, SIZE.Y)).Add<InventoryItemView>();
        card._selectedBacking = card.AddImage("Selected", "ui-cell", Layout.Centre(164, 164));
        card._selectedBacking.Color = Palette.LEAF.Base;
        var slot = card.AddImage("Slot", "ui-slot", Layout.Centre(146, 146));
        card._itemImage = slot.AddAddressableImage("Icon", Layout.Fill(20));
        card._raritySparkles = RaritySparkles.Build(slot);
        card._itemQuantityLabel = slot.AddLabel("Amount", "", TextStyle.Outlined.At(1, 0), Layout.Fill(0, 0, 10, 2));
        card._forestFriendHeart = slot.AddImage("Loved", "friend-heart", Layout.TopLeft(52, 49));
        card.SetSelected(false);
        return card;
    }

    [Inject]
    public void Init(ItemData item, bool isPerfect) => (_item, Object.Name, _forestFriendHeart.Enabled) = (item, item.ID, isPerfect);

    public void SetSelected(bool isSelected) => _selectedBacking.Enabled = isSelected;

    protected override void OnStart()
    {
        _itemImage.LoadSpriteAsyncVoid(_item.ID);
        _itemQuantityLabel.Text = _inventory.GetAmount(_item.ID).ToString(CultureInfo.InvariantCulture);
        _raritySparkles.SetSparkleRarity(_item.Rarity);
    }

    public sealed class Factory : Factory<ItemData, bool, InventoryItemView>;
}
