using System.Numerics;
using Amberlea.Visitor;
using Quillon.Extensions;

namespace Amberlea.Hive;

/// <summary>Odile's places in the hive.</summary>
public sealed class HiveHCCharacterInSceneLocations : HCCharacterInSceneLocations
{
    public required IReadOnlyList<Transform> Locations { get; init; }

    public override bool GetRandomLocation(out Vector3 location)
    {
        location = Locations.RandomItem()?.Position ?? Vector3.Zero;
        return Locations.Count > 0;
    }
}
