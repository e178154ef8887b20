/*
 * Checks the tables that the garden is built from: plants, trees, footprints and decorations, and
 * then the garden as a whole. The first four loops look at rows one by one. The last step builds a
 * StartingGarden from the same tables and reports what its Clear method hands back as out of reach
 * for good.
 */
using Amberlea.ContentBuild.Tables;
using Engine;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Plants give what their kind gives, and every corner of the garden can be reached in the end.</summary>
internal static class GardenChecks
{
    public static void Run(ContentTables tables, Faults faults)
    {
        foreach (var plant in tables["plants"].Rows)
        {
            var id = plant["ID"];
            faults.AddIf(plant.Whole("NurtureSteps") is < 1 or > 4, plant, $"{id} needs one to four visits.");
            // The sprig shares the last three characters of the flower's ID: FLOWER_001 needs
            // ITEM_CLIPPING_001.
            faults.AddIf(
                plant["Group"] == "FLOWER" && (plant["ClippingID"] != $"ITEM_CLIPPING_{id[^3..]}" || plant.Whole("NectarCapacity") < 1),
                plant,
                $"{id} needs nectar, and its own sprig.");
            faults.AddIf(plant["Group"] is "CROP" or "SHRUB" && plant["ItemPerHarvest"].Length == 0, plant, $"{id} gives no harvest.");
            faults.AddIf(plant["Group"] == "CROP" && plant.Whole("NumHarvests") < 1, plant, $"{id} can't be harvested.");
        }

        foreach (var tree in tables["trees"].Rows)
        {
            var steps = tables["tree_stages"].Rows.Where(s => s["TreeID"] == tree["ID"]).Select(s => s.Whole("NurtureSteps")).ToList();
            // The stages are taken in the order of their rows, so -1 in any place but the fifth is
            // a fault, as is a sixth stage.
            faults.AddIf(steps is not [> 0, > 0, > 0, > 0, -1], tree, $"{tree["ID"]} needs five stages, the last one without end (-1).");
        }

        foreach (var footprint in tables["footprints"].Rows)
        {
            var covered = StartingGarden.Cells(footprint, "RelativeBaseTiles");
            // The cell 0,0 must be covered, no coordinate may be negative, and no cell may count
            // as both covered and adjacent.
            faults.AddIf(!covered.Contains(Vector2Int.Zero) || covered.Any(c => c.X < 0 || c.Y < 0) || covered.Intersect(StartingGarden.Cells(footprint, "RelativeAdjacentTiles")).Any(),
                footprint, "A footprint begins at 0,0, grows to the right and up, and does not touch itself.");
        }

        foreach (var decoration in tables["decorations"].Rows)
            faults.AddIf(
                decoration["FootprintLeft"].Length == 0
                    || (decoration.Flag("Animated") && (decoration["AnimationName"].Length == 0 || decoration["SkinName"].Length == 0)),
                decoration, $"{decoration["ID"]} needs a view from the left, and its animation if it moves.");

        foreach (var thing in new StartingGarden(tables, faults).Clear())
            faults.Add(thing.Cell, $"{thing.Kind["ID"]} can never be reached.");
    }
}
