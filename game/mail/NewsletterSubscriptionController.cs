using Hubline;
using Hubline.ServerCommands;
using Quillon.Keystrand.Localisation;
using static Hubline.Constants.errors;

namespace Amberlea.Mail;

/// <summary>Puts the player on the newsletter's list, one attempt at a time. After a refusal she may try again.</summary>
public sealed class NewsletterSubscriptionController(
    IServerCommandFactory serverCommandFactory,
    ModalDialogController modalDialogController,
    GenericModalDialogSceneController genericModalDialogSceneController,
    NewsletterSubscribeModalDialogSceneController newsletterSubscribeModalDialogSceneController,
    ILocalisationProvider localisationProvider) : IDisposable
{
    private const int AMBERLEA_LIST_ID = 9;

    private ServerCommand? _currentCommand;

    public void SubscribeToNewsletter(string email)
    {
        if (_currentCommand is not null)
            return;

        _currentCommand = serverCommandFactory.SubscribeToNewsletterWithListID(
            email, localisationProvider.LanguageCode, AMBERLEA_LIST_ID, SubscribeToNewsletterSuccess, SubscribeToNewsletterFailed);
        _currentCommand.Execute();
    }

    public void Dispose() => _currentCommand?.Interrupt();

    private void SubscribeToNewsletterSuccess(ServerCommand command)
    {
        if (command.Data is SubscriptionData { success: true })
            End("NEWSLETTER_SUBSCRIBED_TITLE", localisationProvider.GetString("NEWSLETTER_SUBSCRIBED_DESC"));
        else
            SubscribeToNewsletterFailed(command);
    }

    private void SubscribeToNewsletterFailed(ServerCommand command) => End(
        "NEWSLETTER_SUBSCRIBE_FAILED",
        command.HasError(OFFLINE_NOPE)
            ? localisationProvider.GetString("ERROR_TEXT_16")
            : (command.Data as SubscriptionData)?.message ?? "",
        _ => modalDialogController.Enqueue(new NewsletterSubscribeModalDialog(newsletterSubscribeModalDialogSceneController)));

    private void End(string titleKey, string body, ModalDialogResult? answered = null)
    {
        _currentCommand = null;
        modalDialogController.Enqueue(
            new(localisationProvider.GetString(titleKey), body, [new("OKAY")], genericModalDialogSceneController, answered));
    }
}
