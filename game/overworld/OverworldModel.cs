using Quillon.Keystrand.Data;

namespace Amberlea.Overworld;

/// <summary>What the save keeps of the map beside the tokens in the inventory.</summary>
[SavedObject]
public sealed class OverworldModel : IDataBucket
{
    /// <summary>The tokens of the quarters whose stories, friends and sites have been made.</summary>
    [Saved] public List<ID> ProcessedSectionUnlocks { get; private set; } = [];

    /// <summary>Only saves from before rebuilt houses became tokens have any.</summary>
    [Saved] public List<ID> UnlockedBuildings { get; private set; } = [];

    /// <summary>Where the player has seen a pin drop.</summary>
    [Saved] public HashSet<ID> SeenLocations { get; private set; } = [];

    public void Clear()
    {
        ProcessedSectionUnlocks.Clear();
        UnlockedBuildings.Clear();
        SeenLocations.Clear();
    }
}
