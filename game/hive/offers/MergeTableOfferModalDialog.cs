/*
 * Shows the piece behind an offer token and reports the player's choice to
 * MergeGridOfferController, which does the paying, the granting and the cooldown. BuildPanel
 * creates the controls that BuildDialog then fills and wires up, so it has to run first. The buy,
 * decline and close buttons and the blocker end in Answer, which lets just the first choice
 * through to AnswerAsync. A video reward goes straight to the controller and then merely closes
 * the dialog.
 */
using Amberlea.Services;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Hive;

/// <summary>One more piece for the merge table can be bought.</summary>
/// <param name="HCCost">Its price in amber.</param>
/// <param name="BodyImagePath">The item's ID, which is also the key of its picture.</param>
public sealed record MergeTableOfferModalDialog(
    string TitleKey,
    string BodyKey,
    ModalDialogSceneController SceneController,
    int HCCost,
    string BodyImagePath,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, [], SceneController, Callback, ImagePath, BodyImagePath, TargetID, Priority);

/// <summary>Lets the player buy the piece, watch a video for it, decline it, or leave the parcel on the table for later.</summary>
public sealed class MergeTableOfferModalView : MellixModalDialogView
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly MergeGridOfferController _offers = null!;
    private LocalisedText _titleText = null!;
    private LocalisedText _descriptionText = null!;
    private AddressableImage _itemImage = null!;
    private AmberButton _acceptButton = null!;
    private Button _declineButton = null!;
    private Button _closeButton = null!;
    private VideoRewardButton _videoRewardButton = null!;
    /// <summary>
    /// Stays set after the first answer, so a view can be answered once.
    /// </summary>
    private bool _isAnswered;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (MergeTableOfferModalDialog)modalDialog;
        var item = _dataStore.Get<ItemData>().Get(new(dialog.BodyImagePath!));
        _titleText.SetKeyAndUpdate(dialog.TitleKey);
        // The item's name is localised first and then goes into the body text as its argument.
        _descriptionText.SetTextExplicit(_localisationProvider.GetString(dialog.BodyKey, _localisationProvider.GetString(item.Name)));
        _itemImage.LoadSpriteAsyncVoid(item.ID);

        // Read once, when the dialog is built, so the buy button doesn't follow later changes of
        // the balance. Whether the payment succeeds is decided by TryPayAmber in OfferAccepted.
        var canAfford = _inventory.HasAmount(CurrencyType.HC, dialog.HCCost);
        _acceptButton.ShowPrice(dialog.HCCost, canAfford);
        _acceptButton.Button.Interactable = canAfford;
        _acceptButton.Button.OnClicked += () => Answer(ModalDialogResultType.ACCEPTED);
        _declineButton.OnClicked += () => Answer(ModalDialogResultType.DECLINED);
        _closeButton.OnClicked += () => Answer(ModalDialogResultType.DISMISSED);
        _videoRewardButton.OnRewarded += HandleVideoReward;
        _videoRewardButton.OnLoadEnded += FitIntoScreen;
        _videoRewardButton.Offer(isOffered: true);
        ObserveBlocker(() => Answer(ModalDialogResultType.DISMISSED));
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _titleText = panel.AddRibbon();
        _closeButton = panel.AddCloseButton();
        var stage = panel.AddPanel("Stage", Layout.Centre(640, 270));
        stage.AddImage("Odile", "PORTRAIT_HC_CHARACTER", Layout.Centre(290, 290).Moved(-160, 0)).KeepsShape = true;
        // The glow is 400 high on a stage of 270, so it sticks out by 65 above and below; it takes
        // no taps, so as not to catch those meant for its surroundings.
        stage.AddImage("Glow", "glow", Layout.Centre(400, 400).Moved(160, 0)).TakesTaps = false;
        stage.AddImage("Bubble", "merge-offer-bubble", Layout.Centre(270, 270).Moved(160, 0));
        _itemImage = stage.AddAddressableImage("Item", Layout.Centre(190, 190).Moved(160, 0));
        _descriptionText = panel.AddBody();
        _videoRewardButton = VideoRewardButton.Build(panel, placement: "MergeTableOffer", Layout.Centre(400, 88));
        var buttons = panel.AddButtonRow();
        _declineButton = buttons.AddTextButton("Decline", "NO_THANKS", ButtonStyle.Secondary, Layout.Centre(290, 88));
        _acceptButton = AmberButton.Build(buttons, "Accept", "BUY", Layout.Centre(380, 104));
    }

    /// <summary>An advert that is watched to its end pays at once: the dialog or the game may be gone before the answer.</summary>
    private void HandleVideoReward()
    {
        _offers.OfferAccepted(rewardGrantedByAd: true);
        // DISMISSED and not ACCEPTED, because the offer is already settled and AnswerAsync must
        // not accept it again.
        if (this.Exists())
            Answer(ModalDialogResultType.DISMISSED);
    }

    private void Answer(ModalDialogResultType result)
    {
        if (_isAnswered)
            return;

        // Set before the closing animation starts, so that a second tap during it is ignored.
        _isAnswered = true;
        AudioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        AnswerAsync(result).Forget();
    }

    private async Task AnswerAsync(ModalDialogResultType result)
    {
        // The choice takes effect after the animation and before the result is set. DISMISSED
        // calls neither method, so the token stays and no cooldown starts. If a video reward
        // arrives during the animation, it ends the offer, and an ACCEPTED that follows finds none
        // and charges nothing.
        await AnimateOutAsync();
        if (result == ModalDialogResultType.ACCEPTED)
            _offers.OfferAccepted(rewardGrantedByAd: false);
        else if (result == ModalDialogResultType.DECLINED)
            _offers.OfferDeclined();
        SetResult(result);
    }
}

/// <summary>
/// The same name stands in the Scene attribute below; change the two together.
/// </summary>
public sealed class MergeTableOfferModalDialogSceneController() : ModalDialogSceneController("MergeTableOfferModalDialog");

[Scene("MergeTableOfferModalDialog")]
public sealed class MergeTableOfferModalDialogScene() : DialogScene<MergeTableOfferModalView>(930)
{
    public override void Bind(Bindings bindings) => ConfirmationButton.Install(bindings);
}
