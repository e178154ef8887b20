using Gatewise.Managers;
using Hubline;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Save;

/// <summary>Has the server forget the player, if she really wants it, and starts anew without an account.</summary>
public sealed class EraseDataController(
    IPlatformServer platformServer,
    ModalDialogController modalDialogManager,
    GenericModalDialogSceneController genericModalDialogSceneController,
    IRestartController restartController,
    IPersistenceManager persistenceManager,
    MellixAccountProvider accountProvider,
    AnalyticsManager analyticsManager)
{
    public void StartEraseDataDialog()
    {
        var question = Describe(
            "ERASE_DATA_TITLE", "ERASE_DATA_DESC", Answer, new("ERASE_DATA_TITLE", "RemoveItem"), new("BACK_TO_SAFETY"));
        modalDialogManager.Enqueue(question with { IsIrrevocable = true });
    }

    private void Answer(ModalDialogResultType result)
    {
        if (result == ModalDialogResultType.ACCEPTED)
            platformServer.EraseAccountData(HandleDataErasedResult);
    }

    private void HandleDataErasedResult(JsonData reply)
    {
        if (reply.HasErrors())
        {
            modalDialogManager.Enqueue(Describe("DATA_ERASURE_FAILED_TITLE", "DATA_ERASURE_FAILED_DESC", null, new ButtonInfo("OKAY")));
            return;
        }

        // The next save or start would bring back what was just erased.
        persistenceManager.StopSaveLoop();
        accountProvider.Invalidate();
        analyticsManager.Erase();
        modalDialogManager.Enqueue(
            Describe("DATA_ERASED_TITLE", "DATA_ERASED_DESC", _ => restartController.RestartGameAndLogout(), new ButtonInfo("OKAY")));
    }

    private ModalDialog Describe(string titleKey, string bodyKey, ModalDialogResult? callback, params ButtonInfo[] buttons) =>
        new(titleKey, bodyKey, buttons, genericModalDialogSceneController, callback, "AttentionBadge", Priority: 1);
}
