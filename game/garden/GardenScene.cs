using System.Numerics;
using Engine;

namespace Amberlea.Garden;

/// <summary>The colony's garden in its meadow.</summary>
[Scene("GardenScene")]
public sealed class GardenScene : SceneDescription
{
    public override void Build(Scene scene)
    {
        scene.Add("Camera", new Vector3(0, 2, 0)).Add<Camera>();
    }
}
