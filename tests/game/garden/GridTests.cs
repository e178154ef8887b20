/*
 * Checks the geometry of the slanted grid and who may occupy its cells. The first test calculates
 * on footprints alone; the others ask the grid and the view list of a new game, where the seedling
 * already stands on (7, 8).
 */
using System.Numerics;
using Amberlea.Bees;
using Amberlea.Garden;

namespace Amberlea.Tests.Garden;

public sealed class GridTests
{
    /// <summary>
    /// A step in x moves by (0.5, 0.25) and one in y by (-0.5, 0.25). The second row therefore
    /// shifts the far side from (0.25, 0.125) to (0.75, 0.375). The third is an L of three cells,
    /// measured as if the fourth were there.
    /// </summary>
    [Theory]
    [InlineData("0,0", -0.25f, -0.125f, 0.25f, 0.125f)]
    [InlineData("0,0;1,0", -0.25f, -0.125f, 0.75f, 0.375f)]
    [InlineData("0,0;1,0;0,1", -0.5f, 0, 0.5f, 0.5f)]
    public void The_sides_of_a_footprint_are_those_of_its_parallelogram(string cells, float x1, float y1, float x2, float y2)
    {
        var tiles = cells.Split(';').Select(cell => Json.Read<Vector2Int>($"\"{cell}\"")).ToList();
        var midpoints = FootprintHelper.GetSideMidpoints(tiles);
        Assert.Equal((new Vector2(x1, y1), new Vector2(x2, y2)), (midpoints[0], midpoints[3]));
    }

    [Fact]
    public void Points_before_the_garden_land_on_its_border_and_those_behind_it_outside()
    {
        using var game = HeadlessGame.New();
        var grid = game.Runtime.Scenes.Find<BaseTileGridView>()!;
        // Far points are clamped: to the cell (0, 0) in front, but behind to (12, 12), which is
        // not accessible.
        Assert.Equal(Vector2Int.Zero, grid.GetClosestCellCoordinate(new(0, -30)));
        Assert.Equal(new(12, 12), grid.GetClosestCellCoordinate(new(0, 30)));
        Assert.Equal([true, false, false], new Vector2Int[] { new(8, 8), new(10, 10), new(12, 12) }.Select(grid.IsTileAccessible));
    }

    [Fact]
    public void An_entity_on_a_taken_cell_is_refused_with_its_name_and_the_cell()
    {
        using var game = HeadlessGame.New();
        var error = Assert.Throws<ArgumentException>(() => game.Plant(Gardening.DAISY, 7, 8));
        Assert.StartsWith(
            "Failed to register entity with ItemID \"FLOWER_001\" with the grid: (7, 8) is already occupied!", error.Message,
            StringComparison.Ordinal);
    }

    [Fact]
    public void Idle_bees_get_free_cells_of_their_own_and_keep_nobody_from_planting()
    {
        using var game = HeadlessGame.New();
        var (free, taken) = (new List<Vector2Int>(), new List<Vector2Int>());
        game.Views.GetAvailablePlantingTiles(free);
        // The bees of the new game give up their cells first, so that the loop can hand out every
        // free one.
        foreach (var bee in game.Get<BeeListController>().AllBees.Keys)
            game.Views.RemoveBeeLocation(bee);
        while (game.Views.TryGetAvailableTileForBee(out var cell))
        {
            // Each cell must be marked as taken, or the search would never run out and the loop
            // not end.
            game.Views.AddBeeLocation($"bee {taken.Count}", cell);
            taken.Add(cell);
        }

        // Bees get cells in no set order, so they are sorted row by row, as the free list is.
        Assert.Equal(free, taken.OrderBy(cell => (cell.Y, cell.X)));
        Assert.DoesNotContain(game.Clover.GridPosition, free);
        // Every free cell has a bee by now, and a place to plant is still found.
        Assert.True(game.Views.GetRandomEmptyGridPosition(out _));
    }
}
