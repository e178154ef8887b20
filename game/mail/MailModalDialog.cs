using Quillon.Keystrand.Localisation;

namespace Amberlea.Mail;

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

/// <summary>Shows a letter with what was enclosed, which flies to its place when the player is done with it.</summary>
public sealed class MailModalDialogView : MellixModalDialogView
{
    private const double DEPARTURE = 0.2;
    private const int COLUMNS = 4;
    private const float SMALL_CELL = 192;

    [Inject] private readonly ItemInformationLarge.Factory _itemInformationFactory = null!;
    [Inject] private readonly ViewContextListController _viewContextListController = null!;
    [Inject] private readonly ItemFeedbackHUDSceneController _itemFeedbackHUDSceneController = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly IWaits _waits = null!;

    private Label _textSenderTitle = null!;
    private Label _textMessage = null!;
    private ModalDialogViewButton _buttonOkay = null!;
    private ReadOnlyItemCollection _attachments = new([]);

    public GridLayout Attachments { get; private set; } = null!;

    protected override float Overhang => 170;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var mail = (MailModalDialog)modalDialog;
        _textSenderTitle.Text = mail.TitleKey;
        _textMessage.Text = mail.BodyKey;
        CloseWith(_buttonOkay, mail.Buttons[0].LabelKey);
        _buttonOkay.Interactable = mail.Buttons[0].ButtonInteractable;
        Attachments.Object.Parent!.Active = mail.AttachmentItemData is not null;
        _attachments = mail.AttachmentItemData ?? _attachments;
        Attachments.ArrangeFor(_attachments.Count);

        // A second row would take the letter's room.
        if (_attachments.Count > COLUMNS)
            Attachments.CellSize = new(SMALL_CELL);
        for (var i = 0; i < _attachments.Count; i++)
        {
            var cell = _itemInformationFactory.Create(
                _attachments[i],
                Attachments.CellSize.X,
                fadeInDelay: 0,
                fadeInDuration: 0,
                showFullPlant: false,
                useUndiscoveredSprite: true);
            _viewContextListController.Register(GetContextID(i), Object, () => new(cell.Transform.Position, false));
        }

        AnimateIn();
    }

    private static ContextID GetContextID(int index) => new($"MAIL_ATTACHMENT_{index}");

    protected override void BuildPanel(Image panel)
    {
        panel.AddImage("Envelope", "icon-mail", Layout.Top(210, 210).About(0.5f, 0.5f).Moved(0, 205).Loose()).KeepsShape = true;
        _textSenderTitle = panel.AddRibbon().Label!;
        _textMessage = panel.AddBody().Label!;
        Attachments = panel.AddShelf(220, COLUMNS);
        _buttonOkay = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }

    protected override async Task AnimateOutAsync()
    {
        if (_attachments.Count > 0 && _itemFeedbackHUDSceneController.GetViewManager() is { } gains)
        {
            for (var i = 0; i < _attachments.Count; i++)
                gains.FakeItemChanged(_attachments[i], GetContextID(i));
            await Seconds(DEPARTURE);
            HoldDialogsBackAsync(gains).Forget();
        }

        await base.AnimateOutAsync();
    }

    /// <summary>The next letter would cover what still flies out of this one, which is gone by then.</summary>
    private async Task HoldDialogsBackAsync(ItemFeedbackViewListController gains)
    {
        using var stash = _modalDialogController.CreateDialogStashScope(new object());
        await _waits.Until(() => !gains.IsFlying);
    }
}

public sealed class MailModalDialogSceneController() : ModalDialogSceneController("MailModalDialog");

[Scene("MailModalDialog")]
public sealed class MailModalDialogScene() : DialogScene<MailModalDialogView>(1060)
{
    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemInformationLarge.Factory>().From(View.Attachments.Object, ItemInformationLarge.Build);
}
