using Gatewise.ServerData;
using Quillon.Keystrand.Log;

namespace Hubline.ServerCommands;

/// <summary>Makes the commands of the game's own save and account, and has the listener watch them.</summary>
public sealed class ServerCommandFactory<TGameData, TPublicData> : IServerCommandFactory
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    private readonly ServerCommandListener _listener;
    private readonly PlatformServer<TGameData, TPublicData> _platformServer;
    private readonly AccountProvider<TGameData, TPublicData> _accountProvider;
    private readonly CommandServices _services;

    public ServerCommandFactory(
        ServerCommandListener listener,
        PlatformServer<TGameData, TPublicData> platformServer,
        AccountProvider<TGameData, TPublicData> accountProvider,
        CommandServices services)
    {
        (_listener, _platformServer, _accountProvider, _services) = (listener, platformServer, accountProvider, services);
        _accountProvider.OnLogoutRequested += () =>
            Logout(_ => CLog.Log("game logout succeeded"), _ => CLog.Log("game logout failed")).Execute();
    }

    public ServerCommand GetAccounts(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new GetAccounts(onSuccess, onFail, _services));

    public ServerCommand AddAccount(UserAccountStruct userAccount, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new AddAccount(userAccount, onSuccess, onFail, _services));

    public ServerCommand EraseAccountData(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new EraseAccountData(onSuccess, onFail, _services));

    public ServerCommand AddHC(string source, int amount, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new AddHC(source, amount, onSuccess, onFail, _services));

    public ServerCommand AddHC(
        string source, int amount, int lastTransaction, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new AddHC(source, amount, lastTransaction, onSuccess, onFail, _services));

    public ServerCommand CheckMailbox(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new CheckMailbox(onSuccess, onFail, _services));

    public ServerCommand CreateMail(string mailBody, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new CreateMail(mailBody, onSuccess, onFail, _services));

    public ServerCommand CheckNews(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new CheckNews(onSuccess, onFail, _services));

    public ServerCommand CouponRedeem(string couponCode, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new CouponRedeem(couponCode, onSuccess, onFail, _services));

    public ServerCommand GetSession(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new GetSession(onSuccess, onFail, _services));

    public ServerCommand GetSettings(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new GetSettings(onSuccess, onFail, _services));

    public ServerCommand GetUser(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new GetUser<TGameData, TPublicData>(onSuccess, onFail, _platformServer, _services));

    public ServerCommand InitialiseHCBalance(
        string source, int startBalance, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new InitialiseHCBalance(source, startBalance, onSuccess, onFail, _services));

    public ServerCommand Login(
        string deviceId,
        string? userId,
        string? storeUserId,
        int socialType,
        string? accessToken,
        string? name,
        string? email,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail) =>
        Watched(new Login(deviceId, userId, storeUserId, socialType, accessToken, name, email, onSuccess, onFail, _services));

    public ServerCommand LoginQuillon(string userID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new LoginQuillon(userID, onSuccess, onFail, _services));

    public ServerCommand LoginQuillonGetCode(string userID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new LoginQuillonGetCode(userID, onSuccess, onFail, _services));

    public ServerCommand LoginQuillonGetOAuthToken(
        string? userID,
        string? code,
        string? redirectUri,
        string grantType,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail) =>
        Watched(new LoginQuillonGetOAuthToken(userID, code, redirectUri, grantType, onSuccess, onFail, _services));

    public ServerCommand BindQuillon(string accessToken, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new BindQuillon(accessToken, onSuccess, onFail, _services));

    public ServerCommand Logout(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new Logout(onSuccess, onFail, _services));

    public ServerCommand MarkAsRead(int id, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new MarkAsRead(id, onSuccess, onFail, _services));

    public ServerCommand MarkListAsRead(List<int> ids, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new MarkListAsRead(ids, onSuccess, onFail, _services));

    public ServerCommand PublicCounterCheck(string counterKey, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new PublicCounterCheck(counterKey, onSuccess, onFail, _services));

    public ServerCommand PublicCounterIncrement(
        string counterKey, int increment, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new PublicCounterIncrement(counterKey, increment, onSuccess, onFail, _services));

    public ServerCommand PublicCountersCheckAll(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new PublicCountersCheckAll(onSuccess, onFail, _services));

    public ServerCommand RecoverUser(string deviceID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new RecoverUser(deviceID, onSuccess, onFail, _services));

    public ServerCommand SaveUser(
        User? user,
        UserGame<TPublicData> userGame,
        string userGameBucketsJson,
        int expectedServerVersion,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail) =>
        Watched(new SaveUser<TGameData, TPublicData>(
            user, userGame, userGameBucketsJson, expectedServerVersion, onSuccess, onFail, _platformServer, _services));

    public ServerCommand SaveUser(
        User? user,
        UserGame<TPublicData> userGame,
        TGameData userGameBuckets,
        int expectedServerVersion,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail) =>
        SaveUser(user, userGame, userGameBuckets.ToJson(), expectedServerVersion, onSuccess, onFail);

    public ServerCommand SaveUserInAccountProvider(
        int expectedServerVersion, Action<ServerCommand, uint> onSuccess, Action<ServerCommand> onFail)
    {
        var player = _accountProvider.GetLocalUserData();
        return SaveUser(player.user, player.userGame!, _accountProvider.GetGameData(), expectedServerVersion, Saved, onFail);

        void Saved(ServerCommand command)
        {
            var id = ((ReturnedUserData<TGameData, TPublicData>)command.Data!).userGame?.id ?? 0;
            if (id != _accountProvider.GetLocalSaveUserGameID())
                _accountProvider.SetLocalSaveUserGameID(id);
            onSuccess(command, id);
        }
    }

    public ServerCommand SpendHC(string item, int cost, int quantity, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new SpendHC(item, cost, quantity, onSuccess, onFail, _services));

    public ServerCommand SpendHC(
        string item,
        int cost,
        int quantity,
        int lastTransaction,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail) =>
        Watched(new SpendHC(item, cost, quantity, lastTransaction, onSuccess, onFail, _services));

    public ServerCommand SubscribeToNewsletter(
        string email, string language, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new SubscribeToNewsletter(email, language, onSuccess, onFail, _services));

    public ServerCommand SubscribeToNewsletterWithListID(
        string email,
        string language,
        int listID,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail) =>
        Watched(new SubscribeToNewsletterWithListID(email, language, listID, onSuccess, onFail, _services));

    public ServerCommand SetDisplayDetails(
        string? displayName,
        string? displayPicture,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail) =>
        Watched(new SetDisplayDetails(displayName, displayPicture, onSuccess, onFail, _services));

    public ServerCommand GetFriends(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new GetFriends(onSuccess, onFail, _services));

    public ServerCommand GetFriendCode(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new GetFriendCode(onSuccess, onFail, _services));

    public ServerCommand AddFriend(string friendCode, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new AddFriend(friendCode, onSuccess, onFail, _services));

    public ServerCommand RemoveFriend(string friendUserID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail) =>
        Watched(new RemoveFriend(friendUserID, onSuccess, onFail, _services));

    /// <summary>Has a command watched that was made elsewhere.</summary>
    public void ListenToCommandLifeCycle(ServerCommand command) => _listener.ListenTo(command);

    private ServerCommand Watched(ServerCommand command)
    {
        ListenToCommandLifeCycle(command);
        return command;
    }
}
