namespace Amberlea.Garden;

/// <summary>Knows which items are tools for obstacles, so that nobody is given one after the last obstacle that it clears.</summary>
public sealed class ObstacleTools(DataStore dataStore, GardenGridEntityListController garden)
{
    /// <returns>True for all that isn't such a tool.</returns>
    public bool IsOfUse(ID itemID)
    {
        var cleared = dataStore.Get<MineData>().Items.Where(kind => kind.HarvestCost?.Any(cost => cost.ItemID == itemID) ?? false)
            .Select(kind => kind.ID).ToHashSet();
        return cleared.Count == 0 || garden.AllMineControllers.Values.Any(mine => cleared.Contains(mine.Model.ItemID));
    }
}
