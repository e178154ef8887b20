using Hubline;
using Hubline.ServerCommands;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Interfaces;

namespace Amberlea.Core;

/// <summary>Asks the player before calls of the server are tried again, as long as the game runs.</summary>
public sealed class ServerRetryNoisyListener(
    ServerCommandListener serverCommandListener,
    ISceneLoader sceneLoader,
    IPlatformServer platformServer,
    IBackNavigationController backNavigationController)
    : IInitialisable, IDisposable
{
    private readonly ServerErrorPrompt _prompt = new(sceneLoader, platformServer);

    public void Initialize()
    {
        _prompt.OnShown += view => BackNavigationBlocker.AddOnce(view.Object, backNavigationController);
        serverCommandListener.OnRequiresNoisyRetry += HandleOnRequiresNoisyRetry;
    }

    public void Dispose()
    {
        serverCommandListener.OnRequiresNoisyRetry -= HandleOnRequiresNoisyRetry;
        _prompt.CloseAsync().Forget();
    }

    private void HandleOnRequiresNoisyRetry(ServerCommand command) => _prompt.Show(command, command.Execute);
}
