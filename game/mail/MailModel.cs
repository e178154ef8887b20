using Quillon.Keystrand.Data;

namespace Amberlea.Mail;

/// <summary>What the save keeps of the player's mail.</summary>
[SavedObject]
public sealed class MailModel : IDataBucket
{
    /// <summary>The mails whose items are in the inventory. They are saved together, so that no mail is unpacked twice.</summary>
    [Saved]
    public HashSet<int> UnpackedMails { get; } = [];

    /// <summary>
    /// When each of them was sent, in Unix seconds: a server that has lost its newest data gives their numbers to other mails. Those of
    /// older saves are missing.
    /// </summary>
    [Saved]
    public Dictionary<int, long> UnpackedMailTimes { get; } = [];

    public bool IsUnpacked(int id, long createdTime) =>
        UnpackedMails.Contains(id) && UnpackedMailTimes.GetValueOrDefault(id, createdTime) == createdTime;

    public void Unpack(int id, long createdTime)
    {
        UnpackedMails.Add(id);
        UnpackedMailTimes[id] = createdTime;
    }

    public void Clear()
    {
        UnpackedMails.Clear();
        UnpackedMailTimes.Clear();
    }
}
