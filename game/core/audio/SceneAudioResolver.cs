namespace Amberlea.Core;

/// <summary>Lets a scene's music and ambience begin with the scene.</summary>
public sealed class SceneAudioResolver(SceneAudioSettings settingsObj, AudioController audioController) : IInitialisable
{
    public void Initialize() => audioController.StartSceneAudio(settingsObj);
}
