namespace Hubline;

/// <summary>
/// The client of the platform server. Each call returns at once and answers later through its delegate, on the frame loop;
/// without the server it answers from what the device keeps.
/// </summary>
public interface IPlatformServer
{
    /// <summary>
    /// The game has gone on here without the server, and on another device with it. Only the player knows which of the two counts.
    /// </summary>
    event Action<GameChoice>? OnGameChoiceRequired;

    /// <summary>The session's token, from the answer to the login.</summary>
    string? AccessToken { get; set; }

    bool IsAndroid();
    bool IsAmazon();

    void LogError(ErrorLog log);

    void GetAccounts(GetAccountsDelegate getAccountsDelegate);
    void AddAccount(UserAccountStruct userAccount, EmptyDataDelegate addAccountDelegate);
    void EraseAccountData(ProcessJsonDelegate eraseDelegate);

    void AddHC(string source, int amount, int last_transaction, HCTransactionDelegate transactionDelegate);
    void AddHC(string source, int amount, HCTransactionDelegate transactionDelegate);
    void SpendHC(string item, int cost, int quantity, HCTransactionDelegate transactionDelegate);
    void SpendHC(string item, int cost, int quantity, int last_transaction, HCTransactionDelegate transactionDelegate);

    void CheckMailbox(ProcessMailboxDelegate mailboxDelegate);
    void CreateMail(string mailBody, EmptyDataDelegate createMailDelegate);
    void MarkAsRead(int id, EmptyDataDelegate mailReadDelegate);
    void MarkListAsRead(List<int> ids, EmptyDataDelegate mailReadDelegate);
    void CheckNews(ProcessNewsDelegate newsDelegate);
    void CouponRedeem(string couponCode, EmptyDataDelegate counterDelegate);

    void GetSession(SessionDelegate sessionDelegate);
    void GetSettings(ProcessJsonDelegate settingsDelegate);
    void InitialiseHCBalance(string source, int start_balance, HCTransactionDelegate transactionDelegate);
    void Login(
        string deviceId,
        string? userId,
        string? storeUserId,
        int socialType,
        string? access_token,
        string? name,
        string? email,
        ProcessLoginDelegate? loginDelegate);
    void LoginQuillon(string userID, ProcessQuillonLoginDelegate loginDelegate);
    void LoginQuillonGetCode(string userID, ProcessQuillonLoginGetCodeDelegate loginDelegate);
    void LoginQuillonGetOAuthToken(
        string? userID, string? code, string? redirectUri, string grantType, ProcessQuillonLoginGetOAuthTokenDelegate loginDelegate);
    void BindQuillon(string access_token, ProcessQuillonBindDelegate bindDelegate);

    /// <summary>Deletes what the device keeps of the player: answers of the server, and calls that wait for it.</summary>
    void Logout();

    void PublicCounterCheck(string counterKey, ProcessPublicCounterDelegate counterDelegate);
    void PublicCountersCheckAll(ProcessPublicCountersListDelegate counterDelegate);
    void PublicCounterIncrement(string counterKey, int increment, ProcessPublicCounterDelegate counterDelegate);
    void SubcribeToNewsletter(string email, string lang, SubscriptionDelegate subDelegate);
    void SubscribeToNewsletter(string email, string lang, int list_id, SubscriptionDelegate subDelegate);
    void SetDisplayDetails(string? display_name, string? display_picture, EmptyDataDelegate setDisplayDelegate);

    bool IsDeviceConnectedToANetwork();

    /// <summary>Whether the client sends its calls.</summary>
    bool IsOnline();

    /// <summary>As <see cref="IsOnline"/>, but it first goes online or offline as the network has come or gone.</summary>
    bool UseOnlineMode();

    /// <summary>Asks the server whether it is there, and goes online or offline by its answer.</summary>
    void CheckConnectionStatus();

    /// <inheritdoc cref="CheckConnectionStatus"/>
    Task CheckConnectionStatusAsync();

    void Subscribe(IOfflineSubscribable subscribable);

    void Unsubscribe(IOfflineSubscribable subscribable);

    void RecoverUser(string _deviceId, ProcessRecoveredUsersDelegate<IServerPublicData> recoveredUsersDelegte);

    void GetSupportTickets(Action<SupportTicketsData> answer);

    /// <summary>As <see cref="GetSupportTickets"/>, and the replies count as seen.</summary>
    void ReadSupportTickets(Action<SupportTicketsData> answer);

    /// <param name="fields">What the desk should know beside the text.</param>
    void CreateSupportTicket(string text, IReadOnlyDictionary<string, string> fields, Action<SupportTicketsData> answer);

    void GetFriendCode(ProcessFriendCodeDelegate friendCodeDelegate);
    void AddFriend(string code, EmptyDataDelegate addFriendDelegate);
    void RemoveFriend(string friend_user_id, EmptyDataDelegate removeFriendDelegate);
    void GetFriends(ProcessFriendsDelegate<IServerPublicData> friendsDelegate);
}

/// <summary>Two ways in which one game has gone on.</summary>
/// <param name="Answer">Takes whether the device's own counts. The other one is given up.</param>
public sealed record GameChoice(UserGame<IServerPublicData> OnDevice, UserGame<IServerPublicData> OnServer, Action<bool> Answer);

/// <summary>Follows whether the client is online.</summary>
public interface IOfflineSubscribable
{
    void GoOnline();
    void GoOffline();
}
