namespace Amberlea.Bees;

/// <summary>The colony: a bee for every bee item. It watches each bee's one task and frees her when that is done.</summary>
public sealed class BeeListController(
    BeeListModel model,
    BeeController.ExistingFactory existingFactory,
    BeeController.NewFactory newFactory,
    Inventory inventory,
    BeeTaskTypeHelper beeTaskTypeHelper,
    Lazy<IGameInitialisationCompleteAwaiter> gameInitialisation,
    BeeAnnouncer announcer,
    SaveRestorer restorer) : IGameInitialisationCompleteListener
{
    private readonly Dictionary<string, BeeController> _allBees = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, BeeController> _gardenerBees = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, BeeController> _explorerBees = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, BeeController> _crafterBees = new(StringComparer.OrdinalIgnoreCase);
    private readonly TaskCompletionSource _initialised = new();

    public delegate void BeeCreatedHandler(ID beeID);

    public delegate void BeeAssignedToTaskHandler(ID beeID, string? taskID);

    /// <summary>A new bee has joined. She is among <see cref="AllBees"/>, but not yet among those of her job.</summary>
    public event BeeCreatedHandler? OnBeeCreated;

    /// <summary>A bee has been given a task; without one she has become free.</summary>
    public event BeeAssignedToTaskHandler? OnBeeTaskUpdated;

    /// <summary>Work in the garden is done. The bee still has her task, and the entity is still in its stage.</summary>
    public event BeeAssignedToTaskHandler? OnEntityTaskCompleted;

    /// <summary>An expedition is over. The bee still has her task.</summary>
    public event BeeAssignedToTaskHandler? OnExpeditionTaskCompleted;

    /// <summary>Once at each start, before the tasks that ended while the game was closed are completed.</summary>
    public event Action? OnPreloadBeeTasks;

    public IReadOnlyDictionary<string, BeeController> AllBees => _allBees;

    public IReadOnlyDictionary<string, BeeController> GardenerBees => _gardenerBees;

    public IReadOnlyDictionary<string, BeeController> ExplorerBees => _explorerBees;

    /// <summary>Ends when the saved bees exist, which is before other listeners of the game's start have been told.</summary>
    public Task InitialisationAwaiter => _initialised.Task;

    public bool IsGardenerBeeAvailable => CountFree(_gardenerBees) > 0;

    public bool IsAnyBeeAvailable => CountFree(_allBees) > 0;

    public Task InitialiseAsync() => gameInitialisation.Value.WaitForInitialisationCompleted();

    public void OnGameInitialisationCompleted()
    {
        restorer.RestoreEach(model.AllBeeModels, (beeID, saved) => Restore(new(beeID), saved));
        foreach (var beeID in inventory.GetItems(InventoryCategoryType.Bee).Keys.Where(beeID => !_allBees.ContainsKey(beeID.Value)))
            Restore(beeID, model.AllBeeModels[beeID.Value] = new(beeID));

        inventory.OnItemChanged += HandleItemChanged;
        ReapplyTasksAsync().Forget();
        _initialised.SetResult();
    }

    public bool IsBeeUnlocked(string beeID) => _allBees.ContainsKey(beeID);

    public int GetAvailableBeeCount(BeeJob beeJob) => CountFree(BeesOf(beeJob));

    public int GetCurrentAvailableExplorerBeePower() => _explorerBees.Values.Where(bee => !bee.BeeModel.HasTask).Sum(bee => bee.Power);

    /// <inheritdoc cref="AssignTask(BeeController, string)"/>
    public void AssignTask(string beeID, string taskID) => AssignTask(_allBees[beeID], taskID);

    /// <summary>Start the interaction or the expedition first: a task whose timer doesn't run counts as done at once.</summary>
    public void AssignTask(BeeController bee, string taskID)
    {
        bee.SetTask(taskID);
        ApplyTask(bee, taskID);
        OnBeeTaskUpdated?.Invoke(bee.BeeModel.EntityID, taskID);
    }

    public void RegisterBee(BeeController bee)
    {
        var beeID = bee.BeeModel.EntityID;
        if (!_allBees.TryAdd(beeID.Value, bee))
            throw new ArgumentException("Cannot register Bee that has already been registered.", beeID.Value);

        model.AllBeeModels.Add(beeID.Value, bee.BeeModel);
        OnBeeCreated?.Invoke(beeID);
        announcer.AnnounceNewBee(bee);
        BeesOf(bee.Job).Add(beeID.Value, bee);
    }

    private static int CountFree(Dictionary<string, BeeController> bees)
    {
        var count = 0;
        foreach (var bee in bees.Values)
            count += bee.BeeModel.HasTask ? 0 : 1;
        return count;
    }

    private Dictionary<string, BeeController> BeesOf(BeeJob job) => job switch
    {
        BeeJob.Gardener => _gardenerBees,
        BeeJob.Explorer => _explorerBees,
        BeeJob.Crafter => _crafterBees,
    };

    private void HandleItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (category == InventoryCategoryType.Bee && !model.AllBeeModels.ContainsKey(itemID.Value))
            newFactory.Create(new(itemID));
    }

    private void Restore(ID beeID, BeeModel beeModel)
    {
        SaveRestorer.CheckKey(beeID, beeModel.EntityID);
        var bee = existingFactory.Create(beeModel);
        _allBees.Add(beeID.Value, bee);
        BeesOf(bee.Job).Add(beeID.Value, bee);
    }

    private async Task ReapplyTasksAsync()
    {
        await InitialiseAsync();
        OnPreloadBeeTasks?.Invoke();
        foreach (var bee in _allBees.Values.ToArray())
        {
            if (bee.BeeModel.CurrentTask is not { } taskID)
                continue;

            if (beeTaskTypeHelper.TryGetTaskType(taskID, out _))
            {
                ApplyTask(bee, taskID);
                continue;
            }

            Log.Warning($"The task {taskID} of {bee.BeeModel.EntityID} no longer exists. The bee is free again.");
            Free(bee);
        }
    }

    private void ApplyTask(BeeController bee, string taskID)
    {
        if (beeTaskTypeHelper.GetTaskType(taskID) == TaskType.Expedition)
            WatchExpedition(bee, taskID);
        else
            WatchEntity(bee, taskID);
    }

    private void WatchEntity(BeeController bee, string taskID)
    {
        var entity = beeTaskTypeHelper.GetProgressableEntityTask(taskID);
        if (entity.InteractionTimer is null)
            Complete();
        else
            entity.OnInteractionCompleted += Complete;

        void Complete()
        {
            entity.OnInteractionCompleted -= Complete;
            OnEntityTaskCompleted?.Invoke(bee.BeeModel.EntityID, taskID);
            Free(bee);
        }
    }

    private void WatchExpedition(BeeController bee, string taskID)
    {
        var expedition = beeTaskTypeHelper.GetTaskExpedition(taskID);
        if (expedition.Timer is null)
            Complete(expedition.ExpeditionID);
        else
            expedition.OnExpeditionComplete += Complete;

        void Complete(ID expeditionID)
        {
            expedition.OnExpeditionComplete -= Complete;
            OnExpeditionTaskCompleted?.Invoke(bee.BeeModel.EntityID, taskID);
            Free(bee);
        }
    }

    private void Free(BeeController bee)
    {
        bee.SetTask(null);
        OnBeeTaskUpdated?.Invoke(bee.BeeModel.EntityID, null);
    }
}
