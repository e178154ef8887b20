using Gatewise.Managers;
using Hubline.ServerCommands;
using Quillon.Gatewise.Core;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Core.Events;

namespace Amberlea.Core;

/// <summary>Restarts the game when the server says that it can't go on like this. Until then nothing is saved.</summary>
public sealed class RestartRequiredListener(
    LoginCore loginCore, IPersistenceManager persistenceManager, EventBus eventBus, ServerErrorPrompt prompt)
    : IInitialisable, IDisposable
{
    public void Initialize() => loginCore.OnRestartWithoutLogoutRequired += RestartWithoutLogoutRequired;

    public void Dispose()
    {
        loginCore.OnRestartWithoutLogoutRequired -= RestartWithoutLogoutRequired;
        persistenceManager.UnblockSaving(this);
        prompt.CloseAsync().Forget();
    }

    /// <summary>Once in each run of the game.</summary>
    private void RestartWithoutLogoutRequired(ServerCommand command)
    {
        loginCore.OnRestartWithoutLogoutRequired -= RestartWithoutLogoutRequired;
        persistenceManager.StopSaveLoop();
        persistenceManager.BlockSaving(this);
        prompt.Show(command, Restart);
    }

    private void Restart()
    {
        eventBus.FireEvent(GlobalEventType.RestartWithoutLogout);
        persistenceManager.UnblockSaving(this);
    }
}
