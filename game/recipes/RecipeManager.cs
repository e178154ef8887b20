/*
 * Crafts by taking a recipe's parts from the inventory and adding its result, and answers which
 * recipes a page shows, how much attention they deserve and which page or bee an ID belongs to. It
 * holds no progress itself: stock is in the inventory, uses and seen marks are in the milestone
 * manager, and definitions are in the data store. InitialiseAsync waits for these, so it should be
 * done before the rest is used. The questions about a page go through DiscoveredRecipesOf and so
 * agree on what is known.
 */
using Amberlea.Hive;
using Amberlea.Levels;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Recipes;

/// <summary>Makes things by recipes, and knows which recipes each page shows.</summary>
public sealed class RecipeManager(
    DataStore dataStore,
    Inventory inventory,
    AnalyticsManager analyticsManager,
    MilestoneManager milestoneManager,
    Lazy<HiveManager> hiveManager,
    IWaits waits)
{
    public static readonly ID RECIPEGROUP_RESEARCH_ID = new("RECIPEGROUP_RESEARCH");

    public delegate void RecipeCraftedHandler(ID recipeID);

    /// <summary>Comes before anything is taken or given.</summary>
    public event RecipeCraftedHandler? OnRecipeCrafted;

    /// <summary>Also waits for the hive, and so for the bees who work at its stations.</summary>
    public static ContextID GenerateRecipeResultContextID(ID recipeID) => new($"{recipeID}_RESULT");

    /// <summary>
    /// The hive manager comes as a Lazy and is asked for here, not on construction, so this class
    /// can be built before it.
    /// </summary>
    public Task InitialiseAsync() => waits.All(
        dataStore.InitialisationAwaiter,
        inventory.InitialisationAwaiter,
        milestoneManager.InitialiseAsync(),
        hiveManager.Value.InitialiseAsync());

    /// <returns>False when something is missing; nothing has changed then.</returns>
    public bool CraftRecipe(ID recipeID)
    {
        if (!dataStore.Get<RecipeData>().TryGet(recipeID, out var recipe))
        {
            CLog.LogError($"RecipeManager CraftRecipe: recipeID not in Recipe Group List: {recipeID}");
            return false;
        }

        // Both checks come before the event, so listeners hear only of crafts that go through.
        if (!inventory.HasAmount(recipe.RequiredItems))
        {
            CLog.LogError(
                "RecipeManager Player doesn't have enough of the required items. A crafting button should not have been interactable.");
            return false;
        }

        // Listeners still find the old stock and the old number of uses at this point.
        OnRecipeCrafted?.Invoke(recipeID);
        inventory.RemoveItems(recipe.RequiredItems);
        inventory.AddAmount(recipe.ResultID, 1);
        if (milestoneManager.PlayerLevel < MilestoneManager.LEVEL_TO_STOP_ONBOARDING_ANALYTICS)
            analyticsManager.LogEvent("ItemCrafted", [new("ItemID", recipe.ResultID)]);
        milestoneManager.IncrementRecipeUse(recipeID);
        // A starter recipe is shown without being held, so there may be no copy to take away.
        if (recipe.IsOneOff && inventory.HasAny(recipeID))
            inventory.RemoveAmount(recipeID, 1);
        return true;
    }

    /// <returns>The recipes that the page shows, in their order; nothing for an unknown page.</returns>
    public List<ID>? GetDiscoveredRecipesForRecipeGroup(ID recipeGroupID)
    {
        // An unknown page gives a log entry and null here, while RecipesFor throws for the same
        // case.
        if (dataStore.Get<RecipeGroupData>().TryGet(recipeGroupID, out var group))
            return DiscoveredRecipesOf(group);

        CLog.LogError($"RecipeManager GetDiscoveredRecipesForRecipeGroup: recipeGroupID not in Recipe Group List: {recipeGroupID}");
        return null;
    }

    public bool CanMakeAnyRecipeInGroup(ID recipeGroupID) => RecipesFor(recipeGroupID).Exists(CanMake);

    public bool HasUnseenRecipesInGroup(ID recipeGroupID) => RecipesFor(recipeGroupID).Exists(id => !milestoneManager.IsRecipeSeen(id));

    /// <returns>High for what is new or can be made for the first time, low for what can be made again.</returns>
    public AttentionLevel GetAttentionLevelForRecipeGroup(ID recipeGroupID)
    {
        if (!dataStore.Get<RecipeGroupData>().TryGet(recipeGroupID, out var group))
            throw new ArgumentException($"RecipeManager: recipeGroupID '{recipeGroupID}' not in List", nameof(recipeGroupID));

        // Low is only remembered while the loop goes on, because a later recipe can still be High.
        // A recipe that was used twice and can be made sets Low; an unseen one after it makes the
        // answer High. With nothing unseen and nothing that can be made, None is left.
        var level = AttentionLevel.None;
        foreach (var recipeID in DiscoveredRecipesOf(group))
        {
            // Asked before the parts are checked, so a new recipe counts even when it can't be
            // made yet.
            if (!milestoneManager.IsRecipeSeen(recipeID))
                return AttentionLevel.High;
            if (!CanMake(recipeID))
                continue;
            if (milestoneManager.GetRecipeNumUses(recipeID) == 0 || RecipeOf(recipeID).IsAlwaysHighAttention)
                return AttentionLevel.High;

            level = AttentionLevel.Low;
        }

        return level;
    }

    /// <summary>
    /// Looks through starters and listed recipes, held or not. The first page that has the recipe
    /// wins, and null means that no page has it.
    /// </summary>
    public ID? GetRecipeGroupIDForRecipe(ID recipeID) =>
        dataStore.Get<RecipeGroupData>()
            .Items.FirstOrDefault(g => (g.StarterRecipes?.Contains(recipeID) ?? false) || g.RecipeList.Contains(recipeID))?.ID;

    /// <returns>The page that a token opens; nothing for any other item.</returns>
    public ID? GetRecipeGroupIDForUpgrade(ID upgradeTokenID) => dataStore.Get<HiveStationData>().Items
        .SelectMany(s => (s.RecipeGroupUpgradeToken ?? []).Zip(s.RecipeGroupForUnlock ?? []))
        .FirstOrDefault(page => page.First == upgradeTokenID).Second;

    /// <summary>
    /// Pages that open later count as well, whether or not they are open yet. Null means that no
    /// station has the page.
    /// </summary>
    public ID? GetBeeIDForRecipeGroup(ID recipeGroupID) => dataStore.Get<HiveStationData>().Items
        .FirstOrDefault(
            s => s.StartingRecipeGroups.Contains(recipeGroupID) || (s.RecipeGroupForUnlock?.Contains(recipeGroupID) ?? false))?.BeeID;

    /// <summary>
    /// Starters are in without being held, the others only when held. Union drops doubles, so a
    /// held recipe in both lists appears once, and the sort is stable, so starters stay ahead at
    /// equal DisplayOrder. With starter A (order 2), held B (order 1) and C (order 3) not held, the
    /// result is B, A.
    /// </summary>
    private List<ID> DiscoveredRecipesOf(RecipeGroupData group) =>
        [.. (group.StarterRecipes ?? []).Union(group.RecipeList.Where(inventory.HasAny)).OrderBy(id => RecipeOf(id).DisplayOrder)];

    private bool CanMake(ID recipeID) => inventory.HasAmount(RecipeOf(recipeID).RequiredItems);

    private RecipeData RecipeOf(ID recipeID) => dataStore.Get<RecipeData>().Get(recipeID);

    private List<ID> RecipesFor(ID recipeGroupID) => dataStore.Get<RecipeGroupData>().TryGet(recipeGroupID, out var group)
        ? DiscoveredRecipesOf(group)
        : throw new ArgumentException($"RecipeManager RecipesCanBeMadeForGroupID: recipeGroupID not in List: {recipeGroupID}");
}
