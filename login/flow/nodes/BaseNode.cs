using Engine;
using Gatewise.Interfaces;
using Gatewise.Managers;
using Gatewise.ServerData;
using Hubline;
using Hubline.Data;
using Hubline.ServerCommands;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Kilnwork;

namespace Gatewise.Nodes;

/// <summary>What the steps of the login flow work with. They find it among the variables of their tree.</summary>
public sealed record LoginServices(
    IAccountProvider Accounts,
    IPlatformServer Server,
    IServerCommandFactory Commands,
    PlatformSettingsManager Settings,
    ServerVersionChecker Versions,
    GDPRConsentManager Consent,
    DLCManager Content,
    TimeManager Time,
    IClock Clock,
    BuildConfiguration Build,
    ServerConstants Constants,
    EventBus EventBus,
    AnalyticsManager Analytics,
    IAppleAuthentication? Apple = null,
    IDLCAssetLoader? AssetLoader = null);

/// <summary>The device's own service for signing in with Apple. Devices without it bind none.</summary>
public interface IAppleAuthentication
{
    /// <summary>Whether the player still lets the game use this Apple account.</summary>
    Task<bool> IsAuthorisedAsync(string userID);
}

/// <summary>One step of the login flow.</summary>
public abstract class BaseNode : BehaviourNode
{
    /// <summary>For developers: lets the step succeed however it ends. Works with <see cref="ServerConstants.DEBUG_LOGIN"/> only.</summary>
    public bool FakeSuccess { get; init; }

    /// <summary>The same for failure.</summary>
    public bool FakeFailure { get; init; }

    protected LoginServices Services => Variables.Get<LoginServices>();

    protected IAccountProvider Accounts => Services.Accounts;

    protected void EndActionWithMessage(bool success, string message)
    {
        var isFaked = Services.Constants.DEBUG_LOGIN && (FakeSuccess || FakeFailure);
        var result = isFaked ? FakeSuccess : success;
        CLog.Log($"[{GetType().Name} - {(isFaked ? "<color=yellow>Fake " : result ? "<color=green>" : "<color=red>")}{(result ? "Success" : "Failure")}</color>]: {message}");
        End(result);
    }

    protected void CountProgress() => Services.EventBus.FireEvent(GlobalEventType.IncrementLoadingProgress);

    protected void Tell(string eventName, params EventParameter[] data) => Services.Analytics.LogEvent("LoginCore_" + eventName, data);
}

/// <summary>A step that is one call of the platform server. Stopping it gives the call up.</summary>
public abstract class ServerCommandNode : BaseNode
{
    private ServerCommand? _command;

    /// <summary>Attempts before the player is asked.</summary>
    public int NSilentRetries { get; init; } = Hubline.ServerCommands.Constants.N_SILENT_RETRIES;

    /// <summary>Attempts on the player's word.</summary>
    public int NNoisyRetries { get; init; } = Hubline.ServerCommands.Constants.N_NOISY_RETRIES;

    protected abstract ServerCommand CreateCommand();

    protected override void OnExecute()
    {
        _command = CreateCommand();
        (_command.NSilentRetries, _command.NNoisyRetries) = (NSilentRetries, NNoisyRetries);
        _command.Execute();
    }

    protected override void OnStop()
    {
        _command?.Interrupt();
        _command = null;
    }
}
