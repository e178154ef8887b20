/*
 * Keeps a grid of recipe cards in step with the recipes the player knows on one page. Build makes
 * the empty grid, Init sets page and station, and Refresh asks RecipeManager for the known recipes
 * and removes, refreshes, creates and orders the cards. The cards are found among the object's
 * children, so there is no second list to keep up.
 */
using Quillon.Keystrand.Log;

namespace Amberlea.Recipes;

/// <summary>The recipes of one page that the player knows, on both pages of the book.</summary>
public sealed class CraftingStationCell : Component
{
    [Inject] private readonly RecipeManager _recipeManager = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly CraftingRecipeCell.Factory _recipeCellFactory = null!;

    private ID _recipeGroupID = null!;
    private ID _stationID = null!;

    public IEnumerable<CraftingRecipeCell> Recipes => Object.Children.Select(c => c.Get<CraftingRecipeCell>()).OfType<CraftingRecipeCell>();

    public static CraftingStationCell Build(SceneObject parent)
    {
        var cell = parent.AddPanel("Recipes", Layout.Top(0, 0)).Add<CraftingStationCell>();
        cell.Object.Add(
            new GridLayout { CellSize = CraftingRecipeCell.SIZE, Spacing = new(94, 16), Columns = 2, Padding = new(0, 14, 0, 6) });
        cell.Object.Add(new SizeFitter { FitsWidth = false });
        return cell;
    }

    [Inject]
    public void Init(ID recipeGroupID, ID stationID)
    {
        _recipeGroupID = recipeGroupID;
        _stationID = stationID;
    }

    /// <summary>Brings the cells in step with what the player knows; those that stay are only refreshed.</summary>
    public void Refresh()
    {
        if (!_dataStore.Get<RecipeGroupData>().TryGet(_recipeGroupID, out _))
        {
            CLog.LogError($"CraftingStationCell Refresh: _stationID not in Recipe Group List: {_recipeGroupID}");
            return;
        }

        // Can't be null, as the page was found just above.
        var recipes = _recipeManager.GetDiscoveredRecipesForRecipeGroup(_recipeGroupID)!;
        // A copy, so destroying cells doesn't disturb the loop. ToDictionary throws on a doubled
        // key, so there must be only one cell for a recipe.
        var retained = Recipes.ToDictionary(c => c.RecipeID);
        foreach (var (recipeID, cell) in retained)
        {
            if (!recipes.Contains(recipeID))
                cell.Object.Destroy();
        }

        foreach (var (place, recipeID) in recipes.Index())
        {
            if (retained.TryGetValue(recipeID, out var cell))
            {
                cell.Refresh();
            }
            else
            {
                // A new cell isn't refreshed here, as it draws itself in its OnStart.
                cell = _recipeCellFactory.Create(recipeID, _stationID);
                cell.Object.SetParent(Object, keepPlace: false);
            }

            // Set in rising order for old and new cells alike. When A and C are there and B
            // becomes known between them, B goes to 1 and C to 2.
            cell.Object.SiblingIndex = place;
        }
    }

    /// <summary>Makes one for a page and the station at which it's open.</summary>
    public sealed class Factory : Factory<ID, ID, CraftingStationCell>;
}
