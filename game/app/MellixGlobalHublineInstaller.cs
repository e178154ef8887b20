using Amberlea.Cutscenes;
using Amberlea.Save;
using Gatewise.Interfaces;
using Gatewise.ServerData;
using Hubline;
using Quillon.Achievements;
using Quillon.Gatewise.Core;
using Quillon.Kilnwork;

namespace Amberlea.App;

/// <summary>
/// Binds the player's save and account, the platform server that keeps them, and what is told to the device's game service.
/// </summary>
public static class MellixGlobalHublineInstaller
{
    public static void InstallBindings(Bindings bindings, ServerConstants server, BuildConfiguration build)
    {
        bindings.Bind<MellixUserData>().As<IGlobalRestartable>().As<ICutsceneUserData>();
        ConcreteGameDataInstallerUtility.BuildPlatformServer<MellixGameData, MellixPublicData>(
            bindings, build.UseStagingServer ? server.STAGING_SERVER_URL : server.PRODUCTION_SERVER_URL);
        bindings.Bind<MellixGameData>().As<IServerGameData>();
        bindings.Bind<MellixAccountProvider>()
            .As<AccountProvider<MellixGameData, MellixPublicData>>()
            .As<IAccountProvider>()
            .As<IAccountGDPRProvider>();
        bindings.Bind<PlatformSocialInitializer>();
        bindings.Bind<PlatformAchievementManager>();
        bindings.Bind<PlatformLeaderboardManager>();
        bindings.Bind<AppleAccessPointController>();
    }
}
