/*
 * Queues the dialogs that present a new bee or a new rank. Both announcements go through Enqueue,
 * which prepares the cutscene at once and plays it from the dialog's callback. For a new crafter,
 * that callback then queues one further dialog for each group of recipes that comes with the bee's
 * stations.
 */
using Amberlea.Cutscenes;
using Amberlea.Recipes;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Bees;

/// <summary>Introduces a bee that has joined the colony or risen in rank: her dialog first, then her cutscene.</summary>
public sealed class BeeAnnouncer(
    DataStore dataStore,
    ILocalisationProvider localisationProvider,
    ModalDialogController modalDialogController,
    NewBeeModalDialogSceneController newBeeModalDialogSceneController,
    NewRecipeModalDialogSceneController newRecipeModalDialogSceneController,
    CutsceneSceneController cutsceneSceneController)
{
    /// <summary>The tutorial shows what he can make.</summary>
    private static readonly ID FIRST_CRAFTER = new("BEE_CRAFTER_01");

    public void AnnounceNewBee(BeeController bee) => Enqueue(bee, Localise("NEW_BEE"), Localise(bee.Data.Quip), afterCutscene: () =>
    {
        // Runs in the dialog's callback, not when the bee is announced, so the recipe dialogs join
        // the queue only then.
        if (bee.Job == BeeJob.Crafter && bee.Data.ID != FIRST_CRAFTER)
            AnnounceRecipes(bee.Data.ID);
    });

    /// <param name="bonus">The sentence on what the rank brings. A crafter gains nothing but what the workshop says of it.</param>
    public void AnnounceNewRank(BeeController bee, string bonus)
    {
        var body = bee.Job == BeeJob.Crafter ? Localise($"CRAFTER_RANK_UP_{bee.BeeModel.Rank}") : bonus;
        Enqueue(bee, Localise("NEW_RANK") + Localise(bee.RankData.RankName), body);
    }

    private void Enqueue(BeeController bee, string title, string body, Action? afterCutscene = null)
    {
        // Announce is called while queuing; the action it returns is kept for the callback below.
        var playCutscene = cutsceneSceneController.Announce(bee.RankData.IntroCutsceneData);
        modalDialogController.Enqueue(new NewBeeModalDialog(
            title,
            SubTitleKey: Localise(bee.Data.FullName),
            body,
            BeeTypeKey: localisationProvider.GetString("BEE_TYPE_DESC", Localise(bee.Job.ToString())),
            Buttons: [new("CONTINUE")],
            newBeeModalDialogSceneController,
            _ =>
            {
                // The cutscene goes first, but nothing waits for it: what follows runs as soon as
                // this call returns.
                playCutscene();
                afterCutscene?.Invoke();
            },
            ImagePath: bee.Data.ID));
    }

    private void AnnounceRecipes(ID beeID)
    {
        // Counts only stations that belong to this bee and have an upgrade token for their recipe
        // groups. If none match, no dialog is queued.
        var stations = dataStore.Get<HiveStationData>().Items.Where(s => s.BeeID == beeID && s.RecipeGroupUpgradeToken is not null);
        foreach (var groupID in stations.SelectMany(station => station.StartingRecipeGroups))
        {
            modalDialogController.Enqueue(new NewRecipeModalDialog(
                TitleKey: "", BodyKey: "", Buttons: [], newRecipeModalDialogSceneController, RecipeID: null, groupID, beeID));
        }
    }

    private string Localise(string key) => localisationProvider.GetString(key);
}
