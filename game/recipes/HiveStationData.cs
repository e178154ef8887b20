namespace Amberlea.Recipes;

/// <summary>A place in the hive where a bee makes things.</summary>
/// <param name="RecipeGroupForUnlock">
/// Pages that open later, each with the token at the same place of <paramref name="RecipeGroupUpgradeToken"/>.
/// </param>
public sealed record HiveStationData(
    ID ID,
    string Name,
    ID? RequiredDiscoverTokenID,
    ID BeeID,
    IReadOnlyList<ID> StartingRecipeGroups,
    IReadOnlyList<ID>? RecipeGroupForUnlock,
    IReadOnlyList<ID>? RecipeGroupUpgradeToken) : BaseData(ID);
