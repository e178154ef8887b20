using Hubline;
using Hubline.ServerCommands;
using Quillon.Keystrand.Log;
using static Hubline.Constants;

namespace Gatewise.Nodes;

/// <summary>Fetches the server's settings, and with them its time.</summary>
public sealed class GetSettings : ServerCommandNode
{
    protected override ServerCommand CreateCommand()
    {
        CountProgress();
        return Services.Commands.GetSettings(HandleSuccess, _ => EndActionWithMessage(false, "Failed to retrieve settings data"));
    }

    private void HandleSuccess(ServerCommand command)
    {
        var settings = ((Hubline.ServerCommands.GetSettings)command).PlatformSettingsData!;
        Services.Settings.Data = settings;
        if (command.HasError(errors.OFFLINE_OK))
        {
            CLog.Log("Overriding platform settings time with device's time as we're offline.");
            settings.time = Services.Clock.DeviceTime.ToUnixTimeSeconds();
        }

        Services.Time.SetEpoch(settings.time);
        CLog.Log($"ServerTime retrieved from platform settings as: {settings.time}");
        EndActionWithMessage(true, $"Retrieved settings data: {((JsonData)command.Data!).jsonString}");
    }
}

/// <summary>Renews the token of a maker account when its time is over. Only a refusal forgets the account.</summary>
public sealed class RefreshToken : ServerCommandNode
{
    private const string GRANT_TYPE = "refresh_token";

    private long Now => Services.Clock.DeviceTime.ToUnixTimeSeconds();

    protected override ServerCommand CreateCommand() => Accounts.TokenExpireTimestamp is var end && end != 0 && end < Now
        ? Services.Commands.LoginQuillonGetOAuthToken(
            Accounts.GetEmail(), Accounts.RefreshToken, "", GRANT_TYPE, HandleAnswer, HandleAnswer)
        : new EmptyCommand(_ => EndActionWithMessage(true, "No token needs to be refreshed"));

    private void HandleAnswer(ServerCommand command)
    {
        var reply = command.Data as QuillonLoginGetOAuthTokenData;
        if (!string.IsNullOrEmpty(reply?.error) && (int)reply.StatusCode < 500)
        {
            Accounts.ForgetAccount();
            EndActionWithMessage(false, "Quillon token refresh failure - invalidating saved account details");
            return;
        }

        if (command.Status != ServerCommandStatus.Success || string.IsNullOrEmpty(reply?.access_token))
        {
            EndActionWithMessage(false, "Quillon token refresh failure");
            return;
        }

        Accounts.AccessToken = reply.access_token;
        Accounts.RefreshToken = reply.refresh_token;
        Accounts.TokenExpireTimestamp = Now + reply.expires_in;

        // Writes the tokens too: the old ones are void, whatever happens next.
        Accounts.SetLocalSaveUserID(Accounts.GetLocalSaveUserID());
        EndActionWithMessage(true, "Quillon token refreshed");
    }
}

/// <summary>Logs the account in and opens a session.</summary>
public sealed class Login : ServerCommandNode
{
    protected override ServerCommand CreateCommand()
    {
        var type = Accounts.GetAccountType();
        var token = Accounts.AccessToken;
        if (type == (int)AccountTypes.FACEBOOK)
        {
            CLog.Log("Removed access token to login with Facebook account type.");
            token = null;
        }

        var device = Accounts.GetDeviceID();
        return Services.Commands.Login(
            device, Accounts.GetLocalSaveAccountID(), device, type, token, Accounts.GetUserName(), Accounts.GetEmail(), HandleSuccess,
            HandleFailure);
    }

    private void HandleSuccess(ServerCommand command)
    {
        Tell("LoginSuccess");
        var reply = (LoginData)command.Data!;
        var account = reply.userAccount;
        Services.Server.AccessToken = reply.access_token;

        // What the device keeps of the last login may be older than the account: it can have been linked since.
        if (command.ExecutedOnline)
            Accounts.SetLocalSaveAccountID(account.account_id, account.account_type);
        Accounts.SetLocalSaveUserID(account.user_id);
        EndActionWithMessage(true, $"userGameID: {Accounts.GetLocalSaveUserGameID()}, userID: {account.user_id}, account type: {(AccountTypes)account.account_type}");
    }

    private void HandleFailure(ServerCommand command)
    {
        Tell("LoginFailed");

        // The next run renews a refused token, or learns that the account is gone.
        if (command.HasError(errors.ERROR_QUILLON_LOGIN_FAILED))
            Accounts.TokenExpireTimestamp = 1;

        // A damaged ID has nothing to renew: she can only say who she is.
        if (command.HasError(errors.ERROR_INVALID_LOGIN_PARAMS))
            Accounts.ForgetAccount();
        EndActionWithMessage(false, "");
    }
}

/// <summary>Sets the clock by the session's time, or by the device's if there is none.</summary>
public sealed class GetSession : ServerCommandNode
{
    protected override ServerCommand CreateCommand() => Services.Commands.GetSession(HandleAnswer, HandleAnswer);

    private void HandleAnswer(ServerCommand command)
    {
        var session = command is { Status: ServerCommandStatus.Success, ExecutedOnline: true } ? (SessionData)command.Data! : null;
        var time = session?.time ?? Services.Clock.DeviceTime.ToUnixTimeSeconds();
        Services.Time.SetEpoch(time);
        EndActionWithMessage(session is not null, $"{(session is null ? "Server time failed, device" : "Server")} time is: {time}");
    }
}

/// <summary>Loads the player's game.</summary>
public sealed class GetUser : ServerCommandNode
{
    protected override ServerCommand CreateCommand()
    {
        CountProgress();
        return Services.Commands.GetUser(
            command =>
            {
                Tell("GetUserSuccess");
                EndActionWithMessage(true, Accounts.LoadUserData(command.Data));
            },
            _ =>
            {
                Tell("GetUserFailed");
                EndActionWithMessage(false, "");
            });
    }
}

/// <summary>Saves the player's game, with what she has just agreed to.</summary>
public sealed class SaveUser : ServerCommandNode
{
    protected override ServerCommand CreateCommand()
    {
        CountProgress();
        return Services.Commands.SaveUserInAccountProvider(
            Services.Settings.ServerVersion,
            (_, id) =>
            {
                Tell("SaveUserSuccess");
                CLog.Log($"Got saved userid: {id}");
                EndActionWithMessage(true, $"Returned account with id: {id}");
                CountProgress();
            },
            _ =>
            {
                Tell("SaveUserFailed");
                EndActionWithMessage(false, "Something went wrong...");
            });
    }
}
