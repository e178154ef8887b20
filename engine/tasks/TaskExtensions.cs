namespace Engine;

public static class TaskExtensions
{
    /// <summary>Lets a task go on unwatched. Its failure is logged once; a cancellation is none.</summary>
    public static void Forget(this Task task) => _ = WatchAsync(task);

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
