using Amberlea.Audio;
using Amberlea.CameraControl;
using Amberlea.Data.GlobalPlayerData;
using Amberlea.DataManagement;
using Amberlea.DataManagement.DataStoreSystem;
using Amberlea.DataManagement.Loading;
using Amberlea.DiscoverySystem;
using Amberlea.Feedback;
using Amberlea.Garden.Helpers;
using Amberlea.Items;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.ModalDialogs;
using Amberlea.ModalDialogSystem;
using Amberlea.Navigation;
using Amberlea.OfflineMode;
using Amberlea.Preproduction.UI.Components.ToolTip;
using Amberlea.QuillonLogin;
using Amberlea.Recipes;
using Amberlea.SavePatchers;
using Amberlea.ServerData;
using Amberlea.TimeManagement;
using Engine;

namespace Amberlea.Core;

/// <summary>
/// Binds the controllers of the running game. Their order here is the order in which they hear that the game's data is
/// there, so a new one has its place.
/// </summary>
public static class GameCoreControllerInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Bind<StartingGameSceneLoader>().OnlyFor(typeof(GameCoreSceneAssistant));
        bindings.Bind<ServerRetryNoisyListener>().AndInterfaces();
        bindings.Bind<RestartRequiredListener>().AndInterfaces();
        bindings.Bind<GameInitialisationCompleteListController>().AndInterfaces();
        bindings.Bind<AssetLoader>().AndInterfaces();
        DataStoreSystemInstaller.Install<MellixDataStoreLoader>(bindings);
        bindings.Bind<BasicDetailsProvider>();
        bindings.Bind<CameraController>().FromTemplate("MainCamera", CameraController.Build);
        bindings.Bind<CameraInputHandler>().From(c => c.Resolve<CameraController>().Object.Find<CameraInputHandler>()!).As<IGameInitialisationCompleteListener>();
        bindings.Bind<ViewContextListController>();
        bindings.Bind<ModalDialogController>().To<MellixModalDialogController>().AndInterfaces();
        bindings.Bind<Inventory>();
        bindings.Bind<InventoryCategoryLookup>();
        bindings.Bind<ItemManager>();
        bindings.Bind<HapticFeedbackController>();
        bindings.Bind<MellixAmbienceController>().AtStart();
        bindings.Bind<AmbienceController>().ToBound<MellixAmbienceController>();
        bindings.Bind<CheatTimeController>().AndInterfaces();
        bindings.Bind<TimeController>();
        bindings.Bind<TimeHelper>();
        bindings.Bind<DiscoveryController>().AndInterfaces();
        bindings.Bind<NewsletterSubscriptionController>().AndInterfaces();
        bindings.Bind<MailController>().AndInterfaces();
        bindings.Bind<OfflineModeController>().AndInterfaces();
        bindings.Bind<HardCurrencyTransactionController>().AndInterfaces().AtStart();
        bindings.Bind<EraseDataController>();
        bindings.Bind<SpriteAddressProvider>();
        bindings.Bind<MellixSavePatcherMessageController>().OnlyInterfaces().Transient();
        bindings.Bind<TooltipTravelController>();
        bindings.Bind<LoginQuillonController>();
        bindings.Bind<BackNavigationController>().OnlyInterfaces();
        bindings.Bind<RecipeManager>();
        bindings.Bind<MonetizationManager>();
        bindings.Bind<ReviewPromptManager>();
        bindings.Bind<LevelUpAnnouncer>().AndInterfaces();
        bindings.Bind<DataResetCompensation>();
        bindings.Bind<DataStoreHelper>();
        bindings.Bind<MilestoneManager>().AndInterfaces();
    }
}
