namespace Amberlea.Garden;

/// <summary>Something in the way that gardeners clear with tools.</summary>
/// <param name="HarvestCost">Taken at each visit; the tool stands first.</param>
public sealed record MineData(
    ID ID,
    MineType MineType,
    string Name,
    string Plural,
    int NumHarvests,
    ReadOnlyItemCollection? HarvestCost,
    ReadOnlyItemCollection? HarvestReward,
    ID FootprintID) : BaseData(ID);

public enum MineType
{
    UNKNOWN = 0,
    Rock = 1,
    Overgrowth = 2,
    Log = 3,
}
