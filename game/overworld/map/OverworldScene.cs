namespace Amberlea.Overworld;

/// <summary>The valley with the town, the hive and the island.</summary>
[Scene(OverworldSceneController.SCENE)]
public sealed class OverworldScene : SceneDescription
{
    public override void Build(Scene scene) => scene.Add("Map"); // TODO(overworld): the map
}
