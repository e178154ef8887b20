using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Garden;

/// <summary>
/// The registry of everything that stands in the garden, by kind and entity ID. It lives as long as the game and is empty until
/// <see cref="InitialiseAsync"/> has ended. Obstacles are called mines.
/// </summary>
public sealed class GardenGridEntityListController(
    GardenGridEntityListModel model,
    IGameInitialisationCompleteAwaiter gameInitialisationCompleteAwaiter,
    FlowerController.ExistingFactory existingFlowerFactory,
    MineController.ExistingFactory existingMineFactory,
    CropController.ExistingFactory existingCropFactory,
    ShrubController.ExistingFactory existingShrubFactory,
    TreeController.ExistingFactory existingTreeFactory,
    WeedController.ExistingFactory existingWeedFactory,
    DecorationController.ExistingFactory existingDecorationFactory,
    Inventory inventory,
    SaveRestorer restorer,
    IRandom random) : IGameInitialisationCompleteListener
{
    private readonly Dictionary<string, FlowerController> _flowers = [];
    private readonly Dictionary<string, TreeController> _trees = [];
    private readonly Dictionary<string, ShrubController> _shrubs = [];
    private readonly Dictionary<string, CropController> _crops = [];
    private readonly Dictionary<string, MineController> _mines = [];
    private readonly Dictionary<string, WeedController> _weeds = [];
    private readonly Dictionary<string, DecorationController> _decorations = [];
    private readonly OrderedDictionary<string, FlowerController> _harvestableFlowers = [];

    // The created events come for new entities only, not for those of the save. The destroyed events pass the entity ID.
    public event Action<FlowerController>? OnFlowerCreated;
    public event Action<string>? OnFlowerDestroyed;
    public event Action<ShrubController>? OnShrubCreated;
    public event Action<string>? OnShrubDestroyed;
    public event Action<CropController>? OnCropCreated;
    public event Action<string>? OnCropDestroyed;
    public event Action<TreeController>? OnTreeCreated;
    public event Action<string>? OnTreeDestroyed;
    public event Action<MineController>? OnMineCreated;
    public event Action<string>? OnMineDestroyed;
    public event Action<WeedController>? OnWeedCreated;
    public event Action<string>? OnWeedDestroyed;
    public event Action<DecorationController>? OnDecorationCreated;
    public event Action<string>? OnDecorationDestroyed;

    /// <summary>An item is seen for the first time: its ID, and the entity that revealed it, if one did.</summary>
    public event Action<ID, string?>? OnEntityDiscovered;

    public event Action? OnHarvestableFlowerChanged;

    public GardenGridEntityListModel Model => model;

    public IReadOnlyDictionary<string, FlowerController> AllFlowerControllers => _flowers;

    public IReadOnlyDictionary<string, TreeController> AllTreeControllers => _trees;

    public IReadOnlyDictionary<string, ShrubController> AllShrubControllers => _shrubs;

    public IReadOnlyDictionary<string, CropController> AllCropControllers => _crops;

    public IReadOnlyDictionary<string, MineController> AllMineControllers => _mines;

    public IReadOnlyDictionary<string, WeedController> AllWeedControllers => _weeds;

    public IReadOnlyDictionary<string, DecorationController> AllDecorationControllers => _decorations;

    /// <summary>Flowers, crops, shrubs and trees.</summary>
    public IEnumerable<PlantController> AllPlants =>
        _flowers.Values.Concat<PlantController>(_crops.Values).Concat(_shrubs.Values).Concat(_trees.Values);

    public IEnumerable<GridEntityController> AllEntities =>
        AllPlants.Concat<GridEntityController>(_mines.Values).Concat(_weeds.Values).Concat(_decorations.Values);

    /// <summary>The flowers from which nectar can be drawn now.</summary>
    public IReadOnlyDictionary<string, FlowerController> HarvestableFlowers => _harvestableFlowers;

    public IReadOnlyCollection<ID> DiscoveredEntitiesIDs => model.AllDiscoveredEntities;

    public Task InitialiseAsync() => gameInitialisationCompleteAwaiter.WaitForInitialisationCompleted();

    public void OnGameInitialisationCompleted()
    {
        CreateExistingEntities();
        inventory.OnItemChanged += DiscoverDecoration;
        DestroyClearedMinesAsync().Forget();
    }

    public bool IsEntityDiscovered(ID entityItemID) => model.AllDiscoveredEntities.Contains(entityItemID);

    /// <summary>Whether the player knows a plant's look and name, from its bloom or from whoever has given it to her.</summary>
    public bool IsPlantKnown(ID plantID) => IsEntityDiscovered(plantID) || model.NamedItems.Contains(plantID);

    /// <summary>The player gets something that she has been shown openly.</summary>
    public void MarkItemAsNamed(ID itemID) => model.NamedItems.Add(itemID);

    public bool HasCellEverBeenModified(Vector2Int gridPosition) => model.AllModifiedTiles.Contains(gridPosition);

    public bool HasMineWithTile(Vector2Int gridPosition) =>
        HasCellEverBeenModified(gridPosition) && _mines.Values.Any(mine => mine.GridPosition == gridPosition);

    public bool GetIsPlantPlanted(ID plantID) => AllPlants.Any(plant => plant.ItemID == plantID);

    /// <param name="flower">One of them, picked at random.</param>
    public bool DoesGardenHaveHarvestableFlowers([NotNullWhen(true)] out FlowerController? flower)
    {
        flower = _harvestableFlowers.Count == 0 ? null : _harvestableFlowers.GetAt(random.Below(_harvestableFlowers.Count)).Value;
        return flower is not null;
    }

    /// <summary>Whether a bee could be sent to a plant or an obstacle. Flowers in bloom don't count.</summary>
    public bool DoesRequireAttention() =>
        AllPlants.Any(plant => plant is { CachedEntityIsOpenState: true, CanInteract: true, IsIdle: true }
            and not FlowerController { Stage: FlowerStage.Harvesting })
        || _mines.Values.Any(mine => mine.CanInteract);

    /// <returns>Seconds until the last running visit or rest of a plant ends; 0 if none runs.</returns>
    public double GetLongestPlantTimer() => AllPlants
        .SelectMany(plant => new[] { plant.InteractionCooldownTimer, plant.InteractionTimer })
        .Aggregate(0d, (longest, timer) => Math.Max(longest, timer?.SecondsRemaining ?? 0));

    public void Register(FlowerController controller) =>
        Add(controller, controller.Model, _flowers, model.AllFlowerModels, OnFlowerCreated);

    public void Register(TreeController controller) => Add(controller, controller.Model, _trees, model.AllTreeModels, OnTreeCreated);

    public void Register(ShrubController controller) => Add(controller, controller.Model, _shrubs, model.AllShrubModels, OnShrubCreated);

    public void Register(CropController controller) => Add(controller, controller.Model, _crops, model.AllCropModels, OnCropCreated);

    public void Register(MineController controller) => Add(controller, controller.Model, _mines, model.AllMineModels, OnMineCreated);

    public void Register(WeedController controller) => Add(controller, controller.Model, _weeds, model.AllWeedModels, OnWeedCreated);

    public void Register(DecorationController controller) =>
        Add(controller, controller.Model, _decorations, model.AllDecorationModels, OnDecorationCreated);

    /// <summary>Takes an entity of any kind out of the garden and the save. An unknown ID changes nothing.</summary>
    public void Destroy(string entityID)
    {
        Remove(entityID, _mines, model.AllMineModels, OnMineDestroyed);
        Remove(entityID, _flowers, model.AllFlowerModels, OnFlowerDestroyed);
        Remove(entityID, _crops, model.AllCropModels, OnCropDestroyed);
        Remove(entityID, _shrubs, model.AllShrubModels, OnShrubDestroyed);
        Remove(entityID, _trees, model.AllTreeModels, OnTreeDestroyed);
        Remove(entityID, _weeds, model.AllWeedModels, OnWeedDestroyed);
        Remove(entityID, _decorations, model.AllDecorationModels, OnDecorationDestroyed);
    }

    /// <summary>Removes the crops of an event that has ended, and makes up for each with nectar: the rarer, the more.</summary>
    public void DestroyEventCrops(IReadOnlyCollection<ID> cropsToDestroy)
    {
        var crops = _crops.Values.Where(crop => cropsToDestroy.Contains(crop.ItemID)).ToList();
        foreach (var crop in crops)
        {
            // The end of the visit is what frees the bee.
            crop.InteractionTimer?.HurryTimerFully();
            Destroy(crop.EntityID);
        }

        if (crops.Count > 0)
            inventory.AddAmount(CurrencyType.NECTAR, crops.Sum(crop => (int)crop.Model.Rarity + 1));
    }

    public void MarkEntityAsDiscovered(ID entityItemID, string? entityUniqueID)
    {
        if (model.AllDiscoveredEntities.Add(entityItemID))
            OnEntityDiscovered?.Invoke(entityItemID, entityUniqueID);
    }

    public void RegisterModifiedTile(Vector2Int gridPosition) => model.AllModifiedTiles.Add(gridPosition);

    public void AddToHarvestableFlowers(FlowerController flowerController)
    {
        if (_harvestableFlowers.TryAdd(flowerController.EntityID, flowerController))
            OnHarvestableFlowerChanged?.Invoke();
    }

    public void RemoveFromHarvestableFlowers(FlowerController flowerController)
    {
        _harvestableFlowers.Remove(flowerController.EntityID);
        OnHarvestableFlowerChanged?.Invoke();
    }

    private static void Remove<TController, TModel>(
        string entityID, Dictionary<string, TController> controllers, Dictionary<string, TModel> models, Action<string>? onDestroyed)
        where TController : GridEntityController
    {
        if (!controllers.Remove(entityID, out var controller))
            return;

        controller.HasLeft = true;
        onDestroyed?.Invoke(entityID);
        models.Remove(entityID);
    }

    private void Add<TController, TModel>(
        TController controller,
        TModel saved,
        Dictionary<string, TController> controllers,
        Dictionary<string, TModel> models,
        Action<TController>? onCreated)
        where TController : GridEntityController
    {
        if (!controllers.TryAdd(controller.EntityID, controller))
            throw new ArgumentException($"TEntityController ({controller.EntityID}) already has been registered.", nameof(controller));

        onCreated?.Invoke(controller);

        // Untouched obstacles aren't saved, so their cells must stay open to the starting garden until they are cleared.
        if (controller is not MineController)
            RegisterModifiedTile(controller.GridPosition);
        models.Add(controller.EntityID, saved);
    }

    private void CreateExistingEntities()
    {
        HashSet<Vector2Int> taken = [];
        Rebuild(model.AllFlowerModels, existingFlowerFactory, _flowers);
        foreach (var flower in _flowers.Values.Where(flower => flower is { Stage: FlowerStage.Harvesting, Model.IsTired: false }))
            AddToHarvestableFlowers(flower);

        Rebuild(model.AllMineModels, existingMineFactory, _mines);
        Rebuild(model.AllCropModels, existingCropFactory, _crops);
        Rebuild(model.AllShrubModels, existingShrubFactory, _shrubs);
        Rebuild(model.AllTreeModels, existingTreeFactory, _trees);
        Rebuild(model.AllWeedModels, existingWeedFactory, _weeds);
        Rebuild(model.AllDecorationModels, existingDecorationFactory, _decorations);

        RediscoverEntities();

        void Rebuild<TModel, TController>(
            Dictionary<string, TModel> models, Factory<TModel, TController> factory, Dictionary<string, TController> controllers)
            where TController : GridEntityController => restorer.RestoreEach(models, (entityID, saved) =>
        {
            var controller = factory.Create(saved);
            var cells = controller.GetFootprintGridPositions();
            if (taken.Overlaps(cells))
            {
                controller.StopTimers();
                throw new InvalidOperationException($"{controller.ItemID} has no room at {controller.GridPosition}.");
            }

            taken.UnionWith(cells);
            controllers.Add(entityID, controller);
        });
    }

    /// <summary>A save that has lost its discoveries would be taken for a wiped one, and never be saved again.</summary>
    private void RediscoverEntities()
    {
        IEnumerable<PlantController> plants = [.. _flowers.Values, .. _crops.Values, .. _shrubs.Values];
        model.AllDiscoveredEntities.UnionWith(
        [
            .. plants.Where(plant => plant.Stage == FlowerStage.Harvesting).Select(plant => plant.ItemID),
            .. _decorations.Values.Select(decoration => decoration.ItemID),
            .. inventory.GetItems(InventoryCategoryType.Decoration).Keys,
        ]);
    }

    /// <summary>
    /// An obstacle without a reward finishes while it is rebuilt if its last visit ended while the game was closed. It wasn't in the
    /// registry then, and it stays until the bees have settled their saved tasks.
    /// </summary>
    private async Task DestroyClearedMinesAsync()
    {
        await InitialiseAsync();
        foreach (var mine in _mines.Values.Where(mine => mine.Model.IsComplete).ToList())
            Destroy(mine.EntityID);
    }

    private void DiscoverDecoration(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (category == InventoryCategoryType.Decoration && newAmount >= oldAmount)
            MarkEntityAsDiscovered(itemID, entityUniqueID: null);
    }
}
