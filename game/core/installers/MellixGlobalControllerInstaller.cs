using Amberlea.Audio;
using Amberlea.Core;
using Amberlea.CutsceneSystem.CutsceneViewerScene;
using Amberlea.ErrorHandling;
using Engine;

namespace Amberlea.GlobalInstallers;

/// <summary>Binds the game's controllers that live as long as the application.</summary>
public static class MellixGlobalControllerInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Instance(new GameCoreController.Settings());
        bindings.Instance(new CutsceneViewerSceneAssistant.Settings());
        GameCoreSystemInstaller.Install(bindings);
        bindings.Bind<RestartController>().AndInterfaces();
        bindings.Bind<ErrorDialogController>().AndInterfaces();
        bindings.Bind<AudioController>().AndInterfaces();
    }
}
