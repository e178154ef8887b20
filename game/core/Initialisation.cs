namespace Amberlea.Core;

/// <summary>Work that is done once, however often it is asked for. Others can wait for it before it has begun.</summary>
public sealed class Initialisation(Func<Task> work)
{
    private readonly TaskCompletionSource _done = new();
    private bool _hasBegun;

    /// <summary>Ends with the work; cancelled when that failed or will never be done.</summary>
    public Task Awaiter => _done.Task;

    public bool IsDone => Awaiter.IsCompletedSuccessfully;

    /// <summary>Does the work, or waits for whoever does it. Only the first caller hears why it failed.</summary>
    public async Task RunAsync()
    {
        if (_hasBegun)
        {
            await Awaiter;
            return;
        }

        _hasBegun = true;
        try
        {
            await work();
        }
        catch
        {
            Cancel();
            throw;
        }

        _done.TrySetResult();
    }

    public void Cancel() => _done.TrySetCanceled();
}
