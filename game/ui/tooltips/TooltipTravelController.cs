namespace Amberlea.UI;

/// <summary>Remembers, while the player travels to another world, what she wants to see there.</summary>
public sealed class TooltipTravelController
{
    /// <summary>The scene to which she travels: "HiveScene", "GardenScene" or "OverworldScene".</summary>
    public string? TargetTravelDestination { get; private set; }

    /// <summary>What the camera goes to when she arrives: a part of the hive, or the ID of a place on the map.</summary>
    public string? InScenePanLocation { get; private set; }

    public void SetTravelDestination(string? sceneName, string? inSceneLocation) =>
        (TargetTravelDestination, InScenePanLocation) = (sceneName, inSceneLocation);

    public void ResetValues() => SetTravelDestination(null, null);
}
