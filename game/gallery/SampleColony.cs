/*
 * Sets up the game's services for a page without the normal start. Bind runs the game's installers
 * with a silent analytics service, adds the core scene's bindings and binds this class, so that
 * the container can hand it the services it needs. A page then awaits StartAsync, which sets the
 * clock, prepares the save, starts the loading and puts the given items into the inventory.
 */
using Amberlea.Core;
using Amberlea.DataManagement;
using Amberlea.DataManagement.DataStoreSystem;
using Amberlea.GlobalInstallers;
using Amberlea.Items;
using Amberlea.ServerData;
using Engine;
using Hubline;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Kilnwork;

namespace Amberlea.Gallery;

/// <summary>Everything that the running game binds, without its start, its server and its save: for pages that open whole screens.</summary>
public sealed class SampleColony(
    DLCDataManager downloads,
    DataStore dataStore,
    ILocalisationProvider texts,
    InventoryCategoryLookup categories,
    MellixGameData save,
    Inventory inventory,
    BasicDetailsProvider details,
    TimeManager time)
{
    private const long SPRING = 1806480000;

    public static void Bind(Bindings bindings)
    {
        foreach (var install in AmberleaInstaller.Installers(new(new(), new KeyChain(), new(), new(), new NoAnalytics(), "0123456789abcdef", "", "")))
            install(bindings);
        new GameCoreScene().Bind(bindings);
        bindings.Bind<SampleColony>();
    }

    /// <summary>Brings the rules up and gives the player her things.</summary>
    /// <param name="items">Amounts as in the tables, such as "ITEM_001:3".</param>
    public async Task StartAsync(IReadOnlyList<string> items)
    {
        // The clock is set before anything loads, so whatever reads the time from here on starts
        // from the same fixed moment.
        time.SetEpoch(SPRING);
        save.PostDeserialise();
        downloads.LoadDLCManifest();
        texts.LoadSystemStrings();
        // Started but not awaited: StartAsync can finish before the language's texts are there, so
        // a caller that needs them must wait for them itself.
        texts.LoadLanguageStrings(default, false).Forget();
        // The data, the categories and the inventory load side by side. Of these three, only the
        // inventory is waited for below, through its awaiter.
        dataStore.InitialiseAsync().Forget();
        categories.InitialiseAsync().Forget();
        inventory.InitialiseAsync().Forget();
        await details.InitialiseAsync();
        await inventory.InitialisationAwaiter;
        // Amounts go in only after the inventory is ready. Entries are parsed one at a time as the
        // loop reaches them, so those before a malformed one have already been added; an empty
        // list adds nothing.
        foreach (var item in items.Select(ItemAmount.Parse))
            inventory.AddAmount(item);
    }

    /// <summary>
    /// Stands in for the analytics service: events and user data go nowhere, and the check succeeds
    /// at once, so nothing has to wait for it.
    /// </summary>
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
