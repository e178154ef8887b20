/*
 * Checks the grid path finder and the path object that hands out its points one by one. Finder
 * turns rows of text into a map in which '#' is a wall, and Walk searches from (0,0) and prints
 * each node with its cost. That cost is what remains to the goal, so it falls to 0 at the last
 * node. The test runtime collects the log, where a search that is given up leaves a warning.
 */
using Amberlea.Tests.Engine;
using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public sealed class PathsTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// A straight step costs 10, so four make 40. A diagonal costs 10 as well, or 14 when it is
    /// heavy: 2 * 14 = 28.
    /// </summary>
    [Theory]
    [InlineData(false, false, "(0,0)40 (0,1)30 (0,2)20 (1,2)10 (2,2)0")]
    [InlineData(true, false, "(0,0)20 (1,1)10 (2,2)0")]
    [InlineData(true, true, "(0,0)28 (1,1)14 (2,2)0")]
    public void The_way_over_an_open_map(bool diagonals, bool heavy, string expected)
    {
        var finder = Finder("...", "...", "...");
        (finder.AllowDiagonals, finder.HeavyDiagonals) = (diagonals, heavy);
        Assert.Equal(expected, Walk(finder, 2, 2));
    }

    [Fact]
    public void Walls_and_costly_ground_are_avoided()
    {
        var finder = Finder("#.#.", "..#.", "....", ".##.");
        // The start is itself a wall here and is still left, whereas a goal on a wall, tested
        // further down, gives no path.
        Assert.Equal("(0,0)70 (0,1)60 (0,2)50 (1,2)40 (2,2)30 (3,2)20 (3,1)10 (3,0)0", Walk(finder, 3, 0));

        // The ways over (0,1) and (1,0) both cost 70, so the extra 490 on the first tips the
        // choice to the second.
        finder.CustomHeuristicCost = (entered, _) => entered.X == 0 && entered.Y == 1 ? 490 : 0;
        Assert.Equal("(0,0)70 (1,0)60 (1,1)50 (1,2)40 (2,2)30 (3,2)20 (3,1)10 (3,0)0", Walk(finder, 3, 0));
        Assert.Equal("(0,0)0", Walk(Finder(".."), 0, 0));
    }

    [Theory]
    [InlineData(true, "(0,0)20 (1,1)10 (2,2)0")]
    [InlineData(false, "(0,0)30 (0,1)20 (1,1)10 (2,2)0")]
    public void Corners_are_cut_only_where_that_is_allowed(bool isAllowed, string expected)
    {
        // The wall at (1,0) touches the diagonal from (0,0) to (1,1). Where cutting is forbidden,
        // the way first goes down to (0,1), one step of 10 more.
        var finder = Finder(".#.", "...", "...");
        (finder.AllowDiagonals, finder.AllowCrossCorners) = (true, isAllowed);
        Assert.Equal(expected, Walk(finder, 2, 2));
    }

    [Fact]
    public void Without_a_way_there_is_no_answer_and_only_a_huge_search_warns()
    {
        // In turn the goal is a wall, lies behind one, and lies off the map.
        Assert.Null(Walk(Finder(".#."), 1, 0));
        Assert.Null(Walk(Finder(".#."), 2, 0));
        Assert.Null(Walk(Finder(".#."), 3, 0));
        Assert.Empty(_game.Lines);

        // Walls close in the start on a map without end. A search from the start would stop at
        // once, so the overflow shows that it spreads from the goal.
        var endless = new NavigationPathFinder { IsValidCoord = _ => true, IsBlocked = cell => Math.Abs(cell.X) + Math.Abs(cell.Y) == 1 };
        Assert.Null(Walk(endless, 9, 0));
        Assert.Equal("PathFinder overflow > 100 steps", Assert.Single(_game.Lines).Text);
    }

    /// <summary>
    /// The limit of 10 pays for one step: straight or light diagonal, but not a heavy one at 14.
    /// Walls are not asked about, as every cell here is blocked.
    /// </summary>
    [Theory]
    [InlineData(false, false, "(4,5)(5,4)(5,5)(5,6)(6,5)")]
    [InlineData(true, false, "(4,4)(4,5)(4,6)(5,4)(5,5)(5,6)(6,4)(6,5)(6,6)")]
    [InlineData(true, true, "(4,5)(5,4)(5,5)(5,6)(6,5)")]
    public void The_cells_around_a_cell(bool diagonals, bool heavy, string expected)
    {
        var finder = new NavigationPathFinder
        {
            IsValidCoord = _ => true,
            IsBlocked = _ => true,
            AllowDiagonals = diagonals,
            HeavyDiagonals = heavy,
        };
        Assert.Equal(expected, string.Concat(finder.GetArea(new(5, 5), 0, 10)));
    }

    [Fact]
    public void A_path_is_walked_once()
    {
        var path = new NavigationPath([new Vector2Int(1, 2)]);
        path.AppendPoint(new(3, 4));
        // Past the end the path gives default values and does not throw, so HasNextPoint is what
        // tells the end from a real point.
        Assert.Equal([new(1, 2), new(3, 4), default, default], Enumerable.Range(0, 4).Select(_ => path.GetNextPoint()));
        Assert.False(path.HasNextPoint());
        Assert.Equal(new(3, 4), path.PeekDestination());
    }

    private static string? Walk(NavigationPathFinder finder, int x, int y) =>
        finder.FindPath(GridPosition.Zero, new(x, y)) is { } path
            ? string.Join(' ', path.Select(node => $"({node.X},{node.Y}){node.Cost}"))
            : null;

    /// <summary>
    /// IsBlocked indexes the rows without a check, so it relies on being asked only about cells
    /// that IsValidCoord accepts. The width comes from the first row, so the rows must be equally
    /// long.
    /// </summary>
    private static NavigationPathFinder Finder(params string[] rows) => new()
    {
        IsValidCoord = cell => cell.Y >= 0 && cell.Y < rows.Length && cell.X >= 0 && cell.X < rows[0].Length,
        IsBlocked = cell => rows[cell.Y][cell.X] == '#',
    };
}
