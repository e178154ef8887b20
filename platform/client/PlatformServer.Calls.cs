/*
 * Turns feature calls into a request to the server or an immediate offline answer, as
 * UseOnlineMode decides. Plain reads and writes go through Get and Post, which take an empty reply
 * object, have it filled and hand it to the caller's delegate. Currency bookings, mail marks and
 * error reports can wait offline in cache files, which GoOnline later empties and sends record by
 * record. Requests built with Protected need a device id and an access token first; without them
 * the public method throws and the delegate isn't called.
 */
using Engine;
using static Hubline.Constants.errors;

namespace Hubline;

/// <summary>This part: currency, mail, news, counters, coupons, newsletter, accounts, friends and error reports.</summary>
public sealed partial class PlatformServer<TGameData, TPublicData>
{
    /// <summary>
    /// So many bytes of reports wait for the server: each holds the whole save, and a fault that comes again and again would fill the
    /// device.
    /// </summary>
    private const int MAX_WAITING_REPORTS = 4 * 1024 * 1024;

    /// <summary>
    /// Built with WithCredentials instead of Protected, so that a fault before the login can be
    /// reported too: the headers are added only as far as their values are known.
    /// </summary>
    public void LogError(ErrorLog log)
    {
        // The size is checked before the report is added, so the file can pass the limit by one
        // report. After that, new reports are dropped until the queue has been taken.
        if (UseOnlineMode())
            WithCredentials(To(Endpoints.LOG)).PostJson(Json.Write(log)).Forget();
        else if (_caches.SizeOf(CacheFile.ERROR_LOG) < MAX_WAITING_REPORTS)
            Queue(log, CacheFile.ERROR_LOG);
    }

    /// <summary>
    /// Sends 0 as the last transaction, for callers that don't keep track of it.
    /// </summary>
    public void SpendHC(string item, int cost, int quantity, HCTransactionDelegate transactionDelegate) =>
        SpendHC(item, cost, quantity, 0, transactionDelegate);

    /// <summary>
    /// Callers give the cost as a positive number and the sign is turned here: a cost of 50 is
    /// booked as -50. The record is made by a function because Book decides which last transaction
    /// goes into it.
    /// </summary>
    public void SpendHC(string item, int cost, int quantity, int last_transaction, HCTransactionDelegate transactionDelegate) =>
        Book(
            Endpoints.SPEND_HC,
            last => new SpendHC { item = item, cost = -cost, quantity = quantity, last_transaction = last },
            last_transaction,
            CacheFile.SPEND_HC,
            transactionDelegate);

    public void AddHC(string source, int amount, HCTransactionDelegate transactionDelegate) =>
        AddHC(source, amount, 0, transactionDelegate);

    /// <summary>
    /// The amount keeps its sign, unlike the cost in SpendHC.
    /// </summary>
    public void AddHC(string source, int amount, int last_transaction, HCTransactionDelegate transactionDelegate) =>
        Book(
            Endpoints.ADD_HC,
            last => new AddHC { source = source, amount = amount, last_transaction = last },
            last_transaction,
            CacheFile.ADD_HC,
            transactionDelegate);

    /// <summary>
    /// The record has no last transaction, so the function ignores the number that Book hands it.
    /// </summary>
    public void InitialiseHCBalance(string source, int start_balance, HCTransactionDelegate transactionDelegate) =>
        Book(Endpoints.INIT_HC, _ => new AddHC { source = source, amount = start_balance }, 0, CacheFile.INIT_HC, transactionDelegate);

    /// <summary>
    /// No offline code is given, so offline the caller gets an empty list object without any code.
    /// The two calls below answer with OFFLINE_NOPE instead.
    /// </summary>
    public void GetSupportTickets(Action<SupportTicketsData> answer) => Get(Endpoints.SUPPORT_TICKETS, new SupportTicketsData(), answer);

    public void ReadSupportTickets(Action<SupportTicketsData> answer) =>
        Post(Endpoints.SUPPORT_READ, "{}", new SupportTicketsData(), answer, OFFLINE_NOPE);

    /// <summary>
    /// The parameter names double as the member names of the JSON body, so renaming one changes
    /// what is sent. The same holds for the other anonymous objects here.
    /// </summary>
    public void CreateSupportTicket(string text, IReadOnlyDictionary<string, string> fields, Action<SupportTicketsData> answer) =>
        Post(Endpoints.SUPPORT_TICKETS, Json.Write(new { text, fields }), new SupportTicketsData(), answer, OFFLINE_NOPE);

    public void CheckMailbox(ProcessMailboxDelegate mailboxDelegate) =>
        Get(Endpoints.CHECK_MAILBOX, new MailboxData(), mailboxDelegate.Invoke);

    /// <summary>
    /// The body is sent as it stands, so the caller must pass finished JSON.
    /// </summary>
    public void CreateMail(string mailBody, EmptyDataDelegate createMailDelegate) =>
        Answer(Protected(Endpoints.CREATE_MAIL).PostJson(mailBody), new EmptyData(), createMailDelegate.Invoke);

    /// <summary>Offline the mark is queued, and nobody hears of it.</summary>
    public void MarkAsRead(int id, EmptyDataDelegate mailReadDelegate)
    {
        // The queued record holds the bare id. Its request body is only made by TakeQueues, with
        // the same MailMark that is used here.
        if (UseOnlineMode())
            Answer(Protected(Endpoints.READ_MAIL).PostJson(MailMark(id)), new EmptyData(), mailReadDelegate.Invoke);
        else
            Queue(new MarkAsRead { id = id }, CacheFile.MARK_READ);
    }

    /// <inheritdoc cref="MarkAsRead"/>
    public void MarkListAsRead(List<int> ids, EmptyDataDelegate mailReadDelegate)
    {
        // The whole list goes out in one request. Offline it becomes one record in the queue that
        // single marks use too; TakeQueues tells them apart by looking for "id" first and then for
        // "ids".
        if (UseOnlineMode())
            Answer(Protected(Endpoints.READ_MAIL).PostJson(MailMark(ids)), new EmptyData(), mailReadDelegate.Invoke);
        else
            Queue(new MarkListAsRead { ids = ids }, CacheFile.MARK_READ);
    }

    public void CheckNews(ProcessNewsDelegate newsDelegate)
    {
        if (!UseOnlineMode())
        {
            newsDelegate(Offline(new NewsData()));
            return;
        }

        // Global news has a server address of its own, so To can't build the request. It also
        // works without a login, since WithCredentials leaves out what is missing, whereas the
        // game's own news goes through Protected and throws then.
        var request = _constants.USE_GLOBAL_NEWS
            ? WithCredentials(
                new(_http, _runtime.Context, $"{_constants.GLOBAL_NEWS_SERVER_URL}/{_constants.APINAME}/api/{Endpoints.GLOBAL_NEWS}"))
            : Protected(Endpoints.NEWS);
        Answer(request.PerformGet(), new NewsData(), newsDelegate.Invoke);
    }

    public void CouponRedeem(string couponCode, EmptyDataDelegate counterDelegate)
    {
        // Json.Write adds the quotes and escapes the text, so none belong around the placeholder.
        // A code of a"b becomes {"code": "a\"b"}.
        var body = $"{{\"code\": {Json.Write(couponCode)}}}";
        Log.Info($"Sending to {AddressOf(Endpoints.COUPON_REDEEM)}: {body}");
        Post(Endpoints.COUPON_REDEEM, body, new EmptyData(), counterDelegate.Invoke, OFFLINE_ERROR);
    }

    public void PublicCounterCheck(string counterKey, ProcessPublicCounterDelegate counterDelegate) =>
        Post(Endpoints.COUNTER_CHECK, $"{{\"counter_key\": {Json.Write(counterKey)}}}", new PublicCounterData(), counterDelegate.Invoke);

    /// <summary>
    /// Uses the same endpoint as the check of one counter; the empty object, without a counter_key,
    /// asks for the whole list, and the reply type differs to match.
    /// </summary>
    public void PublicCountersCheckAll(ProcessPublicCountersListDelegate counterDelegate) =>
        Post(Endpoints.COUNTER_CHECK, "{}", new PublicCountersListData(), counterDelegate.Invoke);

    /// <summary>
    /// For the key wins and an increment of 3 the body is {"counter_key": "wins", "increment": 3}.
    /// Offline the increment isn't queued: the delegate gets an empty counter.
    /// </summary>
    public void PublicCounterIncrement(string counterKey, int increment, ProcessPublicCounterDelegate counterDelegate) => Post(
        Endpoints.COUNTER_INCREMENT,
        $"{{\"counter_key\": {Json.Write(counterKey)}, \"increment\": {Json.Write(increment)}}}",
        new PublicCounterData(),
        counterDelegate.Invoke);

    public void SubcribeToNewsletter(string email, string lang, SubscriptionDelegate subDelegate) =>
        Post(Endpoints.SUBSCRIBE, Json.Write(new { email, lang }), new SubscriptionData(), subDelegate.Invoke, OFFLINE_NOPE);

    /// <summary>
    /// Differs from the method above only in naming the list in the body.
    /// </summary>
    public void SubscribeToNewsletter(string email, string lang, int list_id, SubscriptionDelegate subDelegate) =>
        Post(Endpoints.SUBSCRIBE, Json.Write(new { email, lang, list_id }), new SubscriptionData(), subDelegate.Invoke, OFFLINE_NOPE);

    public void GetAccounts(GetAccountsDelegate getAccountsDelegate) =>
        Get(Endpoints.GET_ACCOUNTS, new GetAccountsData(), getAccountsDelegate.Invoke, OFFLINE_NOPE);

    public void AddAccount(UserAccountStruct userAccount, EmptyDataDelegate addAccountDelegate)
    {
        Post(Endpoints.ADD_ACCOUNT, Json.Write(userAccount), new EmptyData(), HandleAnswer, OFFLINE_NOPE);

        void HandleAnswer(EmptyData reply)
        {
            // The link is stored before the delegate runs, so a login started from there already
            // finds the new account in the cached login data. After an error the old login data
            // stays.
            if (!reply.HasErrors())
                RememberLink(userAccount);
            addAccountDelegate(reply);
        }
    }

    /// <summary>
    /// Asks the server only; the save and the login data in the device's cache aren't touched here.
    /// </summary>
    public void EraseAccountData(ProcessJsonDelegate eraseDelegate) =>
        Get(Endpoints.ERASE_DATA, new JsonData(), eraseDelegate.Invoke, OFFLINE_NOPE);

    public void SetDisplayDetails(string? display_name, string? display_picture, EmptyDataDelegate setDisplayDelegate) => Post(
        Endpoints.SET_DISPLAY_DETAILS,
        Json.Write(new { display_name, display_picture }),
        new EmptyData(),
        setDisplayDelegate.Invoke,
        OFFLINE_NOPE);

    /// <summary>
    /// The reply is read with the game's concrete type, since an interface can't be created from
    /// JSON, and is turned into the interface form only for the delegate.
    /// </summary>
    public void GetFriends(ProcessFriendsDelegate<IServerPublicData> friendsDelegate) =>
        Get(Endpoints.FRIENDS_GET, new FriendsData<TPublicData>(), reply => friendsDelegate(reply.AsGeneric()), OFFLINE_NOPE);

    public void GetFriendCode(ProcessFriendCodeDelegate friendCodeDelegate) =>
        Get(Endpoints.FRIEND_CODE, new FriendCodeData(), friendCodeDelegate.Invoke, OFFLINE_NOPE);

    /// <summary>
    /// The endpoint takes a list of codes, so the single one is wrapped in an array.
    /// </summary>
    public void AddFriend(string code, EmptyDataDelegate addFriendDelegate) =>
        Post(
            Endpoints.FRIENDS_LINK,
            Json.Write(new { friend_codes = new[] { code } }),
            new EmptyData(),
            addFriendDelegate.Invoke,
            OFFLINE_NOPE);

    public void RemoveFriend(string friend_user_id, EmptyDataDelegate removeFriendDelegate) =>
        Post(Endpoints.FRIEND_REMOVE, Json.Write(new { friend_user_id }), new EmptyData(), removeFriendDelegate.Invoke, OFFLINE_NOPE);

    /// <summary>
    /// Takes a number, a list or a JSON value from the queue: 7 gives "mail_item_id": 7, and a list
    /// of 7 and 8 gives an array under the same name.
    /// </summary>
    private static string MailMark(object? ids) => $"{{ \"mail_item_id\": {Json.Write(ids)} }}";

    /// <summary>Offline the booking waits in its queue, and that counts as done.</summary>
    private void Book(
        string endpoint, Func<int, QueuedRequest> record, int lastTransaction, CacheFile queue, HCTransactionDelegate transactionDelegate)
    {
        if (UseOnlineMode())
        {
            Answer(Protected(endpoint).PostJson(Json.Write(record(lastTransaction))), new HCTransactionData(), transactionDelegate.Invoke);
            return;
        }

        // The queued record carries 0, whatever number the caller gave: a cost of 50 after
        // transaction 812 waits as cost -50 with last_transaction 0.
        Queue(record(0), queue);
        // The delegate runs before Book returns, and its data holds nothing from the server;
        // OFFLINE_OK tells the caller so.
        transactionDelegate(Offline(new HCTransactionData(), OFFLINE_OK));
    }

    /// <param name="offlineCodes">What the answer carries when the server isn't asked.</param>
    private void Get<T>(string endpoint, T reply, Action<T> answer, params IReadOnlyList<Constants.errors> offlineCodes)
        where T : ReturnedData
    {
        // Offline the answer comes before this method returns, online only after the reply has
        // arrived. Callers must cope with both orders.
        if (UseOnlineMode())
            Answer(Protected(endpoint).PerformGet(), reply, answer);
        else
            answer(Offline(reply, offlineCodes));
    }

    /// <inheritdoc cref="Get{T}"/>
    private void Post<T>(string endpoint, string body, T reply, Action<T> answer, params IReadOnlyList<Constants.errors> offlineCodes)
        where T : ReturnedData
    {
        // Offline the body is dropped, not queued. A call that must reach the server later needs
        // Queue and a matching line in TakeQueues.
        if (UseOnlineMode())
            Answer(Protected(endpoint).PostJson(body), reply, answer);
        else
            answer(Offline(reply, offlineCodes));
    }
}
