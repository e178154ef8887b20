using System.Globalization;
using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Friends;

/// <summary>The chosen gift, with the button that gives it. It celebrates a perfect one, then closes the menu.</summary>
public sealed class GiftItemTooltip : Component
{
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly ForestFriendFunctionGeneric _house = null!;
    [Inject] private readonly ForestFriendGiftingMenuSceneController _giftingMenu = null!;
    [Inject] private readonly ModalDialogController _modalDialogManager = null!;
    [Inject] private readonly FullScreenInputBlocker.Factory _inputBlockerFactory = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private LocalisedText _itemName = null!;
    private AddressableImage _itemImage = null!;
    private LocalisedText _amountGiftedText = null!;
    private AddressableImage _forestFriendIcon = null!;
    private Button _giftButton = null!;
    private SceneObject _perfectGiftBanner = null!;

    private ID _itemID = null!;
    private ID _forestFriendID = null!;
    private ModalDialogController.DialogStashScope? _dialogStash;

    private bool IsPerfect => _forestFriendManager.IsGiftDiscoveredAndPerfect(_itemID, _forestFriendID);

    public static GiftItemTooltip Build(SceneObject holder)
    {
        var card = holder.AddImage("Gift", "ui-card", Layout.Fill()).Object.Add<GiftItemTooltip>();
        card._itemImage = card.AddAddressableImage("Icon", Layout.TopLeft(130, 130).Moved(22, -20));
        card._itemName = card.AddText("Name", "", TextStyle.Heading.At(0, 0.5f).OneLine(), Layout.TopRight(290, 56).Moved(-20, -32));
        card._amountGiftedText = card.AddText(
            "Given", "", TextStyle.Note.In(Palette.INK_SOFT).OneLine(), Layout.TopRight(290, 40).Moved(-20, -92));
        card._giftButton = card.AddTextButton("Give", "FRIEND_GIVE", ButtonStyle.Primary, Layout.Bottom(270, 100).Moved(0, 24));
        card._forestFriendIcon = card.AddAddressableImage("Loved by", Layout.BottomRight(84, 84).Moved(-14, 32));
        card._forestFriendIcon.AddImage("Heart", "friend-heart", Layout.TopRight(36, 34).Moved(4, 10));
        card._perfectGiftBanner = card.AddImage("Perfect", "ui-ribbon", Layout.Centre(560, 0).Moved(0, 40)).Object;
        card._perfectGiftBanner.AddText("Text", "FRIEND_PERFECT_GIFT", TextStyle.Title.OneLine(), Layout.Fill(110, 12, 110, 32))
            .Paint(letters: null, ribbon: Palette.ROSE.Shade);
        card._perfectGiftBanner.Active = false;
        return card;
    }

    [Inject]
    public void Init(ID itemID, ID forestFriendID) => (_itemID, _forestFriendID) = (itemID, forestFriendID);

    protected override void OnStart()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _itemName.SetKeyAndUpdate(_basicDetailsProvider.Get(_itemID).Name);
        _itemImage.LoadSpriteAsyncVoid(_itemID);
        _forestFriendIcon.ShowOrHide(IsPerfect ? (string)_forestFriendID : null);
        var given = _forestFriendManager.ForestFriendCollection[_forestFriendID].GiftedItemLookup.GetValueOrDefault(_itemID);
        _amountGiftedText.SetKeyAndUpdate("PREVIOUSLY_GIFTED", given.ToString(CultureInfo.InvariantCulture));
        _giftButton.OnClicked += () => StartRoutine(Give());
    }

    protected override void OnDestroyed()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        if (_dialogStash is null)
            return;

        // Closed in mid-gift: the house must not wait for the end of the banner.
        if (_house.Exists())
            _house.GiftAnimationFinished();
        _dialogStash.Dispose();
    }

    private IEnumerator<Wait> Give()
    {
        _giftButton.Interactable = false;
        _inputBlockerFactory.Create(0, CanvasOrder.PANEL, null);
        _dialogStash = _modalDialogManager.CreateDialogStashScope(this);
        _forestFriendManager.OnItemGiftedToFriend(_itemID);
        if (IsPerfect)
        {
            _audioController.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_Gift_Item_Perfect");
            var banner = (UiRect)_perfectGiftBanner.Transform;
            (banner.LocalScale, _perfectGiftBanner.Active) = (Vector3.Zero, true);
            banner.SlideYTo(banner.AnchoredPosition.Y + 200, 0.5, Ease.OutCubic);
            yield return banner.ScaleTo(1, 0.5, Ease.OutCubic);
            yield return Wait.Seconds(0.4);
            banner.ScaleTo(0, 0.3, Ease.InCubic);
        }
        else
        {
            _audioController.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_Gift_Item");
        }

        _house.GiftAnimationFinished();
        yield return Wait.Seconds(0.2);
        _giftingMenu.CloseMenuAsync().Forget();
        _dialogStash.Dispose();
        _dialogStash = null;
    }

    public sealed class Factory : Factory<ID, ID, GiftItemTooltip>;
}
