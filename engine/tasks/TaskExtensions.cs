namespace Engine;

public static class TaskExtensions
{
    /// <summary>Lets a task go on unwatched. Its failure is logged once; a cancellation is none.</summary>
    public static void Forget(this Task task) => _ = WatchAsync(task);

    /// <summary>Waits for a task after which the caller goes on even if it is cancelled.</summary>
    /// <returns>False if it was.</returns>
    public static async Task<bool> CompletesAsync(this Task task)
    {
        try
        {
            await task;
            return true;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
    }

    private static async Task WatchAsync(Task task)
    {
        try
        {
            await task;
        }
        catch (AssetNotLoadedException exception)
        {
            Log.Error(exception.Message);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
