using Hubline.ServerCommands;
using Quillon.Gatewise.UI;

namespace Amberlea.Core;

/// <summary>Asks the player before calls of the server are tried again, as long as the game runs.</summary>
public sealed class ServerRetryNoisyListener(ServerCommandListener serverCommandListener, ServerErrorPrompt prompt)
    : IInitialisable, IDisposable
{
    public void Initialize() => serverCommandListener.OnRequiresNoisyRetry += HandleOnRequiresNoisyRetry;

    public void Dispose()
    {
        serverCommandListener.OnRequiresNoisyRetry -= HandleOnRequiresNoisyRetry;
        prompt.CloseAsync().Forget();
    }

    private void HandleOnRequiresNoisyRetry(ServerCommand command) => prompt.Show(command, command.Execute);
}
