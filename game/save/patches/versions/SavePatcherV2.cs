/*
 * Moves the items on the merge table into one makeshift bundle, one of each per occupied tile, and
 * empties the table.
 */
using Amberlea.App;
using Amberlea.Hive;

namespace Amberlea.Save;

/// <summary>The merge table got another shape: what lay on it goes into a bundle.</summary>
public sealed class SavePatcherV2() : MellixSavePatcher(version: 2, "SAVE_PATCH_MERGE_TABLE")
{
    public override void ApplyPatch(MellixGameData gameData)
    {
        var hive = Hive(gameData);
        if (hive.MergeGridData.AllHexTiles is not { } tiles)
        {
            Log.Error("Old hex tile data is null when applying patch.");
            return;
        }

        // OfType drops the tiles whose ItemID is null.
        List<ItemAmount> contents = [.. tiles.Select(tile => tile.ItemID).OfType<ID>().Select(item => new ItemAmount(item, 1))];
        if (contents.Count > 0)
            hive.AllProcessedItemBundles.Add(new() { BundleID = HiveManager.MAKESHIFT_BUNDLE_ID, CurrentBundleContents = contents });
        // Emptied but not set to null, since SavePatcherV9 still reads this list and logs an error
        // on null.
        tiles.Clear();
    }
}
