using Engine;
using Hubline.Data;

namespace Hubline.ServerCommands;

/// <summary>Asks for the server's time. Offline the device's own will do.</summary>
public sealed class GetSession(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.GetSession(HandleServerResponse);
}

public sealed class Login(
    string deviceID,
    string? userID,
    string? storeUserID,
    int socialType,
    string? accessToken,
    string? name,
    string? email,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public string DeviceID { get; } = deviceID;
    public string? UserID { get; } = userID;
    public string? StoreUserID { get; } = storeUserID;
    public int SocialType { get; } = socialType;
    public string? AccessToken { get; } = accessToken;
    public string? Name { get; } = name;
    public string? Email { get; } = email;

    protected override void DoExecute() =>
        Server.Login(DeviceID, UserID, StoreUserID, SocialType, AccessToken, Name, Email, HandleServerResponse);
}

/// <summary>Forgets what the device keeps of the player. Nobody answers it: it is done at once.</summary>
public sealed class Logout(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute()
    {
        Server.Logout();
        Succeed();
    }
}

/// <summary>Stands for a call that isn't needed: it only tells its owner of success.</summary>
public sealed class EmptyCommand(Action<ServerCommand>? onSuccess)
    : ServerCommand(onSuccess, null, null!)
{
    protected override void DoExecute() => Succeed();
}

/// <summary>Fetches the server's settings. Without them nothing goes on, and while they announce maintenance the game restarts.</summary>
public sealed class GetSettings(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    /// <summary>The settings of the last answer, if it had any.</summary>
    public PlatformSettingsData? PlatformSettingsData { get; private set; }

    public bool HasJSON => PlatformSettingsData is not null;

    /// <summary>Settings that the device has kept say nothing of today.</summary>
    public bool MaintenanceActive => ExecutedOnline && PlatformSettingsData is { maintenance: true };

    protected override void DoExecute() => Server.GetSettings(HandleServerResponse);

    protected override void CacheStatus(ReturnedData? reply)
    {
        base.CacheStatus(reply);
        PlatformSettingsData = reply is JsonData { jsonString: { } json } ? Parse(json) : null;
        AddErrorIf(MaintenanceActive, Hubline.Constants.errors.ERROR_GAME_IN_MAINTENANCE);
    }

    protected override bool HasError(ReturnedData? reply) => base.HasError(reply) || !HasJSON;

    private static PlatformSettingsData? Parse(string json)
    {
        try
        {
            return PlainJson.Read<PlatformSettingsData>(json, new() { SkipNulls = true });
        }
        catch (JsonReadException exception)
        {
            Log.Warning($"The server's settings can't be read. {exception.Message}");
            return null;
        }
    }
}
