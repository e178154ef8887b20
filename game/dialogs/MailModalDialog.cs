/*
 * Shows a letter's sender and words, a shelf with what was enclosed, and one button. BuildPanel
 * creates the parts, the scene's Bind ties the card factory to the shelf's grid, and BuildDialog
 * then fills everything from a MailModalDialog and starts the animation. Another kind of dialog
 * fails at the cast.
 */
using Amberlea.Items;
using Amberlea.Items.ItemInformationDisplay;
using Amberlea.ModalDialogSystem;
using Engine;

namespace Amberlea.ModalDialogs;

/// <summary>A letter to the player.</summary>
/// <param name="TitleKey">The sender's name, as it is.</param>
/// <param name="BodyKey">The letter itself.</param>
public sealed record MailModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    ReadOnlyItemCollection? AttachmentItemData = null,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? BodyImagePath = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback, ImagePath, BodyImagePath, TargetID, Priority);

/// <summary>Shows a letter with what was enclosed.</summary>
public sealed class MailModalDialogView : MellixModalDialogView
{
    private ItemInformationLarge.Factory _itemInformationFactory = null!;
    private Label _textSenderTitle = null!;
    private Label _textMessage = null!;
    private ModalDialogViewButton _buttonOkay = null!;

    /// <summary>
    /// Must be set by BuildPanel before the scene binds, because the cards are created under this
    /// grid.
    /// </summary>
    public GridLayout Attachments { get; private set; } = null!;

    [Inject]
    public void Init(ItemInformationLarge.Factory itemInformationFactory) => _itemInformationFactory = itemInformationFactory;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var mail = (MailModalDialog)modalDialog;
        // Both texts go straight to the labels, without a look-up: they are finished words, not
        // keys, whatever the parameters are called.
        _textSenderTitle.Text = mail.TitleKey;
        _textMessage.Text = mail.BodyKey;
        // Needs at least one button, and uses only the first.
        _buttonOkay.SetLocalizedButtonText(mail.Buttons[0].LabelKey);
        _buttonOkay.Interactable = mail.Buttons[0].ButtonInteractable;
        // Not awaited, so the rest of the letter is filled in while the button waits to be
        // pressed.
        WaitForButtonAsync(_buttonOkay, ModalDialogResultType.ACCEPTED).Forget();

        // The grid's parent is the band that AddShelf draws, so the lines and colour go with it.
        // Null decides this, not the count: an empty collection keeps the band.
        Attachments.Object.Parent!.Active = mail.AttachmentItemData is not null;
        // Null counts as 0, which leaves the four columns. Five items get three columns, in rows
        // of three and two.
        Attachments.ArrangeFor(mail.AttachmentItemData?.Count ?? 0);
        foreach (var item in mail.AttachmentItemData ?? new([]))
            _itemInformationFactory.Create(item, Attachments.CellSize.X, 0, 0, false, true);
        // Comes last, when the shelf is shown or hidden and the cards are in place.
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        _textSenderTitle = panel.AddRibbon().Label!;
        panel.AddImage("Envelope", "icon-mail", Layout.Centre(96, 96)).KeepsShape = true;
        _textMessage = panel.AddBody(maxHeight: 340).Label!;
        Attachments = panel.AddShelf(200, 4);
        _buttonOkay = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }
}

public sealed class MailModalDialogSceneController : ModalDialogSceneController
{
    /// <summary>
    /// Takes the key from the scene class, whose attribute uses it too, so the two can't drift
    /// apart.
    /// </summary>
    public override string SceneAssetID => MailModalDialogScene.KEY;
}

[Scene(KEY)]
public sealed class MailModalDialogScene() : DialogScene<MailModalDialogView>(980)
{
    public const string KEY = "MailModalDialog";

    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemInformationLarge.Factory>().From(View.Attachments.Object, ItemInformationLarge.Build);
}
