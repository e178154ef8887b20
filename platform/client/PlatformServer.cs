/*
 * Keeps the player's identity, opens sessions, builds requests and turns their replies into
 * callbacks. A login sends the device id, reads the reply, settles who owns the save on the device
 * and then caches the reply, which later serves as the offline login. Login itself doesn't set
 * AccessToken: that happens through the property or ResumeConnection, and Protected calls throw
 * until it is done. Answer is the common way back: it fills the reply object, notes unusable
 * replies for the online check, caches the text if asked and calls the delegate.
 */
using System.Runtime.CompilerServices;
using System.Text;
using Engine;
using static Hubline.Constants;
using static Hubline.Constants.errors;

namespace Hubline;

/// <summary>
/// The client of the platform server, for a game with this save and this public data. This part: who plays, and how the session is kept.
/// </summary>
public sealed partial class PlatformServer<TGameData, TPublicData> : IPlatformServer
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    /// <summary>
    /// Worked out once from the constructor's url, so a later SetUrlBase doesn't move it.
    /// </summary>
    private readonly string _quillonLoginUrlBase;
    /// <summary>
    /// The one live save. FillLiveSave resets and overwrites this very object and hands it out in
    /// the reply, so whoever holds it sees each load.
    /// </summary>
    private readonly TGameData _gameDataInstance;
    private readonly ServerConstants _constants;
    private readonly HttpClient _http;
    private readonly CacheFiles _caches;
    private readonly Runtime _runtime;
    /// <summary>
    /// Read anew for each address, so a change holds from the next request on.
    /// </summary>
    private string _urlBase;
    /// <summary>
    /// Null until Login or ResumeConnection has been called.
    /// </summary>
    private string? _deviceId;

    public PlatformServer(
        string url,
        TGameData gameDataInstance,
        ServerConstants constants,
        HttpClient http,
        CacheFiles caches,
        Runtime runtime)
    {
        _urlBase = url;
        // Replaces the word wherever it occurs in the url, in lower case only: platform-eu becomes
        // auth-eu. A url without it is used unchanged.
        _quillonLoginUrlBase = url.Replace("platform", "auth");
        _gameDataInstance = gameDataInstance;
        _constants = constants;
        _http = http;
        _caches = caches;
        _runtime = runtime;
        // The marker file outlives the process, so a game closed offline starts offline. As
        // _wentOffline is unset then, LongEnough doesn't make it wait, and the first check with a
        // token, a network and a server that isn't known to be gone switches back.
        _isOnline = !_caches.IsFilePresent(CacheFile.OFFLINE);
    }

    /// <summary>
    /// While this is null, UseOnlineMode goes by the network and the last probe alone and never
    /// switches between online and offline.
    /// </summary>
    public string? AccessToken { get; set; }

    public bool IsAndroid() => OperatingSystem.IsAndroid();

    public bool IsAmazon() => IsAndroid() && _runtime.Device.Manufacturer == "Amazon";

    /// <summary>The address of the maker-account server stays.</summary>
    public void SetUrlBase(string url) => _urlBase = url;

    /// <summary>Goes on with a session that another client has opened, without a login.</summary>
    public void ResumeConnection(string deviceID, string accessToken) => (_deviceId, AccessToken) = (deviceID, accessToken);

    public void Login(
        string deviceId,
        string? userId,
        string? storeUserId,
        int socialType,
        string? access_token,
        string? name,
        string? email,
        ProcessLoginDelegate? loginDelegate)
    {
        // Set before the offline branch, so that requests made after an offline login carry the
        // device id too.
        _deviceId = deviceId;
        if (!UseOnlineMode())
        {
            OfflineLogin(loginDelegate);
            return;
        }

        // Sets the device id alone, not through WithCredentials, so a token left from an earlier
        // session isn't sent along.
        var request = To(Endpoints.LOGIN);
        request.SetHeader("device-id", deviceId);
        LoginAsync().Forget();

        async Task LoginAsync()
        {
            var http = await request.PostJson(Json.Write(new { userId, storeUserId, socialType, access_token, name, email }));
            // Must be read before the new login data is written below, or it would compare the
            // player with this very reply. A guest counts as known only if the last login on this
            // device had the same account id.
            var isKnownGuest = socialType == (int)AccountTypes.GUEST && LastLogin().userAccount.account_id == userId;
            var reply = new LoginData { Guest = isKnownGuest ? userId : null };
            reply.Take(http);
            NoteNonsense(http, reply);
            if (!reply.HasErrors())
            {
                // Another device may have saved since the last session. Until a load or
                // FindObstacleAsync has seen the server's game, a save asks for it first.
                _isServersGameKnown = false;
                // Must come before the write: ClaimUserData compares with the previous login. If
                // the file held the new one already, a renumbered player would never match and the
                // save on the device would be deleted.
                ClaimUserData(reply.userAccount);
                _caches.Write(CacheFile.LOGIN_DATA, http.Text);
            }

            // Runs on failure too, after the caches are up to date.
            loginDelegate?.Invoke(reply);
        }
    }

    public void GetSession(SessionDelegate sessionDelegate)
    {
        if (UseOnlineMode())
            Answer(Protected(Endpoints.SESSION).PerformGet(), new SessionData(), sessionDelegate.Invoke);
        else
            sessionDelegate(Offline(new SessionData(), OFFLINE_NOPE));
    }

    /// <summary>
    /// Needs no login, as the request is built with To. A good answer is cached and serves as the
    /// offline answer with OFFLINE_OK; without a cached one the code is OFFLINE_ERROR.
    /// </summary>
    public void GetSettings(ProcessJsonDelegate settingsDelegate)
    {
        if (UseOnlineMode())
            Answer(To(Endpoints.SETTINGS).PerformGet(), new SettingsReply(), settingsDelegate.Invoke, CacheFile.SETTINGS);
        else if (_caches.Read(CacheFile.SETTINGS) is { } settings)
            settingsDelegate(Offline(new JsonData { jsonString = settings }, OFFLINE_OK));
        else
            settingsDelegate(Offline(new JsonData(), OFFLINE_ERROR));
    }

    /// <summary>
    /// Whether to send is decided by the state of the platform server, though the request goes to
    /// the other one.
    /// </summary>
    public void LoginQuillon(string userID, ProcessQuillonLoginDelegate loginDelegate)
    {
        if (UseOnlineMode())
            Answer(AsClient(Endpoints.QUILLON_LOGIN, userID).PerformGet(), new QuillonLoginData(), loginDelegate.Invoke);
        else
            loginDelegate(Offline(new QuillonLoginData(), OFFLINE_NOPE));
    }

    public void LoginQuillonGetCode(string userID, ProcessQuillonLoginGetCodeDelegate loginDelegate)
    {
        if (UseOnlineMode())
            Answer(AsClient(Endpoints.QUILLON_LOGIN_GET_CODE, userID).PerformGet(), new QuillonLoginGetCodeData(), loginDelegate.Invoke);
        else
            loginDelegate(Offline(new QuillonLoginGetCodeData { code = "" }, OFFLINE_NOPE));
    }

    public void LoginQuillonGetOAuthToken(
        string? userID,
        string? code,
        string? redirectUri,
        string grantType,
        ProcessQuillonLoginGetOAuthTokenDelegate loginDelegate)
    {
        if (!UseOnlineMode())
        {
            loginDelegate(Offline(new QuillonLoginGetOAuthTokenData(), OFFLINE_NOPE));
            return;
        }

        // What code holds depends on the grant type: the password, the authorization code or the
        // refresh token. With refresh_token and a code of abc the form is grant_type=refresh_token
        // and refresh_token=abc. An unknown type sends grant_type alone.
        KeyValuePair<string, string?>[] form =
        [
            new("grant_type", grantType),
            .. grantType switch
            {
                "password" => [new("username", userID), new("password", code), new("scope", "all")],
                "authorization_code" => [new("code", code), new("redirect_uri", redirectUri)],
                "refresh_token" => [new("refresh_token", code)],
                _ => Array.Empty<KeyValuePair<string, string?>>(),
            },
        ];
        Answer(AsClient(Endpoints.QUILLON_LOGIN_GET_OAUTH_TOKEN).PostForm(form), new QuillonLoginGetOAuthTokenData(), loginDelegate.Invoke);
    }

    public void BindQuillon(string access_token, ProcessQuillonBindDelegate bindDelegate)
    {
        if (!UseOnlineMode())
        {
            bindDelegate(Offline(new QuillonBindData(), OFFLINE_NOPE));
            return;
        }

        // The token is the one passed in, not AccessToken, so WithCredentials isn't used.
        var request = ToQuillon(Endpoints.QUILLON_LOGIN_BIND);
        request.SetHeader("Authorization", "Bearer " + access_token);
        Answer(request.PerformGet(), new QuillonBindData(), bindDelegate.Invoke);
    }

    public void Logout() => _caches.ForgetPlayer();

    /// <summary>
    /// Changes the given reply and returns the same object. It is marked as a success even when a
    /// code says that nothing was done, so callers must look at the codes to tell the cases apart.
    /// </summary>
    private static T Offline<T>(T reply, params IEnumerable<errors> codes)
        where T : ReturnedData
    {
        reply.errors.AddRange(codes.Select(c => (int)c));
        reply.IsSuccessStatusCode = true;
        return reply;
    }

    private void OfflineLogin(ProcessLoginDelegate? loginDelegate)
    {
        var reply = LastLogin();
        // An account type of 0 counts as no remembered login and gives OFFLINE_ERROR.
        loginDelegate?.Invoke(Offline(reply, reply.userAccount.account_type == 0 ? OFFLINE_ERROR : OFFLINE_OK));
    }

    /// <returns>The last login's answer; without one an empty answer.</returns>
    private LoginData LastLogin()
    {
        var reply = new LoginData();
        if (_caches.Read(CacheFile.LOGIN_DATA) is not { } kept)
            return reply;

        // Members that can't be read are skipped and keep the values of an empty answer, so a
        // damaged file doesn't end in an exception for each bad member.
        Json.Fill(reply, kept, Lenient());
        if (Enum.IsDefined((AccountTypes)reply.userAccount.account_type))
            return reply;

        Log.Info("Login data has an invalid account type, deleting cached file.");
        _caches.DeleteCacheFile(CacheFile.LOGIN_DATA);
        // A fresh object, since the old one already holds values from the rejected file.
        return new();
    }

    /// <summary>
    /// Keeps the device's copy of the game for the account that it belongs to. A server that has lost its data makes that account anew,
    /// and then the copy is all that is left: it goes on under the new number.
    /// </summary>
    private void ClaimUserData(UserAccountStruct account)
    {
        // Nothing to do without a readable copy, or when it already belongs to this user. A copy
        // that names no user passes this check, fails the next one and is deleted.
        if (ReadDocument(CacheFile.USER_DATA) is not { userGame: { } game } local || local.user?.id == account.user_id)
            return;

        var last = LastLogin().userAccount;
        // The copy moves only if the last login used the same account and had the copy's user
        // number. Say account g7 was user 41, the copy is user 41's and the server now says 58:
        // the copy becomes 58's. Had the last login been user 40, it would be deleted.
        if (local is { user: { } user, userGameBucketsJson: { } buckets }
            && (last.account_type, last.account_id, last.user_id) == (account.account_type, account.account_id, user.id))
        {
            Log.Info($"The server knows user {user.id} as {account.user_id} now.");
            user.id = account.user_id;
            // Only the user's number changes here. The game's own id is taken from the server when
            // TakeLocal goes on from this copy.
            _caches.Write(CacheFile.USER_DATA, LocalDocument(user, game, buckets));
            return;
        }

        Log.Info(
            $"Deleting local cached user data because its user id: {local.user?.id} does not match the logged in account user id: {account.user_id}");
        _caches.ForgetGame();
    }

    /// <summary>She logs in with this account from now on, and the device's copy of the game is its own.</summary>
    private void RememberLink(UserAccountStruct account)
    {
        // Only three members are replaced. The user number must stay, because ClaimUserData
        // compares it with the owner of the copy at the next login.
        var last = LastLogin();
        last.userAccount = last.userAccount with
        {
            account_type = account.account_type,
            account_id = account.account_id,
            email = account.email,
        };
        _caches.Write(CacheFile.LOGIN_DATA, Json.Write(last));
    }

    /// <summary>Skips members that can't be read, and remembers why.</summary>
    private JsonOptions Lenient() => new() { OnError = RememberError };

    /// <summary>
    /// The message is the key, so the same error again adds no second entry.
    /// </summary>
    private void RememberError(string message) => _constants.deserialisationErrors[message] = true;

    /// <summary>
    /// The slashes are put in here, so the base must not end with one.
    /// </summary>
    private string AddressOf(string endpoint) => $"{_urlBase}/{_constants.APINAME}/api/{endpoint}";

    private RequestHandler To(string endpoint) => new(_http, _runtime.Context, AddressOf(endpoint));

    /// <summary>A call on behalf of the player, who must be logged in.</summary>
    private RequestHandler Protected(string endpoint)
    {
        // UseOnlineMode can say yes before anyone has logged in, so these checks are reached then.
        // They throw to the caller at once, before a request exists.
        if (_deviceId is null)
            throw new InvalidOperationException("Attempt to perform API call without device id.");
        if (AccessToken is null)
            throw new InvalidOperationException("Attempt to perform protected API call without login credentials.");

        return WithCredentials(To(endpoint));
    }

    /// <summary>
    /// Adds only what is known and never throws for a missing login, which suits error reports and
    /// global news.
    /// </summary>
    private RequestHandler WithCredentials(RequestHandler request)
    {
        if (_deviceId is not null)
            request.SetHeader("device-id", _deviceId);
        if (AccessToken is not null)
            request.SetHeader("Authorization", "Bearer " + AccessToken);
        return request;
    }

    private RequestHandler ToQuillon(string path, [CallerMemberName] string operation = "")
    {
        if (_quillonLoginUrlBase.Length == 0)
            throw new NotSupportedException("Quillon login not supported on this PlatformServer");

        // What follows the question mark is the player's e-mail address.
        Log.Info($"{operation}:{_quillonLoginUrlBase}{path.Split('?')[0]}");
        // Nothing is put between the base and the path, so the path must bring its own slash.
        return new(_http, _runtime.Context, _quillonLoginUrlBase + path);
    }

    /// <summary>A call of the maker-account server on behalf of the game itself.</summary>
    private RequestHandler AsClient(string path, string? player = null, [CallerMemberName] string operation = "")
    {
        // Trimmed first, then escaped, so that signs with a meaning in a query survive: " a+b "
        // becomes player_id=a%2Bb. The operation is passed on so that the log names the public
        // method and not this one.
        var request = ToQuillon(player is null ? path : $"{path}?player_id={Uri.EscapeDataString(player.Trim())}", operation);
        var client = Encoding.UTF8.GetBytes($"{_constants.OAUTH_CLIENT_ID}:{_constants.OAUTH_CLIENT_SECRET}");
        // The device's own id instead of _deviceId, which may still be null before the login.
        request.SetHeader("device-id", _runtime.Device.UniqueId);
        request.SetHeader("Authorization", "Basic " + Convert.ToBase64String(client));
        return request;
    }

    /// <param name="cache">Keeps the answer's text when nothing is wrong with it.</param>
    private void Answer<T>(Task<HttpReply> sent, T reply, Action<T> answer, CacheFile? cache = null)
        where T : ReturnedData
    {
        // The request is already under way when it gets here; this only waits for it, and the
        // caller goes on at once.
        AnswerAsync().Forget();

        async Task AnswerAsync()
        {
            var http = await sent;
            reply.Take(http);
            // Must follow Take, since it compares the success of the transfer with what the reply
            // made of it.
            NoteNonsense(http, reply);
            // Written before the delegate runs, so that it can already read the new text. A reply
            // with errors leaves the older one in place.
            if (cache is { } file && !reply.HasErrors())
                _caches.Write(file, http.Text);
            answer(reply);
        }
    }
}
