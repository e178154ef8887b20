using Amberlea.SceneControllerSystem;

namespace Amberlea.Garden;

/// <summary>Opens the garden.</summary>
public sealed class GardenSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => "GardenScene";

    public Task SwitchToSceneAsync() => LoadSceneAsync();
}
