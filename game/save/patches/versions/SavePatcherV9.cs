/*
 * Copies the items of the old tile list into the map keyed by grid position, then drops the list.
 * Items already in the map are logged and kept.
 */
using Amberlea.App;

namespace Amberlea.Save;

/// <summary>The merge table's list of tiles became a map of cells.</summary>
public sealed class SavePatcherV9() : MellixSavePatcher(version: 9)
{
    public override void ApplyPatch(MellixGameData gameData)
    {
        var table = Hive(gameData).MergeGridData;
        if (table.AllHexTiles is not { } tiles)
        {
            Log.Error("Old hex tile data is null when applying patch.");
            return;
        }

        if (table.AllGridCells.Count > 0)
            Log.Error($"New hex tile data is not empty when applying patch.\n{string.Join('\n', table.AllGridCells)}");

        foreach (var tile in tiles)
        {
            // Empty tiles are skipped. If two tiles share a position, the first item stays and the
            // second is only logged.
            if (tile.ItemID is { } item && !table.AllGridCells.TryAdd(tile.GridPosition, item))
                Log.Error($"Failed to apply merge table hex tile {{{tile.GridPosition}, {item}}}");
        }

        table.AllHexTiles = null;
    }
}
