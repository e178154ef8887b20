/*
 * Lets the player open a box for amber or an advert, or decline, and plays the opening before it
 * answers ACCEPTED. BuildPanel stacks the closed box, the open box and the lid, and BuildDialog
 * sets the price and connects the buttons. Paying by amber or by advert leads to OpenAsync, which
 * plays SpringOpen and then closes. The button row's TakesTaps is the shared guard: once it is
 * off, OpenAsync does nothing.
 */
using Amberlea.Services;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Events;

/// <summary>Asks whether to open a mystery box. The dialog takes nothing: whoever asked does that.</summary>
/// <param name="OnPaidByAd">Called before the answer, if an advert has paid for the box.</param>
public sealed record MysteryBoxModalDialog(
    ModalDialogSceneController SceneController,
    int HCCost,
    Action? OnPaidByAd = null,
    ModalDialogResult? Callback = null) : ModalDialog("MYSTERY_BOX", "CAN_CONTAIN_COLON", Buttons: [], SceneController, Callback);

/// <summary>Shows the box with its price, and lets it shake and spring open.</summary>
public sealed class MysteryBoxModalDialogView : MellixModalDialogView
{
    private const float BOX_SIZE = 330;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly EventDirector _director = null!;
    private LocalisedText _title = null!;
    private LocalisedText _body = null!;
    private Image _burst = null!;
    private Image _glow = null!;
    private Image _closedBox = null!;
    private Image _openBox = null!;
    private Image _lid = null!;
    private RaritySparkles _sparkles = null!;
    private Group _buttons = null!;
    private ModalDialogViewButton _declineButton = null!;
    private VideoRewardButton _videoButton = null!;
    private AmberButton _acceptButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (MysteryBoxModalDialog)modalDialog;
        _title.SetKeyAndUpdate(dialog.TitleKey);
        _body.SetKeyAndUpdate(dialog.BodyKey);
        var canAfford = _inventory.HasAmount(CurrencyType.HC, dialog.HCCost);
        _acceptButton.ShowPrice(dialog.HCCost, canAfford);
        // Without enough amber the button is dead, which leaves the advert or declining.
        _acceptButton.Button.Interactable = canAfford;
        _acceptButton.Button.OnClicked += () => OpenAsync().Forget();
        // Shuts the whole row, so that an opening can't start while the dialog closes.
        _declineButton.OnClicked += () => _buttons.TakesTaps = false;
        CloseWith(_declineButton, "NO_THANKS", ModalDialogResultType.DECLINED);

        var shipments = _director.ShipmentEventControllers.Values;
        // One running cooldown in any shipment is enough to withhold the advert. With no shipments
        // at all, All is true and the advert is offered.
        _videoButton.Offer(shipments.All(shipment => shipment.MysteryBoxAdCooldownTimer is null));
        _videoButton.OnRewarded += () =>
        {
            // The cooldown starts for every shipment, as one advert counts for them all.
            foreach (var shipment in shipments)
                shipment.StartMysteryBoxAdCooldownTimer();
            // Comes before the IsGone check, so the asker learns of the payment even if the dialog
            // has closed meanwhile. It also comes before OpenAsync, whose ACCEPTED must find the
            // box already marked as paid.
            dialog.OnPaidByAd?.Invoke();
            if (!IsGone)
                OpenAsync().Forget();
        };
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _title = panel.AddRibbon();
        var stage = panel.AddBand("Stage", height: 380);
        _glow = stage.AddImage("Glow", "sunburst", Layout.Centre(380, 380));
        // The open box, the closed one and the lid share one size and place, so the change from
        // one to the other shows no jump.
        _openBox = stage.AddImage("Open", "mystery-box-open", Layout.Centre(BOX_SIZE, BOX_SIZE).Moved(0, 10));
        _closedBox = stage.AddImage("Closed", "HUD_MysteryBox", Layout.Centre(BOX_SIZE, BOX_SIZE).Moved(0, 10));
        _lid = stage.AddImage("Lid", "mystery-box-lid", Layout.Centre(BOX_SIZE, BOX_SIZE).Moved(0, 10));
        _sparkles = RaritySparkles.Build(stage.AddPanel("Sparkles", Layout.Centre(BOX_SIZE, BOX_SIZE).Moved(0, 40)));
        // At 900 across it reaches far beyond the stage, which is 380 high, so it must let taps
        // through to what it covers.
        _burst = stage.AddImage("Burst", "glow", Layout.Centre(900, 900));
        (_burst.TakesTaps, _glow.Color) = (false, Palette.HONEY.Base);
        // At first the closed box is the part of the stage to be seen; SpringOpen and Shine bring
        // out the rest.
        _glow.Alpha = _openBox.Alpha = _lid.Alpha = _burst.Alpha = 0;
        _sparkles.Object.Active = false;

        _body = panel.AddBody();
        // One group holds the three buttons, so they can be faded and shut off together.
        _buttons = panel.AddButtonRow().Add<Group>();
        _declineButton = ModalDialogViewButton.BuildSecondary(_buttons);
        _videoButton = VideoRewardButton.Build(_buttons, placement: "MysteryBox", Layout.Centre(250, 88));
        _acceptButton = AmberButton.Build(_buttons, "Accept", "MYSTERY_BOX_OPEN", Layout.Centre(380, 104));
    }

    private async Task OpenAsync()
    {
        // The first call turns TakesTaps off below, so a second one, from the other way of paying,
        // ends here.
        if (!_buttons.TakesTaps)
            return;

        AudioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        (_buttons.TakesTaps, _buttons.Alpha) = (false, 0);
        await Await(SpringOpen());
        await CloseAsync(ModalDialogResultType.ACCEPTED);
    }

    /// <summary>
    /// The box shakes for 0.75 seconds, then shakes faster while it shrinks to 0.65, and springs
    /// back from 1.5. At 1.6 the open box replaces the closed one under cover of the burst, which
    /// is brightest at 1.7. The open box has scaled along unseen, so the sizes match at that
    /// moment. The burst is gone at 2.95, and the pause brings the end to about 3.45.
    /// </summary>
    private Sequence SpringOpen()
    {
        // The lid's moves aim at fixed places, so they are reckoned from where it rests: 150 less
        // in X and 100 more in Y.
        var lid = _lid.Transform.LocalPosition;
        return Tweens.Sequence(this)
            .Insert(0, _closedBox.ShakePosition(new(5, 1), 0.75, vibrato: 10, fades: false).With(Ease.InCirc))
            .Insert(0.75, _closedBox.ShakePosition(new(2.5f, 0.5f), 0.75, vibrato: 30, fades: false).With(Ease.InCirc))
            .Insert(0.75, _closedBox.ScaleTo(0.65f, 0.75, Ease.InSine))
            .Insert(0.75, _openBox.ScaleTo(0.65f, 0.75, Ease.InSine))
            .Insert(1.5, _closedBox.ScaleTo(1, 0.4, Ease.OutBack))
            .Insert(1.5, _openBox.ScaleTo(1, 0.4, Ease.OutBack))
            .Insert(1.55, _burst.FadeTo(0.5f, 0.15, Ease.Linear))
            .Insert(1.6, _closedBox.FadeTo(0, 0.2, Ease.Linear))
            .Insert(1.6, _openBox.FadeTo(1, 0.2, Ease.Linear))
            .Insert(1.6, _lid.FadeTo(1, 0.2, Ease.InSine))
            .Insert(1.6, _lid.MoveLocalXTo(lid.X - 150, 0.75, Ease.InSine))
            .Insert(1.6, _lid.MoveLocalYTo(lid.Y + 100, 0.75, Ease.InCubic))
            .Insert(1.6, _lid.TurnBy(45, 0.75, Ease.InOutSine))
            .CallAt(1.6, Shine)
            .Insert(1.7, _burst.FadeTo(0, 1.25, Ease.OutSine))
            .Insert(2.35, _lid.FadeTo(0, 0.3))
            .Interval(0.5);
    }

    /// <summary>
    /// Called at 1.6, together with the change to the open box, so that the light seems to come out
    /// of it.
    /// </summary>
    private void Shine()
    {
        _sparkles.Object.Active = true;
        _sparkles.SetSparkleRarity(RarityType.Legendary);
        _glow.Alpha = 0.65f;
        // Runs on its own, outside the sequence: an endless tween in there would keep OpenAsync
        // from ever closing the dialog.
        _glow.FadeTo(0.5f, 0.4).RepeatForever(backAndForth: true);
    }
}

public sealed class MysteryBoxModalDialogSceneController() : ModalDialogSceneController("MysteryBoxModalDialog");

[Scene("MysteryBoxModalDialog")]
public sealed class MysteryBoxModalDialogScene() : DialogScene<MysteryBoxModalDialogView>(width: 1100)
{
    public override void Bind(Bindings bindings) => ConfirmationButton.Install(bindings);
}
