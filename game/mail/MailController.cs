using System.Globalization;
using Gatewise.Managers;
using Hubline;
using Hubline.ServerCommands;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.MailSystem;

namespace Amberlea.Mail;

/// <summary>
/// Looks into the player's mailbox after a save, shows what is new and unpacks it. A mail with items counts as read only
/// when they have been saved, and the save knows which mails were unpacked: so they arrive exactly once. One without items comes again
/// until its dialog has been closed.
/// </summary>
public sealed class MailController(
    IPersistenceManager persistenceManager,
    IServerCommandFactory serverCommandFactory,
    ModalDialogController modalDialogController,
    MailModalDialogSceneController mailModalDialogSceneController,
    Inventory inventory,
    MailModel model,
    IWaits waits) : IGameInitialisationCompleteListener, IDisposable
{
    private const string QUILLON_NAME = "Quillon";
    private const string COUPON_REDEMPTION = "Coupon Redemption";

    /// <summary>Seconds between two looks into the mailbox.</summary>
    private const int CHECK_FREQUENCY = 20;

    private readonly HashSet<(int ID, long CreatedTime)> _shownMails = [];
    private readonly HashSet<int> _unreadLetters = [];
    private ServerCommand? _look;
    private bool _hasJustChecked;

    public void OnGameInitialisationCompleted() => persistenceManager.OnPostSave += CheckMailBox;

    public void Dispose()
    {
        persistenceManager.OnPostSave -= CheckMailBox;
        _look?.Interrupt();
    }

    /// <summary>Asks for the mailbox, unless that was done a moment ago.</summary>
    /// <param name="success">Whether the save went well, which doesn't matter here.</param>
    public void CheckMailBox(bool success)
    {
        if (_hasJustChecked)
            return;

        _look = serverCommandFactory.CheckMailbox(FetchMailBoxSucceeded, _ => CLog.Log("Check mail box failed!"));
        ExecuteQuietly(_look);
        LimitChecksAsync().Forget();
    }

    public void CreateMail(OutMailItem outMailItem) => serverCommandFactory.CreateMail(
        Json.Write(outMailItem, new() { Indented = true }),
        _ => CLog.Log("Mail sent!"),
        _ => CLog.Log("Failed to send mail!")).Execute();

    private static ReadOnlyItemCollection? GetMailAttachments(MailItemBody body) => TypeOf(body) switch
    {
        MailTypes.Message when body.attachments is { Count: > 0 } attachments =>
            new([.. attachments.Select(a => new ItemAmount(new(NameOfItem(a?.itemName)), a!.itemQuantity))]),
        MailTypes.Coupon when CouponOf(body)?.giftID is { } gifts => new([.. gifts.Split(',').Select(ReadGift)]),
        _ => null,
    };

    private static string GetMailFromName(MailItemBody body) =>
        TypeOf(body) == MailTypes.Coupon ? CouponOf(body)?.fromName ?? COUPON_REDEMPTION : QUILLON_NAME;

    private static string GetMailMessage(MailItemBody body) =>
        TypeOf(body) == MailTypes.Coupon ? CouponOf(body)?.messageText ?? COUPON_REDEMPTION : body.message ?? "";

    private static MailTypes TypeOf(MailItemBody body) => (MailTypes)(body.oldMailType == -1 ? body.mailType : body.oldMailType);

    private static CouponAttachment? CouponOf(MailItemBody body) => body.miscData?.amberleaCouponData;

    private static ItemAmount ReadGift(string gift) => gift.Split(':') is [var item, var amount, ..]
        ? new(new(item), int.Parse(amount, CultureInfo.InvariantCulture))
        : throw new FormatException($"\"{gift}\" has no amount.");

    private static string NameOfItem(string? itemName) => itemName switch
    {
        "HC" => "ITEM_HC",
        "SC" => "ITEM_NECTAR",
        null or "" => throw new FormatException("An attachment has no item."),
        _ => itemName,
    };

    private async Task LimitChecksAsync()
    {
        _hasJustChecked = true;
        await waits.UnscaledSeconds(CHECK_FREQUENCY);
        _hasJustChecked = false;
    }

    private void FetchMailBoxSucceeded(ServerCommand command)
    {
        if (command.Data is not MailboxData mailbox)
        {
            CLog.Log("No mail data received from server!");
            return;
        }

        var withItems = new List<int>();
        foreach (var mail in mailbox.mailItems)
        {
            if (!TryRead(mail, out var attachments))
                continue;

            // One that was handled before comes again when it could not be marked. Then only that is repeated.
            if (_shownMails.Add((mail.id, mail.createdTime)) && (attachments is null || !model.IsUnpacked(mail.id, mail.createdTime)))
                Receive(mail, attachments);

            if (attachments is not null)
                withItems.Add(mail.id);
            else if (!_unreadLetters.Contains(mail.id))
                MarkAsRead(mail.id);
        }

        if (withItems.Count > 0)
            SaveAndMarkAsync(withItems).Forget();
    }

    /// <returns>False for a mail that this version doesn't understand. It stays in the mailbox.</returns>
    private bool TryRead(InMailItem mail, out ReadOnlyItemCollection? attachments)
    {
        attachments = null;
        try
        {
            attachments = GetMailAttachments(mail.mailBody ?? throw new FormatException("It is empty."));
            if (attachments is not null && !model.IsUnpacked(mail.id, mail.createdTime))
                MustFit(attachments);
            return true;
        }
        catch (Exception exception) when (exception is FormatException or ArgumentException or OverflowException)
        {
            CLog.LogWarning($"Mail {mail.id} can't be read: {exception.Message}");
            return false;
        }
    }

    private void MustFit(ReadOnlyItemCollection attachments)
    {
        foreach (var item in attachments.GroupBy(attachment => attachment.ItemID))
        {
            if (!inventory.TryGetItemCategory(item.Key, out _))
                throw new FormatException($"Nobody knows {item.Key}.");
            if (item.Sum(attachment => (long)attachment.Amount) > int.MaxValue - inventory.GetAmount(item.Key))
                throw new OverflowException($"Nobody can hold so many of {item.Key}.");
        }
    }

    private void Receive(InMailItem mail, ReadOnlyItemCollection? attachments)
    {
        var (from, message) = (GetMailFromName(mail.mailBody!), GetMailMessage(mail.mailBody!));
        modalDialogController.Enqueue(
            new MailModalDialog(from, message, [new("OKAY")], mailModalDialogSceneController, attachments, Callback: _ =>
            {
                if (_unreadLetters.Remove(mail.id))
                    MarkAsRead(mail.id);
            }));
        if (attachments is null)
        {
            _unreadLetters.Add(mail.id);
            return;
        }

        model.Unpack(mail.id, mail.createdTime);
        inventory.AddItems(attachments);
    }

    private async Task SaveAndMarkAsync(List<int> mailIDs)
    {
        if (!await persistenceManager.SaveGameAsync())
            return;

        foreach (var mailID in mailIDs)
            MarkAsRead(mailID);
    }

    private void MarkAsRead(int mailID) => ExecuteQuietly(serverCommandFactory.MarkAsRead(
        mailID, _ => CLog.Log($"Mail {mailID} marked as read."), _ => CLog.Log("Check mail read state failed!")));

    /// <summary>The player knows nothing of the call, and the next look makes up for it: so she isn't asked to try it again.</summary>
    private static void ExecuteQuietly(ServerCommand command)
    {
        command.NNoisyRetries = 0;
        command.Execute();
    }
}
