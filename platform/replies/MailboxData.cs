/*
 * Models mails, received and sent, and reads the mailbox answer. MailboxData.Read walks the mails
 * as JSON trees and gives each to ReadMail, which tells three formats apart by their "data" and
 * their kind. Today's format is deserialised directly, while FromSingleItem and FromItemCounts
 * rebuild the older ones so that their items end up in attachments. The game thus finds items in
 * one place, whatever the mail's age.
 */
using System.Globalization;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Quillon.Keystrand.MailSystem;

namespace Hubline;

public delegate void ProcessMailboxDelegate(MailboxData reply);

/// <summary>A mail as received.</summary>
[SavedObject]
public sealed class InMailItem
{
    [Saved("id")] public int id { get; set; }
    [Saved("created_on")] public long createdTime { get; set; }
    [Saved("sender")] public string? sender { get; set; }
    [Saved("data")] public MailItemBody? mailBody { get; set; }

    public override string ToString() => $"id: {id}, createdTime: {createdTime}, sender: {sender}, data: \n{mailBody} ";
}

/// <summary>A mail to send.</summary>
[SavedObject]
public sealed class OutMailItem
{
    /// <summary>The recipient's user game id.</summary>
    [Saved("recipient_id")] public string? recipientID { get; set; }
    [Saved("data")] public MailItemBody? mailBody { get; set; }
}

[SavedObject]
public sealed class MailItemBody
{
    /// <summary>
    /// In an older mail 0 counts as not given, and ReadMail then fills in oldMailType.
    /// </summary>
    [Saved("mail_type")] public int mailType { get; set; }

    /// <summary>The kind as older mails name it; -1 when absent.</summary>
    [Saved("mailType")] public int oldMailType { get; set; } = -1;
    [Saved("sender_name")] public string? senderName { get; set; }
    [Saved("sender_pic_url")] public string? senderPicUrl { get; set; }
    [Saved("gift_type")] public string? giftType { get; set; }
    [Saved("message")] public string? message { get; set; }
    /// <summary>
    /// Older mails use the same JSON name for an item name or a table of counts, so ReadMail looks
    /// at the raw tree as well.
    /// </summary>
    [Saved("data")] public MiscMailData? miscData { get; set; }

    /// <summary>An entry that is null stays, so that the game can tell a damaged mail from one without items.</summary>
    [Saved("attachments")] public List<MailAttachment?>? attachments { get; set; }

    public override string ToString() =>
        $"mailType : {mailType},\toldMailType : {oldMailType},\tsenderName : {senderName},\tsenderPicUrl : {senderPicUrl},\t"
        + $"giftType : {giftType},\tmessage : {message},\tmiscData : {miscData},\tattachments : {attachments},\t";
}

/// <summary>Items given with a mail.</summary>
[SavedObject]
public sealed class MailAttachment
{
    [Saved("item_name")] public string? itemName { get; set; }
    [Saved("item_quantity")] public int itemQuantity { get; set; }
    [Saved("extra_info")] public string? extraInfo { get; set; }
}

/// <summary>Coupons of a mail, one for each of our games.</summary>
[SavedObject]
public sealed class MiscMailData
{
    [Saved("Plumewood")] public CouponAttachment? plumewoodCouponData { get; set; }
    [Saved("Wingdale")] public CouponAttachment? wingdaleCouponData { get; set; }
    [Saved("Glimmerfall")] public CouponAttachment? glimmerfallCouponData { get; set; }
    [Saved("Purrloft")] public CouponAttachment? purrloftCouponData { get; set; }
    [Saved("Amberlea")] public CouponAttachment? amberleaCouponData { get; set; }
}

[SavedObject]
public sealed class CouponAttachment
{
    [Saved("fromName")] public string? fromName { get; set; }
    [Saved("messageText")] public string? messageText { get; set; }
    [Saved("giftID")] public string? giftID { get; set; }
    [Saved("friendPicUrl")] public string? friendPicUrl { get; set; }
}

/// <summary>The player's mail. Two older formats are understood and brought into today's.</summary>
[SavedObject]
public sealed class MailboxData : ReturnedData
{
    /// <summary>
    /// Filled by Read alone. The property's name is also the key in the answer, through nameof, so
    /// renaming it changes what is read.
    /// </summary>
    public List<InMailItem> mailItems { get; private set; } = [];

    protected override Constants.errors? CodeIfUnreadable => Constants.errors.ERROR_MAILITEM_NOT_FOUND;

    protected override void Read(string body)
    {
        // The try spans the whole loop: one unreadable mail ends the reading, and mails read
        // before it stay in the list.
        try
        {
            var reply = ServerJson.Parse(body);
            errors.AddRange((reply["errors"] as JArray)?.Values<int>() ?? []);
            // A missing list and a JSON null both give no mails. An entry that is no object fails
            // the cast and lands in the catch.
            foreach (var item in reply[nameof(mailItems)] ?? new JArray())
                mailItems.Add(ReadMail((JObject)item));
        }
        catch (Exception exception)
            when (exception is JsonReadException or InvalidCastException or ArgumentException or FormatException or OverflowException)
        {
            // Replaces codes read so far. The status stays a success, but HasErrors is true
            // because of this code.
            errors = [(int)Constants.errors.ERROR_MAILITEM_NOT_FOUND];
        }
    }

    private static InMailItem ReadMail(JObject json)
    {
        var data = json["data"] as JObject;
        // Must come before the deserialising below, because a text here doesn't fit MiscMailData.
        if (data?["data"] is JValue { Type: JTokenType.String })
            return FromSingleItem(json, data);

        var mail = Json.Read<InMailItem>(json.ToString(Formatting.None), new() { SkipNulls = true })!;
        // -1 means the old field was absent, so a mail without it, or without a body, is already
        // in today's format. An old kind of 0 still counts as old.
        if (mail.mailBody is not { oldMailType: >= 0 } body)
            return mail;

        if (body.mailType == 0)
            body.mailType = body.oldMailType;

        // Coupon mails keep their "data" as miscData, and so do mails whose "data" isn't purely
        // whole numbers. Otherwise {"coin":5} becomes one attachment, coin with quantity 5; the
        // table comes from the raw tree because MiscMailData has no place for item names.
        return body.mailType == (int)MailTypes.Coupon || !IsTableOfCounts(data?["data"])
            ? mail
            : FromItemCounts(mail, data?["data"] as JObject);
    }

    /// <summary>Nothing at all is an empty table.</summary>
    private static bool IsTableOfCounts(JToken? data) =>
        data is null or { Type: JTokenType.Null }
            || (data is JObject table && table.Properties().All(p => p.Value.Type is JTokenType.Integer));

    /// <summary>The oldest mails name one item in "data" and its count in "amount".</summary>
    private static InMailItem FromSingleItem(JObject json, JObject data)
    {
        var item = (string?)data["data"];
        // Reads the count whether it was sent as a number or as text. "5" gives one attachment of
        // 5; a missing, unreadable or negative count gives null attachments, though giftType still
        // names the item. The invariant culture keeps device settings out of the parsing.
        _ = int.TryParse((string?)data["amount"], NumberStyles.Integer, CultureInfo.InvariantCulture, out var amount);
        return new()
        {
            id = (int?)json["id"] ?? 0,
            createdTime = (long?)json["created_on"] ?? 0,
            sender = (string?)json["sender"],
            mailBody = new()
            {
                mailType = (int?)data["mailType"] ?? 0,
                giftType = item,
                message = (string?)data["message"],
                attachments = amount > 0 ? [new() { itemName = item, itemQuantity = amount }] : null,
            },
        };
    }

    /// <summary>Later ones hold a table of items and counts.</summary>
    private static InMailItem FromItemCounts(InMailItem mail, JObject? counts) => new()
    {
        id = mail.id,
        createdTime = mail.createdTime,
        sender = mail.sender,
        mailBody = new()
        {
            mailType = mail.mailBody!.oldMailType,
            oldMailType = mail.mailBody.oldMailType,
            message = mail.mailBody.message,
            attachments =
            [
                .. counts?.Properties().Select(c => new MailAttachment { itemName = c.Name, itemQuantity = (int)c.Value }) ?? [],
            ],
        },
    };
}
