namespace Hubline.ServerCommands;

/// <summary>Has the maker-account service mail a sign-in link.</summary>
public sealed class LoginQuillon(string userID, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    public string UserID { get; } = userID;

    protected override void DoExecute() => Server.LoginQuillon(UserID, HandleServerResponse);
}

/// <summary>Asks whether the player has confirmed the sign-in link.</summary>
public sealed class LoginQuillonGetCode(
    string userID,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    public string UserID { get; } = userID;

    protected override void DoExecute() => Server.LoginQuillonGetCode(UserID, HandleServerResponse);
}

public sealed class LoginQuillonGetOAuthToken(
    string? userID,
    string? code,
    string? redirectUri,
    string grantType,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    public string? UserID { get; } = userID;
    public string? Code { get; } = code;
    public string? RedirectUri { get; } = redirectUri;
    public string GrantType { get; } = grantType;

    protected override void DoExecute() => Server.LoginQuillonGetOAuthToken(UserID, Code, RedirectUri, GrantType, HandleServerResponse);
}

/// <summary>Asks whom a maker-account token belongs to.</summary>
public sealed class BindQuillon(
    string accessToken,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    public string AccessToken { get; } = accessToken;

    protected override void DoExecute() => Server.BindQuillon(AccessToken, HandleServerResponse);
}
