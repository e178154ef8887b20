using Engine;
using Gatewise.Interfaces;
using Hubline;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;
using static Hubline.Constants;

namespace Gatewise.ServerData;

/// <summary>What an account provider works with.</summary>
public sealed record AccountServices(
    Device Device,
    Preferences Preferences,
    ServerConstants Constants,
    ReturnedDataSerialiser Serialiser,
    CacheFiles Caches,
    FileWriter Writer,
    KeyChainManager KeyChain,
    AnalyticsManager Analytics);

/// <inheritdoc cref="IAccountProvider"/>
public class AccountProvider<TGameData, TPublicData>(TGameData gameData, AccountServices services) : IAccountProvider
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    public const string UNCONFIRMED_EMAIL_KEY = "QUILLON_EMAIL_UNCONFIRMED";
    public const string OFFLINE_GAME_FILE_NAME = "WorldInstance.json";

    private UserData<TPublicData> _localUserData;
    private bool _accountSelected;

    public event Action<string>? OnQuillonLoginPendingEmailConfirmation;
    public event Action<bool>? OnEmailConfirmationResolved;
    public event Action? OnAccountSelected;
    public event Action? OnAccountRequired;

    /// <summary>Everything that the device keeps of the player's game must go.</summary>
    public event Action? OnLogoutRequested;

    public List<UserData<IServerPublicData>>? ExistingAccounts { get; set; } = [];

    public string? AccessToken
    {
        get => _localUserData.userAccount.access_token;
        set => _localUserData.userAccount.access_token = value;
    }

    public string? RefreshToken
    {
        get => _localUserData.userAccount.refresh_token;
        set => _localUserData.userAccount.refresh_token = value;
    }

    public long TokenExpireTimestamp
    {
        get => _localUserData.userAccount.token_expire_time;
        set => _localUserData.userAccount.token_expire_time = value;
    }

    public bool IsDataCleared => gameData.DataCleared;

    private string FilePath => Path.Combine(services.Device.DataFolder, services.Constants.LOCAL_SAVE_FILE_NAME);

    private User User => _localUserData.user ??= new();

    private UserGame<TPublicData> UserGame => _localUserData.userGame ??= new();

    /// <summary>Takes the device's account, or makes a guest without asking the player.</summary>
    public void Start()
    {
        if (LoadLocalSave())
            return;

        CLog.Log("Couldn't find a local save file");
        CreateNewGuestAccount();
    }

    /// <summary>Fills the save from a readable file in the game's folder, for developers.</summary>
    /// <returns>Whether there is such a file.</returns>
    public bool LoadGameDataOffline()
    {
        var path = Path.Combine(services.Device.DataFolder, OFFLINE_GAME_FILE_NAME);
        if (!File.Exists(path))
            return false;

        UpdateGameDataFromJson(File.ReadAllText(path));
        return true;
    }

    public void UpdateGameDataFromJson(string json) => gameData.FromJsonOverwrite(json);

    public void CreateNewGuestAccount()
    {
        _localUserData = default;
        services.Analytics.IsNewUser = true;
        SetLocalSaveAccountID(Guid.NewGuid().ToString(), (int)AccountTypes.GUEST);
    }

    public void LoginQuillonPlatform(string emailAddr, string? tokenType, string? accessToken, string? refreshToken, long tokenExpireTime)
    {
        _localUserData = new() { user = new() { email = emailAddr, emailVerified = true } };
        BindQuillonPlatfrom(Guid.NewGuid().ToString(), emailAddr, tokenType, accessToken, refreshToken, tokenExpireTime);
    }

    public void BindQuillonPlatfrom(
        string accountID, string emailAddr, string? tokenType, string? accessToken, string? refreshToken, long tokenExpireTime)
    {
        _localUserData.userAccount.token_type = tokenType;
        (AccessToken, RefreshToken, TokenExpireTimestamp) = (accessToken, refreshToken, tokenExpireTime);
        SetLocalSaveAccountID(accountID, (int)AccountTypes.QUILLON_LOGIN);
    }

    /// <summary>The token isn't kept: it is good for this one sign-in only.</summary>
    public void LoginAppleAccount(string? token, string accountID, string? profileName, string? email)
    {
        _localUserData = new() { user = new() { username = string.IsNullOrEmpty(profileName) ? "Guest" : profileName } };
        if (!string.IsNullOrEmpty(email))
            (User.email, User.emailVerified) = (email, true);
        SetLocalSaveAccountID(accountID, (int)AccountTypes.APPLE);
    }

    public void BindAppleAccount(string? token, string accountID, string? profileName, string? email)
    {
        (User.username, User.email, User.emailVerified) = (profileName, email, !string.IsNullOrEmpty(email));
        AccessToken = token;
        SetLocalSaveAccountID(accountID, (int)AccountTypes.APPLE);
    }

    public bool GetAccount()
    {
        if (_accountSelected)
            return true;

        OnAccountRequired?.Invoke();
        return false;
    }

    public void SetAccount()
    {
        _accountSelected = true;
        OnAccountSelected?.Invoke();
    }

    public bool IsAccountSelected() => _accountSelected;

    public void Invalidate()
    {
        ForgetAccount();
        DeleteCachedSaveFiles();
    }

    public void ForgetAccount()
    {
        CLog.Log($"Invalidate accounts. Deleting {FilePath}");
        var path = services.Writer.Settled(FilePath);
        SafeFile.Delete(path);
        SafeFile.Delete(SafeFile.Aside(path));
        ExistingAccounts = null;
        _accountSelected = false;
        _localUserData = default;
        services.KeyChain.ClearUserID();
    }

    public void DeleteCachedSaveFiles() => OnLogoutRequested?.Invoke();

    /// <summary>The device keeps an account.</summary>
    public bool LocalSaveExists() => File.Exists(services.Writer.Settled(FilePath));

    public bool LoadLocalSave()
    {
        if (Read() is { } kept)
            _localUserData = kept;
        else if (services.KeyChain.HasUserIDStored())
            (
                _localUserData.userAccount.account_id,
                _localUserData.userAccount.account_type) = (services.KeyChain.GetUserID(), (int)AccountTypes.GUEST);
        else
            return false;

        SetAccount();
        return true;
    }

    public int GetAccountType() => _localUserData.userAccount.account_type;

    public UserAccountStruct? GetMakerAccountLeftHere() =>
        LastLogin() is { account_type: (int)AccountTypes.QUILLON_LOGIN } account && services.Caches.Read(CacheFile.USER_DATA) is not null
            ? account
            : null;

    public string? GetUserName() => _localUserData.user?.username;

    public string? GetEmail() => _localUserData.user?.email;

    public string? GetLocalSaveAccountID() => _localUserData.userAccount.account_id;

    /// <summary>The name in the account's own record, as the server last told it.</summary>
    public string? GetLocalSaveUsername() => _localUserData.userAccount.username;

    public string? GetLocalSaveEmail() => _localUserData.userAccount.email;

    public string? GetLocalSaveDisplayPicture() => _localUserData.userAccount.display_picture;

    public uint GetLocalSaveSequence() => UserGame.save_seq;

    public uint GetLocalSaveUserGameID() => UserGame.id;

    public string? GetLocalSaveUserID() => _localUserData.userAccount.user_id;

    public uint GetStartedOn() => UserGame.created_on;

    public uint GetUpdatedOn() => UserGame.updated_on;

    public string GetDeviceID() => services.Device.UniqueId;

    public bool GetGDPRConsent() => UserGame.gdpr_acceptance;

    public void SetGDPRConsent(bool consent)
    {
        UserGame.gdpr_acceptance = consent;
        Write();
    }

    public void SetLocalSaveAccountID(string? accountID, int accountType)
    {
        (_localUserData.userAccount.account_id, _localUserData.userAccount.account_type) = (accountID, accountType);
        if (accountType == (int)AccountTypes.GUEST && accountID is not null)
            services.KeyChain.StoreUserID(accountID);
        Write();
    }

    public void SetLocalSaveSequence(uint count)
    {
        UserGame.save_seq = count;
        Write();
    }

    /// <summary>
    /// Takes over the server's record of the game. The number of the save never falls, and what others may know of the player can have
    /// changed since it was sent.
    /// </summary>
    public void SetLocalSaveUserGame(UserGame<TPublicData> userGame)
    {
        userGame.@public = UserGame.@public ?? userGame.@public;
        userGame.save_seq = Math.Max(userGame.save_seq, GetLocalSaveSequence());
        _localUserData.userGame = userGame;
        Write();
    }

    public void SetLocalSaveUserGameID(uint userGameID)
    {
        CLog.Log($"Setting local UserGameID:{userGameID}");
        UserGame.id = userGameID;
        Write();
    }

    public void SetLocalSaveUserID(string? userID)
    {
        _localUserData.userAccount.user_id = userID;
        Write();
    }

    public void SetLocalSaveUsername(string? username)
    {
        _localUserData.userAccount.username = username;
        Write();
    }

    public void SetLocalSaveEmail(string? email)
    {
        _localUserData.userAccount.email = email;
        Write();
    }

    public void SetLocalSaveDisplayPicture(string? displayPicture)
    {
        _localUserData.userAccount.display_picture = displayPicture;
        Write();
    }

    public virtual string LoadUserData(ReturnedData? reply)
    {
        if (reply is not ReturnedUserData<TGameData, TPublicData> { userGame: { id: > 0 } game } document)
        {
            CLog.LogWarning("LoadUserData didn't receive UserGame+public data");
            return "Get User brought no game.";
        }

        CLog.Log($"LoadUserData got userGame: {game.id}");
        CLog.Log($"LoadUserData got username: {document.user?.username}");
        CLog.Log($"with public {game.@public?.ToString() ?? "NULL"}");
        _localUserData.userGame = game;
        _localUserData.user = document.user ?? User;
        _localUserData.userAccount.username = document.user?.username;
        _localUserData.userAccount.email = document.user?.email;
        _localUserData.userAccount.display_picture = document.user?.display_picture;
        gameData.DataCleared = false;
        Write();
        return $"Get User success. Server time: {document.time}, userGameID: {game.id}, userID: {document.user?.id}, user game buckets json: {document.userGameBucketsJson}";
    }

    public string LoadRecoveredAccounts(ReturnedData? reply)
    {
        ExistingAccounts = (reply as RecoveredUserData<IServerPublicData>)?.users;
        return "";
    }

    public TGameData GetGameData() => gameData;

    public IServerGameData GetGameDataGeneric() => gameData;

    /// <summary>Its records are the provider's own: a save raises the number in them.</summary>
    public UserData<TPublicData> GetLocalUserData() => new() { userAccount = _localUserData.userAccount, user = User, userGame = UserGame };

    public UserData<IServerPublicData> GetLocalUserDataGeneric() => GetLocalUserData().AsGeneric();

    public void GenerateDefaultState()
    {
        gameData.GenerateDefaultState();
        gameData.DataCleared = true;
    }

    /// <summary>Whether the save looks as if it had been wiped.</summary>
    public virtual bool GetIsSaveDataUnusualAndProbablyBroken() => false;

    public void GetConfirmationForPendingEmail()
    {
        if (GetUnconfirmedQuillonEmail() is { } pending)
            OnQuillonLoginPendingEmailConfirmation?.Invoke(pending);
        else
            CLog.LogWarning("No unconfirmed email exists for current user.");
    }

    public void SetUnconfirmedQuillonEmail(string emailAddress) => services.Preferences.Set(UNCONFIRMED_EMAIL_KEY, emailAddress);

    public string? GetUnconfirmedQuillonEmail() =>
        services.Preferences.Get(UNCONFIRMED_EMAIL_KEY) is { Length: > 0 } pending ? pending : null;

    public void ResolveUnconfirmedQuillonEmail(bool confirmed)
    {
        if (services.Preferences.Get(UNCONFIRMED_EMAIL_KEY) is null)
            return;

        services.Preferences.Delete(UNCONFIRMED_EMAIL_KEY);
        OnEmailConfirmationResolved?.Invoke(confirmed);
    }

    /// <summary>
    /// Whoever links an account gets another kind and another ID than the guest that she was. If only one differs, it is damaged.
    /// </summary>
    private bool CanLogIn(UserAccountStruct account) =>
        !string.IsNullOrEmpty(account.account_id)
        && (AccountTypes)account.account_type is AccountTypes.GUEST or AccountTypes.APPLE or AccountTypes.QUILLON_LOGIN
        && (LastGuest() is not { } guest || guest.user_id != account.user_id
            || (guest.account_id == account.account_id) == (guest.account_type == account.account_type));

    /// <summary>The tokens stand in the file only as the installation's own secret can read them.</summary>
    private void Write()
    {
        var written = GetLocalUserData();
        written.userAccount.access_token = services.Serialiser.Protect(AccessToken);
        written.userAccount.refresh_token = services.Serialiser.Protect(RefreshToken);
        var (path, text) = (FilePath, Json.Write(written));
        services.Writer.Change(path, () => SafeFile.TryWrite(path, text, isSecret: true)).Forget();
    }

    /// <summary>If the file is missing, or makes no sense and is put aside, the guest who logged in last takes its place.</summary>
    /// <returns>Null without an account.</returns>
    private UserData<TPublicData>? Read()
    {
        try
        {
            if (LocalSaveExists())
                return Parse(File.ReadAllText(FilePath));
        }
        catch (JsonReadException exception)
        {
            CLog.LogWarning($"The account file makes no sense and is put aside. {exception.Message}");
            SafeFile.PutAside(FilePath);
        }

        return LastGuest() is { } guest ? new() { userAccount = guest } : null;
    }

    private UserData<TPublicData> Parse(string text)
    {
        var kept = Json.Read<UserData<TPublicData>>(text);
        if (!CanLogIn(kept.userAccount))
            throw new JsonReadException("It names no account that can log in here.");

        kept.userAccount.access_token = services.Serialiser.Unprotect(kept.userAccount.access_token);
        kept.userAccount.refresh_token = services.Serialiser.Unprotect(kept.userAccount.refresh_token);
        return kept;
    }

    /// <summary>The last login's account, if it was a guest's: only a guest needs no more than that.</summary>
    private UserAccountStruct? LastGuest() =>
        LastLogin() is { account_type: (int)AccountTypes.GUEST } guest && Guid.TryParse(guest.account_id, out _) ? guest : null;

    /// <summary>The device keeps the answer of the last login until the player logs out.</summary>
    private UserAccountStruct LastLogin()
    {
        var login = new LoginData();
        try
        {
            if (services.Caches.Read(CacheFile.LOGIN_DATA) is { } kept)
                Json.Fill(login, kept);
        }
        catch (JsonReadException exception)
        {
            CLog.LogWarning($"The last login can't be read. {exception.Message}");
        }

        return login.userAccount;
    }
}
