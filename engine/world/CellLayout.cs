using System.Numerics;

namespace Engine;

/// <summary>How the cells of a tile map lie. The centre of cell (0, 0) is the map's own place.</summary>
public abstract class CellLayout
{
    /// <summary>Diamonds, one unit wide and half a unit high: x runs up to the right, y up to the left.</summary>
    public static CellLayout Isometric { get; } = new Diamonds(new(1, 0.5f));

    /// <summary>Diamonds like those of <see cref="Isometric"/>, in another size.</summary>
    public static CellLayout IsometricOf(Vector2 size) => new Diamonds(size);

    /// <summary>Upright hexagons in rows; every odd row is shifted half a cell to the right.</summary>
    /// <param name="size">The width and height of a cell.</param>
    public static CellLayout Hexagonal(Vector2 size) => new Hexagons(size);

    public abstract Vector2 CentreOf(Vector2Int cell);

    public abstract Vector2Int CellAt(Vector2 point);

    private sealed class Diamonds(Vector2 size) : CellLayout
    {
        public override Vector2 CentreOf(Vector2Int cell) => new Vector2(cell.X - cell.Y, cell.X + cell.Y) * size / 2;

        public override Vector2Int CellAt(Vector2 point)
        {
            var (across, up) = (point.X / size.X, point.Y / size.Y);
            return new((int)MathF.Floor(up + across + 0.5f), (int)MathF.Floor(up - across + 0.5f));
        }
    }

    private sealed class Hexagons(Vector2 size) : CellLayout
    {
        private const float ROW = 0.75f;

        // Makes the hexagons regular, so that the nearest centre is that of the cell around a point.
        private readonly float _upright = size.X / size.Y * 2 / MathF.Sqrt(3);

        public override Vector2 CentreOf(Vector2Int cell) => new((cell.X + (0.5f * (cell.Y & 1))) * size.X, cell.Y * ROW * size.Y);

        public override Vector2Int CellAt(Vector2 point)
        {
            var row = (int)MathF.Round(point.Y / (ROW * size.Y));
            var (best, distance) = (default(Vector2Int), float.MaxValue);
            for (var y = row - 1; y <= row + 1; y++)
            {
                var cell = new Vector2Int((int)MathF.Round((point.X / size.X) - (0.5f * (y & 1))), y);
                var way = (CentreOf(cell) - point) * new Vector2(1, _upright);
                if (way.LengthSquared() < distance)
                    (best, distance) = (cell, way.LengthSquared());
            }

            return best;
        }
    }
}
