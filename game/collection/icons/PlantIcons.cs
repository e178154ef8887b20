using Amberlea.Garden;

namespace Amberlea.Collection;

/// <summary>An icon of a flower, a vegetable, a shrub or a tree at one of five ages.</summary>
public abstract class PlantIconBase : EntityIconBase
{
    public const int LAST_STAGE = 4;

    protected const string UNKNOWN = "CollectionFlowerUnknown";

    [Inject] private readonly GardenGridEntityListController _gardenGridEntityListController = null!;
    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;

    public int Stage { get; set; } = LAST_STAGE;

    protected override bool EntityIsDiscovered => _gardenGridEntityListController.IsEntityDiscovered(EntityID);

    protected override string IconImageSpriteAddress => EntityIsDiscovered ? $"{EntityID}_{Suffix}" : UNKNOWN;

    protected bool IsTree => _inventoryCategoryLookup[EntityID] switch
    {
        InventoryCategoryType.Tree => true,
        InventoryCategoryType.Flower => false,
        var category => throw new InvalidOperationException($"Icon Button sprite cannot be of category type: {category}"),
    };

    private string Suffix => IsTree
        ? GrowStageHelper.GetTreeSuffix(TreeState.Growing, Stage)
        : GrowStageHelper.GetPlantSuffix(
            Stage == LAST_STAGE ? GrowStage.Active : GrowStage.Seedling, Stage, hasActiveStateVariations: false);
}

/// <summary>A plant's cell in the book, which opens its page.</summary>
public sealed class PlantIconButton : PlantIconBase
{
    protected override string IconImageSpriteAddress => EntityIsDiscovered ? EntityID.Value : UNKNOWN;

    protected override Action OnButtonClicked => OpenInfoScene;

    public static PlantIconButton Build(IPlaced parent, ID id)
    {
        var icon = BuildInSlot<PlantIconButton>(parent, id);
        icon.AddBadge(right: 14, top: 4);
        return icon;
    }
}

/// <summary>The large picture on a plant's page: grown up, and with its fruit if it bears any.</summary>
public sealed class PlantIconDisplay : PlantIconBase
{
    [Inject] private readonly DataStore _dataStore = null!;

    protected override string? IconImageOverlaySpriteAddress =>
        !EntityIsDiscovered ? null
        : IsTree ? $"{EntityID}_{GrowStageHelper.GetTreeSuffix(TreeState.Harvest, LAST_STAGE)}"
        : _dataStore.Get<FlowerData>().Get(EntityID) is { Group: FlowerGroup.SHRUB, NurtureSteps: <= LAST_STAGE } ? $"{EntityID}_Harvest"
        : null;
}

/// <summary>One age of a plant, standing on the lower edge of its place.</summary>
public sealed class PlantIconStage : PlantIconBase
{
    private static readonly float[] SCALES = [0.6f, 0.7f, 0.7f, 0.8f, 1];

    protected override void OnStart()
    {
        base.OnStart();
        Portrait.Rect.Pivot = new(0.5f, 0);
        Portrait.Transform.LocalScale = new(SCALES[Stage]);
    }
}
