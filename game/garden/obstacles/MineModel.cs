using Amberlea.Bees;
using Amberlea.Progression;

namespace Amberlea.Garden;

/// <summary>What the save keeps of an obstacle, once a bee has worked on it.</summary>
public sealed class MineModel : ProgressableEntityModel
{
    public MineModel()
    {
    }

    public MineModel(ID itemID, Vector2Int gridPosition, MineProgressionSequenceModel sequence)
        : base(itemID, gridPosition) => ProgressionSequenceModel = sequence;

    [Saved(Reuse = true)] public override MineProgressionSequenceModel ProgressionSequenceModel { get; } = new();
}

/// <summary>An obstacle has one stage, in which each visit takes a tool and leaves a reward.</summary>
public sealed class MineProgressionSequenceModel : ProgressableEntitySequenceModel<ProgressableEntitySequenceElement>
{
    public MineProgressionSequenceModel()
    {
    }

    public MineProgressionSequenceModel(IReadOnlyList<ProgressableEntitySequenceElement> sequence)
        : base(sequence)
    {
    }

    public static IReadOnlyList<ProgressableEntitySequenceElement> CreateProgressionSequence(MineData data, BeeActionSettings bees) =>
    [
        new(
            "Active",
            data.NumHarvests,
            bees.MineTravelToTargetDuration + bees.MinePerformActionDuration,
            InteractionReward: data.HarvestReward,
            Cost: data.HarvestCost),
    ];
}

/// <summary>Stands over an obstacle's stage for those who only want to know how far the clearing has come.</summary>
public sealed class MineProgressionSequenceController(MineProgressionSequenceModel model)
    : ProgressionSequenceControllerBase<ProgressableEntitySequenceElement>(model)
{
    public sealed class Factory : Factory<MineProgressionSequenceModel, MineProgressionSequenceController>;
}
