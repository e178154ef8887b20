namespace Quillon.Extensions;

/// <summary>A cell of an endless square grid.</summary>
public class GridPosition(int x, int y)
{
    public static readonly float Sqrt2 = MathF.Sqrt(2);

    public GridPosition(GridPosition coord) : this(coord.X, coord.Y) { }

    public static GridPosition Zero => new(0, 0);

    public int X { get; set; } = x;

    public int Y { get; set; } = y;

    public void SetPosition(int x, int y) => (X, Y) = (x, y);

    public void SetPosition(GridPosition coord) => SetPosition(coord.X, coord.Y);

    /// <returns>A new cell; this one stays.</returns>
    public GridPosition AddDelta(int x, int y) => new(X + x, Y + y);

    public void GetDeltaXY(GridPosition target, out int dX, out int dY) => (dX, dY) = (target.X - X, target.Y - Y);

    /// <returns>The way in cells, with diagonal steps.</returns>
    public float GetDeltaDist(GridPosition dest)
    {
        var (a, b) = (Math.Abs(X - dest.X), Math.Abs(Y - dest.Y));
        return (Sqrt2 * Math.Min(a, b)) + Math.Abs(a - b);
    }

    /// <summary>A plain cell never equals the node of a search.</summary>
    public override bool Equals(object? obj) => obj is GridPosition other && other.GetType() == GetType() && other.X == X && other.Y == Y;

    public override int GetHashCode() => X ^ Y;

    public override string ToString() => $"({X},{Y})";
}
