using Engine;
using static Hubline.Constants;

namespace Hubline;

public delegate void ProcessLoginDelegate(LoginData reply);
public delegate void SessionDelegate(SessionData reply);
public delegate void GetAccountsDelegate(GetAccountsData reply);
public delegate void EmptyDataDelegate(EmptyData reply);
public delegate void ProcessJsonDelegate(JsonData reply);
public delegate void SubscriptionDelegate(SubscriptionData reply);

/// <summary>One linked account of a player, as the server sends it and as the device keeps it.</summary>
[SavedObject]
public struct UserAccountStruct
{
    /// <summary>The platform's id of the player.</summary>
    [Saved("user_id")] public string? user_id;

    /// <summary>A value of <see cref="AccountTypes"/>; 0 when there is no account.</summary>
    [Saved("account_type")] public int account_type;

    /// <summary>The id of the account at its provider.</summary>
    [Saved("account_id")] public string? account_id;
    [Saved("username")] public string? username;
    [Saved("email")] public string? email;
    [Saved("display_picture")] public string? display_picture;
    [Saved("token_type")] public string? token_type;
    [Saved("access_token")] public string? access_token;
    [Saved("refresh_token")] public string? refresh_token;

    /// <summary>When the access token expires, in Unix seconds.</summary>
    [Saved("token_expire_time")] public long token_expire_time;
}

/// <summary>Answer to a login: who the player is, and the token of the session.</summary>
[SavedObject]
public sealed class LoginData : ReturnedData
{
    [Saved("userAccount")] public UserAccountStruct userAccount { get; set; }
    [Saved("access_token")] public string? access_token { get; set; }

    /// <summary>
    /// The guest who has asked, if the server has known her before. Her ID is all that leads to her garden, so no answer may change it.
    /// </summary>
    internal string? Guest { get; init; }

    protected override void Read(string body)
    {
        base.Read(body);
        if (errors.Count == 0 && (userAccount is not { user_id.Length: > 0, account_id.Length: > 0 } || string.IsNullOrEmpty(access_token)))
            throw new InvalidJsonException("The answer names no user or no token.");
        if (errors.Count == 0 && (!Enum.IsDefined((AccountTypes)userAccount.account_type)
            || (userAccount.account_type == (int)AccountTypes.GUEST && Guest is not null && Guest != userAccount.account_id)))
            throw new InvalidJsonException("The answer names another account.");
    }
}

[SavedObject]
public sealed class SessionData : ReturnedData
{
    [Saved("time")] public uint time { get; set; }
    [Saved("version")] public int version { get; set; }
}

[SavedObject]
public sealed class GetAccountsData : ReturnedData
{
    [Saved("userAccount")] public List<UserAccountStruct> userAccounts { get; set; } = [];

    public HashSet<AccountTypes> GetAccountTypes() => [.. userAccounts.Select(a => (AccountTypes)a.account_type)];

    public bool ContainsAccountType(AccountTypes accountType) => userAccounts.Exists(a => a.account_type == (int)accountType);
}

/// <summary>An answer that says no more than whether it went well.</summary>
[SavedObject]
public sealed class EmptyData : ReturnedData;

/// <summary>An answer kept as text.</summary>
[SavedObject]
public class JsonData : ReturnedData
{
    public string? jsonString { get; set; }

    protected override void Read(string body)
    {
        base.Read(body);
        jsonString = body;
    }
}

/// <summary>The settings as text. Those that don't fit their form are no answer, or they would replace the device's good copy.</summary>
internal sealed class SettingsReply : JsonData
{
    protected override void Read(string body)
    {
        if (PlainJson.Read<Data.PlatformSettingsData>(body) is { time: <= 0, maintenance: false, errors: null or { Count: 0 } })
            throw new InvalidJsonException("The settings name no time.");
        base.Read(body);
    }
}

[SavedObject]
public sealed class SubscriptionData : ReturnedData
{
    [Saved("success")] public bool success { get; set; }
    [Saved("message")] public string? message { get; set; }
}
