using System.Numerics;

namespace Quillon.Extensions;

/// <summary>How a search estimates the way that is left.</summary>
public enum HeuristicMethod
{
    Manhattan = 0,
    Diagonal = 1,
    NotImplemented = 2,
}

/// <summary>A cell that a search has reached.</summary>
public sealed class NavigationNode(int x, int y) : GridPosition(x, y)
{
    public Vector2 WorldPosition = new(x, y);

    public NavigationNode(GridPosition gridPosition) : this(gridPosition.X, gridPosition.Y) { }

    /// <summary>What the best known way from the search's first cell costs.</summary>
    public int Cost { get; set; }

    public int Heuristic { get; set; }

    public int Score { get; set; }

    public NavigationNode? Parent { get; set; }

    public bool IsCoord(GridPosition gridPosition) => X == gridPosition.X && Y == gridPosition.Y;

    public void CalcHeuristic(GridPosition dest, HeuristicMethod method)
    {
        var (a, b) = (Math.Abs(X - dest.X), Math.Abs(Y - dest.Y));
        Heuristic = method switch
        {
            HeuristicMethod.Manhattan => 10 * (a + b),
            HeuristicMethod.Diagonal => (14 * Math.Min(a, b)) + (10 * Math.Abs(a - b)),
            HeuristicMethod.NotImplemented => throw new NotImplementedException("Heuristic method not implemented"),
        };
        Score = Cost + Heuristic;
    }

    public override string ToString() => $"({X},{Y}) S={Score}, H={Heuristic}, C={Cost}";
}
