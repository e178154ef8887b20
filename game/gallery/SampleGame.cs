using Amberlea.Audio;
using Amberlea.Core;
using Amberlea.DataManagement;
using Amberlea.DataManagement.DataStoreSystem;
using Amberlea.DataManagement.Loading;
using Amberlea.Garden.Helpers;
using Amberlea.GlobalInstallers;
using Amberlea.Items;
using Amberlea.Levels;
using Amberlea.SavePatchers;
using Amberlea.ServerData;
using Amberlea.TimeManagement;
using Engine;
using Hubline;
using Quillon.Gatewise.Installer;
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
    BasicDetailsProvider details,
    MellixGameData save,
    MilestoneManager milestones) : IInitialisable
{
    private const int LEVEL = 12;

    public static void Bind(Bindings bindings)
    {
        var localisation = new LocalisationConfiguration { GracefulLocalisation = true, LocalisationSpreadsheets = [new("Texts", "", [new("Game")])] };
        KeystrandGlobalInstaller.InstallBindings(bindings, new(new(), localisation, new(), "0123456789abcdef"));
        GatewiseGlobalInstaller.Install(bindings, new() { EnableDeveloperFeatures = false });
        MellixGlobalDataBucketInstaller.InstallBindings(bindings);
        SavePatcherInstaller.InstallBindings(bindings);
        bindings.Instance(new KeyChain());
        bindings.Instance(new KeyChainAccessGroupData("user", "amberlea", "gallery"));
        bindings.Bind<MellixGameData>();
        bindings.Bind<MellixAccountProvider>();
        DataStoreSystemInstaller.Install<MellixDataStoreLoader>(bindings);
        bindings.Bind<AssetLoader>().AndInterfaces();
        bindings.Bind<AudioController>();
        bindings.Bind<InventoryCategoryLookup>();
        bindings.Bind<Inventory>();
        bindings.Bind<ItemManager>();
        bindings.Bind<BasicDetailsProvider>();
        bindings.Bind<SpriteAddressProvider>();
        bindings.Bind<MilestoneManager>();
        bindings.Bind<ViewContextListController>();
        bindings.Bind<TimeHelper>();
        bindings.Bind<SampleGame>().AndInterfaces();
    }

    public void Initialize()
    {
        save.PostDeserialise();
        downloads.LoadDLCManifest();
        dataStore.InitialiseAsync().Forget();
        texts.LoadSystemStrings();
        texts.LoadLanguageStrings(default, false).Forget();
        categories.InitialiseAsync().Forget();
        inventory.InitialiseAsync().Forget();
        details.InitialiseAsync().Forget();
        GrowUpAsync().Forget();
    }

    /// <summary>Takes the player through her first levels, with all that they bring.</summary>
    private async Task GrowUpAsync()
    {
        await milestones.InitialiseAsync();
        while (milestones.PlayerLevel < LEVEL)
        {
            inventory.AddAmount(CurrencyType.XP, Math.Max(1, milestones.GetXPTargetForLevel(milestones.PlayerLevel)));
            milestones.CheckForLevelUp();
        }
    }
}
