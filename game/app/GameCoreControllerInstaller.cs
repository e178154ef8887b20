using Amberlea.Account;
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Ledger;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Save;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Tutorials;
using Amberlea.Visitor;
using Quillon.Gatewise.UI;

namespace Amberlea.App;

/// <summary>
/// Binds the controllers of the running game. Their order here is the order in which they hear that the game's data is
/// there, so a new one has its place.
/// </summary>
public static class GameCoreControllerInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Bind<StartingGameSceneLoader>().OnlyFor(typeof(GameCoreSceneAssistant));
        bindings.Bind<ServerErrorPrompt>();
        bindings.Bind<ServerRetryNoisyListener>().AndInterfaces();
        bindings.Bind<RestartRequiredListener>().AndInterfaces();
        bindings.Bind<GameInitialisationCompleteListController>().AndInterfaces();
        bindings.Bind<AssetLoader>().AndInterfaces();
        DataStoreSystemInstaller.Install<MellixDataStoreLoader>(bindings);
        bindings.Bind<BasicDetailsProvider>();
        bindings.Bind<NotificationController>().AndInterfaces().AtStart();
        bindings.Bind<CameraController>().FromTemplate("MainCamera", CameraController.Build);
        bindings.Bind<CameraInputHandler>().From(c => c.Resolve<CameraController>().Object.Find<CameraInputHandler>()!)
            .As<IGameInitialisationCompleteListener>();
        bindings.Bind<ViewContextListController>();
        bindings.Bind<BeeListController>().AndInterfaces();
        bindings.Bind<BeeChoreListController>().AtStart();
        bindings.Bind<BeeAnnouncer>();
        bindings.Bind<MergeTableChoreController>().OnlyInterfaces();
        bindings.Bind<ModalDialogController>().To<MellixModalDialogController>().AndInterfaces();
        bindings.Bind<Inventory>();
        bindings.Bind<InventoryCategoryLookup>();
        bindings.Bind<GardenGridEntityListController>().AndInterfaces();
        bindings.Bind<GardenEntityListController>().AndInterfaces();
        bindings.Bind<ObstacleTools>();
        bindings.Bind<ItemManager>();
        bindings.Bind<HapticFeedbackController>();
        bindings.Bind<MellixAmbienceController>().AtStart();
        bindings.Bind<AmbienceController>().ToBound<MellixAmbienceController>();
        bindings.Bind<CheatTimeController>().AndInterfaces();
        bindings.Bind<TimeController>();
        bindings.Bind<TimeHelper>();
        bindings.Bind<BeeTaskTypeHelper>();
        bindings.Bind<RewardGenerationController>();
        bindings.Bind<DiscoveryController>().AndInterfaces();
        bindings.Bind<StoreItemSpotListController>().AndInterfaces();
        bindings.Bind<ShopOfferController>().AndInterfaces();
        bindings.Bind<ShopOfferTriggers>().AndInterfaces();
        bindings.Bind<GeneratedOfferRules>();
        bindings.Bind<ShopPackDialogs>();
        bindings.Bind<ShopPackHandout>();
        bindings.Bind<ShopPrompt>();
        bindings.Bind<MicroEventDirector>().AndInterfaces().AtStart();
        bindings.Bind<EventDirector>().AndInterfaces().AtStart();
        bindings.Bind<EventNotificationHelper>();
        bindings.Bind<EventCropExchange>();
        bindings.Bind<ShipmentDialogs>();
        bindings.Bind<EventEndOfferController>().AndInterfaces();
        bindings.Bind<NectarCollectionController>().AndInterfaces();
        bindings.Bind<NewsletterSubscriptionController>().AndInterfaces();
        bindings.Bind<MailController>().AndInterfaces();
        bindings.Bind<OfflineModeController>().AndInterfaces();
        bindings.Bind<HardCurrencyTransactionController>().AndInterfaces().AtStart();
        bindings.Bind<SocialNetworkController>().OnlyInterfaces();
        bindings.Bind<EraseDataController>();
        bindings.Bind<SpriteAddressProvider>();
        bindings.Bind<MellixSavePatcherMessageController>().OnlyInterfaces().Transient();
        bindings.Bind<SupportDeskCoreController>().AndInterfaces();
        bindings.Bind<TooltipTravelController>();
        bindings.Bind<LoginQuillonController>();
        bindings.Bind<HCCharacterController>().AndInterfaces().AtStart();
        bindings.Bind<MergeCommandSolver>();
        bindings.Bind<MergeGridOfferController>().AndInterfaces();
        bindings.Bind<RewardVideoABTestController>().AndInterfaces().AtStart();
        bindings.Bind<StatisticsController>().AndInterfaces().AtStart();
        bindings.Bind<AchievementsController>().AndInterfaces().AtStart();
        bindings.Bind<LeaderboardsController>().AndInterfaces().AtStart();
        bindings.Bind<BackNavigationController>().OnlyInterfaces();
        bindings.Bind<MellixAdMediationController>().OnlyInterfaces();
        bindings.Bind<MellixAdMediationFocusListener>().AndInterfaces().AtStart();
        bindings.Bind<MellixRewardedAdController>().OnlyInterfaces();
        bindings.Bind<BuildingSceneLookup>();
        bindings.Bind<RecipeManager>();
        bindings.Bind<MonetizationManager>();
        bindings.Bind<ReviewPromptManager>();
        bindings.Bind<LevelUpAnnouncer>().AndInterfaces();
        bindings.Bind<DataResetCompensation>();
        bindings.Bind<DataStoreHelper>();
        bindings.Bind<ForestFriendManager>().AndInterfaces();
        bindings.Bind<CollectionUIInformation>().AndInterfaces();
        bindings.Bind<OverworldManager>().AndInterfaces();
        bindings.Bind<ExpeditionManager>().AndInterfaces();
        bindings.Bind<ExpeditionColours>();
        bindings.Bind<ExpeditionCollector>();
        bindings.Bind<OrderManager>().AndInterfaces();
        bindings.Bind<MilestoneManager>().AndInterfaces();
        bindings.Bind<HiveManager>().AndInterfaces();
        bindings.Bind<MergeGridController>().With(HiveManager.HIVE_MERGE_TABLE_ID, new GridAdjacencyStrategyHexagon());
        bindings.Bind<MergeHelper>();
        bindings.Bind<TutorialManager>().AndInterfaces();
        bindings.Bind<MainTutorialSteps>();
        bindings.Bind<MainTutorialGoals>();
        bindings.Bind<HelpArrowTargets>();
        bindings.Bind<NurtureSpeedUp>();
        bindings.Bind<HintTutorialSteps>();
        bindings.Bind<HintGoals>();
    }
}
