namespace Amberlea.Recipes;

/// <summary>A page of the recipe book.</summary>
/// <param name="RecipeList">Listed once they are held.</param>
/// <param name="StarterRecipes">Listed from the start.</param>
public sealed record RecipeGroupData(
    ID ID,
    string Name,
    IReadOnlyList<ID> RecipeList,
    IReadOnlyList<ID>? StarterRecipes,
    string ImagePath) : BaseData(ID);
