using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>What the save keeps of a shrub.</summary>
public sealed class ShrubModel : PlantModel
{
    public ShrubModel()
    {
    }

    public ShrubModel(ID itemID, Vector2Int gridPosition, ShrubProgressionSequenceModel sequence)
        : base(itemID, gridPosition) => ProgressionSequenceModel = sequence;

    [Saved(Reuse = true)] public override ShrubProgressionSequenceModel ProgressionSequenceModel { get; } = new();
}

/// <summary>A shrub is a seedling, and then gives for good.</summary>
public sealed class ShrubProgressionSequenceModel : PlantSequenceModel
{
    public ShrubProgressionSequenceModel()
    {
    }

    public ShrubProgressionSequenceModel(IReadOnlyList<PlantSequenceElement> sequence)
        : base(sequence)
    {
    }

    public static IReadOnlyList<PlantSequenceElement> CreateProgressionSequence(FlowerData data, BeeActionSettings bees) =>
    [
        Seedling(data, FlowerGroup.SHRUB, bees),
        new(ESTABLISHED, ENDLESS, HarvestDuration(bees), data.HarvestCooldown, InteractionReward: HarvestReward(data)),
    ];
}
