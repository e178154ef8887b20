using System.Numerics;
using Amberlea.Events;
using Amberlea.Garden;
using Amberlea.Hive;

namespace Amberlea.HUD;

/// <summary>The buttons of the running events. An ended event's offer takes the shipment's slot; the snail has her own.</summary>
public sealed class EventHUDSceneAssistant : HUDSceneAssistant
{
    [Inject] private readonly EventDirector _director = null!;
    [Inject] private readonly EventEndOfferController _offer = null!;
    [Inject] private readonly SnailEventSceneController _snailPanel = null!;
    [Inject] private readonly TimeController _time = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly MergeGridAbilityHUDSceneController _mergeTools = null!;
    private HUDButton _offerButton = null!;
    private HUDButton _shipmentButton = null!;
    private HUDButton _snailButton = null!;
    private ShipmentEventController? _shipment;

    protected override Vector2 AsidePosition => new(0, OFF_SCREEN);

    protected override void Build(SceneObject holder)
    {
        var row = holder.AddPanel("Events", HUDPlaces.Events);
        row.Add(new LineLayout { Spacing = 10, Align = new(0, 1) });
        _offerButton = AddButton("Offer", "icon-event-offer");
        _shipmentButton = AddButton("Shipment", "Character1", isPortrait: true);
        _snailButton = AddButton("Snail", "POCKETS", isPortrait: true);

        HUDButton AddButton(string name, string icon, bool isPortrait = false)
        {
            var button = HUDButton.Build(row, name, icon, Layout.Centre(HUDPlaces.BUTTON, HUDPlaces.BUTTON), isPortrait);
            Countdown.BuildBelow(button);
            button.SetShown(false);
            return button;
        }
    }

    protected override void OnStart() => ShowAsync().Forget();

    protected override SceneController[] GetMutuallyExclusiveSceneControllers() => [_editMenu, _mergeTools];

    protected override void OnDestroyed() => FollowShipment(null);

    private static Countdown CountdownOf(HUDButton button) => button.Object.Find<Countdown>(inactiveToo: true)!;

    private async Task ShowAsync()
    {
        await Await(_director.InitialiseAsync());
        _offerButton.OnClicked += _offer.ShowOfferModal;
        _shipmentButton.OnClicked += () => Open(_shipment);
        _snailButton.OnClicked += () => Open(_director.SnailEventController);
        CountdownOf(_offerButton).Follow(
            () => _offer.EventEndOfferTimer?.TimeRemaining ?? default, _timeHelper.GetEventCountdownTimeString);
        CountdownOf(_shipmentButton).Follow(() => TimeLeftOf(_shipment), _timeHelper.GetShortPreviewTimeString);
        CountdownOf(_snailButton).Follow(() => TimeLeftOf(_director.SnailEventController), _timeHelper.GetShortPreviewTimeString);

        var refresh = () => ShowAppropriateButtons(pops: true);
        Observe<Action<EventController>>(h => _director.OnEventStarted += h, h => _director.OnEventStarted -= h, _ => refresh());
        Observe<Action<ID>>(h => _director.OnEventFinished += h, h => _director.OnEventFinished -= h, _ => refresh());
        Observe(h => _offer.OnOfferAdded += h, h => _offer.OnOfferAdded -= h, refresh);
        Observe(h => _offer.OnOfferAccepted += h, h => _offer.OnOfferAccepted -= h, refresh);
        Observe(h => _offer.OnOfferExpired += h, h => _offer.OnOfferExpired -= h, refresh);
        Observe(h => _snailPanel.OnSceneUnloaded += h, h => _snailPanel.OnSceneUnloaded -= h, refresh);
        ShowAppropriateButtons(pops: false);
        ArmHidingRules();
    }

    private void ShowAppropriateButtons(bool pops)
    {
        FollowShipment(_director.CanGetLatestEndingEventControllers(out var running) ? running[0] as ShipmentEventController : null);
        var hasOffer = _offer.EventEndOfferTimer is not null;
        _offerButton.SetShown(hasOffer, pops);
        _shipmentButton.SetShown(!hasOffer && _shipment is not null, pops);
        ShowReadiness(_shipment?.IsActionReady ?? false);

        var snail = _director.SnailEventController;
        _snailButton.SetShown(snail is not null, pops);
        _snailButton.Badge.SetAttentionBadgeLevel(snail is { Model.FreeItemGiven: false } ? AttentionLevel.High : AttentionLevel.None);
    }

    private void FollowShipment(ShipmentEventController? shipment)
    {
        _shipment?.OnActionReadinessChanged -= ShowReadiness;
        _shipment = shipment;
        _shipment?.OnActionReadinessChanged += ShowReadiness;
    }

    private void ShowReadiness(bool isReady) =>
        _shipmentButton.Badge.SetAttentionBadgeLevel(isReady ? AttentionLevel.High : AttentionLevel.None);

    private TimeSpan TimeLeftOf(EventController? running) => running?.Model.SerialisedEndTime - _time.Now ?? TimeSpan.Zero;

    private void Open(EventController? running)
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Change_Scene");
        running?.OpenEventPanel();
    }
}
