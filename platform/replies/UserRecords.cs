using Engine;

namespace Hubline;

/// <summary>What other players, and the server, may know of a player's game.</summary>
public interface IServerPublicData
{
    uint GetLevel();
    string GetName();
    long GetLastGameStartTime();
    T AsConcrete<T>();
}

/// <summary>The server's record of a player.</summary>
[SavedObject]
public sealed class User
{
    [Saved("created_on")] public uint created_on { get; set; }
    [Saved("email")] public string? email { get; set; }
    [Saved("emailVerified")] public bool emailVerified { get; set; }
    [Saved("id")] public string? id { get; set; }
    [Saved("maintenance")] public bool maintenance { get; set; }
    [Saved("updated_on")] public uint updated_on { get; set; }
    [Saved("username")] public string? username { get; set; }
    [Saved("display_picture")] public string? display_picture { get; set; }
}

/// <summary>The server's record of a player's game.</summary>
[SavedObject]
public sealed class UserGame<TPublicData>
    where TPublicData : class, IServerPublicData
{
    [Saved("created_on")] public uint created_on { get; set; }

    /// <summary>0 means none.</summary>
    [Saved("id")] public uint id { get; set; }
    [Saved("maintenance")] public bool maintenance { get; set; }
    [Saved("public")] public TPublicData? @public { get; set; }
    [Saved("reset")] public bool reset { get; set; }
    [Saved("sponsor_parent_id")] public string? sponsor_parent_id { get; set; }
    [Saved("updated_on")] public uint updated_on { get; set; }

    /// <summary>Whether the player has agreed to the privacy policy.</summary>
    [Saved("gdpr_acceptance")] public bool gdpr_acceptance { get; set; }

    /// <summary>Rises with every save: of two copies the one with the higher number is newer.</summary>
    [Saved("save_seq")] public uint save_seq { get; set; }
    [Saved("attempt_times")] public int attempt_times { get; set; }

    /// <summary>The number of the last save that the server has taken from the device that asks.</summary>
    [Saved("seq_here")] public uint seq_here { get; set; }

    [Saved("Level")] public uint Level => @public?.GetLevel() ?? 0;
    [Saved("Name")] public string Name => @public?.GetName() ?? "";

    public UserGame<IServerPublicData> AsGeneric() => new()
    {
        created_on = created_on,
        id = id,
        maintenance = maintenance,
        @public = @public,
        reset = reset,
        sponsor_parent_id = sponsor_parent_id,
        updated_on = updated_on,
        gdpr_acceptance = gdpr_acceptance,
        save_seq = save_seq,
        attempt_times = attempt_times,
    };
}

/// <summary>A player with account and game: an entry of the recovery list, and the content of the local account file.</summary>
[SavedObject]
public struct UserData<TPublicData>
    where TPublicData : class, IServerPublicData
{
    [Saved("userAccount")] public UserAccountStruct userAccount;
    [Saved("user")] public User? user;
    [Saved("userGame")] public UserGame<TPublicData>? userGame;

    public readonly UserData<IServerPublicData> AsGeneric() => new()
    {
        userAccount = userAccount,
        user = user,
        userGame = userGame?.AsGeneric(),
    };
}
