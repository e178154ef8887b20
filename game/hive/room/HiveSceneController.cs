using Amberlea.HUD;

namespace Amberlea.Hive;

/// <summary>Opens the inside of the hive.</summary>
public sealed class HiveSceneController(HUDSets huds) : SceneController(huds.Hive), ICameraDataSaveTarget
{
    public const string SCENE = "HiveScene";

    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => SCENE;

    public RuntimeCameraData? CameraData { get; set; }

    public Task SwitchToSceneAsync() => LoadSceneAsync();
}
