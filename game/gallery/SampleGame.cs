using Amberlea.App;
using Amberlea.Ledger;
using Hubline;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Gallery;

/// <summary>
/// All that the running game binds, without its start, its server and its saves: for pages that need its data, texts and rules. The player
/// has come some way.
/// </summary>
public sealed class SampleGame(
    DLCDataManager downloads,
    DataStore dataStore,
    ILocalisationProvider texts,
    InventoryCategoryLookup categories,
    Inventory inventory,
    BasicDetailsProvider details,
    SpriteAddressProvider pictures,
    MellixGameData save,
    TimeController timeController,
    Container container,
    IWaits waits,
    GameInitialisationCompleteListController listeners,
    TimeManager time,
    ModalDialogController dialogs,
    SampleGame.Table table) : IInitialisable
{
    private const int LEVEL = 12;
    private const long SPRING = 1806480000;

    public static void Bind(Bindings bindings, bool isForDevelopers = false)
    {
        foreach (var install in AmberleaInstaller.Installers(new(new(), new KeyChain(), new(), new() { EnableDeveloperFeatures = isForDevelopers }, new NoAnalytics(), "0123456789abcdef", "", "")))
            install(bindings);
        new GameCoreScene().Bind(bindings);
        bindings.Bind<Table>();
        bindings.Bind<SampleGame>().AndInterfaces();
    }

    public void Initialize()
    {
        time.SetEpoch(SPRING);
        save.FromJsonOverwrite("{}");
        downloads.LoadDLCManifest();
        texts.LoadSystemStrings();
        StartAsync().Forget();
    }

    /// <summary>Texts come first, so that whoever waits for the player's things can name them.</summary>
    private async Task StartAsync()
    {
        await texts.LoadLanguageStrings(default, false);
        await waits.All(
            dataStore.InitialiseAsync(),
            categories.InitialiseAsync(),
            inventory.InitialiseAsync(),
            details.InitialiseAsync(),
            pictures.InitialiseAsync(),
            timeController.InitialiseAsync());
        container.Make<HeadStart>().Give(LEVEL);

        // There is no server to book amber with.
        listeners.Notify(leftOut: [typeof(HardCurrencyTransactionController)]);
        table.OpenAsync().Forget();
        dialogs.PostGameStarted();
    }

    /// <summary>The screen over which cards, dialogs and panels open.</summary>
    public sealed class Table : SceneController
    {
        public override SceneControllerMode Mode => SceneControllerMode.Root;

        public override string SceneAssetID => "GalleryTable";

        public Task OpenAsync() => LoadSceneAsync();
    }

    [Scene("GalleryTable")]
    public sealed class TableScene : SceneDescription
    {
        public override void Build(Scene scene)
        {
        }
    }

    private sealed class NoAnalytics : IAnalyticsService
    {
        public bool CrashReportsEnabled { get; set; }

        public Task<bool> CheckAsync() => Task.FromResult(true);

        public void LogEvent(string eventName, IReadOnlyList<EventParameter> parameters)
        {
        }

        public void SetUserID(string userID)
        {
        }

        public void SetUserProperty(string name, string value)
        {
        }
    }
}
