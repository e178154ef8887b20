namespace Amberlea.Garden;

/// <summary>What the save keeps of a flower, a crop, a shrub or a tree.</summary>
public abstract class PlantModel : ProgressableEntityModel
{
    protected PlantModel()
    {
    }

    protected PlantModel(ID itemID, Vector2Int gridPosition)
        : base(itemID, gridPosition)
    {
    }

    public abstract override PlantSequenceModel ProgressionSequenceModel { get; }

    /// <summary>From the design data; not saved.</summary>
    public RarityType Rarity { get; private set; }

    public void SetBaseFields(RarityType rarity) => Rarity = rarity;
}
