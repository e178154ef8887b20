using Amberlea.Services;

namespace Amberlea.Events;

/// <summary>The box on Zuduvev's counter during a fair. Opened or turned down, it goes, and the next comes in three hours.</summary>
public sealed class MysteryBox : Component
{
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly MysteryBoxModalDialogSceneController _boxDialog = null!;
    [Inject] private readonly IRewardedAdController _ads = null!;
    [Inject] private readonly RewardVideoABTestController _adTest = null!;
    private Button _button = null!;
    private AttentionBadgeUI _badge = null!;
    private ShipmentEventController _shipment = null!;
    private bool _isAsking;

    public static MysteryBox Build(IPlaced parent, Layout layout)
    {
        var box = parent.AddImage("Mystery box", "HUD_MysteryBox", layout).Object.Add<MysteryBox>();
        box._button = box.Object.Add<Button>();
        box._badge = AttentionBadgeUI.Build(box, Layout.TopRight(52, 52).Moved(0, -18));
        box.Object.Active = false;
        return box;
    }

    public void Setup(ShipmentEventController shipment)
    {
        _shipment = shipment;
        _button.OnClicked += OnButtonClick;
        Observe(h => shipment.OnMysteryBoxTimerCompleted += h, h => shipment.OnMysteryBoxTimerCompleted -= h, Offer);
        if (shipment.MysteryBoxTimer is null)
            Offer();
    }

    private void Offer()
    {
        Object.Active = true;
        _badge.SetAttentionBadgeLevel(AttentionLevel.High);
        if (_shipment.MysteryBoxAdCooldownTimer is null && _adTest.CanShowAds())
            VideoRewardButton.PreloadAsync(_ads).Forget();
    }

    private void OnButtonClick()
    {
        if (_isAsking)
            return;

        _isAsking = true;
        _badge.SetAttentionBadgeLevel(AttentionLevel.None);
        var isOpen = false;
        _dialogs.Enqueue(new MysteryBoxModalDialog(
            _boxDialog,
            ShipmentEventController.MYSTERY_BOX_HC_COST,
            OnPaidByAd: () => isOpen = _shipment.TryOpenMysteryBox(paidByAd: true), // The game may be closed while the box springs open.
            result => Answer(result, isOpen))
        {
            // After the fair its seedlings are worth nothing.
            IsOver = () => _shipment.Model.WasCleanedUp,
        });
    }

    /// <summary>May come after the stall has closed: what the player has seen opened is hers all the same.</summary>
    private void Answer(ModalDialogResultType result, bool isOpen)
    {
        _isAsking = false;
        if (result == ModalDialogResultType.ACCEPTED && !isOpen && !_shipment.TryOpenMysteryBox(paidByAd: false))
            return;

        if (!_shipment.Model.WasCleanedUp)
            _shipment.SetupMysteryBoxTimer();
        if (!IsGone)
            Object.Active = false;
    }
}
