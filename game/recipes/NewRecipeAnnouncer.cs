using Amberlea.Levels;

namespace Amberlea.Recipes;

/// <summary>
/// Tells the player of every recipe and page that her bees can use from now on. The game does without it, as a new bee shows
/// what it can make itself; bound as a controller it is at work.
/// </summary>
public sealed class NewRecipeAnnouncer(
    Inventory inventory,
    MilestoneManager milestoneManager,
    RecipeManager recipeManager,
    ModalDialogController modalDialogController,
    NewRecipeModalDialogSceneController newRecipeModalDialogSceneController) : IGameInitialisationCompleteListener
{
    private const int MIN_LEVEL_TO_SHOW_NEWRECIPEMODAL = 4;

    public void OnGameInitialisationCompleted() => inventory.OnItemChanged += ShowModalIfNewRecipeOrGroup;

    private void ShowModalIfNewRecipeOrGroup(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (oldAmount >= newAmount || milestoneManager.PlayerLevel < MIN_LEVEL_TO_SHOW_NEWRECIPEMODAL)
            return;

        var isRecipe = category == InventoryCategoryType.Recipe;
        var group = isRecipe ? recipeManager.GetRecipeGroupIDForRecipe(itemID) : recipeManager.GetRecipeGroupIDForUpgrade(itemID);
        if (group is not null && recipeManager.GetBeeIDForRecipeGroup(group) is { } bee)
            modalDialogController.Enqueue(
                new NewRecipeModalDialog("", "", [], newRecipeModalDialogSceneController, isRecipe ? itemID : null, group, bee));
    }
}
