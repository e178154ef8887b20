using Amberlea.Cutscenes;
using Amberlea.Garden;
using Amberlea.Services;
using Quillon.Kilnwork;

namespace Amberlea.App;

/// <summary>Binds the game's controllers that live as long as the application.</summary>
public static class MellixGlobalControllerInstaller
{
    public static void InstallBindings(Bindings bindings, BuildConfiguration build)
    {
        bindings.Instance(new GameCoreController.Settings());
        bindings.Instance(new CutsceneViewerSceneAssistant.Settings());
        GameCoreSystemInstaller.Install(bindings);
        bindings.Bind<RestartController>().AndInterfaces();
        bindings.Bind<ErrorHandler>().AtStart();
        bindings.Bind<ErrorDialogController>().AndInterfaces();
        bindings.Bind<AudioController>().AndInterfaces();
        bindings.Bind<AttributionController>().AndInterfaces();
        bindings.Bind<Opening>();
        if (build.EnableDeveloperFeatures)
            bindings.Bind<GlobalDebugKeyListener>().OnlyInterfaces().AtStart();
    }
}
