/*
 * Loads and unloads the scene named by SceneAssetID, which must match the name in the Scene
 * attribute of CutsceneViewerSceneInstaller.
 */
namespace Amberlea.Cutscenes;

/// <summary>Opens the developers' list of all cutscenes.</summary>
public sealed class CutsceneViewerSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => "CutsceneViewerScene";

    public Task ShowCutsceneViewerSceneAsync() => LoadSceneAsync();

    public Task RemoveCutsceneViewerSceneAsync() => UnloadSceneAsync();
}
