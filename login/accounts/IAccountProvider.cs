using Hubline;

namespace Gatewise.Interfaces;

/// <summary>Whether the player has agreed to the privacy policy.</summary>
public interface IAccountGDPRProvider
{
    bool GetGDPRConsent();

    void SetGDPRConsent(bool consent);
}

/// <summary>The account that is played with on this device. What it sets it also writes to the device, unless it says otherwise.</summary>
public interface IAccountProvider : IAccountGDPRProvider
{
    /// <summary>A maker account waits for its sign-in link to be confirmed; the argument is its address.</summary>
    event Action<string>? OnQuillonLoginPendingEmailConfirmation;

    /// <summary>That wait is over; the argument says whether the link was confirmed.</summary>
    event Action<bool>? OnEmailConfirmationResolved;

    event Action? OnAccountSelected;

    /// <summary>Somebody needs an account and none is selected.</summary>
    event Action? OnAccountRequired;

    /// <summary>The accounts that the server knows of this device.</summary>
    List<UserData<IServerPublicData>>? ExistingAccounts { get; set; }

    /// <summary>The three token members are written with the next change of something else.</summary>
    string? AccessToken { get; set; }
    string? RefreshToken { get; set; }

    /// <summary>Unix seconds.</summary>
    long TokenExpireTimestamp { get; set; }

    void CreateNewGuestAccount();
    void LoginQuillonPlatform(string emailAddr, string? tokenType, string? accessToken, string? refreshToken, long tokenExpireTime);

    /// <summary>Links a maker account to the game that is played.</summary>
    void BindQuillonPlatfrom(
        string accountID, string emailAddr, string? tokenType, string? accessToken, string? refreshToken, long tokenExpireTime);
    void LoginAppleAccount(string? token, string accountID, string? profileName, string? email);
    void BindAppleAccount(string? token, string accountID, string? profileName, string? email);

    /// <returns>Whether an account is selected; if not, one is asked for.</returns>
    bool GetAccount();

    /// <summary>Selects the account that is there.</summary>
    void SetAccount();
    bool IsAccountSelected();

    /// <summary>Forgets the account and all that the device keeps of it.</summary>
    void Invalidate();

    /// <summary>Forgets who plays. What she has played stays on the device until somebody else logs in.</summary>
    void ForgetAccount();

    /// <returns>Whether the device knows an account; it is selected then.</returns>
    bool LoadLocalSave();

    /// <returns>A value of <see cref="Constants.AccountTypes"/>.</returns>
    int GetAccountType();

    /// <returns>The maker account whose player hasn't logged out, if her game is still on the device.</returns>
    UserAccountStruct? GetMakerAccountLeftHere();
    string? GetUserName();
    string? GetEmail();
    string? GetLocalSaveAccountID();
    uint GetLocalSaveSequence();
    uint GetLocalSaveUserGameID();
    string? GetLocalSaveUserID();
    uint GetStartedOn();
    uint GetUpdatedOn();
    string GetDeviceID();

    void SetLocalSaveAccountID(string? accountID, int accountType);
    void SetLocalSaveSequence(uint count);
    void SetLocalSaveUserGameID(uint userGameID);
    void SetLocalSaveUserID(string? userID);

    /// <summary>Takes over the player's document, whose save is in the live one already.</summary>
    /// <returns>What happened, for the log.</returns>
    string LoadUserData(ReturnedData? reply);
    string LoadRecoveredAccounts(ReturnedData? reply);

    IServerGameData GetGameDataGeneric();
    UserData<IServerPublicData> GetLocalUserDataGeneric();

    /// <summary>Puts the save into its default state, which is never saved before something was loaded.</summary>
    void GenerateDefaultState();

    void GetConfirmationForPendingEmail();
    void SetUnconfirmedQuillonEmail(string emailAddress);
    string? GetUnconfirmedQuillonEmail();
    void ResolveUnconfirmedQuillonEmail(bool confirmed);
}
