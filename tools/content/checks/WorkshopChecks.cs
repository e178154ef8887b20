using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Each recipe has its page, and each page its station.</summary>
internal static class WorkshopChecks
{
    public static void Run(ContentTables tables, Faults faults)
    {
        var groups = tables["recipe_groups"].Rows;
        foreach (var group in groups)
            faults.AddIf(group.List("RecipeList").Length == 0, group, $"{group["ID"]} is empty.");
        foreach (var recipe in tables["recipes"].Rows)
        {
            var id = recipe["ID"];
            var pages = groups.Where(g => g.List("RecipeList").Concat(g.List("StarterRecipes")).Contains(id)).Select(g => g["ID"]).ToList();
            faults.AddIf(
                !pages.SequenceEqual([recipe["Group"]]),
                recipe,
                $"{id} belongs to {recipe["Group"]}, but stands on: {string.Join(", ", pages)}.");
            faults.AddIf(
                recipe.Flag("IsOneOff") && groups.Any(g => g.List("StarterRecipes").Contains(id)),
                recipe,
                $"{id} is used up by making it, so it must be held, not known from the start.");
        }

        foreach (var station in tables["stations"].Rows)
            faults.AddIf(
                station.List("RecipeGroupForUnlock").Length != station.List("RecipeGroupUpgradeToken").Length,
                station,
                "Each page that opens later needs its token at the same place.");
    }
}
