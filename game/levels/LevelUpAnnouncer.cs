using System.Globalization;
using Amberlea.Cutscenes;

namespace Amberlea.Levels;

/// <summary>Celebrates each new level with a dialog, and with a cutscene if there is one for it.</summary>
public sealed class LevelUpAnnouncer(
    MilestoneManager milestoneManager,
    DataStore dataStore,
    ModalDialogController modalDialogController,
    LevelUpModalDialogSceneController levelUpModalDialogSceneController,
    CutsceneSceneController cutsceneSceneController,
    ReviewPromptManager reviewPromptManager) : IInitialisable
{
    private const int LEVEL_TO_ASK_FOR_REVIEW = 5;

    public void Initialize() => milestoneManager.OnPlayerLevelChanged += (_, level) => Announce(level);

    private void Announce(int level)
    {
        // The first level comes with the first tap; there is nothing to celebrate yet.
        if (level > 1)
        {
            var record = dataStore.Get<LevelUpRewardData>().Get(MilestoneManager.GetLevelIDForLevel(level));
            var playCutscene = cutsceneSceneController.Announce(record.CutsceneData);
            modalDialogController.Enqueue(new LevelUpModalDialog(
                level.ToString(CultureInfo.InvariantCulture),
                "REWARDS_COLON",
                [new("CONTINUE")],
                levelUpModalDialogSceneController,
                record.RewardItems ?? new([]),
                _ => playCutscene()));
        }

        if (level == LEVEL_TO_ASK_FOR_REVIEW)
            reviewPromptManager.RequestUserReviewAsync().Forget();
    }
}
