using System.Net;
using Engine;

namespace Hubline;

public delegate void ProcessQuillonLoginDelegate(QuillonLoginData reply);
public delegate void ProcessQuillonLoginGetCodeDelegate(QuillonLoginGetCodeData reply);
public delegate void ProcessQuillonLoginGetOAuthTokenDelegate(QuillonLoginGetOAuthTokenData reply);
public delegate void ProcessQuillonBindDelegate(QuillonBindData reply);

/// <summary>Tells whether the maker-account service has mailed a sign-in link.</summary>
[SavedObject]
public sealed class QuillonLoginData : ReturnedData
{
    [Saved("client_id")] public string? client_id { get; set; }
    [Saved("player_id")] public string? player_id { get; set; }
    [Saved("email_sent")] public bool email_sent { get; set; }
    [Saved("error")] public string? error { get; set; }
    [Saved("msg")] public string? msg { get; set; }
}

/// <summary>The login code of a player who has confirmed the sign-in link; no code until then.</summary>
[SavedObject]
public sealed class QuillonLoginGetCodeData : ReturnedData
{
    [Saved("client_id")] public string? client_id { get; set; }
    [Saved("player_id")] public string? player_id { get; set; }
    [Saved("code")] public string? code { get; set; }
    [Saved("redirect_uri")] public string? redirect_uri { get; set; }
}

/// <summary>The tokens of a maker account, or why there are none.</summary>
[SavedObject]
public sealed class QuillonLoginGetOAuthTokenData : ReturnedData
{
    [Saved("access_token")] public string? access_token { get; set; }
    [Saved("token_type")] public string? token_type { get; set; }
    [Saved("refresh_token")] public string? refresh_token { get; set; }

    /// <summary>Seconds.</summary>
    [Saved("expires_in")] public int expires_in { get; set; }
    [Saved("error")] public string? error { get; set; }
    [Saved("error_description")] public string? error_description { get; set; }

    /// <summary>A refused request is an answer, not a fault that is worth a retry.</summary>
    protected override void ReadFailure(string body)
    {
        Read(body);
        if (error == "invalid_request")
            (StatusCode, IsSuccessStatusCode) = (HttpStatusCode.OK, true);
    }
}

/// <summary>Whom a maker-account token belongs to.</summary>
[SavedObject]
public sealed class QuillonBindData : ReturnedData
{
    [Saved("account_id")] public string? account_id { get; set; }
    [Saved("language")] public string? language { get; set; }
}
