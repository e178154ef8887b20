using Amberlea.Account;
using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.HUD;
using Amberlea.Mail;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Tutorials;

namespace Amberlea.App;

/// <summary>Binds the screens, HUDs, panels and dialogs of the running game.</summary>
public static class GameCoreSceneControllerInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Bind<MellixSceneControllerDirector>().As<IInitialisable>();
        SceneControllerSystemInstaller.Install<MellixSceneControllerDirector>(bindings, autoShutdown: false);
        BindSceneController<GardenSceneController>(bindings);
        BindSceneController<HiveSceneController>(bindings);
        BindSceneController<OverworldSceneController>(bindings);
        BindSceneController<CutsceneSceneController>(bindings);
        BindSceneController<CutsceneViewerSceneController>(bindings);
        BindSceneController<ShopPanelSceneController>(bindings);
        BindSceneController<GardenPlacementMenuSceneController>(bindings);
        BindSceneController<ItemFeedbackHUDSceneController>(bindings);
        BindSceneController<ForestFriendModalDialogSceneController>(bindings);
        BindSceneController<GenericModalDialogSceneController>(bindings);
        BindSceneController<GenericImageBodyDialogSceneController>(bindings);
        BindSceneController<LevelUpModalDialogSceneController>(bindings);
        BindSceneController<RequestModalDialogSceneController>(bindings);
        BindSceneController<RewardModalDialogSceneController>(bindings);
        BindSceneController<LargeItemFeedbackModalDialogSceneController>(bindings);
        BindSceneController<UpgradeModalDialogSceneController>(bindings);
        BindSceneController<MoreInfoModalDialogSceneController>(bindings);
        BindSceneController<NewsletterSubscribeModalDialogSceneController>(bindings);
        BindSceneController<MailModalDialogSceneController>(bindings);
        BindSceneController<CouponModalDialogSceneController>(bindings);
        BindSceneController<NewBeeModalDialogSceneController>(bindings);
        BindSceneController<ShopPackDetailModalDialogSceneController>(bindings);
        BindSceneController<PremiumIslandShopPackDetailModalDialogSceneController>(bindings);
        BindSceneController<StarterPack01ShopPackDetailModalDialogSceneController>(bindings);
        BindSceneController<NewRecipeModalDialogSceneController>(bindings);
        BindSceneController<MysteryBoxModalDialogSceneController>(bindings);
        BindSceneController<MergeTableOfferModalDialogSceneController>(bindings);
        BindSceneController<ShipmentEventCropHowToModalDialogSceneController>(bindings);
        BindSceneController<ShipmentCropOnlyStartModalDialogSceneController>(bindings);
        BindSceneController<ShipmentMaterialStartModalDialogSceneController>(bindings);
        BindSceneController<EventItemFeedbackModalDialogSceneController>(bindings);
        BindSceneController<EventEndOfferModalDialogSceneController>(bindings);
        BindSceneController<SnailEventHowToModalDialogSceneController>(bindings);
        BindSceneController<ShipmentEventPanelSceneController>(bindings);
        BindSceneController<SnailEventSceneController>(bindings);
        BindSceneController<EntityStatusPanelSceneController>(bindings);
        BindSceneController<RebuildBuildingPanelSceneController>(bindings);
        BindSceneController<CurrencyHUDSceneController>(bindings);
        BindSceneController<OfflineHUDSceneController>(bindings);
        BindSceneController<SettingsHUDSceneController>(bindings);
        BindSceneController<NavigationHUDSceneController>(bindings);
        BindSceneController<DebugHUDSceneController>(bindings);
        BindSceneController<OverworldToolsHUDSceneController>(bindings);
        BindSceneController<CollectionsHUDSceneController>(bindings);
        BindSceneController<ShopHUDSceneController>(bindings);
        BindSceneController<EventHUDSceneController>(bindings);
        BindSceneController<GardenToolsHUDSceneController>(bindings);
        BindSceneController<HiveSceneBackButtonHUDSceneController>(bindings);
        BindSceneController<LetterboxingViewHUDSceneController>(bindings);
        BindSceneController<PowerItemsHUDSceneController>(bindings);
        BindSceneController<ExpeditionPanelSceneController>(bindings);
        BindSceneController<NewFlowerDiscoveredSceneController>(bindings);
        BindSceneController<SceneTransitionSceneController>(bindings);
        SceneControllerSystemInstaller.BindSceneTransitionSceneController<SceneTransitionSceneController>(bindings);
        BindSceneController<SupportDeskSceneController>(bindings);
        BindSceneController<QuipSceneController>(bindings);
        BindSceneController<LoginQuillonViewSceneController>(bindings);
        BindSceneController<ItemBundleUISceneController>(bindings);
        BindSceneController<MergeGridAbilityHUDSceneController>(bindings);
        BindSceneController<PurchaseMenuSceneController>(bindings);
        BindSceneController<GuideTooltipSceneController>(bindings);
        BindSceneController<OverworldRidazadazStatusHUDSceneController>(bindings);
        BindSceneController<OverworldStatusHUDSceneController>(bindings);
        BindSceneController<TooltipSceneController>(bindings);
        BindSceneController<CollectionUIContentSceneController>(bindings);
        BindSceneController<CollectionUIInfoSceneController>(bindings);
        BindSceneController<ForestFriendGiftingMenuSceneController>(bindings);
        BindSceneController<ForestFriendProfilePanelSceneController>(bindings);
        BindSceneController<SettingsPanelSceneController>(bindings);
        BindSceneController<WorkshopRecipeBookSceneController>(bindings);
        BindSceneController<OrderBoardSceneController>(bindings);
        BindSceneController<ForestFriendLuluSceneController>(bindings);
        BindSceneController<ForestFriendLucasSceneController>(bindings);
        BindSceneController<ForestFriendJacinthaSceneController>(bindings);
        BindSceneController<ForestFriendSamiraSceneController>(bindings);
        BindSceneController<ForestFriendRavenSceneController>(bindings);
        BindSceneController<ForestFriendRickSceneController>(bindings);
        BindSceneController<StoreCafeSceneController>(bindings);
        BindSceneController<StoreDecorationSceneController>(bindings);
        BindSceneController<StoreGardenSceneController>(bindings);
        BindSceneController<DevMenuSceneController>(bindings);
        BindSceneController<FriendGiftingHUDSceneController>(bindings);
        BindSceneController<IncomingAlertsHUDSceneController>(bindings);
        BindSceneController<TutorialHUDSceneController>(bindings);
        bindings.Bind<HUDSets>();
        bindings.Bind<OpenPanels>();
    }

    private static void BindSceneController<TSceneController>(Bindings bindings)
        where TSceneController : SceneController =>
        bindings.Bind<TSceneController>().AndInterfaces().As<SceneController>();
}
