using System.Globalization;
using Engine;
using Gatewise.ServerData;
using Hubline;
using Hubline.Data;
using Hubline.ServerCommands;
using Quillon.Gatewise.Core;
using Quillon.Keystrand.Configuration;
using Quillon.Keystrand.Core;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Log;

namespace Gatewise.Managers;

/// <summary>What the save scheduler follows and asks.</summary>
public sealed record SavingServices(
    LoginCore LoginCore,
    FoundationCore Foundation,
    FoundationConfiguration Configuration,
    ServerConstants Constants,
    PlatformSettingsManager Settings,
    IServerCommandFactory Commands,
    EventBus EventBus,
    Device Device,
    IClock Clock,
    IWaits Waits);

/// <summary>
/// Saves at a steady interval, sooner when somebody asks for it, and at once when the player leaves the game. A save goes to
/// the server, or without it to the device.
/// </summary>
public sealed class PersistenceManager<TGameData, TPublicData> : IPersistenceManager, IOfflineSubscribable, IDisposable
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    /// <summary>A save that takes more seconds than this counts as stuck.</summary>
    private const double SAVE_TIMEOUT_TIME = 15;

    /// <summary>While no save succeeds, the player is asked about it once in so many seconds.</summary>
    private const double QUIET_TIME = 300;

    private readonly TGameData _gameData;
    private readonly AccountProvider<TGameData, TPublicData> _accounts;
    private readonly PlatformServer<TGameData, TPublicData> _platformServer;
    private readonly SavingServices _services;
    private readonly HashSet<object> _saveBlockers = new(ReferenceEqualityComparer.Instance);

    private CancellationTokenSource? _mainLoop;
    private ServerCommand? _save;
    private bool _isSaving;
    private bool _isSaveQueued;
    private bool _isSavePending;
    private bool _hasRestoredBackup;
    private float _saveTimer;
    private float _forcedSaveTimer;
    private double _lastSaveStartTime;
    private double _quietUntil;

    public PersistenceManager(
        TGameData gameData,
        AccountProvider<TGameData, TPublicData> accounts,
        PlatformServer<TGameData, TPublicData> platformServer,
        SavingServices services)
    {
        (_gameData, _accounts, _platformServer, _services) = (gameData, accounts, platformServer, services);
        platformServer.Subscribe(this);
        services.EventBus.AddListener(GlobalEventType.RestartWithLogout, StopSaveLoop);
        services.EventBus.AddListener(GlobalEventType.RestartWithoutLogout, StopSaveLoop);
        services.Foundation.OnAppFocusChange += HandleFocus;
        services.Device.OnLowMemory += HandleLowMemory;
    }

    public event Action? OnSavingStarted;
    public event Action? OnSavingStopped;
    public event Action? OnPreSave;
    public event Action<bool>? OnPostSave;
    public event Action<string>? OnUnusualSaveErrorFound;

    /// <summary>A save has failed; the argument is the server's answer, if it was one.</summary>
    public event Action<ReturnedUserData<TGameData, TPublicData>?>? OnErrorDuringSave;

    public bool IsSavingBlocked => _saveBlockers.Count > 0;

    public bool IsSavingActive => _mainLoop is not null;

    public void StartSaveLoop()
    {
        StopSaveLoop();
        CLog.Log("Starting Persistence Loop");
        ResetTimers();
        _services.LoginCore.OnIsLoggedInChanged -= HandleIsLoggedInChanged;
        _services.LoginCore.OnIsLoggedInChanged += HandleIsLoggedInChanged;
        _mainLoop = new();
        MainLoopAsync(_mainLoop.Token).Forget();
        OnSavingStarted?.Invoke();
    }

    public void StopSaveLoop()
    {
        if (_mainLoop is not { } loop)
            return;

        CLog.Log("Stopping Persistence Loop");
        _mainLoop = null;
        loop.Cancel();
        loop.Dispose();
        OnSavingStopped?.Invoke();
    }

    public void QueueSave(CancellationToken cancellationToken = default)
    {
        if (IsSavingBlocked)
        {
            CLog.Log("[PersistenceManager.SaveGame] Saves are blocked or disabled - <color=red>no save was made</color>.");
            return;
        }

        if (!_isSaving)
            SaveQueuedAsync().Forget();
        else if (_services.Clock.SecondsSinceStart - _lastSaveStartTime > SAVE_TIMEOUT_TIME)
            _isSaving = _isSaveQueued = false;
        else
            _isSaveQueued = true;

        async Task SaveQueuedAsync()
        {
            _lastSaveStartTime = _services.Clock.SecondsSinceStart;
            await SaveGameAsync(cancellationToken);
            _isSaveQueued = false;
        }
    }

    public async Task<bool> SaveGameAsync(CancellationToken cancellationToken = default) =>
        await SaveAsync(asksPlayer: true, cancellationToken) is { Status: ServerCommandStatus.Success };

    public async Task<bool> SaveOnServerAsync(CancellationToken cancellationToken = default) =>
        await SaveAsync(asksPlayer: false, cancellationToken) is { Status: ServerCommandStatus.Success, ExecutedOnline: true };

    public void BlockSaving(object caller) => _saveBlockers.Add(caller);

    public void UnblockSaving(object caller) => _saveBlockers.Remove(caller);

    public string GetUserID() => _accounts.GetLocalSaveUserGameID().ToString(CultureInfo.InvariantCulture);

    public void ForceOffline() => _platformServer.GoOffline();

    public void GoOnline()
    {
        CLog.Log("[PersistenceManager] Going online - triggering save.");
        if (IsSavingActive)
            QueueSave();
        else
            CLog.Log("[PersistenceManager] Save blocked - persistence loop is not yet active.");
    }

    public void GoOffline() => CLog.Log("[PersistenceManager] Going offline.");

    public void Dispose()
    {
        StopSaveLoop();
        _platformServer.Unsubscribe(this);
        _services.LoginCore.OnIsLoggedInChanged -= HandleIsLoggedInChanged;
        _services.EventBus.RemoveListener(GlobalEventType.RestartWithLogout, StopSaveLoop);
        _services.EventBus.RemoveListener(GlobalEventType.RestartWithoutLogout, StopSaveLoop);
        _services.Foundation.OnAppFocusChange -= HandleFocus;
        _services.Device.OnLowMemory -= HandleLowMemory;
    }

    /// <returns>The save's command once it has ended; null if there was nothing to save.</returns>
    private async Task<ServerCommand?> SaveAsync(bool asksPlayer, CancellationToken cancellationToken)
    {
        cancellationToken.ThrowIfCancellationRequested();
        (_isSaving, _isSavePending) = (true, false);
        ResetTimers();
        if (!MaySave())
            return null;

        OnPreSave?.Invoke();
        if (_accounts.GetIsSaveDataUnusualAndProbablyBroken())
        {
            if (TryRestoreBackup())
                return null;

            // It may only be an unusual garden, which must not be lost either.
            _platformServer.KeepLastSave();
        }

        var command = await SendSaveAsync(asksPlayer, cancellationToken);
        _isSaving = false;
        OnPostSave?.Invoke(command.Status == ServerCommandStatus.Success);
        return command;
    }

    private async Task MainLoopAsync(CancellationToken cancellationToken)
    {
        await _services.LoginCore.StartEngine(cancellationToken);
        ResetTimers();
        while (true)
        {
            await _services.Waits.NextFrame(cancellationToken);
            await _services.Waits.Until(IsSaveDue, cancellationToken);
            await SaveGameAsync(cancellationToken);
        }
    }

    /// <summary>Lets the timers run on; asked once a frame.</summary>
    private bool IsSaveDue()
    {
        _saveTimer -= _services.Clock.UnscaledDelta;
        _forcedSaveTimer -= _services.Clock.UnscaledDelta;
        if (_forcedSaveTimer <= 0 || (_isSaveQueued && _saveTimer <= 0))
        {
            _isSavePending = true;
            ResetTimers();
        }

        return _isSavePending;
    }

    private void ResetTimers() =>
        (_saveTimer, _forcedSaveTimer) = (_services.Configuration.MaxSaveFrequency, _services.Configuration.MinSaveFrequency);

    /// <summary>The first two refusals leave the mark of a running save: requests wait until it counts as stuck.</summary>
    private bool MaySave()
    {
        if (IsSavingBlocked || !IsSavingActive)
        {
            CLog.Log("[PersistenceManager.SaveGameAsync] Saves are blocked or disabled - <color=red>no save was made</color>.");
            return false;
        }

        if (_accounts.GetLocalSaveUserGameID() == 0)
        {
            CLog.LogError("[PersistenceManager.SaveGameAsync] SaveGameAsync was invoked, but the UserID is 0 - skipping.");
            return false;
        }

        var refusal =
            !_accounts.IsAccountSelected() ? "Attempt to save when not logged in"
            : !_gameData.DataValid ? "Data invalid, save disabled!"
            : _accounts.IsDataCleared ? "Attempt to save prior to the data being loaded - save blocked. Would otherwise save blank data."
            : null;
        if (refusal is null)
            return true;

        CLog.LogError(refusal);
        _isSaving = _isSaveQueued = false;
        return false;
    }

    /// <summary>Once in a run of the application: a backup that looks wiped as well would be restored for ever.</summary>
    private bool TryRestoreBackup()
    {
        if (_hasRestoredBackup || !_services.Constants.CREATE_BACKUP_SAVES || !_platformServer.HasBackup())
            return false;

        _hasRestoredBackup = true;
        OnUnusualSaveErrorFound?.Invoke("BACKUP RESTORE - Save data is unusual and has probably been wiped - restoring save!");
        CLog.Log("[backup save] data was wiped, backup file exists, reloading");
        _services.Constants.FORCE_LOAD_LOCAL = true;
        _services.EventBus.FireEvent(GlobalEventType.RestartWithoutLogout);
        return true;
    }

    private async Task<ServerCommand> SendSaveAsync(bool asksPlayer, CancellationToken cancellationToken)
    {
        if (_services.Constants.CREATE_BACKUP_SAVES)
        {
            var player = _accounts.GetLocalUserData();
            _platformServer.SaveUserBackup(player.user, player.userGame!, _gameData.ToJson());
        }

        // An older save that is still being tried would put what was before over what is now.
        if (_save?.IsComplete() == false)
            _save.Interrupt();

        var command = _save = _services.Commands.SaveUserInAccountProvider(_services.Settings.ServerVersion, HandleSaved, HandleFailed);
        asksPlayer &= _services.Clock.SecondsSinceStart >= _quietUntil;
        if (!asksPlayer)
            command.NNoisyRetries = 0;
        await command.ExecuteAsync(cancellationToken);
        if (command.Status == ServerCommandStatus.Success)
            _quietUntil = 0;
        else if (asksPlayer && command.Status == ServerCommandStatus.Fail)
            _quietUntil = _services.Clock.SecondsSinceStart + QUIET_TIME;
        return command;
    }

    private void HandleSaved(ServerCommand command, uint userGameID)
    {
        if (command.Data is ReturnedUserData<TGameData, TPublicData> { userGame: { } saved })
            _accounts.SetLocalSaveUserGame(saved);
    }

    private void HandleFailed(ServerCommand command) => OnErrorDuringSave?.Invoke(command.Data as ReturnedUserData<TGameData, TPublicData>);

    private void HandleFocus(bool isFocused)
    {
        if (isFocused)
            return;

        CLog.Log("Game minimised, forcing save");
        SaveGameAsync().Forget();
    }

    private void HandleLowMemory()
    {
        CLog.Log("Low memory warning received, forcing save");
        SaveGameAsync().Forget();
    }

    private void HandleIsLoggedInChanged(bool isLoggedIn)
    {
        if (isLoggedIn)
            return;

        CLog.Log("PersistenceManager.HandleIsLoggedInChanged - stopping loop");
        StopSaveLoop();
    }
}
