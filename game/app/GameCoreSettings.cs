namespace Amberlea.App;

/// <summary>Binds the numbers by which the running game's controllers can be tuned.</summary>
public static class GameCoreSettings
{
    public static void InstallBindings(Bindings bindings) => bindings.Instance(new HapticFeedbackController.Settings());
}
