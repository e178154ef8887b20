using Quillon.Keystrand.Data;

namespace Amberlea.Levels;

/// <summary>What the save keeps of the player's level, discoveries and recipes.</summary>
[SavedObject]
public sealed class PlayerProgressionModel : IDataBucket
{
    [Saved]
    public int PlayerLevel { get; set; }

    /// <summary>Everything that was ever gained or lost.</summary>
    [Saved]
    public HashSet<ID> AllDiscoveredItems { get; } = [];

    [Saved("AllRecipeUseStats")]
    public Dictionary<ID, RecipeUseStatsModel> RecipeUseStatsModels { get; } = [];

    [Saved]
    public int NextShipmentEventCutsceneIndex { get; set; }

    public void Clear()
    {
        PlayerLevel = 0;
        NextShipmentEventCutsceneIndex = 0;
        AllDiscoveredItems.Clear();
        RecipeUseStatsModels.Clear();
    }
}

/// <summary>What the player has done with a recipe.</summary>
[SavedObject]
public sealed class RecipeUseStatsModel
{
    [Saved]
    public ID? RecipeID { get; set; }

    [Saved]
    public bool HasSeen { get; set; }

    [Saved]
    public int NumberTimesUsed { get; set; }
}
