using System.Net;
using Engine;
using Quillon.Kilnwork;
using static Hubline.Constants.errors;

namespace Hubline.ServerCommands;

public enum ServerCommandStatus
{
    /// <summary>Never executed.</summary>
    Undetermined = 0,
    Executing = 1,
    Success = 2,

    /// <summary>Goes on by itself in a moment.</summary>
    RetrySilent = 3,

    /// <summary>Waits for the player's word.</summary>
    RetryNoisy = 4,

    /// <summary>Ended: the game has to restart.</summary>
    Restart = 5,
    Fail = 6,

    /// <summary>Given up by its owner; a later answer changes nothing.</summary>
    Interrupted = 7,
}

/// <summary>How often commands are tried again, and what their answers' codes mean.</summary>
public static class Constants
{
    public const int N_SILENT_RETRIES = 5;
    public const int N_NOISY_RETRIES = 3;
    public const int SILENT_RETRY_DELAY_MS = 100;

    public static IReadOnlyList<int> ERRORS_REQUIRING_RESTART { get; } =
    [
        (int)ERROR_SESSION_REGAINED, (int)ERROR_GAME_SETTINGS_NOT_FOUND, (int)ERROR_GAME_IN_MAINTENANCE, (int)ERROR_USER_MAINTENANCE,
        (int)ERROR_RELOAD, (int)ERROR_USERGAME_MAINTENANCE, (int)ERROR_SAVING_CERT, (int)ERROR_LOADING_CERT,
        (int)ERROR_FACEBOOK_LOGIN_FAILED,
    ];

    public static IReadOnlyList<int> OFFLINE_ERRORS { get; } = [(int)OFFLINE_ERROR, (int)OFFLINE_NOPE, (int)OFFLINE_OK];
    public static IReadOnlyList<int> OFFLINE_NOT_ALLOWED { get; } = [(int)OFFLINE_ERROR, (int)OFFLINE_NOPE];
}

/// <summary>What every command works with.</summary>
public sealed record CommandServices(IPlatformServer Server, BuildConfiguration Build, IWaits Waits);

/// <summary>
/// One call of the platform server, tried until it succeeds: first by itself, then each time the player agrees.
/// Its owner hears once of success or of final failure; a restart is announced through <see cref="OnAfterExecution"/> alone.
/// </summary>
public abstract class ServerCommand(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
{
    private readonly HashSet<int> _permissibleAndOfflineErrors = [.. Constants.OFFLINE_ERRORS];
    private int _timesAsked;

    /// <summary>An answer has been judged; the owner's callbacks come after it.</summary>
    public event Action<ServerCommand>? OnAfterExecution;

    public ServerCommandStatus Status { get; set; }

    /// <summary>The last answer, if one has come.</summary>
    public ReturnedData? Data { get; private set; }

    /// <summary>How often it was executed.</summary>
    public int Attempts { get; private set; }
    public int NSilentRetries { get; set; } = Constants.N_SILENT_RETRIES;
    public int NNoisyRetries { get; set; } = Constants.N_NOISY_RETRIES;

    /// <summary>The last answer came from the server.</summary>
    public bool ExecutedOnline { get; private set; }

    protected IPlatformServer Server => services.Server;

    private string Name => GetType().Name.Split('`')[0];

    /// <summary>Starts the call, or tries it again. An interrupted command stays as it is.</summary>
    public void Execute()
    {
        if (Status == ServerCommandStatus.Interrupted)
            return;

        Attempts++;
        Status = ServerCommandStatus.Executing;
        Log.Info($"ServerCommand Execute {Name}, status:{Status}, Attempt:{Attempts}");
        DoExecute();
    }

    /// <summary>Executes and ends when the command has; while the player is asked it waits.</summary>
    public async Task ExecuteAsync(CancellationToken cancellationToken = default)
    {
        Execute();
        if (!IsComplete())
            await services.Waits.Until(() => IsComplete() || cancellationToken.IsCancellationRequested, CancellationToken.None);
        if (cancellationToken.IsCancellationRequested && !IsComplete())
            Interrupt();
        cancellationToken.ThrowIfCancellationRequested();
    }

    public bool IsComplete() => Status
        is ServerCommandStatus.Success or ServerCommandStatus.Fail or ServerCommandStatus.Restart or ServerCommandStatus.Interrupted;

    public void Interrupt() => Status = ServerCommandStatus.Interrupted;

    /// <summary>Whether the last answer carries the code. Owners read the permissible ones so, after a success.</summary>
    public bool HasError(int code) => Data?.errors.Contains(code) ?? false;

    public bool HasError(Hubline.Constants.errors code) => HasError((int)code);

    protected abstract void DoExecute();

    /// <summary>These codes are the owner's business, not faults.</summary>
    protected void AddPermissibleErrors(params IEnumerable<Hubline.Constants.errors> codes) =>
        _permissibleAndOfflineErrors.UnionWith(codes.Select(c => (int)c));

    /// <summary>Ends a command that the server has no part in.</summary>
    protected void Succeed()
    {
        Announce(ServerCommandStatus.Success);
        onSuccess?.Invoke(this);
    }

    protected void HandleServerResponse(ReturnedData? reply)
    {
        Log.Info($"ServerCommand GotServerResponse {Name} => {reply}, status:{Status}, Attempts:{Attempts}");
        CacheStatus(reply);

        if (Status == ServerCommandStatus.Interrupted)
        {
            Log.Info($"{Name} returned but was interrupted - skipping success / failure / retry callbacks.");
            OnAfterExecution?.Invoke(this);
        }
        else if (!HasError(reply))
        {
            Succeed();
        }
        else if (ContainsRestartWorthyError(reply))
        {
            Log.Info($"{Name} contains restart worthy error.");
            Announce(ServerCommandStatus.Restart);
        }
        else if (ShouldRetrySilent(reply))
        {
            Log.Info($"{Name} silent retry.");
            Announce(ServerCommandStatus.RetrySilent);
            RetrySilentAsync().Forget();
        }
        else if (ShouldRetryNoisy(reply))
        {
            Log.Info($"{Name} noisy retry.");
            _timesAsked++;
            Announce(ServerCommandStatus.RetryNoisy);
        }
        else
        {
            Log.Info($"{Name} fail.");
            Announce(ServerCommandStatus.Fail);
            onFail?.Invoke(this);
        }
    }

    /// <summary>Notes what an answer says, before it is judged.</summary>
    protected virtual void CacheStatus(ReturnedData? reply)
    {
        Data = reply;
        if (reply is null)
        {
            Log.Warning($"{Name} returned with null data");
            return;
        }

        var codes = reply.errors.Count > 0 ? $", errors: {string.Join(", ", reply.errors)}" : "";
        Log.Info($"{Name} returned with status code: {reply.StatusCode}{codes}");
        ExecutedOnline = IsOnline(reply);
    }

    /// <summary>Turns what an answer says in other words into a code. By it the answer is judged, and the player told why.</summary>
    protected void AddErrorIf(bool isSo, Hubline.Constants.errors code)
    {
        if (isSo)
            Data?.errors.Add((int)code);
    }

    private static bool ContainsRestartWorthyError(ReturnedData? reply) =>
        reply is not null && reply.errors.Exists(Constants.ERRORS_REQUIRING_RESTART.Contains);

    protected virtual bool HasError(ReturnedData? reply) =>
        reply is null || reply.HasErrors(_permissibleAndOfflineErrors) || (!IsOnline(reply) && !IsAllowedOffline(reply));

    protected virtual bool IsAllowedOffline(ReturnedData reply) => services.Build.AllowOfflinePlay && IsUsableOffline(reply);

    protected static bool IsUsableOffline(ReturnedData reply) => !reply.errors.Exists(Constants.OFFLINE_NOT_ALLOWED.Contains);

    private static bool IsOnline(ReturnedData reply) => !reply.errors.Exists(Constants.OFFLINE_ERRORS.Contains);

    /// <summary>Who has waited for a server that takes a call and never answers doesn't wait for it again unasked.</summary>
    private bool ShouldRetrySilent(ReturnedData? reply) =>
        _timesAsked == 0 && Attempts < NSilentRetries && reply?.StatusCode is not HttpStatusCode.RequestTimeout;

    /// <summary>Without the server the player is asked for as long as it takes.</summary>
    private bool ShouldRetryNoisy(ReturnedData? reply) =>
        _timesAsked < NNoisyRetries || (reply is not null && !IsOnline(reply) && !IsAllowedOffline(reply));

    private void Announce(ServerCommandStatus status)
    {
        Status = status;
        OnAfterExecution?.Invoke(this);
    }

    private async Task RetrySilentAsync()
    {
        await services.Waits.Seconds(Constants.SILENT_RETRY_DELAY_MS / 1000.0);
        if (Status == ServerCommandStatus.RetrySilent)
            Execute();
    }
}

/// <summary>
/// A call that the player can do without. Offline it succeeds at once with the code that says so, and if she has asked for it, its owner
/// tells her.
/// </summary>
public abstract class OptionalCommand(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override bool IsAllowedOffline(ReturnedData reply) => true;
}
