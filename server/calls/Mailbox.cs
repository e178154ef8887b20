/*
 * Delivers, lists and marks mail, and redeems coupons, whose content arrives as mail. Everything
 * ends up in the table mails: List copies campaigns there for the caller, while Send and
 * RedeemCoupon insert through Deliver. Who sent a mail shows in its columns: campaign mail names
 * its campaign, coupon mail has no sender, and a player's mail has the player's number. The limits
 * in Send rely on that. Wrong coupon codes are counted on the player's row and lead to a block for
 * a time.
 */
using Engine;
using Hubline;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Quillon.Keystrand.MailSystem;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

/// <summary>Each player's mail: from us to everybody or to one, from other players, and what coupons bring.</summary>
internal static class Mailbox
{
    /// <summary>
    /// Counts what one recipient hasn't read from one sender; reading makes room again.
    /// </summary>
    private const int MOST_UNREAD_FROM_ONE = 3;

    /// <summary>Anybody can make new guests, so the senders together have a limit too.</summary>
    private const int MOST_UNREAD_FROM_ALL = 20;

    /// <summary>What players may send. The other kinds come from us only.</summary>
    private static readonly MailTypes[] SOCIAL_KINDS = [MailTypes.Gift, MailTypes.Message, MailTypes.Social];

    /// <summary>
    /// Each player gets an own copy of a campaign, so that it can be marked as read for that player
    /// alone. The copy stays after reading, which keeps the campaign from coming back.
    /// </summary>
    public static object List(Call call)
    {
        // Ignoring those that are there already would use up a number for each of them.
        call.Data.Run(
            $"""
             INSERT INTO mails (player, campaign, sender, data, created_on)
             SELECT {call.Player}, name, sender, data, {call.Now} FROM campaigns
             WHERE NOT EXISTS (SELECT 1 FROM mails WHERE player = {call.Player} AND campaign = name)
             """);
        // Unread mail, oldest first. The data is inserted as raw JSON and must be valid.
        return new JObject
        {
            ["errors"] = new JArray(),
            ["mailItems"] = new JArray(call.Data.List(
                $"SELECT id, created_on, sender, data FROM mails WHERE player = {call.Player} AND is_read = 0 ORDER BY id",
                row => new JObject
                {
                    ["id"] = row.GetInt64(0),
                    ["created_on"] = row.GetInt64(1),
                    ["sender"] = row[2] as string,
                    ["data"] = new JRaw(row.GetString(3)),
                })),
        }.ToString(Formatting.None);
    }

    /// <summary>Takes one id or a list of them.</summary>
    public static object MarkRead(Call call)
    {
        // Whole numbers that fit a long are accepted; a number in quotes or a fraction is refused.
        // An empty list passes and marks nothing.
        var ids = call.Read<ReadMark>().mail_item_id switch
        {
            JArray list when list.All(id => id is JValue { Value: long }) => list.Values<long>().ToArray(),
            JValue { Value: long one } => [one],
            _ => throw new RefusedException(ERROR_PARAMS_INCORRECT),
        };
        foreach (var id in ids.Distinct())
        {
            // Mail that was read before still matches, so marking it again succeeds. An unknown
            // id, or one of another player's mail, refuses the call and undoes the marks made so
            // far.
            if (call.Data.Run($"UPDATE mails SET is_read = 1 WHERE id = {id} AND player = {call.Player}") == 0)
                throw new RefusedException(ERROR_MAILITEM_NOT_FOUND);
        }

        return new EmptyData();
    }

    /// <summary>Players send words, never items: the mail is written anew from what they may say.</summary>
    public static object Send(Call call)
    {
        var mail = call.Read<OutMailItem>();
        // The recipient is given by the id of a game, which is turned into a player further down.
        if (mail.mailBody is not { } body || !long.TryParse(mail.recipientID, out var game))
            throw new RefusedException(ERROR_PARAMS_INCORRECT);

        // The old type counts when it is zero or more: -1 there means that mailType decides.
        var kind = body.oldMailType >= 0 ? body.oldMailType : body.mailType;
        if (!SOCIAL_KINDS.Contains((MailTypes)kind))
            throw new RefusedException(ERROR_CREATING_MAILITEM);

        var recipient = call.Data.Value<long>($"SELECT player FROM games WHERE id = {game}");
        if (recipient == 0)
            throw new RefusedException(ERROR_MAILITEM_RECEPIENT_NOT_FOUND);

        // Every player has a number that can be guessed, and the game shows a letter as one from us.
        if (recipient != call.Player
            && call.Data.Value<long>($"SELECT count(*) FROM friends WHERE player = {recipient} AND friend = {call.Player}") == 0)
            throw new RefusedException(ERROR_CREATING_MAILITEM);

        // Senders are stored as text, so the comparison below needs the number as text too.
        var sender = $"{call.Player}";
        // Campaigns and coupons are left out, so mail from us never uses up the room for friends.
        var unread = call.Data.List(
            $"SELECT sender FROM mails WHERE player = {recipient} AND is_read = 0 AND campaign IS NULL AND sender IS NOT NULL",
            row => row.GetString(0));
        // With 19 unread in all and 2 of them from this sender, one more gets through; at 20 or 3
        // it is refused.
        if (unread.Count >= MOST_UNREAD_FROM_ALL || unread.Count(other => other == sender) >= MOST_UNREAD_FROM_ONE)
            throw new RefusedException(ERROR_CREATING_MAILITEM);

        // Just these four members are taken over. Whatever else the sent body held is dropped, and
        // a text that is too long refuses the mail.
        Deliver(call, recipient, sender, new()
        {
            mailType = kind,
            senderName = body.senderName.AtMost(64),
            senderPicUrl = body.senderPicUrl.AtMost(512),
            message = body.message.AtMost(2000),
        });
        return new EmptyData();
    }

    public static object RedeemCoupon(Call call)
    {
        // Checked before the code is read, so even a right code fails during a block, with the
        // same error as a wrong one.
        if (Limits.IsBlocked(call.Data.Value<long>($"SELECT coupons_blocked_until FROM players WHERE id = {call.Player}"), call.Now))
            throw new RefusedException(ERROR_COUPON_INVALID);

        var code = call.Read<Coupon>().code?.Trim() ?? "";
        var coupon = call.Data.List(
            $"SELECT data, expires_on, uses_left FROM coupons WHERE code = {code}",
            row => (Data: row.GetString(0), ExpiresOn: row.GetInt64(1), UsesLeft: row.GetInt64(2))).FirstOrDefault();
        // Without a row, FirstOrDefault gives a tuple whose Data is null.
        if (coupon.Data is null)
            return CountWrongCoupon(call);
        if (coupon.ExpiresOn <= call.Now)
            throw new RefusedException(ERROR_COUPON_EXPIRED);
        // The redemption is written only if uses are left. Zero rows mean that this player has
        // redeemed the coupon before, which gets the same error.
        if (coupon.UsesLeft <= 0
            || call.Data.Run($"INSERT OR IGNORE INTO redemptions (coupon, player) VALUES ({code}, {call.Player})") == 0)
            throw new RefusedException(ERROR_COUPON_EXHAUSTED);

        call.Data.Run($"UPDATE coupons SET uses_left = uses_left - 1 WHERE code = {code}");
        // The null sender keeps this mail out of the limits in Send.
        Deliver(call, call.Player, null, Json.Read<MailItemBody>(coupon.Data)!);
        return new EmptyData();
    }

    /// <summary>Answers with the code itself: a refusal would undo the count.</summary>
    private static EmptyData CountWrongCoupon(Call call)
    {
        var end = call.Now + (long)Limits.BLOCKED.TotalSeconds;
        // Both expressions see the count from before the update. From 8 it goes to 9 without a
        // block; from 9 it returns to 0 and the block is set to end 900 seconds from now, so
        // counting starts afresh afterwards.
        call.Data.Run(
            $"""
             UPDATE players SET wrong_coupons = (wrong_coupons + 1) % {Limits.MAX_GUESSES},
                 coupons_blocked_until = CASE WHEN wrong_coupons + 1 = {Limits.MAX_GUESSES} THEN {end} ELSE 0 END
             WHERE id = {call.Player}
             """);
        return new() { errors = [(int)ERROR_COUPON_INVALID] };
    }

    /// <summary>
    /// Leaves the campaign column unset, by which Send and List tell this mail from a campaign's.
    /// </summary>
    private static void Deliver(Call call, long player, string? sender, MailItemBody body) =>
        call.Data.Run($"INSERT INTO mails (player, sender, data, created_on) VALUES ({player}, {sender}, {Json.Write(body)}, {call.Now})");

    /// <summary>
    /// A JToken, because the game sends either a single id or a list.
    /// </summary>
    private sealed record ReadMark(JToken? mail_item_id);

    private sealed record Coupon(string? code);
}
