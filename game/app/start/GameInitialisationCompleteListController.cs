namespace Amberlea.App;

/// <summary>Tells everybody, in the order of their bindings, that the save and the design data are there.</summary>
public sealed class GameInitialisationCompleteListController(Lazy<IReadOnlyList<IGameInitialisationCompleteListener>> listeners)
    : IGameInitialisationCompleteAwaiter, IDisposable
{
    private readonly TaskCompletionSource _completionSource = new();

    public Task WaitForInitialisationCompleted() => _completionSource.Task;

    /// <param name="leftOut">Kinds of listeners that aren't told.</param>
    public void Notify(params IReadOnlyList<Type> leftOut)
    {
        foreach (var listener in listeners.Value.Where(listener => !leftOut.Contains(listener.GetType())))
            listener.OnGameInitialisationCompleted();
        _completionSource.TrySetResult();
    }

    public void Dispose()
    {
        var outcome = _completionSource.TrySetCanceled() ? "cancelled." : $"was not cancelled. Reason: {_completionSource.Task.Status}.";
        Log.Info("Game restart: GameInitialisationCompleteListController completion source " + outcome);
    }
}
