using Quillon.Keystrand.Data;

namespace Amberlea.Mail;

/// <summary>What the save keeps of the player's mail.</summary>
[SavedObject]
public sealed class MailModel : IDataBucket
{
    /// <summary>The mails whose items are in the inventory. They are saved together, so that no mail is unpacked twice.</summary>
    [Saved]
    public HashSet<int> UnpackedMails { get; } = [];

    public void Clear() => UnpackedMails.Clear();
}
