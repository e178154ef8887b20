namespace Amberlea.App;

/// <summary>Binds what starts the running game and takes it down, and so outlives it.</summary>
public static class GameCoreSystemInstaller
{
    public static void Install(Bindings bindings)
    {
        bindings.Bind<CoreSceneLoadingStrategy>().As<IGlobalRestartable>().OnlyFor(typeof(GameCoreController), typeof(IRestartController));
        bindings.Bind<GameCoreController>().As<IGameStarter>();
        bindings.Bind<IGameCoreRestarter>().ToBound<GameCoreController>().OnlyFor(typeof(RestartController));
    }
}
