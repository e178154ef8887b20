using Amberlea.Save;
using Hubline;
using Quillon.Gatewise.Installer;
using Quillon.Keystrand.Configuration;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Kilnwork;

namespace Amberlea.App;

/// <summary>What the machine and the build bring to the game.</summary>
/// <param name="Server">Reaches the platform server.</param>
/// <param name="ContentKey">Opens downloaded content.</param>
public sealed record AmberleaSettings(
    HttpClient Server,
    KeyChain KeyChain,
    ServerConstants Constants,
    BuildConfiguration Build,
    IAnalyticsService Analytics,
    string ContentKey,
    string PrivacyPolicy,
    string TermsOfService)
{
    /// <summary>For tests and pictures.</summary>
    public HeadStart.Request? HeadStart { get; init; }
}

/// <summary>Puts the whole game into a runtime and opens its first scene.</summary>
public static class AmberleaInstaller
{
    public static void Install(Runtime runtime, AmberleaSettings settings)
    {
        foreach (var library in new[] { typeof(KeystrandGlobalInstaller), typeof(GatewiseGlobalInstaller), typeof(AmberleaInstaller) })
            runtime.Scenes.Register(library.Assembly);

        runtime.Install([.. Installers(settings)]);
    }

    /// <summary>What binds the services that outlive the running game, in their order.</summary>
    public static IEnumerable<Action<Bindings>> Installers(AmberleaSettings settings) =>
        [
            b => KeystrandGlobalInstaller.InstallBindings(b, new(
                new FoundationConfiguration
                {
                    PrivacyPolicyURL = settings.PrivacyPolicy,
                    TermsOfService = settings.TermsOfService,
                },
                new LocalisationConfiguration
                {
                    GracefulLocalisation = true,
                    LocalisationSpreadsheets = [new("Texts", "", [new("Core"), new("GameCore"), new("Game")])],
                },
                settings.Constants,
                settings.ContentKey)),
            b => GatewiseGlobalInstaller.Install(b, settings.Build),
            b =>
            {
                b.Instance(settings.Server);
                b.Instance(settings.KeyChain);
                b.Instance(new KeyChainAccessGroupData("user", "amberlea", "game"));
                b.Instance(settings.Analytics);
                if (settings.HeadStart is { } headStart)
                    b.Instance(headStart);
            },
            b => MellixGlobalControllerInstaller.InstallBindings(b, settings.Build),
            MellixGlobalDataBucketInstaller.InstallBindings,
            SavePatcherInstaller.InstallBindings,
            b => MellixGlobalHublineInstaller.InstallBindings(b, settings.Constants, settings.Build),
        ];

    public static void Start(Runtime runtime) =>
        runtime.Project.Resolve<ISceneLoader>().LoadMainSceneAsync(RestartController.SPLASH_SCENE_NAME).Forget();
}
