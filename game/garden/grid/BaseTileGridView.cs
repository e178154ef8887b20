namespace Amberlea.Garden;

/// <summary>The garden's base layer, which knows on which cells things may stand.</summary>
public sealed class BaseTileGridView : GridView
{
    public required Tile AccessibleTile { get; init; }

    /// <summary>Painted on cells that belong to the grid but are blocked. Every other tile counts as open ground.</summary>
    public required Tile InaccessibleTile
    {
        get;
        init => field = value
            ?? throw new ArgumentNullException(
                nameof(value), "BaseTileGridView requires an InaccessibleTile to be set in order to function.");
    }

    public bool IsTileAccessible(Vector2Int cellPosition) => GetTile(cellPosition) is { } tile && tile != InaccessibleTile;

    /// <inheritdoc cref="IsTileAccessible"/>
    public bool IsTileActive(Vector2Int tileCoordinate) => IsTileAccessible(tileCoordinate);
}
