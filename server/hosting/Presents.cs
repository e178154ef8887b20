using System.Globalization;
using System.Reflection;
using Engine;
using Hubline;
using Quillon.Keystrand.MailSystem;

namespace Amberlea.Server;

/// <summary>
/// What mails can bring. A game that doesn't know an item leaves the whole mail unopened, so a wrong one is refused here. What there is
/// stands in the design tables, which this program carries along.
/// </summary>
internal static class Presents
{
    private static readonly Assembly PROGRAM = typeof(Presents).Assembly;

    private static readonly Lazy<HashSet<string>> ITEMS = new(() => [.. PROGRAM.GetManifestResourceNames().SelectMany(ReadIDs)]);

    /// <exception cref="JsonReadException">It names the present that would never arrive.</exception>
    public static void Check(MailItemBody mail)
    {
        var kind = (MailTypes)(mail.oldMailType >= 0 ? mail.oldMailType : mail.mailType);
        var attachments = mail.attachments ?? [];
        if (kind != MailTypes.Message && attachments.Count > 0)
            throw new JsonReadException($"Only mails with \"mail_type\": {(int)MailTypes.Message} bring their attachments.");

        var presents = kind == MailTypes.Coupon && mail.miscData?.amberleaCouponData?.giftID is { } gifts
            ? gifts.Split(',').Select(Parse)
            : attachments.Select(attachment => (NameOf(attachment?.itemName), attachment?.itemQuantity ?? 0));
        if (!presents.Any() && string.IsNullOrWhiteSpace(mail.message))
            throw new JsonReadException("A mail needs a \"message\" or \"attachments\".");

        foreach (var (item, amount) in presents)
        {
            if (!ITEMS.Value.Contains(item))
                throw new JsonReadException($"There is no item \"{item}\".");
            if (amount < 1)
                throw new JsonReadException($"\"{item}\" needs an amount.");
        }
    }

    private static (string Item, int Amount) Parse(string gift) =>
        gift.Split(':', 2) is [var item, var text] && int.TryParse(text, CultureInfo.InvariantCulture, out var amount)
            ? (item, amount)
            : (gift.Split(':')[0], 0);

    /// <summary>Attachments may call the currencies by their older names.</summary>
    private static string NameOf(string? item) => item is "HC" or "SC" ? "ITEM_HC" : item ?? "";

    /// <summary>The first column of a table, without its heading.</summary>
    private static IEnumerable<string> ReadIDs(string table)
    {
        using var reader = new StreamReader(PROGRAM.GetManifestResourceStream(table)!);
        reader.ReadLine();
        while (reader.ReadLine() is { } row)
            yield return row.Split('\t')[0];
    }
}
