namespace Amberlea.Core;

/// <summary>The game's director: a restart has it take all screens down.</summary>
public sealed class MellixSceneControllerDirector(IGameContextAsyncRestartableRegistrationProvider asyncRestartableRegistrationProvider)
    : SceneControllerDirector, IInitialisable, IGameContextAsyncRestartable
{
    public void Initialize() => asyncRestartableRegistrationProvider.Register(this);

    public Task RestartAsync() => ShutdownAsync();
}
