using Quillon.Keystrand.Data;

namespace Amberlea.Collection;

/// <summary>What the save keeps of the collection book.</summary>
[SavedObject]
public sealed class CollectionUIInfoModel : IDataBucket
{
    /// <summary>Everybody and everything whose page the player has opened.</summary>
    [Saved]
    public HashSet<ID> AllViewedIDs { get; } = [];

    /// <summary>Every cutscene that the player has come to.</summary>
    [Saved]
    public HashSet<string> UnlockedCutsceneIDs { get; } = new(StringComparer.OrdinalIgnoreCase);

    [Saved]
    public int SeenNewsVersion { get; set; }

    public void Clear()
    {
        AllViewedIDs.Clear();
        UnlockedCutsceneIDs.Clear();
        SeenNewsVersion = 0;
    }
}
