using Amberlea.Expeditions;
using Amberlea.Garden;

namespace Amberlea.Bees;

/// <summary>What a bee can work on.</summary>
public enum TaskType
{
    Flower = 0,
    Shrub = 1,
    Crop = 2,
    Tree = 3,
    Mine = 4,
    Weed = 5,
    Expedition = 6,
}

/// <summary>Finds what a task ID names: an entity of the garden or an expedition.</summary>
public sealed class BeeTaskTypeHelper(Lazy<GardenGridEntityListController> garden, Lazy<ExpeditionManager> expeditionManager)
{
    private const string NO_PLANT = "GardenManager cannot find plant for provided taskID";

    private GardenGridEntityListController Garden => garden.Value;

    public static bool IsTaskTypePlantEntity(TaskType taskType) => taskType < TaskType.Mine;

    public static bool IsTaskTypeProgressableEntity(TaskType taskType) => taskType < TaskType.Expedition;

    public TaskType GetTaskType(string taskID) => TryGetTaskType(taskID, out var taskType)
        ? taskType
        : throw new InvalidOperationException($"Could not determine TaskType for taskID - {taskID}.");

    public bool TryGetTaskType(string taskID, out TaskType taskType)
    {
        TaskType? found =
            expeditionManager.Value.AllExpeditions.ContainsKey(taskID) ? TaskType.Expedition
            : Garden.AllFlowerControllers.ContainsKey(taskID) ? TaskType.Flower
            : Garden.AllTreeControllers.ContainsKey(taskID) ? TaskType.Tree
            : Garden.AllMineControllers.ContainsKey(taskID) ? TaskType.Mine
            : Garden.AllWeedControllers.ContainsKey(taskID) ? TaskType.Weed
            : Garden.AllCropControllers.ContainsKey(taskID) ? TaskType.Crop
            : Garden.AllShrubControllers.ContainsKey(taskID) ? TaskType.Shrub
            : null;
        taskType = found.GetValueOrDefault();
        return found is not null;
    }

    public FlowerController GetTaskFlower(string taskID) => Find(Garden.AllFlowerControllers, taskID, NO_PLANT);

    public ShrubController GetTaskShrub(string taskID) => Find(Garden.AllShrubControllers, taskID, NO_PLANT);

    public CropController GetTaskCrop(string taskID) => Find(Garden.AllCropControllers, taskID, NO_PLANT);

    public TreeController GetTaskTree(string taskID) => Find(Garden.AllTreeControllers, taskID, NO_PLANT);

    public MineController GetTaskMine(string taskID) =>
        Find(Garden.AllMineControllers, taskID, "GardenManager cannot find mine for provided taskID");

    public WeedController GetTaskWeed(string taskID) =>
        Find(Garden.AllWeedControllers, taskID, "GardenManager cannot find WeedView for provided taskID");

    public Expedition GetTaskExpedition(string taskID) =>
        Find(expeditionManager.Value.AllExpeditions, taskID, "ExpeditionManager cannot find expedition for provided taskID");

    public PlantController GetTaskPlant(string taskID) =>
        GetProgressableEntityTask(taskID) as PlantController ?? throw new InvalidOperationException($"The task {taskID} is no plant.");

    public ProgressableEntityController GetProgressableEntityTask(string taskID) => GetTaskType(taskID) switch
    {
        TaskType.Flower => GetTaskFlower(taskID),
        TaskType.Shrub => GetTaskShrub(taskID),
        TaskType.Crop => GetTaskCrop(taskID),
        TaskType.Tree => GetTaskTree(taskID),
        TaskType.Mine => GetTaskMine(taskID),
        TaskType.Weed => GetTaskWeed(taskID),
        TaskType.Expedition => throw new InvalidOperationException($"The task {taskID} is an expedition, not an entity of the garden."),
    };

    private static T Find<T>(IReadOnlyDictionary<string, T> tasks, string taskID, string error) =>
        tasks.TryGetValue(taskID, out var task) ? task : throw new ArgumentException(error, nameof(taskID));
}
