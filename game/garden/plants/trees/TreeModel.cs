using Amberlea.Bees;
using Amberlea.Progression;

namespace Amberlea.Garden;

/// <summary>What the save keeps of a fruit tree.</summary>
public sealed class TreeModel : PlantModel
{
    public TreeModel()
    {
    }

    public TreeModel(ID itemID, Vector2Int gridPosition, TreeProgressionSequenceModel sequence)
        : base(itemID, gridPosition) => ProgressionSequenceModel = sequence;

    [Saved(Reuse = true)] public override TreeProgressionSequenceModel ProgressionSequenceModel { get; } = new();
}

/// <summary>A tree has five stages, of which the last has no end.</summary>
public sealed class TreeProgressionSequenceModel : PlantSequenceModel
{
    private const int STAGES = 5;

    public TreeProgressionSequenceModel()
    {
    }

    public TreeProgressionSequenceModel(IReadOnlyList<PlantSequenceElement> sequence)
        : base(sequence)
    {
    }

    public static IReadOnlyList<PlantSequenceElement> CreateProgressionSequence(TreeData data, BeeActionSettings bees)
    {
        if (data.Stages.Count != STAGES)
            throw new ArgumentException("Stages must have 5 elements", nameof(data));

        return
        [
            .. data.Stages.Select((stage, i) => Nurture($"Stage{i + 1}", stage.NurtureSteps, stage.NurtureCooldown, bees, Fruit(stage))),
        ];

        ItemAmount? Fruit(NurtureStageData stage) => stage.NumFruit > 0 ? new(data.FruitReward, stage.NumFruit) : null;
    }
}

/// <summary>Tells how far a tree has come.</summary>
public sealed class TreeProgressionSequenceController(ProgressionSequenceModel<PlantSequenceElement> model)
    : ProgressionSequenceControllerBase<PlantSequenceElement>(model)
{
    public sealed class Factory : Factory<ProgressionSequenceModel<PlantSequenceElement>, TreeProgressionSequenceController>;
}
