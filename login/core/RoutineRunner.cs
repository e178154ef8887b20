using Engine;

namespace Gatewise.Managers;

/// <summary>Runs routines for classes that are no components.</summary>
public sealed class RoutineRunner : Component
{
    public Routine RunRoutine(IEnumerator<Wait> routine) => StartRoutine(routine);

    public static void EndRoutine(Routine handle) => handle.Stop();

    public static void StopRoutines(IEnumerable<Routine> routines)
    {
        foreach (var routine in routines)
            routine.Stop();
    }

    /// <summary>The steps of an action that comes after so many scaled seconds, once or again and again.</summary>
    public static IEnumerator<Wait> ActionAfterDelay(Action action, double delay, bool once)
    {
        do
        {
            yield return delay > 0 ? Wait.Seconds(delay) : Wait.Frame;
            action();
        }
        while (!once);
    }

    public Routine RunActionAfterDelay(Action action, double delay, bool once) => RunRoutine(ActionAfterDelay(action, delay, once));

    public static IEnumerator<Wait> PerformAllSequentially(IEnumerable<IEnumerator<Wait>> routines) =>
        routines.Select(Wait.For).GetEnumerator();

    public void RunRoutinesSequentially(IEnumerable<IEnumerator<Wait>> routines, double delay = 0) =>
        After(delay, () => RunRoutine(PerformAllSequentially(routines)));

    public void PerformAllConcurrently(IEnumerable<IEnumerator<Wait>> routines)
    {
        foreach (var routine in routines)
            RunRoutine(routine);
    }

    public void RunRoutinesConcurrently(IEnumerable<IEnumerator<Wait>> routines, double delay = 0) =>
        After(delay, () => PerformAllConcurrently(routines));

    public void OnGamesceneDestroyed() => StopRoutines();

    private void After(double delay, Action action)
    {
        if (delay == 0)
            action();
        else
            RunActionAfterDelay(action, delay, once: true);
    }
}
