using System.Numerics;

namespace Amberlea.Visitor;

/// <summary>Where Odile lives in a scene, and where she may fly.</summary>
public abstract class HCCharacterInSceneLocations : Component
{
    public required Transform HomeLocation { get; init; }

    /// <returns>False when there is nowhere to go.</returns>
    public abstract bool GetRandomLocation(out Vector3 location);
}
