using Amberlea.Save;
using Amberlea.Services;
using Hubline;
using Quillon.Achievements;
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
    /// <summary>
    /// The platform server's address, unless it is the game's own. Only somebody else's answers tickets and writes letters.
    /// </summary>
    public string OutsideServer { get; init; } = "";

    public SettingsPanel.Links Links { get; init; } = new();

    /// <summary>Those that have texts.</summary>
    public LanguageId[] Languages { get; init; } = [LanguageId.English];

    /// <summary>Takes achievements and scores; a desktop has none.</summary>
    public GameService? GameService { get; init; }

    /// <summary>For tests and pictures.</summary>
    public HeadStart.Request? HeadStart { get; init; }
}

/// <summary>Puts the whole game into a runtime and opens its first scene.</summary>
public static class AmberleaInstaller
{
    /// <summary>A slow hand's double click. What comes later is meant for what lies there by then.</summary>
    public const double DOUBLE_CLICK_SECONDS = 0.65;

    /// <summary>Does ahead, on any thread, the reflection that a start would otherwise wait for: of the save and of the tables.</summary>
    public static void WarmUp()
    {
        var types = typeof(AmberleaInstaller).Assembly.GetTypes();
        Json.Prepare([typeof(MellixGameData), .. types.Where(type => type.IsSubclassOf(typeof(BaseData)))]);
    }

    public static void Install(Runtime runtime, AmberleaSettings settings)
    {
        foreach (var library in new[] { typeof(KeystrandGlobalInstaller), typeof(GatewiseGlobalInstaller), typeof(AmberleaInstaller) })
            runtime.Scenes.Register(library.Assembly);

        runtime.Input.DoubleClickSeconds = DOUBLE_CLICK_SECONDS;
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
                    SupportedLanguages = settings.Languages,
                    EnableLocalisation = settings.Languages.Length > 1,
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
                b.Instance(settings.Links);
                b.Instance(new SupportDeskConfigSettings(settings.OutsideServer));
                if (settings.GameService is { } gameService)
                    b.Instance(gameService);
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
