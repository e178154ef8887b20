using Amberlea.CutsceneSystem.CutsceneScene;
using Amberlea.CutsceneSystem.CutsceneViewerScene;
using Amberlea.Garden;
using Amberlea.ItemFeedbackSystem;
using Amberlea.ModalDialogs;
using Amberlea.ModalDialogs.LargeItemFeedbackModalDialog;
using Amberlea.Preproduction.UI;
using Amberlea.QuillonLogin;
using Amberlea.SceneControllerSystem;
using Amberlea.SceneManagement;
using Amberlea.StatusHUD;
using Engine;

namespace Amberlea.Core;

/// <summary>Binds the screens, displays, panels and dialogs of the running game.</summary>
public static class GameCoreSceneControllerInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Bind<MellixSceneControllerDirector>().As<IInitialisable>();
        SceneControllerSystemInstaller.Install<MellixSceneControllerDirector>(bindings, autoShutdown: false);
        BindSceneController<GardenSceneController>(bindings);
        BindSceneController<CutsceneSceneController>(bindings);
        BindSceneController<CutsceneViewerSceneController>(bindings);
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
        BindSceneController<NewRecipeModalDialogSceneController>(bindings);
        BindSceneController<CurrencyHUDSceneController>(bindings);
        BindSceneController<SceneTransitionSceneController>(bindings);
        SceneControllerSystemInstaller.BindSceneTransitionSceneController<SceneTransitionSceneController>(bindings);
        BindSceneController<LoginQuillonViewSceneController>(bindings);
        BindSceneController<PurchaseMenuSceneController>(bindings);
        BindSceneController<GuideTooltipSceneController>(bindings);
        BindSceneController<TooltipSceneController>(bindings);
        BindSceneController<WorkshopRecipeBookSceneController>(bindings);
    }

    private static void BindSceneController<TSceneController>(Bindings bindings)
        where TSceneController : SceneController =>
        bindings.Bind<TSceneController>().AndInterfaces().As<SceneController>();
}
