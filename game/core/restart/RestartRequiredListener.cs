using Gatewise.Managers;
using Hubline;
using Hubline.ServerCommands;
using Quillon.Gatewise.Core;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Interfaces;

namespace Amberlea.Core;

/// <summary>Restarts the game when the server says that it can't go on like this. Until then nothing is saved.</summary>
public sealed class RestartRequiredListener(
    LoginCore loginCore,
    IPersistenceManager persistenceManager,
    ISceneLoader sceneLoader,
    IPlatformServer platformServer,
    EventBus eventBus,
    IBackNavigationController backNavigationController)
    : IInitialisable, IDisposable
{
    private readonly ServerErrorPrompt _prompt = new(sceneLoader, platformServer);

    public void Initialize()
    {
        _prompt.OnShown += view => BackNavigationBlocker.AddOnce(view.Object, backNavigationController);
        loginCore.OnRestartWithoutLogoutRequired += RestartWithoutLogoutRequired;
    }

    public void Dispose()
    {
        loginCore.OnRestartWithoutLogoutRequired -= RestartWithoutLogoutRequired;
        persistenceManager.UnblockSaving(this);
        _prompt.CloseAsync().Forget();
    }

    /// <summary>Once in each run of the game.</summary>
    private void RestartWithoutLogoutRequired(ServerCommand command)
    {
        loginCore.OnRestartWithoutLogoutRequired -= RestartWithoutLogoutRequired;
        persistenceManager.StopSaveLoop();
        persistenceManager.BlockSaving(this);
        _prompt.Show(command, Restart);
    }

    private void Restart()
    {
        eventBus.FireEvent(GlobalEventType.RestartWithoutLogout);
        persistenceManager.UnblockSaving(this);
    }
}
