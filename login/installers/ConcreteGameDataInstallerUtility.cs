using Engine;
using Gatewise.Interfaces;
using Gatewise.Managers;
using Gatewise.ServerData;
using Hubline;
using Hubline.ServerCommands;

namespace Quillon.Gatewise.Core;

/// <summary>Binds what knows the types of the game's save.</summary>
public static class ConcreteGameDataInstallerUtility
{
    public static void BuildPlatformServer<TGameData, TPublicData>(Bindings bindings, string serverUrl)
        where TGameData : class, IServerGameData
        where TPublicData : class, IServerPublicData
    {
        bindings.Bind<PlatformServer<TGameData, TPublicData>>().As<IPlatformServer>().With(serverUrl);

        // There from the start: it is the one who carries out a logout.
        bindings.Bind<IServerCommandFactory>().To<ServerCommandFactory<TGameData, TPublicData>>().AtStart();
        bindings.Bind<SavingServices>();

        // There from the start: it saves when the player leaves the game, whoever has asked for it before.
        bindings.Bind<PersistenceManager<TGameData, TPublicData>>().As<IPersistenceManager>().As<IDisposable>().AtStart();
    }

    /// <summary>For a game without an account provider of its own.</summary>
    public static void BuildAccountProvider<TGameData, TPublicData>(Bindings bindings)
        where TGameData : class, IServerGameData
        where TPublicData : class, IServerPublicData
    {
        bindings.Bind<TGameData>().As<IServerGameData>();
        bindings.Bind<AccountProvider<TGameData, TPublicData>>().As<IAccountProvider>().As<IAccountGDPRProvider>();
    }
}
