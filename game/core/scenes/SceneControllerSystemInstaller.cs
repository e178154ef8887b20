namespace Amberlea.Core;

public static class SceneControllerSystemInstaller
{
    /// <summary>Lets a director that is bound serve all who ask for one.</summary>
    /// <param name="autoShutdown">Take the screens down with the container.</param>
    public static void Install<TSceneControllerDirector>(Bindings bindings, bool autoShutdown)
        where TSceneControllerDirector : SceneControllerDirector
    {
        var director = bindings.Bind<SceneControllerDirector>().ToBound<TSceneControllerDirector>().AndInterfaces();
        if (!autoShutdown)
            director.Except<IDisposable>();
    }

    public static void BindSceneTransitionSceneController<TSceneTransitionSceneController>(Bindings bindings)
        where TSceneTransitionSceneController : SceneTransitionSceneControllerBase =>
        bindings.Bind<SceneTransitionSceneControllerBase>().ToBound<TSceneTransitionSceneController>();
}
