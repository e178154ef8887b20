namespace Amberlea.App;

/// <summary>Binds what makes the running game's many small parts, new ones and those of the save.</summary>
public static class GameCoreFactoryInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Bind<TimerServices>();
        bindings.Bind<Timer.Factory>();
        bindings.Bind<Timer.ExistingFactory>();
        bindings.Bind<RepeatingTimer.Factory>();
        bindings.Bind<RepeatingTimer.ExistingFactory>();
    }
}
