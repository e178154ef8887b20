using Engine;
using Gatewise.Interfaces;
using Hubline.ServerCommands;
using Quillon.Keystrand.Core;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Quillon.Gatewise.Core;

/// <summary>
/// Runs the login flow, each time in a new scene, until a run succeeds; then the game starts. Of the steps themselves it
/// knows nothing.
/// </summary>
public sealed class LoginCore : ILoginCore
{
    public const string SceneName = nameof(LoginCoreView);

    private const string SPLASH_SCENE = "SplashScene";

    private readonly ServerCommandListener _commands;
    private readonly ISceneLoader _sceneLoader;
    private readonly EventBus _eventBus;
    private readonly IAccountProvider _accounts;
    private readonly FoundationCore _foundation;
    private readonly AnalyticsManager _analytics;
    private readonly IWaits _waits;

    private bool _isStarted;
    private bool _isLoggedIn;
    private bool _logout;

    /// <summary>Counts the initialisations and restarts: one that isn't the latest stands down.</summary>
    private int _run;
    private LoginCoreView? _loginCoreView;

    public LoginCore(
        ServerCommandListener commands,
        ISceneLoader sceneLoader,
        EventBus eventBus,
        IAccountProvider accounts,
        FoundationCore foundation,
        AnalyticsManager analytics,
        IWaits waits)
    {
        (_commands, _sceneLoader, _eventBus, _accounts) = (commands, sceneLoader, eventBus, accounts);
        (_foundation, _analytics, _waits) = (foundation, analytics, waits);
        eventBus.AddListener(GlobalEventType.RestartWithLogout, RestartWithLogout);
        eventBus.AddListener(GlobalEventType.RestartWithoutLogout, RestartWithoutLogout);
        commands.OnRequiresGameRestart += command =>
        {
            CLog.Log("logincore HandleOnRequiresGameRestart");
            OnRestartWithoutLogoutRequired?.Invoke(command);
        };
    }

    /// <summary>The player is logged in and the game has started.</summary>
    public event Action? OnStarted;

    public event Action? OnGamePause;

    /// <summary>For platforms that tell when the player comes back; no desktop does.</summary>
    public event Action? OnGameResume
    {
        add { }
        remove { }
    }

    public event Action? OnRestarting;

    public event Action<ServerCommand>? OnRestartWithoutLogoutRequired;

    public event Action<bool>? OnIsLoggedInChanged;

    public bool IsCoreLoaded { get; private set; }

    /// <summary>The login flow's scene is up.</summary>
    public bool IsCoreViewLoaded => _loginCoreView.Exists();

    public async Task<bool> StartEngine(CancellationToken cancellationToken)
    {
        if (!_isStarted)
        {
            _isStarted = true;
            await InitializeAsync(cancellationToken);
        }

        if (!IsCoreLoaded)
            await _waits.Until(() => IsCoreLoaded, cancellationToken);
        return _isLoggedIn;
    }

    public void OnPause() => OnGamePause?.Invoke();

    public void RestartWithLogout() => RestartAsync(shouldLogout: true).Forget();

    public void RestartWithoutLogout()
    {
        CLog.Log("RestartWithoutLogout");
        RestartAsync(shouldLogout: false).Forget();
    }

    /// <summary>Clears the login away. Whoever calls it loads the splash scene, whose <see cref="StartEngine"/> begins anew.</summary>
    public Task SimpleCleanup(bool shouldLogout)
    {
        _isStarted = false;
        return StopAsync(shouldLogout);
    }

    /// <summary>Somebody else answers the two restart signals from now on.</summary>
    public void DisableResetHandling()
    {
        _eventBus.RemoveListener(GlobalEventType.RestartWithLogout, RestartWithLogout);
        _eventBus.RemoveListener(GlobalEventType.RestartWithoutLogout, RestartWithoutLogout);
    }

    /// <summary>Tells everybody whether the player is logged in, if that is new.</summary>
    public void SetLoggedIn(bool isLoggedIn)
    {
        if (_isLoggedIn == isLoggedIn)
            return;

        _isLoggedIn = isLoggedIn;
        OnIsLoggedInChanged?.Invoke(isLoggedIn);
    }

    private async Task RestartAsync(bool shouldLogout)
    {
        await StopAsync(shouldLogout);
        await _sceneLoader.SwitchMainScene(SPLASH_SCENE);
        await InitializeAsync(CancellationToken.None);
    }

    private Task StopAsync(bool shouldLogout)
    {
        (OnGamePause, OnIsLoggedInChanged) = (null, null);
        (_logout, IsCoreLoaded) = (shouldLogout, false);
        _run++;
        return CleanupLoginFlow();
    }

    private async Task InitializeAsync(CancellationToken cancellationToken)
    {
        var run = ++_run;
        await _foundation.InitialiseAsync();
        if (run != _run)
            return;

        _eventBus.FireEvent(GlobalEventType.IncrementLoadingProgress);
        _accounts.GenerateDefaultState();
        _accounts.LoadLocalSave();
        for (var succeeded = false; !succeeded && !cancellationToken.IsCancellationRequested;)
        {
            var view = await LoadLoginCoreView();
            if (run != _run)
                return;

            _loginCoreView = view;
            succeeded = await view.Startup();
            if (run != _run)
                return;

            _analytics.LogEvent(succeeded ? "LoginCore_Success" : "LoginCore_Failed");
            if (!succeeded)
            {
                await CleanupLoginFlow();

                // A run that fails at once would otherwise be repeated thousands of times in one frame.
                await _waits.NextFrame(CancellationToken.None);
            }

            if (run != _run)
                return;
        }

        if (cancellationToken.IsCancellationRequested)
        {
            await CleanupLoginFlow();
            return;
        }

        SetLoggedIn(true);
        await UnloadLoginCoreView();
        if (run != _run)
            return;

        IsCoreLoaded = true;
        await _foundation.StartGame(cancellationToken);
        if (run == _run)
            OnStarted?.Invoke();
    }

    private async Task<LoginCoreView> LoadLoginCoreView() =>
        await _sceneLoader.LoadUISceneAsync<LoginCoreView>(SceneName, autoUnloadOnSceneChange: false)
        ?? throw new InvalidOperationException($"The view component was not found in \"{SceneName}\".");

    private async Task CleanupLoginFlow()
    {
        CLog.Log("Cleaning up login flow");
        _commands.InterruptAll();
        if (_logout)
        {
            _logout = false;
            _accounts.Invalidate();
            SetLoggedIn(false);
        }

        OnRestarting?.Invoke();
        if (_loginCoreView.Exists())
            _loginCoreView.Shutdown();
        await UnloadLoginCoreView();
    }

    private async Task UnloadLoginCoreView()
    {
        var view = _loginCoreView;
        _loginCoreView = null;
        if (view.Exists())
            await _sceneLoader.UnloadUIAsync(SceneName, view);
    }
}
