namespace Hubline.ServerCommands;

/// <summary>
/// Makes every call of the platform server as a command that is watched but not yet executed.
/// </summary>
public interface IServerCommandFactory
{
    ServerCommand GetAccounts(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand AddAccount(UserAccountStruct userAccount, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand EraseAccountData(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand AddHC(string source, int amount, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand AddHC(string source, int amount, int lastTransaction, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand CheckMailbox(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);

    /// <param name="mailBody">An <see cref="OutMailItem"/> as JSON.</param>
    ServerCommand CreateMail(string mailBody, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand CheckNews(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand CouponRedeem(string couponCode, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand GetSession(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand GetSettings(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand GetUser(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand InitialiseHCBalance(string source, int startBalance, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);

    /// <param name="socialType">A value of <see cref="Hubline.Constants.AccountTypes"/>.</param>
    ServerCommand Login(
        string deviceId,
        string? userId,
        string? storeUserId,
        int socialType,
        string? accessToken,
        string? name,
        string? email,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail);
    ServerCommand LoginQuillon(string userID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand LoginQuillonGetCode(string userID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);

    /// <param name="grantType">
    /// "password", "authorization_code" or "refresh_token"; the last two don't need <paramref name="userID"/>.
    /// </param>
    ServerCommand LoginQuillonGetOAuthToken(
        string? userID,
        string? code,
        string? redirectUri,
        string grantType,
        Action<ServerCommand> onSuccess,
        Action<ServerCommand> onFail);
    ServerCommand BindQuillon(string accessToken, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);

    /// <summary>Forgets what the device keeps of the player.</summary>
    ServerCommand Logout(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand MarkAsRead(int id, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand MarkListAsRead(List<int> ids, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand PublicCounterCheck(string counterKey, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand PublicCounterIncrement(string counterKey, int increment, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand PublicCountersCheckAll(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand RecoverUser(string deviceID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);

    /// <summary>Saves the account's game as it is now. The success also tells the user game id.</summary>
    ServerCommand SaveUserInAccountProvider(int expectedServerVersion, Action<ServerCommand, uint> onSuccess, Action<ServerCommand> onFail);
    ServerCommand SpendHC(string item, int cost, int quantity, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand SpendHC(
        string item, int cost, int quantity, int lastTransaction, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand SubscribeToNewsletter(string email, string language, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand SubscribeToNewsletterWithListID(
        string email, string language, int listID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand SetDisplayDetails(
        string? displayName, string? displayPicture, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand GetFriends(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand GetFriendCode(Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand AddFriend(string friendCode, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
    ServerCommand RemoveFriend(string friendUserID, Action<ServerCommand> onSuccess, Action<ServerCommand> onFail);
}
