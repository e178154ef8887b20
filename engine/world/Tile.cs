using System.Numerics;

namespace Engine;

/// <summary>What may not be changed on a single cell.</summary>
[Flags]
public enum TileFlags
{
    None = 0,
    LockColor = 1,
    LockTransform = 2,
    LockAll = LockColor | LockTransform,
}

/// <summary>How a tile begins its life on a cell.</summary>
public record struct TileData()
{
    public Picture? Picture { get; set; }

    public Color Color { get; set; } = Color.White;

    public Matrix3x2 Transform { get; set; } = Matrix3x2.Identity;

    public TileFlags Flags { get; set; }

    /// <summary>Builds the object that stands on the cell as long as the tile does; nothing for none.</summary>
    public Func<SceneObject, SceneObject>? Template { get; set; }
}

/// <summary>What can be painted on the cells of a tile map. One tile serves any number of cells.</summary>
public class Tile
{
    public string Name { get; init; } = "";

    public Picture? Picture { get; init; }

    public Color Color { get; init; } = Color.White;

    /// <summary>Settles how the tile looks on a cell and what object comes with it.</summary>
    public virtual void GetTileData(Vector2Int cell, Tilemap map, ref TileData data) => (data.Picture, data.Color) = (Picture, Color);

    /// <summary>Runs once for each painted cell, when its object has been put together.</summary>
    /// <returns>False if the tile can't do its work there.</returns>
    public virtual bool StartUp(Vector2Int cell, Tilemap map, SceneObject? made) => true;

    public override string ToString() => Name;
}
