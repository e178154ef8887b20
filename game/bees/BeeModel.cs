using Quillon.Keystrand.Data;

namespace Amberlea.Bees;

/// <summary>What the save keeps of the colony. Bees join it and never leave.</summary>
[SavedObject]
public sealed class BeeListModel : IDataBucket
{
    [Saved]
    public Dictionary<string, BeeModel> AllBeeModels { get; } = new(StringComparer.OrdinalIgnoreCase);

    public void Clear() => AllBeeModels.Clear();

    public void PostDeserialise()
    {
        foreach (var (beeID, model) in AllBeeModels)
            model.EntityID = new(beeID);
    }
}

/// <summary>What the save keeps of one bee.</summary>
[SavedObject]
public sealed class BeeModel(ID entityID)
{
    /// <summary>The ID of her item, which is hers too.</summary>
    [Saved]
    public ID EntityID { get; set; } = entityID;

    /// <summary>From 1; 0 until she has been given her first chores.</summary>
    [Saved]
    public int Rank { get; set; }

    /// <summary>The garden entity or the expedition that she works on.</summary>
    [Saved]
    public string? CurrentTask { get; set; }

    /// <summary>The chores of her rank, by <see cref="BeeData.GenerateIDForChore"/>.</summary>
    [Saved]
    public Dictionary<string, BeeChoreModel> BeeChores { get; } = new(StringComparer.OrdinalIgnoreCase);

    public bool HasTask => CurrentTask is not null;
}

/// <summary>How far a bee has come with a chore.</summary>
[SavedObject]
public sealed class BeeChoreModel(string generatedChoreID, int currentProgress = 0, bool rewardCollected = false)
{
    [Saved]
    public string GeneratedChoreID { get; } = generatedChoreID;

    /// <summary>Grows beyond the chore's target.</summary>
    [Saved]
    public int CurrentProgress { get; set; } = currentProgress;

    [Saved]
    public bool RewardCollected { get; set; } = rewardCollected;
}
