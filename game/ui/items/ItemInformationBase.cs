using Amberlea.Garden;

namespace Amberlea.UI;

/// <summary>The picture of one item in its cell of wax. Rare ones sparkle.</summary>
public abstract class ItemInformationBase : Component
{
    /// <summary>The width and height of a cell, in units of a canvas.</summary>
    public const float SLOT_SIZE = 160;

    private const float ICON_SHARE = 0.72f;
    private const float FADE = 0.3f;

    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly AudioController _audioController = null!;
    // Without it the item can't be asked about itself.
    [Inject] private readonly GuideTooltipSceneController? _guideTooltipSceneController = null;

    private Image _iconBackground = null!;
    private RaritySparkles _raritySparkles = null!;
    private Button _itemInformationButton = null!;
    private ID? _showingItemID;

    /// <summary>Without one the cell is empty.</summary>
    public ItemAmount? ItemAmount { get; set; }

    protected AddressableImage IconImage { get; private set; } = null!;

    protected Image IconBackground => _iconBackground;

    /// <summary>Plants that the player has not met are shown by a stand-in.</summary>
    protected bool UseUndiscoveredSprite { get; set; } = true;

    /// <summary>The item is one of its kind, so that a number beside it would say nothing.</summary>
    protected bool HideSpecialItemQuantity { get; private set; }

    [Inject]
    public void Init(ItemAmount? itemAmount = null) => ItemAmount = itemAmount;

    public void SetButtonTappable(bool isTapable)
    {
        _itemInformationButton.Enabled = isTapable;
        IconImage.TakesTaps = _iconBackground.TakesTaps = isTapable;
    }

    public void SetItemImageAlpha(float alpha) => IconImage.Alpha = Math.Clamp(alpha, 0, 1);

    /// <summary>Puts the cell, the icon and its sparkles into a slot.</summary>
    protected void BuildSlot(SceneObject slot)
    {
        _iconBackground = slot.AddImage("Cell", "ui-slot", Layout.Fill());
        slot.AddImage("Glow", "glow", Layout.Fill(-5)).TakesTaps = false;
        IconImage = slot.AddAddressableImage("Icon", Layout.Centre(SLOT_SIZE * ICON_SHARE, SLOT_SIZE * ICON_SHARE).Moved(0, 4));
        _raritySparkles = RaritySparkles.Build(slot);
        _itemInformationButton = slot.Add(new Button());
    }

    /// <summary>Takes what another layout has put in the places of cell, icon and sparkles.</summary>
    protected void UseParts(Image background, AddressableImage icon, RaritySparkles sparkles, Button button) =>
        (_iconBackground, IconImage, _raritySparkles, _itemInformationButton) = (background, icon, sparkles, button);

    protected override void OnCreated() => _itemInformationButton.OnClicked += OnButtonClick;

    protected override void OnStart() => ShowItem();

    /// <summary>Shows the item, unless it's to be seen already.</summary>
    protected void ShowItem()
    {
        if (ItemAmount is not { ItemID: var itemID } || itemID == _showingItemID)
            return;

        var iconAddress = GetIconAddress() ?? throw new InvalidOperationException("iconAddress is null");
        var category = _inventoryCategoryLookup[itemID];
        HideSpecialItemQuantity |= IsOneOfAKind(category);
        LoadAndShowSpriteAsync(iconAddress).Forget();

        var rarity = RarityOf(itemID, category);
        if (rarity is { } known)
            _raritySparkles.SetSparkleRarity(known);
        _raritySparkles.Object.Active = rarity is not null;
        Transform.LocalScale = System.Numerics.Vector3.One;
        _showingItemID = itemID;
    }

    /// <summary>The key of the item's picture; nothing without an item.</summary>
    protected virtual string? GetIconAddress() =>
        ItemAmount is { } item ? _spriteAddressProvider.GetItemAddress(item.ItemID, UseUndiscoveredSprite) : null;

    protected virtual async Task LoadAndShowSpriteAsync(string addressableKey)
    {
        var alpha = IconImage.Alpha;
        IconImage.Alpha = 0;
        await IconImage.LoadSpriteAsync(addressableKey, token: Destroyed);
        if (!IsGone)
            await Await(IconImage.FadeTo(alpha, FADE, Ease.OutCubic));
    }

    private void OnButtonClick()
    {
        if (ItemAmount is not { } item || _guideTooltipSceneController is null)
            return;

        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        _guideTooltipSceneController.OpenMenuAsync(item.ItemID, isOnShow: !UseUndiscoveredSprite).Forget();
    }

    private static bool IsOneOfAKind(InventoryCategoryType category) => category switch
    {
        InventoryCategoryType.Flower or InventoryCategoryType.Currency or InventoryCategoryType.Item or InventoryCategoryType.ItemBundle =>
            false,
        InventoryCategoryType.Recipe or InventoryCategoryType.UpgradeToken or InventoryCategoryType.DiscoveryToken or InventoryCategoryType.Decoration => true,
        InventoryCategoryType.Unknown or InventoryCategoryType.Tree or InventoryCategoryType.Bee or InventoryCategoryType.ForestFriend =>
            true,
        _ => throw new ArgumentOutOfRangeException(nameof(category), category, "There is no such category."),
    };

    private RarityType? RarityOf(ID itemID, InventoryCategoryType category) => category switch
    {
        InventoryCategoryType.Flower when _dataStore.Get<FlowerData>().TryGet(itemID, out var flower) => flower.Rarity,
        InventoryCategoryType.Item when _dataStore.Get<ItemData>().TryGet(itemID, out var item) => item.Rarity,
        InventoryCategoryType.Decoration when _dataStore.Get<DecorationData>().TryGet(itemID, out var decoration) => decoration.Rarity,
        _ => null,
    };
}
