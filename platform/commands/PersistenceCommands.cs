using Engine;
using static Hubline.Constants.errors;

namespace Hubline.ServerCommands;

/// <summary>A call that brings back the player's records. Maintenance or a reset that they announce ends in a restart.</summary>
public abstract class PersistenceCommand<TGameData, TPublicData>(
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    PlatformServer<TGameData, TPublicData> platformServer,
    CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    public bool UserMaintenance { get; private set; }
    public bool UserGameMaintenance { get; private set; }
    public bool UserGameReset { get; private set; }

    protected PlatformServer<TGameData, TPublicData> PlatformServer { get; } = platformServer;

    protected override void CacheStatus(ReturnedData? reply)
    {
        base.CacheStatus(reply);

        // What the device keeps says nothing of today.
        if (!ExecutedOnline || reply is not ReturnedUserData<TGameData, TPublicData> document)
            return;

        UserMaintenance = document.user?.maintenance ?? UserMaintenance;
        UserGameMaintenance = document.userGame?.maintenance ?? UserGameMaintenance;
        UserGameReset = document.userGame?.reset ?? UserGameReset;
        AddErrorIf(UserMaintenance, ERROR_USER_MAINTENANCE);
        AddErrorIf(UserGameMaintenance, ERROR_USERGAME_MAINTENANCE);
        AddErrorIf(UserGameReset, ERROR_RELOAD);
    }
}

/// <summary>Loads the player's document into the live save.</summary>
public sealed class GetUser<TGameData, TPublicData>(
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    PlatformServer<TGameData, TPublicData> platformServer,
    CommandServices services)
    : PersistenceCommand<TGameData, TPublicData>(onSuccess, onFail, platformServer, services)
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    protected override void DoExecute() => PlatformServer.GetUser(HandleServerResponse);
}

/// <summary>Saves the player's document. When the server's data have moved on since the settings were read, the game restarts.</summary>
/// <param name="expectedServerVersion">The version of the settings, 0 when there is none.</param>
public sealed class SaveUser<TGameData, TPublicData>(
    User? user,
    UserGame<TPublicData> userGame,
    string userGameBucketsJson,
    int expectedServerVersion,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    PlatformServer<TGameData, TPublicData> platformServer,
    CommandServices services)
    : PersistenceCommand<TGameData, TPublicData>(onSuccess, onFail, platformServer, services)
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    public bool IsServerVersionValid { get; private set; } = true;
    public User? User { get; } = user;
    public UserGame<TPublicData> UserGame { get; } = userGame;
    public string UserGameBucketsJson { get; } = userGameBucketsJson;
    public int ExpectedServerVersion { get; } = expectedServerVersion;

    protected override void DoExecute()
    {
        UserGame.attempt_times = Attempts;
        PlatformServer.SaveUser(User, UserGame, UserGameBucketsJson, HandleServerResponse);
    }

    protected override void CacheStatus(ReturnedData? reply)
    {
        base.CacheStatus(reply);
        if (reply is not ReturnedUserData<TGameData, TPublicData> document)
            return;

        Log.Info(
            $"UserData ServerVersion = {document.serverVersion} <==> PlatformSettings ServerVersion = {ExpectedServerVersion}"
            + $" && PlatformSettings ServerVersionHasValue == {ExpectedServerVersion > 0}");
        IsServerVersionValid = document.serverVersion <= 0 || ExpectedServerVersion <= 0 || document.serverVersion == ExpectedServerVersion;

        // After a save of another device only a start can tell which of the two goes on.
        AddErrorIf(!IsServerVersionValid || document.errors.Contains((int)ERROR_INCORRECT_SEQUENCE), ERROR_RELOAD);
    }
}
