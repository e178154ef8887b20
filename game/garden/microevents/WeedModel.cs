using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>What the save keeps of a weed.</summary>
public sealed class WeedModel : ProgressableEntityModel
{
    public WeedModel()
    {
    }

    public WeedModel(ID itemID, Vector2Int gridPosition, WeedProgressionSequenceModel sequence)
        : base(itemID, gridPosition) => ProgressionSequenceModel = sequence;

    [Saved(Reuse = true)] public override WeedProgressionSequenceModel ProgressionSequenceModel { get; } = new();
}

/// <summary>A weed takes one free visit and leaves some nectar.</summary>
public sealed class WeedProgressionSequenceModel : ProgressableEntitySequenceModel<ProgressableEntitySequenceElement>
{
    private const int NECTAR = 2;

    public WeedProgressionSequenceModel()
    {
    }

    public WeedProgressionSequenceModel(IReadOnlyList<ProgressableEntitySequenceElement> sequence)
        : base(sequence)
    {
    }

    public static IReadOnlyList<ProgressableEntitySequenceElement> CreateProgressionSequence(BeeActionSettings bees) =>
    [
        new(
            "Weed",
            InteractionTarget: 1,
            bees.MineTravelToTargetDuration + bees.MinePerformActionDuration,
            InteractionReward: new(CurrencyType.NECTAR, NECTAR),
            Cost: null),
    ];
}
