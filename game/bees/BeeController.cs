namespace Amberlea.Bees;

/// <summary>One bee of the colony. Tasks are given to her through the <see cref="BeeListController"/>.</summary>
public sealed class BeeController(BeeModel beeModel, BeeController.Settings settings, DataStore dataStore)
{
    /// <summary>She has been given a task, or has become free.</summary>
    public event Action? OnTaskSet;

    public BeeModel BeeModel => beeModel;

    public BeeData Data { get; } = dataStore.Get<BeeData>().Get(beeModel.EntityID);

    /// <summary>The key of her name.</summary>
    public string Name => Data.Name;

    public BeeJob Job => Data.Job;

    public string SkeletonSkin => Data.SkeletonSkin;

    /// <summary>The design of her present rank.</summary>
    public BeeRankLevelData RankData => Data.Levels[Math.Clamp(beeModel.Rank, 1, Data.Levels.Count) - 1];

    /// <summary>What she adds to an expedition.</summary>
    public int Power => settings.GetPowerForRank(beeModel.Rank);

    public void SetTask(string? taskID)
    {
        if (taskID is not null && beeModel.HasTask)
            throw new InvalidOperationException("Bee already has an assigned task");
        if (taskID is null && !beeModel.HasTask)
            throw new InvalidOperationException("Bee already has no task - cannot assign null task");

        beeModel.CurrentTask = taskID;
        OnTaskSet?.Invoke();
    }

    public void AddBeeProgressToChore(ID generatedID, int amount)
    {
        if (!beeModel.BeeChores.TryGetValue(generatedID.Value, out var chore))
            throw new InvalidOperationException("generatedID is not present in BeeChores");

        chore.CurrentProgress += amount;
    }

    public void AddBeeProgressToChoreIfItExists(ID generatedID, int amount)
    {
        if (beeModel.BeeChores.ContainsKey(generatedID.Value))
            AddBeeProgressToChore(generatedID, amount);
    }

    public void AddBeeProgressToChores(IEnumerable<ID> generatedIDs, int amount)
    {
        foreach (var generatedID in generatedIDs)
            AddBeeProgressToChoreIfItExists(generatedID, amount);
    }

    public sealed record Settings(int StartingExplorerBeePower, int ExtraExplorerBeePowerPerRank)
    {
        public int GetPowerForRank(int rank) => StartingExplorerBeePower + (ExtraExplorerBeePowerPerRank * (rank - 1));
    }

    /// <summary>Makes a bee that the save already knows.</summary>
    public sealed class ExistingFactory(Settings settings, DataStore dataStore)
    {
        public BeeController Create(BeeModel model) => new(model, settings, dataStore);
    }

    /// <summary>Makes a bee and lets her join the colony.</summary>
    public sealed class NewFactory(Settings settings, DataStore dataStore, Lazy<BeeListController> beeListController)
    {
        public BeeController Create(BeeModel model)
        {
            var bee = new BeeController(model, settings, dataStore);
            beeListController.Value.RegisterBee(bee);
            return bee;
        }
    }
}
