/*
 * Lets a tile map show standing pictures: the tile names GridDecoView.Build as its template, and
 * StartUp then hands its picture to the object made.
 */
namespace Amberlea.Garden;

/// <summary>A picture that stands on a cell without occupying it.</summary>
public sealed class GridDecoView : SortedView
{
    private SpriteRenderer _decoRenderer = null!;

    /// <summary>
    /// The renderer is set here, so a view added without Build has none for SetDecoSprite.
    /// </summary>
    public static SceneObject Build(SceneObject parent)
    {
        var view = parent.AddChild("Deco").Add<GridDecoView>();
        view._decoRenderer = view.Object.Add(new SpriteRenderer { SortingLayer = GardenLayers.THINGS });
        return view.Object;
    }

    public void SetDecoSprite(Picture? sprite) => _decoRenderer.Picture = sprite;
}

/// <summary>Paints a <see cref="GridDecoView"/> with its picture on a cell.</summary>
public sealed class DecoCreationTile : Tile
{
    public override void GetTileData(Vector2Int cell, Tilemap map, ref TileData data) =>
        (data.Picture, data.Template) = (Picture, GridDecoView.Build);

    public override bool StartUp(Vector2Int cell, Tilemap map, SceneObject? made)
    {
        // With no object made there is nothing to paint, and the start still counts as done.
        if (made is not null)
        {
            made.Name = $"Deco {Picture?.Key}";
            made.Get<GridDecoView>()!.SetDecoSprite(Picture);
        }

        return true;
    }
}
