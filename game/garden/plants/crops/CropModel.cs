using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>What the save keeps of a vegetable.</summary>
public sealed class CropModel : PlantModel
{
    public CropModel()
    {
    }

    public CropModel(ID itemID, Vector2Int gridPosition, CropProgressionSequenceModel sequence)
        : base(itemID, gridPosition) => ProgressionSequenceModel = sequence;

    [Saved(Reuse = true)] public override CropProgressionSequenceModel ProgressionSequenceModel { get; } = new();
}

/// <summary>A crop is a seedling, and then gives a few harvests.</summary>
public sealed class CropProgressionSequenceModel : PlantSequenceModel
{
    public CropProgressionSequenceModel()
    {
    }

    public CropProgressionSequenceModel(IReadOnlyList<PlantSequenceElement> sequence)
        : base(sequence)
    {
    }

    public static IReadOnlyList<PlantSequenceElement> CreateProgressionSequence(FlowerData data, BeeActionSettings bees) =>
    [
        Seedling(data, FlowerGroup.CROP, bees),
        new(
            ESTABLISHED,
            data.NumHarvests,
            HarvestDuration(bees),
            InteractionCooldown: 0,
            InteractionReward: HarvestReward(data, bonus: data.IsEventTransientCrop ? null : BonusFor(data.Rarity))),
    ];

    /// <summary>A seed of the next rarity; above the highest there is only amber.</summary>
    private static ID BonusFor(RarityType rarity) => rarity switch
    {
        < RarityType.Legendary => new($"ITEM_FLOWER_{(rarity + 1).ToString().ToUpperInvariant()}a"),
        RarityType.Legendary => CurrencyType.HC,
        > RarityType.Legendary => throw new ArgumentException($"Incorrect rarity value: {rarity}", nameof(rarity)),
    };
}
