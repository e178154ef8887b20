using System.Numerics;
using Amberlea.Hive;

namespace Amberlea.Garden;

/// <summary>The hive at the garden's far corner.</summary>
public sealed class GardenInWorldHiveView : InWorldHiveView
{
    private const float SCALE = 1.25f;

    private static readonly Vector2 FRONT_DOOR = new(0, -0.3f);

    /// <summary>The ground before the door, where bees come and go.</summary>
    public Vector3 FrontDoorPosition => new(Transform.ToWorld(FRONT_DOOR), Transform.Position.Z);

    public static GardenInWorldHiveView Build(Scene scene, Vector2 place)
    {
        var hive = scene.Add("Hive", new Vector3(place, 0));
        hive.Add(new SortedView { IsByHeightAlone = true });
        hive.AddShadow(width: 2.4f);
        return Build(hive, new GardenInWorldHiveView(), new GardenHiveTapHandler(), GardenLayers.THINGS, SCALE);
    }
}
