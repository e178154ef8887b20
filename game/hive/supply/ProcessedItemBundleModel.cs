namespace Amberlea.Hive;

/// <summary>A bundle that waits in the hive until it has been poured onto the merge table.</summary>
[SavedObject]
public sealed class ProcessedItemBundleModel
{
    [Saved] public ID BundleID { get; set; } = null!;

    /// <summary>Its contents have been rolled, and are never rolled again.</summary>
    [Saved] public bool IsPartiallyOpened { get; set; }

    /// <summary>What is still inside. The last entry comes out first.</summary>
    [Saved] public List<ItemAmount> CurrentBundleContents { get; set; } = [];

    public ID? PeekNextItemID() => CurrentBundleContents is [.., var next] ? next.ItemID : null;
}
