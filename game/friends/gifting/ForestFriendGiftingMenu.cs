/*
 * Lists the inventory items that suit as gifts, one card each, above a strip for the chosen one.
 * OnStart fills the list and then listens for inventory changes, new wishes and chosen gifts; each
 * of them ends in ShowNotice, which decides on the hint texts. _scrollItems mirrors the cards
 * under Cards, so the two must change together. In a friend's house a tap creates the gift tooltip
 * for that friend. Without a house no friend's wishes narrow the list, and a tap opens the guide
 * instead.
 */
using Amberlea.HUD;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Friends;

/// <summary>Lists what the player holds of the friend's wishes, and the gifts that everybody likes.</summary>
public sealed class ForestFriendGiftingMenu : Component, IPanel
{
    /// <summary>
    /// Sets the height of the strip at the foot and, with 50 more, the grid's bottom margin of 340,
    /// which keeps room for it.
    /// </summary>
    private const float TOOLTIP_HEIGHT = 290;

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly InventoryItemView.Factory _itemPanelFactory = null!;
    [Inject] private readonly GiftItemTooltip.Factory _giftItemTooltipFactory = null!;
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly GuideTooltipSceneController _guideTooltipSceneController = null!;
    [Inject] private readonly ForestFriendFunctionGeneric? _house = null; // None outside a friend's house.

    private readonly Dictionary<ID, InventoryItemView> _scrollItems = [];
    private UIAnimator _uiAnimator = null!;
    private SceneObject _nothingToShowText = null!;
    private SceneObject _chooseText = null!;
    /// <summary>
    /// Set by ShowGiving and not reset here, so the text for an empty list stays hidden from then
    /// on.
    /// </summary>
    private bool _isGiving;

    public event Action? OnCloseRequested;

    internal SceneObject Cards { get; private set; } = null!;

    internal SceneObject TooltipHolder { get; private set; } = null!;

    public static ForestFriendGiftingMenu Build(Canvas canvas)
    {
        var menu = canvas.Object.Add<ForestFriendGiftingMenu>();
        var holder = canvas.AddPanel("Holder", Layout.Fill());
        var paper = holder.AddImage("Menu", "ui-panel", HUDPlaces.LeftPanel);
        menu.Cards = paper.AddScrollGrid(
            "Gifts", InventoryItemView.SIZE, Layout.Fill(30, 80, 30, TOOLTIP_HEIGHT + 50), spacing: 4).Content.Object;
        var foot = Layout.BottomStrip(TOOLTIP_HEIGHT, margin: 32).Moved(0, 42);
        var quiet = TextStyle.Body.At(0.5f, 0.5f).In(Palette.INK_SOFT).Balanced();
        menu._chooseText = paper.AddText("Choose", "FRIEND_CHOOSE_GIFT", quiet, foot).Object;
        menu._nothingToShowText = paper.AddText("Nothing", "FRIEND_NO_GIFTS", quiet, Layout.Centre(400, 300).Moved(0, -70)).Object;
        menu._nothingToShowText.AddImage("Basket", "icon-gift", Layout.Top(150, 150).Moved(0, 110));
        paper.AddRibbon("FRIEND_GIFTS_TITLE", width: 460);
        paper.AddCloseButton().OnClicked += menu.RequestClose;
        menu.TooltipHolder = paper.AddPanel("Chosen", foot);
        canvas.Object.Add(new BackNavigationComponent { BackEvent = menu.RequestClose });
        menu._uiAnimator = canvas.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = (UiRect)holder.Transform,
            AnimationInType = AnimationIn.FromBottom,
            AnimationOutType = AnimationOut.ToBottom,
        });
        return menu;
    }

    public Task AnimateOutAsync() => _uiAnimator.AnimateOutAsync();

    protected override void OnStart()
    {
        ListGifts();
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, RefreshInventoryMenu);
        // A new wish can make items welcome that had no card, so the whole list is built again.
        Observe<ForestFriendManager.OnForestFriendRequestAddedHandler>(
            h => _forestFriendManager.OnForestFriendRequestAdded += h,
            h => _forestFriendManager.OnForestFriendRequestAdded -= h,
            _ => ListGifts());
        Observe<ForestFriendManager.OnItemGiftedHandler>(
            h => _forestFriendManager.OnItemGifted += h, h => _forestFriendManager.OnItemGifted -= h, _ => ShowGiving());
        _uiAnimator.AnimateIn();
    }

    private void RequestClose()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        OnCloseRequested?.Invoke();
    }

    private void ListGifts()
    {
        Cards.DestroyChildren();
        _scrollItems.Clear();
        foreach (var itemID in _inventory.GetItems(InventoryCategoryType.Item).Keys)
            AddCard(itemID);
        ShowNotice();
    }

    private void RefreshInventoryMenu(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (category != InventoryCategoryType.Item)
            return;

        // The old card goes at any change of amount, and a new one follows only while some are
        // left. An item that drops from 2 to 1 gets a fresh card, one that drops to 0 gets none.
        if (_scrollItems.Remove(itemID, out var card))
            card.Object.Destroy();
        if (newAmount > 0)
            AddCard(itemID);
        ShowNotice();
    }

    private void AddCard(ID itemID)
    {
        var item = _dataStore.Get<ItemData>().Get(itemID);
        // An item worth less than 1 point gets no card, even a special gift. Callers can't assume
        // that each item has an entry in _scrollItems.
        if (item.FriendshipPoints < 1 || !IsWelcome(item))
            return;

        // Outside a house there is no friend to compare with, so no card is marked as perfect.
        var isPerfect = _house is not null && _forestFriendManager.IsGiftDiscoveredAndPerfect(itemID, _house.ForestFriendID);
        var card = _scrollItems[itemID] = _itemPanelFactory.Create(item, isPerfect);
        card.OnClicked += () => HandleItemTapped(itemID);
    }

    /// <summary>
    /// The test for a house comes first, because the wishes can be read only through it. A special
    /// gift is welcome even when the friend has no wishes.
    /// </summary>
    private bool IsWelcome(ItemData item) =>
        _house is null || item.SpecialForestFriendGift
            || _house.GetForestFriend().ActiveRequests.Exists(wish => wish.DoesItemFulfillRequest(item));

    private void ShowNotice()
    {
        // The two texts exclude each other: this one needs an empty list, the other at least one
        // card and an empty tooltip holder. While the last card is being given away, neither
        // shows.
        _nothingToShowText.Active = _scrollItems.Count == 0 && !_isGiving;
        _chooseText.Active = _scrollItems.Count > 0 && TooltipHolder.Children.Count == 0;
    }

    /// <summary>The last card goes with its gift, but that is no moment to say that nothing fits.</summary>
    private void ShowGiving()
    {
        _isGiving = true;
        ShowNotice();
    }

    private void HandleItemTapped(ID itemID)
    {
        // Goes over all cards, so the one chosen before loses its mark in the same pass.
        foreach (var (id, card) in _scrollItems)
            card.SetSelected(id == itemID);
        // Clears the previous choice before either branch, so tooltips don't pile up.
        TooltipHolder.DestroyChildren();
        if (_house is null)
        {
            _guideTooltipSceneController.OpenMenuAsync(itemID).Forget();
            return;
        }

        _giftItemTooltipFactory.Create(itemID, _house.ForestFriendID);
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        // The hint to choose depends on the children of TooltipHolder, which have just changed.
        ShowNotice();
    }
}
