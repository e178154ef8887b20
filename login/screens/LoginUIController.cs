using Engine;
using Gatewise.Interfaces;
using Gatewise.Managers;
using Gatewise.ServerData;
using Hubline;
using Hubline.Data;
using Hubline.ServerCommands;
using Quillon.Gatewise.Core;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;
using static Quillon.Gatewise.UI.LoginGuestAccountPanel;

namespace Quillon.Gatewise.UI;

/// <summary>What the sign-in screens follow, and what the player's answers go to.</summary>
public sealed record LoginUIServices(
    LoginCore LoginCore,
    ISceneLoader SceneLoader,
    IPlatformServer Server,
    IAccountProvider Accounts,
    ServerCommandListener Listener,
    IServerCommandFactory Commands,
    GDPRConsentManager Consent,
    ServerVersionChecker Versions,
    DLCManager Content,
    PlatformSettingsManager Settings,
    ServerConstants Constants,
    ILocalisationProvider Texts,
    EventBus EventBus,
    AnalyticsManager Analytics);

/// <summary>
/// Shows a screen whenever the login flow needs the player, and takes her answer back. The screens for choosing an account
/// take each other's place; all others lie on top.
/// </summary>
public sealed class LoginUIController : Component
{
    private const int MAX_ACCOUNTS_SHOWN = 20;

    [Inject] private readonly LoginUIServices _services = null!;

    private readonly List<LoginView> _shown = [];
    private ServerErrorPrompt _serverError = null!;
    private bool _isLoadingAccountChoice;

    private IAccountProvider Accounts => _services.Accounts;

    /// <summary>Without an identity of its own the game can't ask the maker's service for anybody.</summary>
    private bool CanSignIn => _services.Constants.OAUTH_CLIENT_ID.Length > 0;

    [Inject]
    public void Initialise()
    {
        CLog.Log("LoginUIController Setup");
        _serverError = new(_services.SceneLoader, _services.Server);
    }

    protected override void OnCreated()
    {
        Observe<Action<string>>(
            h => Accounts.OnQuillonLoginPendingEmailConfirmation += h,
            h => Accounts.OnQuillonLoginPendingEmailConfirmation -= h,
            email => ShowLoginViewAsync(email).Forget());
        Observe<Action>(h => Accounts.OnAccountRequired += h, h => Accounts.OnAccountRequired -= h, HandleOnAccountRequired);
        Observe<Action<GameChoice>>(
            h => _services.Server.OnGameChoiceRequired += h,
            h => _services.Server.OnGameChoiceRequired -= h,
            choice => AskWhichGameAsync(choice).Forget());
        Observe<Action<ServerCommand>>(
            h => _services.Listener.OnRequiresNoisyRetry += h,
            h => _services.Listener.OnRequiresNoisyRetry -= h,
            HandleOnRequiresNoisyRetry);
        Observe<Action<ServerCommand>>(
            h => _services.LoginCore.OnRestartWithoutLogoutRequired += h,
            h => _services.LoginCore.OnRestartWithoutLogoutRequired -= h,
            HandleOnRestartWithoutLogoutRequired);
        Observe<Action>(
            h => _services.Consent.OnGDPRConsentRequired += h,
            h => _services.Consent.OnGDPRConsentRequired -= h,
            () => AskForConsentAsync().Forget());
        Observe<Action>(
            h => _services.Versions.OnUpdateRecommended += h,
            h => _services.Versions.OnUpdateRecommended -= h,
            () => RecommendUpdateAsync().Forget());
        Observe<Action>(
            h => _services.Versions.OnUpdateRequired += h,
            h => _services.Versions.OnUpdateRequired -= h,
            () => RequireUpdateAsync().Forget());
        Observe<Action>(
            h => _services.Content.OnDLCError += h, h => _services.Content.OnDLCError -= h, () => ShowContentErrorAsync().Forget());
    }

    /// <summary>Takes its screens along: the next controller would find them with handlers that lead nowhere.</summary>
    protected override void OnDestroyed()
    {
        CLog.Log("LoginUIController Destroy");
        _serverError.CloseAsync().Forget();
        foreach (var view in _shown.ToArray())
            Hide(view).Forget();
    }

    private async Task<T> Show<T>()
        where T : LoginView
    {
        var view = await _services.SceneLoader.LoadUISceneAsync<T>(typeof(T).Name)
            ?? throw new InvalidOperationException($"The scene \"{typeof(T).Name}\" has no view.");
        _shown.Add(view);
        if (!IsGone)
            return view;

        await Hide(view);
        throw new OperationCanceledException("The login has ended.");
    }

    private Task Hide(LoginView view)
    {
        _shown.Remove(view);
        return view.Exists() ? _services.SceneLoader.UnloadUIAsync(view.GetType().Name, view) : Task.CompletedTask;
    }

    /// <summary>Clears the way for another screen. Notices of updates stay.</summary>
    private async Task UnloadCurrentUIs()
    {
        foreach (var view in _shown
            .Where(v => v is not (LoginUpdateRecommendedNotificationView or LoginUpdateRequiredNotificationView)).ToArray())
            await Hide(view);
    }

    private void Signal(GlobalEventType type) => _services.EventBus.FireEvent(type);

    private void HandleOnAccountRequired()
    {
        if (!_isLoadingAccountChoice && !_shown.Exists(v => v is LoginSelectAccountTypeView))
            ShowAccountChoiceAsync().Forget();
    }

    private async Task ShowAccountChoiceAsync()
    {
        _isLoadingAccountChoice = true;
        try
        {
            await UnloadCurrentUIs();
            var view = await Show<LoginSelectAccountTypeView>();
            Signal(GlobalEventType.LoadingSpinnerOff);
            _services.Analytics.LogEvent("EnterLoginScene");
            view.OnNewGameRequested += () => StartNewGameAsync().Forget();
            view.OnLoginRequested += () => ShowLoginViewAsync(null).Forget();
            view.OnRecoverRequested += () => ShowRecoverableAccountsAsync().Forget();

            view.LoginButton.Object.Active = CanSignIn;
            view.ShowLastGameID(Accounts.GetLocalSaveUserGameID());
            if (CanSignIn && Accounts.GetMakerAccountLeftHere() is { } account)
                view.ShowGardenLeftHere(account.email ?? _services.Texts.GetString("LOGIN_STILL_HERE_ACCOUNT"));
        }
        finally
        {
            _isLoadingAccountChoice = false;
        }
    }

    private async Task StartNewGameAsync()
    {
        Signal(GlobalEventType.LoadingSpinnerOn);
        await UnloadCurrentUIs();
        Accounts.Invalidate();
        Accounts.CreateNewGuestAccount();
        Accounts.SetAccount();
    }

    private async Task ShowLoginViewAsync(string? unconfirmedEmailAddress)
    {
        await UnloadCurrentUIs();
        var view = await Show<LoginQuillonView>();
        _services.Analytics.LogEvent("EnterLoginQuillonAccount");
        view.OnClosed += HandleOnAccountRequired;
        view.OnReceivedQuillonAccessToken += (email, tokenType, accessToken, refreshToken, tokenExpireTime) =>
        {
            Accounts.ForgetAccount();
            Accounts.LoginQuillonPlatform(email, tokenType, accessToken, refreshToken, tokenExpireTime);
            Accounts.SetAccount();
            UnloadCurrentUIs().Forget();
        };
        view.ShowView(unconfirmedEmailAddress);
    }

    private async Task ShowRecoverableAccountsAsync()
    {
        await UnloadCurrentUIs();
        var view = await Show<LoginRecoverAccountListView>();
        _services.Analytics.LogEvent("EnterLoginRecoverAccount");
        view.OnAccountSelected += account => RecoverAsync(account).Forget();
        view.OnCancelRequested += HandleOnAccountRequired;
        view.SetSearchingLabel(_services.Texts.GetString("ACCOUNT_RECOVERY_SEARCHING"));
        var hasAnswer = await FindAccountsAsync();
        if (!view.Exists())
            return;

        var accounts = Accounts.ExistingAccounts ?? [];
        foreach (var account in accounts.OrderBy(a => a.userGame?.updated_on ?? 0).Reverse().Take(MAX_ACCOUNTS_SHOWN))
            view.ShowAccount(account);
        view.SetSearchingLabel(accounts.Count > 0 ? "" : _services.Texts.GetString(
            !hasAnswer ? "ERROR_TEXT_25" : CanSignIn ? "ACCOUNT_RECOVERY_NOGUESTS" : "ACCOUNT_RECOVERY_NOACCOUNTS"));
    }

    /// <returns>False if the server can't be asked.</returns>
    private async Task<bool> FindAccountsAsync()
    {
        var search = _services.Commands.RecoverUser(Accounts.GetDeviceID(), _ => { }, _ => { });
        search.NNoisyRetries = 0;
        await search.ExecuteAsync();
        var hasAnswer = search is { Status: ServerCommandStatus.Success, ExecutedOnline: true };
        Accounts.LoadRecoveredAccounts(hasAnswer ? search.Data : null);
        return hasAnswer;
    }

    private async Task RecoverAsync(GuestAccountPanelData account)
    {
        await UnloadCurrentUIs();
        Accounts.SetLocalSaveAccountID(account.accountID, (int)Hubline.Constants.AccountTypes.GUEST);
        Accounts.SetLocalSaveUserGameID(account.userGameID);
        Accounts.SetAccount();
    }

    private async Task AskWhichGameAsync(GameChoice choice)
    {
        var view = await Show<LoginChooseGameView>();
        Signal(GlobalEventType.LoadingSpinnerOff);
        view.ShowGames(choice.OnDevice, choice.OnServer);
        view.OnGameSelected += isLocal => AnswerAsync(isLocal).Forget();

        async Task AnswerAsync(bool isLocal)
        {
            Signal(GlobalEventType.LoadingSpinnerOn);
            await Hide(view);
            choice.Answer(isLocal);
        }
    }

    private void HandleOnRequiresNoisyRetry(ServerCommand command)
    {
        CLog.Log("HandleOnRequiresNoisyRetry");
        _serverError.Show(command, command.Execute);
    }

    private void HandleOnRestartWithoutLogoutRequired(ServerCommand command)
    {
        CLog.Log("HandleOnRestartWithoutLogoutRequired");
        _serverError.Show(command, Restart);
    }

    private void Restart() => Signal(GlobalEventType.RestartWithoutLogout);

    private async Task AskForConsentAsync()
    {
        CLog.Log("HandleOnGDPRConsentRequired");
        var view = await Show<LoginGDPRView>();
        _services.Analytics.LogEvent("EnterLoginNewAccount");
        Signal(GlobalEventType.LoadingSpinnerOff);
        view.ReadPrivacyPolicy.Object.Active = _services.Constants.PRIVACY_POLICY_LINK.Length > 0;
        view.OnReadPrivacyPolicy += () => Object.Runtime.Device.OpenAddress(_services.Constants.PRIVACY_POLICY_LINK);
        view.OnAcceptPrivacyPolicy += () => AcceptAsync().Forget();

        async Task AcceptAsync()
        {
            _services.Analytics.LogEvent("AcceptedGDPR");
            Signal(GlobalEventType.LoadingSpinnerOn);
            await UnloadCurrentUIs();
            _services.Consent.GiveConsent(true);
        }
    }

    private async Task RecommendUpdateAsync()
    {
        CLog.Log("HandleOnUpdateRecommended");
        var view = await Show<LoginUpdateRecommendedNotificationView>();
        view.OnConfirmUpdate += OpenStore;
        view.OnSkipUpdate += () => SkipAsync().Forget();

        async Task SkipAsync()
        {
            await Hide(view);
            _services.Versions.UpdateNotificationGiven();
        }
    }

    private async Task RequireUpdateAsync()
    {
        CLog.Log("HandleOnUpdateRequired");
        var view = await Show<LoginUpdateRequiredNotificationView>();
        view.OnConfirmUpdate += OpenStore;
    }

    private void OpenStore()
    {
        if (_services.Settings.StoreURL is { } address)
            Object.Runtime.Device.OpenAddress(address);
    }

    private async Task ShowContentErrorAsync()
    {
        var view = await Show<LoginRequireGameRestartView>();
        view.ShowMessage("ERROR_TEXT_31");
        view.OnConfirmRestart += () => RetryAsync().Forget();

        async Task RetryAsync()
        {
            await Hide(view);
            _services.Content.MarkDLCErrorResolved();
        }
    }
}
