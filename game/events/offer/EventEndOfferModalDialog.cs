/*
 * Presents an ended event's rewards with their price and the time left, and closes with the
 * player's answer. It neither takes amber nor hands out items: EventEndOfferController does both
 * in its callback when the answer is ACCEPTED. BuildPanel makes the slots and buttons that
 * BuildDialog then fills and connects. Taps on the buttons or the blocker pass through Answer,
 * which lets the first one count, while an expired offer closes the dialog directly.
 */
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Events;

/// <summary>Offers the rewards that an ended event still owes.</summary>
/// <param name="BodyKey">Takes the main reward's name.</param>
/// <param name="Rewards">The main one is the last.</param>
public sealed record EventEndOfferModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    IReadOnlyList<ItemAmount> Rewards,
    int HCCost,
    ModalDialogResult? Callback = null) : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback);

/// <summary>Shows the main reward large and the others beside it, and ticks them off when the player takes them.</summary>
public sealed class EventEndOfferModalDialogView : MellixModalDialogView
{
    private const float MAIN_SIZE = 280;
    private const float EXTRA_SIZE = 160;

    [Inject] private readonly EventEndOfferController _offer = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly BasicDetailsProvider _details = null!;
    [Inject] private readonly SpriteAddressProvider _pictures = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    private readonly List<RewardSlot> _extras = [];
    private LocalisedText _title = null!;
    private LocalisedText _body = null!;
    private Countdown _countdown = null!;
    private RewardSlot _main = null!;
    private Image _soil = null!;
    private Image _plus = null!;
    private AmberButton _acceptButton = null!;
    private Button _closeButton = null!;
    private EventEndOfferModalDialog _dialog = null!;
    private bool _isAnswered;

    /// <summary>
    /// Reads the inventory afresh at each use, so amber gained or spent while the dialog is open
    /// counts at the tap. Needs _dialog to be set.
    /// </summary>
    private bool CanAfford => _inventory.HasAmount(CurrencyType.HC, _dialog.HCCost);

    public override void BuildDialog(ModalDialog modalDialog)
    {
        _dialog = (EventEndOfferModalDialog)modalDialog;
        _title.SetKeyAndUpdate(_dialog.TitleKey);
        // The last reward is the main one, so the list must not be empty.
        _body.SetKeyAndUpdate(_dialog.BodyKey, _texts.GetString(_details.Get(_dialog.Rewards[^1].ItemID).Name));
        _acceptButton.ShowPrice(_dialog.HCCost, CanAfford);
        // The controller's timer is null once the offer has ended; the countdown then gets zero.
        _countdown.Follow(
            () => _offer.EventEndOfferTimer?.TimeRemaining ?? TimeSpan.Zero,
            left => _texts.GetString("EVENTENDOFFER_EXPIRY_TIME", _timeHelper.GetShortPreviewTimeString(left)));
        ShowRewards();

        _acceptButton.Button.OnClicked += () => Answer(AcceptAsync);
        _closeButton.OnClicked += () => Answer(DismissAsync);
        ObserveBlocker(() => Answer(DismissAsync));
        // Expiry goes around Answer, so it makes no click and closes even without a tap. The
        // controller's Withdraw raises the same event and so closes the dialog as well.
        Observe(h => _offer.OnOfferExpired += h, h => _offer.OnOfferExpired -= h, () => DismissAsync().Forget());
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _title = panel.AddRibbon();
        _closeButton = panel.AddCloseButton();
        _body = panel.AddBody();
        var band = panel.AddBand("Rewards", height: 340);
        band.Object.Add(new LineLayout { Spacing = 16, Align = new(0.5f) });
        _main = RewardSlot.Build(band, MAIN_SIZE);
        // Starts unseen and comes first among its siblings, ahead of the picture. ShowRewards
        // fades it in if the main reward is a flower.
        _soil = _main.Picture.Object.Parent!.AddImage("Soil", "MOUND_FLOWER", Layout.Bottom(170, 80).Moved(0, 26));
        (_soil.Object.SiblingIndex, _soil.KeepsShape, _soil.Alpha) = (0, true, 0);
        _plus = band.AddImage("Plus", "ui-plus", Layout.Centre(64, 64));
        // Counts from 1 because the main slot takes one of the rows: three rows would give two
        // extra slots.
        for (var i = 1; i < ShipmentEventController.BASE_NUMBER_ROWS; i++)
            _extras.Add(RewardSlot.Build(band, EXTRA_SIZE));
        _countdown = Countdown.Build(band, Layout.Bottom(300, 0).Moved(0, -26).Loose());
        _acceptButton = AmberButton.Build(panel.AddButtonRow(), "Accept", "BUY", Layout.Centre(420, 104));
    }

    private void ShowRewards()
    {
        var extras = _dialog.Rewards.SkipLast(1).ToList();
        _plus.Object.Active = extras.Count > 0;
        // With two slots and one extra reward, the second slot is hidden here and dropped from the
        // list below.
        foreach (var unused in _extras.Skip(extras.Count))
            unused.Frame.Object.Active = false;
        // TickOffRewards goes through this list later, and would spend time on hidden slots if
        // they stayed in it.
        _extras.RemoveAll(slot => !slot.Frame.Object.Active);
        // Zip stops at the shorter list, so rewards beyond the number of slots are not shown.
        foreach (var (slot, extra) in _extras.Zip(extras))
            slot.Show(extra.ItemID, extra.Amount);

        var main = _dialog.Rewards[^1];
        var isFlower = _inventory.GetItemCategory(main.ItemID) == InventoryCategoryType.Flower;
        // Flowers and decorations that aren't animated are shown as they stand in the garden;
        // other items get their item picture. The decoration table is asked only if the item is no
        // flower.
        var standsInGarden = isFlower
            || (_dataStore.Get<DecorationData>().TryGet(main.ItemID, out var decoration) && !decoration.IsAnimated);
        var key = standsInGarden
            ? _pictures.GetEntityAddress(main.ItemID, GrowStage.Active, flowerStage: 0, RotationDirection.LEFT)
            : _pictures.GetItemAddress(main.ItemID, useDiscoveredState: false);
        _main.Show(key, main.Amount);
        if (isFlower)
            _soil.FadeTo(1, 0.6, Ease.OutCubic);
    }

    private void Answer(Func<Task> close)
    {
        if (_isAnswered)
            return;

        // Set before closing starts, because the ticks take a while and a second tap may come
        // during them.
        _isAnswered = true;
        AudioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _acceptButton.Button.Enabled = false;
        close().Forget();
    }

    private Task DismissAsync() => CloseAsync(ModalDialogResultType.DISMISSED);

    /// <summary>Whoever can't pay accepts all the same: the offer then shows her to the shop.</summary>
    private async Task AcceptAsync()
    {
        // Without enough amber nothing is ticked off, since the rewards aren't the player's yet.
        if (CanAfford)
            await Await(TickOffRewards());
        await CloseAsync(ModalDialogResultType.ACCEPTED);
    }

    /// <summary>
    /// The main reward dims and gets its tick first, done after 1.05 seconds, and a pause of 0.4
    /// follows. Each extra then takes 0.5 and a pause of 0.2. With two extras and the closing 0.6,
    /// the whole lasts about 3.45 seconds.
    /// </summary>
    private Sequence TickOffRewards()
    {
        var sequence = Tweens.Sequence(this)
            .Insert(0.25, _main.Picture.FadeTo(0.8f, 0.8, Ease.InCubic))
            .Insert(0.45, _main.Picture.PunchScale(new(0.1f), 0.5, vibrato: 0, elasticity: 0).With(Ease.InOutCubic))
            .Insert(0.45, _main.Tick.FadeTo(1, 0.5, Ease.OutCubic))
            .Interval(0.4);
        foreach (var extra in _extras)
        {
            // Append makes the extras follow one another; Join lets the tick and the dimming run
            // along with the punch.
            sequence.Append(extra.Picture.PunchScale(new(0.2f), 0.5, vibrato: 0, elasticity: 0).With(Ease.InOutCubic))
                .Join(extra.Tick.FadeTo(1, 0.2))
                .Join(extra.Picture.FadeTo(0.8f, 0.3))
                .Interval(0.2);
        }

        return sequence.Interval(0.6);
    }

    private sealed record RewardSlot(Image Frame, AddressableImage Picture, AmountTag Amount, Image Tick)
    {
        /// <summary>
        /// The parts scale with the slot: at 280 the picture is 190.4 wide and the tick 112, at 160
        /// they are 108.8 and 64. The tick stays clear until TickOffRewards.
        /// </summary>
        public static RewardSlot Build(IPlaced parent, float size)
        {
            var frame = parent.AddImage("Reward", "ui-slot", Layout.Centre(size, size));
            var picture = frame.AddAddressableImage("Picture", Layout.Centre(size * 0.68f, size * 0.68f).Moved(0, 6));
            var amount = AmountTag.Build(frame, inset: size * 0.05f);
            var tick = frame.AddImage("Tick", "icon-check", Layout.TopRight(size * 0.4f, size * 0.4f));
            tick.Alpha = 0;
            return new(frame, picture, amount, tick);
        }

        public void Show(string key, int amount)
        {
            Amount.Show(amount, least: 2);
            // Not awaited, so a slow picture doesn't hold up the other slots; it stays clear until
            // it has loaded.
            Picture.FadeInAsync(key, seconds: 0.5).Forget();
        }
    }
}

public sealed class EventEndOfferModalDialogSceneController() : ModalDialogSceneController("EventEndOfferModalDialog");

[Scene("EventEndOfferModalDialog")]
public sealed class EventEndOfferModalDialogScene() : DialogScene<EventEndOfferModalDialogView>(width: 1100)
{
    public override void Bind(Bindings bindings) => ConfirmationButton.Install(bindings);
}
