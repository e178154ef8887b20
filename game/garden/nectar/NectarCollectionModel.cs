using Quillon.Keystrand.Data;

namespace Amberlea.Garden;

/// <summary>What the save keeps of the nectar bowl.</summary>
[SavedObject]
public sealed class NectarCollectionModel : IDataBucket
{
    [Saved] public int CurrentCollectedNectar { get; set; }

    /// <summary>The server's Unix time up to which the bees' work has been counted; 0 before the first start.</summary>
    [Saved] public long LastCollectedNectarUpdateTimeStamp { get; set; }

    /// <summary>How much is still to be gathered at the fast rate.</summary>
    [Saved] public int FastNectarToCollect { get; set; }

    public void Clear() => (CurrentCollectedNectar, LastCollectedNectarUpdateTimeStamp, FastNectarToCollect) = (0, 0, 0);
}
