using Hubline;

namespace Quillon.Keystrand.MailSystem;

/// <summary>Kinds of mail, as the server numbers them.</summary>
public enum MailTypes
{
    Gift = 0,
    Message = 1,
    Debug = 2,
    Social = 3,
    Campaign = 4,
    Admin = 5,
    Coupon = 6,
}

/// <summary>Handles the mails of one kind.</summary>
public interface IMailConsumer
{
    MailTypes MailType { get; }

    /// <summary>Its mails are marked read together, at the end of each look into the mailbox.</summary>
    bool IsBatchingSupported { get; }

    /// <returns>Whether the mail is done with and may be marked read.</returns>
    Task<bool> ProcessMailItemAsync(InMailItem mailItem, CancellationToken token);
}
