using Quillon.Keystrand.Localisation;

namespace Amberlea.Events;

/// <summary>The sack of a fair: collects the seedlings that have come, or counts down to the next and offers to hurry them.</summary>
public sealed class ShipmentDeliveryView : Component
{
    [Inject] private readonly ShipmentEventController.Settings _settings = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    private Image _sack = null!;
    private LocalisedText _status = null!;
    private Button _collectButton = null!;
    private Button _freeHurryButton = null!;
    private Button _itemHurryButton = null!;
    private AddressableImage _hurryItem = null!;
    private AmberButton _amberHurryButton = null!;
    private ShipmentEventController _shipment = null!;
    private Tween? _wobble;
    private long _shownSeconds;

    public static ShipmentDeliveryView Build(IPlaced parent, Layout layout)
    {
        var view = parent.AddImage("Delivery", "ui-card-light", layout).Object.Add<ShipmentDeliveryView>();
        view._sack = view.AddImage("Sack", "stall-sack", Layout.Top(160, 160).Moved(0, -12).About(0.5f, 0.2f));
        view._status = view.AddText("Status", "", TextStyle.Detail.OneLine(), Layout.BottomStrip(44, 16).Moved(0, 118));
        var place = Layout.Bottom(340, 92).Moved(0, 18);
        view._collectButton = view.AddTextButton("Collect", "COLLECT", ButtonStyle.Primary, place);
        view._freeHurryButton = view.AddTextButton("Free", "FREE", ButtonStyle.Primary, place);
        view._itemHurryButton = view.AddTextButton("Whistle", "SHIPMENT_HURRY", ButtonStyle.Secondary, place);
        view._hurryItem = view._itemHurryButton.AddAddressableImage("Item", Layout.Right(72, 72).Moved(-30, 5));
        view._amberHurryButton = AmberButton.Build(view, "Amber", "SHIPMENT_HURRY", place);
        view._amberHurryButton.Button.FloatingHelpTextOffset = new(0, 126); // Below it the window ends.
        return view;
    }

    public void Setup(ShipmentEventController shipment)
    {
        _shipment = shipment;
        _hurryItem.LoadSpriteAsyncVoid(_settings.HurryItemID);
        _collectButton.OnClicked += shipment.CollectDelivery;
        foreach (var button in new[] { _freeHurryButton, _itemHurryButton, _amberHurryButton.Button })
            button.OnClicked += shipment.HurryDelivery;
        Observe<Action<bool>>(h => shipment.OnActionReadinessChanged += h, h => shipment.OnActionReadinessChanged -= h, _ => Refresh());
        Refresh();
    }

    protected override void OnFrame(float delta)
    {
        if (SecondsLeft() != _shownSeconds)
            Refresh();
    }

    private long SecondsLeft() =>
        _shipment is { Model.InputDeliveryReady: false, DeliveryTimer: { } timer } ? (long)timer.SecondsRemaining : 0;

    private void Refresh()
    {
        _shownSeconds = SecondsLeft();
        var isReady = _shipment.Model.InputDeliveryReady;
        var offered = isReady ? _collectButton
            : _shipment.IsHurryFree ? _freeHurryButton
            : _inventory.HasAny(_settings.HurryItemID) ? _itemHurryButton
            : _amberHurryButton.Button;
        foreach (var button in (ReadOnlySpan<Button>)[_collectButton, _freeHurryButton, _itemHurryButton, _amberHurryButton.Button])
            button.Object.Active = button == offered;

        var price = _shipment.GetHurryDeliveryHCCost();
        _amberHurryButton.ShowPrice(price, _inventory.HasAmount(CurrencyType.HC, price));
        if (isReady)
            _status.SetKeyAndUpdate("SHIPMENT_DELIVERYREADY");
        else
            _status.SetKeyAndUpdate(
                "SHIPMENT_CROPONLY_SHORTDELIVERYTIMER", _timeHelper.GetShortPreviewTimeString(TimeSpan.FromSeconds(_shownSeconds)));
        Wobble(isReady);
    }

    private void Wobble(bool wobbles)
    {
        if (wobbles)
        {
            _wobble ??= _sack.PunchRotation(8, 3, vibrato: 6).RepeatForever();
            return;
        }

        _wobble?.Kill();
        (_wobble, _sack.Transform.LocalRotation) = (null, 0);
    }
}
