using Quillon.Keystrand.Localisation;

namespace Amberlea.Mail;

/// <summary>Asks for an address to which the newsletter goes.</summary>
public sealed record NewsletterSubscribeModalDialog(
    ModalDialogSceneController SceneController, int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog("", "", [], SceneController, Priority: Priority);

/// <summary>Takes the address and leaves the rest to the <see cref="NewsletterSubscriptionController"/>.</summary>
public sealed class NewsletterSubscribeModalDialogView : MellixModalDialogView
{
    [Inject] private readonly NewsletterSubscriptionController _newsletterSubscriptionController = null!;

    private TextField _inputField = null!;
    private ModalDialogViewButton _cancelButton = null!;
    private ModalDialogViewButton _signUpButton = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        CloseWith(_cancelButton, "CANCEL", ModalDialogResultType.DECLINED);
        _signUpButton.SetLocalizedButtonText("NEWSLETTER_SIGN_UP");
        _inputField.SendWith(_signUpButton, SignUp);
        _inputField.TakeFocus();
        AnimateIn();
    }

    protected override void BuildPanel(Image panel)
    {
        panel.AddRibbon("NEWSLETTER_TITLE");
        panel.AddBody("NEWSLETTER_DESC");
        _inputField = panel.AddField("Address", "NEWSLETTER_HINT", 254);
        var buttons = panel.AddButtonRow();
        _cancelButton = ModalDialogViewButton.BuildSecondary(buttons);
        _signUpButton = ModalDialogViewButton.BuildPrimary(buttons);
    }

    private void SignUp()
    {
        _signUpButton.Enabled = false;
        _newsletterSubscriptionController.SubscribeToNewsletter(_inputField.Text);
        CloseAsync(ModalDialogResultType.ACCEPTED).Forget();
    }
}

public sealed class NewsletterSubscribeModalDialogSceneController() : ModalDialogSceneController("NewsletterSubscribeModalDialog");

[Scene("NewsletterSubscribeModalDialog")]
public sealed class NewsletterSubscribeModalDialogScene() : DialogScene<NewsletterSubscribeModalDialogView>(900);
