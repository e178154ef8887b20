using Amberlea.Audio;
using Amberlea.Core;
using Amberlea.DataManagement;
using Amberlea.DataManagement.DataStoreSystem;
using Amberlea.DataManagement.Loading;
using Amberlea.Garden.Helpers;
using Amberlea.Items;
using Amberlea.Levels;
using Engine;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Gallery;

/// <summary>The game's data, texts and rules with a player who owns a little of everything, for pages whose widgets need them.</summary>
public sealed class SampleGame(
    DLCDataManager downloads,
    DataStore dataStore,
    ILocalisationProvider texts,
    InventoryCategoryLookup categories,
    Inventory inventory,
    BasicDetailsProvider details) : IInitialisable
{
    public static void Bind(Bindings bindings)
    {
        var localisation = new LocalisationConfiguration { GracefulLocalisation = true, LocalisationSpreadsheets = [new("Texts", "", [new("Game")])] };
        KeystrandGlobalInstaller.InstallBindings(bindings, new(new(), localisation, new(), "0123456789abcdef"));
        DataStoreSystemInstaller.Install<MellixDataStoreLoader>(bindings);
        bindings.Bind<AssetLoader>().AndInterfaces();
        bindings.Bind<AudioController>();
        var belongings = new InventoryCategories();
        belongings.PostDeserialise();
        bindings.Instance(belongings);
        bindings.Bind<InventoryCategoryLookup>();
        bindings.Bind<Inventory>();
        bindings.Bind<ItemManager>();
        bindings.Bind<BasicDetailsProvider>();
        bindings.Bind<SpriteAddressProvider>();
        bindings.Instance(new PlayerProgressionModel { PlayerLevel = 12 });
        bindings.Bind<MilestoneManager>();
        bindings.Bind<ViewContextListController>();
        bindings.Bind<SampleGame>().AndInterfaces();
    }

    public void Initialize()
    {
        downloads.LoadDLCManifest();
        dataStore.InitialiseAsync().Forget();
        texts.LoadSystemStrings();
        texts.LoadLanguageStrings(default, false).Forget();
        categories.InitialiseAsync().Forget();
        inventory.InitialiseAsync().Forget();
        details.InitialiseAsync().Forget();
    }
}
