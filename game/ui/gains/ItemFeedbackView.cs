/*
 * Shows the icon, amount and name of one gain, while the controller that creates it moves it,
 * times the name and destroys it. Build makes the widgets and Init stores the values, which must
 * be there before OnCreated places the view and hides both texts. OnStart then fills in the name
 * and loads the icon.
 */
using System.Globalization;
using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>One thing that the player gains, on its way.</summary>
public sealed class ItemFeedbackView : Component
{
    private const float ICON_SIZE = 120;

    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;

    private Group _canvasGroup = null!;
    private AddressableImage _iconImage = null!;
    private LocalisedText _itemQuantity = null!;
    private LocalisedText _itemNameText = null!;
    private ID _itemID = null!;
    private int _amountDelta;
    private Vector3 _screenPosition;
    private bool _isCurrency;
    private bool _itemDiscovered;

    public static ItemFeedbackView Build(SceneObject parent)
    {
        var panel = parent.AddPanel("Gain", Layout.Centre(ICON_SIZE, ICON_SIZE));
        var view = panel.Add<ItemFeedbackView>();
        // The view flies across other widgets, so it must not catch taps meant for them.
        view._canvasGroup = panel.Add(new Group { TakesTaps = false });
        panel.AddImage("Glow", "glow", Layout.Fill(-50));
        view._iconImage = panel.AddAddressableImage("Icon", Layout.Fill());
        view._itemQuantity = panel.AddText("Amount", "", TextStyle.Outlined.At(1, 0) with { Wraps = false }, Layout.Fill(0, 0, 8, -6));
        view._itemNameText = panel.AddText("Name", "", TextStyle.Outlined, Layout.Bottom(460, 50).Moved(0, -58));
        return view;
    }

    [Inject]
    public void Init(ID itemID, int amountDelta, Vector3 screenPosition, bool isCurrency, bool itemDiscovered)
    {
        _itemID = itemID;
        _amountDelta = amountDelta;
        _screenPosition = screenPosition;
        _isCurrency = isCurrency;
        _itemDiscovered = itemDiscovered;
    }

    public void FadeInFeedbackText(float duration) => _itemNameText.Label!.FadeTo(1, duration, Ease.OutCirc);

    public void FadeOutFeedbackText(float duration) => _itemNameText.Label!.FadeTo(0, duration, Ease.InCirc);

    /// <summary>
    /// Works on the group, so glow, icon and texts go together; the two methods above touch the
    /// name alone.
    /// </summary>
    public void FadeOut(float duration) => _canvasGroup.FadeTo(0, duration);

    protected override void OnCreated()
    {
        Transform.Position = _screenPosition;
        // The name stays hidden until FadeInFeedbackText, the amount until the icon has loaded.
        _itemNameText.Label!.Alpha = 0;
        _itemQuantity.Label!.Alpha = 0;
        // A single thing needs no number: an item with 1 shows nothing, with 5 it shows "5".
        // Currency shows its amount even when that is 1.
        _itemQuantity.SetTextExplicit(_isCurrency || _amountDelta > 1 ? _amountDelta.ToString(CultureInfo.InvariantCulture) : "");
    }

    protected override void OnStart()
    {
        // The provider gives a key that depends on whether the item is discovered; GetString turns
        // it into the text to show.
        _itemNameText.SetTextExplicit(_localisationProvider.GetString(_basicDetailsProvider.GetUndiscoveredName(_itemID, _itemDiscovered)));
        ShowIconAsync().Forget();
    }

    private async Task ShowIconAsync()
    {
        await _iconImage.LoadSpriteAsync(_spriteAddressProvider.GetItemAddress(_itemID, true), token: Destroyed);
        // The flight doesn't wait for the icon, so the view may have been destroyed during the
        // load; its label must not be touched then.
        if (!IsGone)
            _itemQuantity.Label!.Alpha = 1;
    }

    public sealed class Factory : Factory<ID, int, Vector3, bool, bool, ItemFeedbackView>;
}
