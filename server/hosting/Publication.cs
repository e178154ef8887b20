using Engine;
using Hubline;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Quillon.Keystrand.MailSystem;

namespace Amberlea.Server;

/// <summary>What we bring to the players: a JSON document, read from a file at the start or sent to "/admin/publish".</summary>
[SavedObject]
public sealed class Publication
{
    /// <summary>Members of the settings document to change.</summary>
    [Saved("settings")] public JObject? Settings { get; set; }

    /// <summary>News by "id"; one that is there already is replaced.</summary>
    [Saved("news")] public List<JObject> News { get; set; } = [];
    [Saved("coupons")] public List<Coupon> Coupons { get; set; } = [];

    /// <summary>Mails that every player gets once, whenever she first looks.</summary>
    [Saved("campaigns")] public List<Campaign> Campaigns { get; set; } = [];

    /// <summary>Mails to single players. In a file they would be sent at every start.</summary>
    [Saved("mails")] public List<Letter> Mails { get; set; } = [];

    internal void Publish(Database data, long now) => data.InTransaction(() =>
    {
        if (Settings is not null)
            Server.Settings.Publish(data, Settings);
        foreach (var news in News)
        {
            if (news["id"] is not JValue { Value: long id })
                throw new JsonReadException("News need a number as \"id\".");

            data.Run($"INSERT OR REPLACE INTO news (id, data) VALUES ({id}, {news.ToString(Formatting.None)})");
        }

        foreach (var coupon in Coupons)
        {
            data.Run(
                $"""
                 INSERT INTO coupons (code, data, expires_on, uses_left) VALUES ({coupon.Code}, {Json.Write(coupon.Mail())}, {coupon.ExpiresOn}, {coupon.Uses})
                 ON CONFLICT (code) DO UPDATE SET data = excluded.data, expires_on = excluded.expires_on
                 """);
        }

        foreach (var campaign in Campaigns)
            data.Run($"INSERT OR REPLACE INTO campaigns (name, sender, data) VALUES ({campaign.Name}, {campaign.Sender}, {Json.Write(campaign.Body)})");
        foreach (var letter in Mails)
        {
            data.Run(
                $"""
                 INSERT INTO mails (player, sender, data, created_on)
                 SELECT player, {letter.Sender}, {Json.Write(letter.Body)}, {now} FROM games WHERE id = {letter.UserGame}
                 """);
        }

        return true;
    });

    /// <summary>Its items come by mail.</summary>
    [SavedObject]
    public sealed class Coupon
    {
        [Saved("code")] public string Code { get; set; } = "";

        /// <summary>Items and amounts: "ITEM_HC:5,ITEM_NECTAR:100".</summary>
        [Saved("gift")] public string Gift { get; set; } = "";
        [Saved("from")] public string? From { get; set; }
        [Saved("message")] public string? Message { get; set; }

        /// <summary>Unix seconds.</summary>
        [Saved("expires_on")] public long ExpiresOn { get; set; } = long.MaxValue;

        /// <summary>How many players may redeem it.</summary>
        [Saved("uses")] public long Uses { get; set; } = long.MaxValue;

        internal MailItemBody Mail() => new()
        {
            mailType = (int)MailTypes.Coupon,
            miscData = new() { amberleaCouponData = new() { fromName = From, messageText = Message, giftID = Gift } },
        };
    }

    [SavedObject]
    public sealed class Campaign
    {
        [Saved("name")] public string Name { get; set; } = "";
        [Saved("sender")] public string? Sender { get; set; }
        [Saved("data")] public MailItemBody Body { get; set; } = new();
    }

    [SavedObject]
    public sealed class Letter
    {
        [Saved("recipient_id")] public long UserGame { get; set; }
        [Saved("sender")] public string? Sender { get; set; }
        [Saved("data")] public MailItemBody Body { get; set; } = new();
    }
}
