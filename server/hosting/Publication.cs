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

    /// <summary>Mails to single players.</summary>
    [Saved("mails")] public List<Letter> Mails { get; set; } = [];

    private static JsonOptions Strict { get; } = new() { RefuseUnknown = true };

    /// <summary>Publishes a document, or nothing of it when a part is misspelt or names what there isn't.</summary>
    /// <param name="isRepeated">
    /// It comes at every start: its mails are sent only once, and players who have left since are passed over.
    /// </param>
    /// <exception cref="JsonReadException">It names the faulty part.</exception>
    internal static void Publish(string document, Database data, long now, bool isRepeated = false)
    {
        var publication = Json.Read<Publication>(document, Strict) ?? throw new JsonReadException("There is nothing in it.");
        data.InTransaction(() =>
        {
            publication.Publish(data, now, isRepeated);
            return true;
        });
    }

    private void Publish(Database data, long now, bool isRepeated)
    {
        if (Settings is not null)
            Server.Settings.Publish(data, Settings);
        foreach (var news in News)
        {
            var text = news.ToString(Formatting.None);
            _ = Json.Read<NewsItem>(text, Strict);
            if (news["id"] is not JValue { Value: long id })
                throw new JsonReadException("News need a number as \"id\".");

            data.Run($"INSERT OR REPLACE INTO news (id, data) VALUES ({id}, {text})");
        }

        CheckNames("coupon", "code", Coupons.Select(coupon => coupon.Code), StringComparer.OrdinalIgnoreCase);
        foreach (var coupon in Coupons)
        {
            if (coupon.Uses < 1)
                throw new JsonReadException($"The \"uses\" of \"{coupon.Code}\" must be at least 1. Without them it has no limit.");

            Presents.Check(coupon.Mail());
            data.Run(
                $"""
                 INSERT INTO coupons (code, data, expires_on, uses_left) VALUES ({coupon.Code}, {Json.Write(coupon.Mail())}, {coupon.ExpiresOn}, {coupon.Uses})
                 ON CONFLICT (code) DO UPDATE SET data = excluded.data, expires_on = excluded.expires_on
                 """);
        }

        CheckNames("campaign", "name", Campaigns.Select(campaign => campaign.Name), StringComparer.Ordinal);
        foreach (var campaign in Campaigns)
        {
            Presents.Check(campaign.Body);
            data.Run(
                $"""
                 INSERT OR REPLACE INTO campaigns (name, sender, data)
                 VALUES ({campaign.Name}, {campaign.Sender}, {Json.Write(campaign.Body)})
                 """);
        }

        foreach (var letter in Mails)
            Send(letter, data, now, isRepeated);
    }

    /// <summary>Players get one of each name. Of two that are called the same, or nothing at all, one would reach nobody.</summary>
    private static void CheckNames(string kind, string member, IEnumerable<string> names, StringComparer comparer)
    {
        var seen = new HashSet<string>(comparer);
        foreach (var name in names)
        {
            if (string.IsNullOrWhiteSpace(name))
                throw new JsonReadException($"A {kind} needs a \"{member}\".");
            if (!seen.Add(name))
                throw new JsonReadException($"There are two {kind}s with the {member} \"{name}\".");
        }
    }

    private static void Send(Letter letter, Database data, long now, bool isRepeated)
    {
        Presents.Check(letter.Body);
        var (player, text) = (data.Value<long>($"SELECT player FROM games WHERE id = {letter.UserGame}"), Json.Write(letter.Body));
        if (player == 0 && !isRepeated)
            throw new JsonReadException($"There is no player with the number {letter.UserGame}.");
        if (player == 0)
            Log.Warning($"There is no player with the number {letter.UserGame} to get a mail.");
        else if (!isRepeated || data.Value<long>($"SELECT count(*) FROM mails WHERE player = {player} AND data = {text}") == 0)
            data.Run($"INSERT INTO mails (player, sender, data, created_on) VALUES ({player}, {letter.Sender}, {text}, {now})");
    }

    /// <summary>Its items come by mail.</summary>
    [SavedObject]
    public sealed class Coupon
    {
        /// <summary>Players write it in small letters too, and with spaces around it.</summary>
        [Saved("code")] public string Code { get; set => field = value.Trim(); } = "";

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
