/*
 * Holds the answers about friend codes and friend lists. The list is typed by the game's own
 * public data, and AsGeneric turns it into one typed by the interface, for code that doesn't know
 * the game's type.
 */
using Engine;

namespace Hubline;

public delegate void ProcessFriendCodeDelegate(FriendCodeData reply);
public delegate void ProcessFriendsDelegate<TPublicData>(FriendsData<TPublicData> reply)
    where TPublicData : class, IServerPublicData;

[SavedObject]
public sealed class FriendCodeData : ReturnedData
{
    [Saved("code")] public string? code { get; set; }
    [Saved("num_uses")] public int num_uses { get; set; }
    [Saved("expires")] public DateTime expires { get; set; }

    /// <summary>
    /// Logs the text before reading it, so it is in the log even if reading fails. A body that
    /// fails the shape check in Take doesn't get here.
    /// </summary>
    protected override void Read(string body)
    {
        Log.Info("FriendCodeData:" + body);
        base.Read(body);
    }
}

[SavedObject]
public sealed class FriendData<TPublicData>
    where TPublicData : class, IServerPublicData
{
    /// <summary>The friend's user id.</summary>
    [Saved("id")] public string? id { get; set; }
    [Saved("public")] public TPublicData? @public { get; set; }
    [Saved("display_name")] public string? display_name { get; set; }
    [Saved("display_picture")] public string? display_picture { get; set; }
}

[SavedObject]
public sealed class FriendsData<TPublicData> : ReturnedData
    where TPublicData : class, IServerPublicData
{
    [Saved("friends")] public List<FriendData<TPublicData>> friends { get; set; } = [];

    /// <summary>
    /// Classes are invariant in their type arguments, so a cast won't do and each entry is rebuilt.
    /// The public data objects and the errors list are shared with this answer, not cloned; status
    /// and errors go along so that HasErrors gives the same result. A new member of FriendData must
    /// be added here too, or it gets lost.
    /// </summary>
    public FriendsData<IServerPublicData> AsGeneric() => new()
    {
        errors = errors,
        StatusCode = StatusCode,
        IsSuccessStatusCode = IsSuccessStatusCode,
        friends =
        [
            .. friends.Select(f => new FriendData<IServerPublicData>
            {
                id = f.id,
                @public = f.@public,
                display_name = f.display_name,
                display_picture = f.display_picture,
            }),
        ],
    };
}
