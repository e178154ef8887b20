namespace Amberlea.App;

/// <summary>Tells everybody, in the order of their bindings, that the save and the design data are there.</summary>
public sealed class GameInitialisationCompleteListController(Lazy<IReadOnlyList<IGameInitialisationCompleteListener>> listeners)
    : IGameInitialisationCompleteAwaiter, IDisposable
{
    private readonly TaskCompletionSource _completionSource = new();

    public Task WaitForInitialisationCompleted() => _completionSource.Task;

    public void Notify()
    {
        foreach (var listener in listeners.Value)
            listener.OnGameInitialisationCompleted();
        _completionSource.TrySetResult();
    }

    public void Dispose()
    {
        var outcome = _completionSource.TrySetCanceled() ? "cancelled." : $"was not cancelled. Reason: {_completionSource.Task.Status}.";
        Log.Info("Game restart: GameInitialisationCompleteListController completion source " + outcome);
    }
}
