using Engine;

namespace Hubline;

/// <summary>The player's tickets at the support desk, the oldest first.</summary>
[SavedObject]
public sealed class SupportTicketsData : ReturnedData
{
    [Saved] public List<SupportTicket> tickets = [];
}

public sealed class SupportTicket
{
    public const int MAX_TEXT_LENGTH = 1000;

    public string text = "";
    public List<string> replies = [];

    /// <summary>How many of the replies she hasn't seen.</summary>
    public int new_comments;
}
