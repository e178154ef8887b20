namespace Amberlea.Garden;

public enum GrowStage
{
    Seedling = 0,
    Active = 1,
    ReadyToClear = 2,
}

public enum TreeState
{
    Growing = 0,
    Harvest = 1,
    Cooldown = 2,
}

/// <summary>Names the pictures that show how far a plant has grown.</summary>
public static class GrowStageHelper
{
    /// <param name="hasActiveStateVariations">Of a grown plant there are two pictures, and chance picks one.</param>
    public static string GetPlantSuffix(GrowStage stage, int interactionCount, bool hasActiveStateVariations) => stage switch
    {
        GrowStage.Seedling => interactionCount is >= 0 and < 3 ? $"grow_{interactionCount + 1}" : "grow_4",
        GrowStage.Active or GrowStage.ReadyToClear =>
            hasActiveStateVariations && Runtime.Current.Looks.Range(0f, 1f) > 0.5f ? "Active2" : "Active",
    };

    /// <summary>Only flowers have two grown pictures.</summary>
    public static string GetSuffix(GrowStage stage, int interactionCount, bool isFlower) =>
        GetPlantSuffix(stage, interactionCount, hasActiveStateVariations: isFlower);

    /// <param name="stage">From 0.</param>
    public static string GetTreeSuffix(TreeState state, int stage)
    {
        var name = $"stage{Math.Clamp(stage, 0, 4) + 1:00}";
        return state switch
        {
            TreeState.Growing => name,
            TreeState.Harvest => name + "_harvest",
            TreeState.Cooldown => name + "_harvestcooldown",
        };
    }
}
