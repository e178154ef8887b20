using Engine;

namespace Quillon.Awaiting;

/// <summary>Ways to let a task go on alone.</summary>
public static class TaskExtensions
{
    /// <summary>For work that the game can do without: its failure is a warning.</summary>
    public static void Forget(this Task task)
    {
        if (!task.IsCompletedSuccessfully && !task.IsCanceled)
            _ = WarnAsync(task);
    }

    /// <summary>For work that must not fail: its failure is logged as an exception.</summary>
    public static void CatchErrors(this Task task) => Engine.TaskExtensions.Forget(task);

    /// <summary>A routine that ends once the task has.</summary>
    public static IEnumerator<Wait> AsEnumerator(this Task task)
    {
        while (!task.IsCompleted)
            yield return Wait.Frame;
    }

    private static async Task WarnAsync(Task task)
    {
        try
        {
            await task;
        }
        catch (Exception e)
        {
            Log.Warning($"Fire and forget Task threw an exception: {e.Message} at {e.StackTrace}");
        }
    }
}
