/*
 * Sends mail and coupon requests to the platform server. The factory builds a command from a
 * success and a failure callback, and ExecuteAsync runs it, so outcomes arrive through the
 * callbacks. CheckMailBoxAsync and TryClaimCouponAsync catch the outcome in a local variable and
 * return it; the other methods only log it, so their finished task doesn't tell whether the server
 * agreed.
 */
using Engine;
using Hubline;
using Hubline.ServerCommands;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.MailSystem;

/// <param name="MailData">The mailbox, if there was an answer.</param>
public sealed record MailQueryResult(bool Success, MailboxData? MailData);

/// <summary>The mailbox on the platform server.</summary>
public sealed class MailService(IServerCommandFactory serverCommandFactory)
{
    /// <summary>
    /// True while a mailbox request runs; only CheckMailBoxAsync reads or writes it.
    /// </summary>
    private bool _isChecking;

    /// <summary>Fetches the mailbox. While another check is under way there is nothing new.</summary>
    public async Task<MailQueryResult> CheckMailBoxAsync(CancellationToken token)
    {
        // Stands until a callback replaces it. A skipped check therefore gives Success with null
        // MailData, which callers must not take for an empty mailbox.
        var result = new MailQueryResult(true, null);
        if (_isChecking)
            return result;

        _isChecking = true;
        try
        {
            await serverCommandFactory.CheckMailbox(
                c => result = new(true, c.Data as MailboxData), c => result = new(false, c.Data as MailboxData)).ExecuteAsync(token);
            return result;
        }
        finally
        {
            // In finally, because a cancelled or failing request would otherwise leave the flag
            // set and turn later checks away.
            _isChecking = false;
        }
    }

    public Task TagMailItemReadAsync(int mailID, CancellationToken token) => serverCommandFactory.MarkAsRead(
        mailID,
        _ => CLog.Log("MailItem marked as read"),
        _ => CLog.LogWarning($"Unable to mark MailItems as Read:{mailID}")).ExecuteAsync(token);

    /// <summary>
    /// An empty list sends no request and gives a finished task.
    /// </summary>
    public Task TagMailListReadAsync(List<int> mailIDList, CancellationToken token) => mailIDList.Count == 0
        ? Task.CompletedTask
        : serverCommandFactory.MarkListAsRead(
            mailIDList,
            _ => CLog.Log("MailItems marked as read."),
            _ => CLog.LogWarning($"Unable to mark MailItems as Read:{string.Join(',', mailIDList)}")).ExecuteAsync(token);

    public Task SendGiftMail(string recipientUserGameID, string senderName, string senderPicUrl, CancellationToken token) => CreateMail(
        new()
        {
            recipientID = recipientUserGameID,
            mailBody = new() { mailType = (int)MailTypes.Gift, senderName = senderName, senderPicUrl = senderPicUrl },
        },
        token);

    public Task CreateMail(OutMailItem outMailItem, CancellationToken token) => serverCommandFactory.CreateMail(
        Json.Write(outMailItem, new() { Indented = true }),
        _ => CLog.Log("Send mail Success"),
        _ => CLog.Log("Send mail failure")).ExecuteAsync(token);

    /// <returns>Whether the server has taken the code.</returns>
    public async Task<bool> TryClaimCouponAsync(string couponCode, CancellationToken token)
    {
        // Stays false if neither callback runs.
        var isClaimed = false;
        await serverCommandFactory.CouponRedeem(couponCode, _ => isClaimed = true, _ => isClaimed = false).ExecuteAsync(token);
        return isClaimed;
    }
}
