using Engine;

namespace Quillon.Extensions;

/// <summary>
/// Finds the cheapest way over a grid that the caller describes. Costs are in tenths of a cell. One search at a time:
/// the lists belong to the finder.
/// </summary>
public sealed class NavigationPathFinder
{
    public const int MAX_STEPS = 5000;

    private const int STRAIGHT = 10;
    private const int DIAGONAL = 14;
    private const int IMPASSABLE = 500;

    public List<NavigationNode> closedSet = [];
    public List<NavigationNode> openSet = [];

    public bool AllowDiagonals { get; set; }

    /// <summary>A diagonal step costs more than a straight one.</summary>
    public bool HeavyDiagonals { get; set; }

    /// <summary>A diagonal step may pass the corner of a blocked cell.</summary>
    public bool AllowCrossCorners { get; set; }

    public HeuristicMethod Method { get; set; } = HeuristicMethod.Manhattan;

    public required Predicate<GridPosition> IsBlocked { get; set; }

    public required Predicate<GridPosition> IsValidCoord { get; set; }

    /// <summary>What a step costs besides, from the cell entered and the cell left. From 500 on nobody goes there.</summary>
    public Func<GridPosition, GridPosition, int>? CustomHeuristicCost { get; set; }

    /// <returns>The way with both ends, or null. A blocked start can still be left.</returns>
    public List<NavigationNode>? FindPath(GridPosition start, GridPosition dest)
    {
        if (!IsValidCoord(dest) || !IsValidCoord(start) || IsBlocked(dest))
            return null;

        // From the end to the beginning, so that the parents lead forward.
        (closedSet, openSet) = ([], []);
        var current = new NavigationNode(dest);
        current.CalcHeuristic(start, Method);
        openSet.Add(current);
        for (var step = 0; !current.IsCoord(start); step++)
        {
            if (step == MAX_STEPS)
            {
                Log.Warning("PathFinder overflow > 100 steps");
                return null;
            }

            closedSet.Add(current);
            openSet.Remove(current);
            for (var dx = -1; dx <= 1; dx++)
            {
                for (var dy = -1; dy <= 1; dy++)
                    Visit(current, dx, dy, start);
            }

            if (FindBestInList(openSet) is not { } best)
                return null;

            current = best;
        }

        var path = new List<NavigationNode>();
        for (var node = current; node is not null; node = node.Parent)
            path.Add(node);
        return path;
    }

    /// <returns>The cells of the map whose distance lies between the radii, blocked ones too.</returns>
    public List<GridPosition> GetArea(GridPosition centre, int minRadius, int maxRadius)
    {
        var area = new List<GridPosition>();
        var cells = maxRadius / STRAIGHT;
        for (var dx = -cells; dx <= cells; dx++)
        {
            for (var dy = -cells; dy <= cells; dy++)
            {
                var distance = Distance(STRAIGHT * Math.Abs(dx), STRAIGHT * Math.Abs(dy));
                if (distance < minRadius || distance > maxRadius)
                    continue;

                var cell = centre.AddDelta(dx, dy);
                if (IsValidCoord(cell))
                    area.Add(cell);
            }
        }

        return area;
    }

    public static NavigationNode? FindInList(List<NavigationNode> list, GridPosition coordToFind) =>
        list.Find(node => node.IsCoord(coordToFind));

    /// <returns>Of equal scores the first.</returns>
    public static NavigationNode? FindBestInList(List<NavigationNode> list) => list.MinBy(node => node.Score);

    private void Visit(NavigationNode current, int dx, int dy, GridPosition start)
    {
        var cell = current.AddDelta(dx, dy);
        var isDiagonal = dx != 0 && dy != 0;
        if (!IsValidCoord(cell) || (!cell.Equals(start) && IsBlocked(cell)) || (isDiagonal && !CanCross(current, dx, dy)))
            return;

        var step = (isDiagonal && HeavyDiagonals ? DIAGONAL : STRAIGHT) + (CustomHeuristicCost?.Invoke(cell, current) ?? 0);
        if (step >= IMPASSABLE || FindInList(closedSet, cell) is not null)
            return;

        var cost = current.Cost + step;
        if (FindInList(openSet, cell) is { } known)
        {
            if (known.Cost <= cost)
                return;

            openSet.Remove(known);
        }

        var node = new NavigationNode(cell) { Cost = cost, Parent = current };
        node.CalcHeuristic(start, Method);
        openSet.Add(node);
    }

    private bool CanCross(GridPosition from, int dx, int dy) =>
        AllowDiagonals && (AllowCrossCorners || (IsOpen(from.AddDelta(dx, 0)) && IsOpen(from.AddDelta(0, dy))));

    private bool IsOpen(GridPosition cell) => IsValidCoord(cell) && !IsBlocked(cell);

    private int Distance(int a, int b)
    {
        if (!AllowDiagonals)
            return a + b;

        return HeavyDiagonals ? Math.Abs(a - b) + (DIAGONAL * Math.Min(a, b) / STRAIGHT) : Math.Max(a, b);
    }
}
