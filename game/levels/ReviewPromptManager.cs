using Hubline.Data;

namespace Amberlea.Levels;

/// <summary>Asks the player whether she would like to say something about the game where others can read it.</summary>
public sealed class ReviewPromptManager(
    ModalDialogController modalDialogController,
    GenericModalDialogSceneController genericModalDialogSceneController,
    IRestartCancellationTokenProvider restartCancellationTokenProvider,
    PlatformSettingsManager platformSettingsManager,
    Device device,
    IWaits waits)
{
    /// <summary>Lets everything that is more important come first.</summary>
    private const int PRIORITY = 999;

    private const double CALM = 5;

    public bool IsRequestPending { get; private set; }

    /// <summary>
    /// Asks once there has been nothing else to answer for a moment. Where the game has no page in a store, nobody is asked.
    /// </summary>
    public async Task RequestUserReviewAsync()
    {
        if (IsRequestPending || platformSettingsManager.StoreURL is not { } page)
            return;

        IsRequestPending = true;
        var token = restartCancellationTokenProvider.CancellationToken;
        await waits.Until(() => modalDialogController.CanDisplayDialog, token);
        await waits.Seconds(CALM, token);
        modalDialogController.Enqueue(new(
            "PROMPT_REVIEW_TITLE",
            "PROMPT_REVIEW_DESC",
            [new("YES"), new("NO")],
            genericModalDialogSceneController,
            answer =>
            {
                IsRequestPending = false;
                if (answer == ModalDialogResultType.ACCEPTED)
                    device.OpenAddress(page);
            },
            Priority: PRIORITY));
    }
}
