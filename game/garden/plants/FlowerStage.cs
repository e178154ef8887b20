namespace Amberlea.Garden;

/// <summary>Whether a plant still grows or already gives.</summary>
public enum FlowerStage
{
    Nurturing = 0,
    Harvesting = 1,
}

public static class FlowerStageHelper
{
    /// <param name="stageIndex">Of a flower, a crop or a shrub; 2 is that of a crop that is used up.</param>
    public static FlowerStage GetFlowerStage(int stageIndex) => StageOf(stageIndex, firstHarvesting: 1, last: 2);

    internal static FlowerStage StageOf(int stageIndex, int firstHarvesting, int last) =>
        stageIndex < 0 || stageIndex > last
            ? throw new ArgumentOutOfRangeException(nameof(stageIndex), stageIndex, "Stage index does not match a FlowerStage.")
            : stageIndex < firstHarvesting ? FlowerStage.Nurturing : FlowerStage.Harvesting;
}

public static class TreeStageHelper
{
    /// <summary>A tree grows for two stages and bears fruit in the other three.</summary>
    public static FlowerStage GetTreeStage(int stageIndex) => FlowerStageHelper.StageOf(stageIndex, firstHarvesting: 2, last: 4);
}
