/*
 * Stores painted cells by grid position and draws them from a separate sorted list. SetTile is the
 * one way in: it removes the old cell and its object, asks the tile for its data, widens the
 * bounds, builds the new object and lets the tile start up. It also marks the sorted list as
 * stale, and the next Draw rebuilds it. Colour, matrix and flags belong to the single cell, so
 * changing them leaves other cells with the same tile as they are.
 */
using System.Numerics;

namespace Engine;

/// <summary>A grid of painted cells. Switched off, it isn't drawn but still answers.</summary>
public sealed class Tilemap : WorldDrawable, ITinted
{
    private readonly Dictionary<Vector2Int, Cell> _cells = [];
    private readonly List<Cell> _drawn = [];
    /// <summary>
    /// Lets any number of SetTile calls between two draws cost a single sort.
    /// </summary>
    private bool _orderIsStale;
    private Vector2Int _min;
    /// <summary>
    /// One past the highest x and y painted; equal to _min only as long as nothing has been
    /// painted.
    /// </summary>
    private Vector2Int _end;

    /// <summary>
    /// Fixed once the map is made, which the centres stored in the cells rely on.
    /// </summary>
    public CellLayout Layout { get; init; } = CellLayout.Isometric;

    /// <summary>Tints the whole map.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>The lowest x and y that were ever painted.</summary>
    public Vector2Int Origin => _min;

    /// <summary>How many columns and rows the painted cells span. Removing tiles leaves it as it is.</summary>
    public Vector2Int Size => _end - _min;

    /// <summary>All cells between the outermost painted ones, painted or not: x runs fastest.</summary>
    public IEnumerable<Vector2Int> AllPositionsWithin
    {
        // Walks the bounds and not the dictionary, so cells may be painted or cleared during the
        // loop; painting outside the bounds can lengthen it.
        get
        {
            for (var y = _min.Y; y < _end.Y; y++)
            {
                for (var x = _min.X; x < _end.X; x++)
                    yield return new(x, y);
            }
        }
    }

    public Vector2 CellToWorld(Vector2Int cell) => Transform.ToWorld(Layout.CentreOf(cell));

    /// <summary>
    /// If the map's matrix can't be inverted, as at scale 0, every point counts as the local
    /// origin.
    /// </summary>
    public Vector2Int WorldToCell(Vector2 point) => Layout.CellAt(Transform.ToLocal(point));

    public bool HasTile(Vector2Int cell) => _cells.ContainsKey(cell);

    public Tile? GetTile(Vector2Int cell) => _cells.GetValueOrDefault(cell)?.Tile;

    /// <summary>Paints a cell anew, or clears it. The object that came with its old tile is destroyed.</summary>
    public void SetTile(Vector2Int cell, Tile? tile)
    {
        // The cell is already empty while the old object is destroyed and while the new tile
        // settles its data.
        if (_cells.Remove(cell, out var old))
            old.Made?.Destroy();
        _orderIsStale = true;
        if (tile is null)
            return;

        var data = new TileData();
        tile.GetTileData(cell, this, ref data);
        var painted = new Cell(tile, Layout.CentreOf(cell), data);
        _cells.Add(cell, painted);
        // The first cell sets the bounds alone, or they would reach back to 0,0: painting 5,3
        // gives a size of 1,1 and not 6,4. Painting 2,7 next gives origin 2,3 and size 4,5.
        if (_end == _min)
            (_min, _end) = (cell, cell + new Vector2Int(1, 1));
        _min = new(Math.Min(_min.X, cell.X), Math.Min(_min.Y, cell.Y));
        _end = new(Math.Max(_end.X, cell.X + 1), Math.Max(_end.Y, cell.Y + 1));

        painted.Made = data.Template?.Invoke(Object);
        // Puts the object on the cell's centre but keeps the z from its template, which only
        // sorts.
        if (painted.Made is { } made)
            made.Transform.LocalPosition = new(painted.Centre, made.Transform.LocalPosition.Z);
        // Comes last, so that the tile finds its cell, the bounds and its object in place.
        tile.StartUp(cell, this, painted.Made);
    }

    /// <summary>
    /// Replaces the flags instead of adding to them, so None unlocks the cell.
    /// </summary>
    public void SetTileFlags(Vector2Int cell, TileFlags flags)
    {
        if (_cells.TryGetValue(cell, out var painted))
            painted.Flags = flags;
    }

    public Color GetColor(Vector2Int cell) => _cells.GetValueOrDefault(cell)?.Color ?? Color.White;

    /// <summary>
    /// Does nothing on an empty or locked cell; to recolour a locked one, lift LockColor with
    /// SetTileFlags first.
    /// </summary>
    public void SetColor(Vector2Int cell, Color color)
    {
        if (_cells.TryGetValue(cell, out var painted) && !painted.Flags.HasFlag(TileFlags.LockColor))
            painted.Color = color;
    }

    public Matrix3x2 GetTransformMatrix(Vector2Int cell) => _cells.GetValueOrDefault(cell)?.Transform ?? Matrix3x2.Identity;

    /// <summary>Moves, turns or scales the tile about the cell's centre.</summary>
    public void SetTransformMatrix(Vector2Int cell, Matrix3x2 transform)
    {
        if (_cells.TryGetValue(cell, out var painted) && !painted.Flags.HasFlag(TileFlags.LockTransform))
            painted.Transform = transform;
    }

    protected internal override void Draw(DrawList list)
    {
        if (_orderIsStale)
        {
            _orderIsStale = false;
            _drawn.Clear();
            // Higher cells come first and lower ones later, from left to right at equal height.
            // The list shares its cells with the dictionary, so a new colour or matrix needs no
            // new sorting.
            _drawn.AddRange(_cells.Values.OrderByDescending(c => c.Centre.Y).ThenBy(c => c.Centre.X));
        }

        list.Begin(Key);
        var map = Transform.World * list.WorldView;
        foreach (var cell in _drawn)
        {
            if (cell.Picture is not { } picture || cell.Color.A <= 0)
                continue;

            // The cell's own matrix comes first, while the centre still lies at 0,0; after the
            // shift it would turn the tile about the map's origin.
            var place = cell.Transform * Matrix3x2.CreateTranslation(cell.Centre) * map;
            list.Picture(picture, place, cell.Color * Color, picture.WorldUnit());
        }
    }

    private sealed class Cell(Tile tile, Vector2 centre, TileData data)
    {
        public Tile Tile => tile;

        public Vector2 Centre => centre;

        public Picture? Picture => data.Picture;

        public Color Color { get; set; } = data.Color;

        public Matrix3x2 Transform { get; set; } = data.Transform;

        public TileFlags Flags { get; set; } = data.Flags;

        public SceneObject? Made { get; set; }
    }
}
