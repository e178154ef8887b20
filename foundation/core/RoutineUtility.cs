using Engine;

namespace Quillon.Keystrand.Utilities;

/// <summary>Runs routines for services, which are no components themselves. They end with the object that this stands on.</summary>
public sealed class RoutineUtility : Component
{
    public Routine RunRoutine(IEnumerator<Wait> routine) => StartRoutine(routine);
}
