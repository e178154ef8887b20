using Amberlea.Save;
using Hubline;
using Quillon.Keystrand.MailSystem;

namespace Amberlea.Mail;

/// <summary>For developers: sends mail by way of the server, which takes the items out of what a player sends.</summary>
public sealed class MailDebugTester(MailController mailController, MellixAccountProvider accountProvider)
{
    private string OwnID => $"{accountProvider.GetLocalSaveUserGameID()}";

    public void SendTestMail() => DebugTestSendMail(OwnID);

    public void SendTestMailWithAttachments() => DebugTestSendMailWithAttachments(OwnID);

    public void DebugTestSendMail(string recipientID) => Send(recipientID, "testMessage", attachments: null);

    public void DebugTestSendMailWithAttachments(string recipientID) => Send(
        recipientID,
        "testMessage with attachments",
        [new() { itemName = CurrencyType.HC, itemQuantity = 7 }, new() { itemName = CurrencyType.XP, itemQuantity = 6 }]);

    private void Send(string recipientID, string message, List<MailAttachment?>? attachments) => mailController.CreateMail(new()
    {
        recipientID = recipientID,
        mailBody = new() { oldMailType = (int)MailTypes.Message, senderName = "Quillon", message = message, attachments = attachments },
    });
}
