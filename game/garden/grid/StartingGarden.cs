namespace Amberlea.Garden;

/// <summary>
/// Paints the garden's two grids from the table of its cells. Only the edit menu shows the base grid: the grass is a tilemap of its own.
/// </summary>
public static class StartingGarden
{
    public static BaseTileGridView BuildBaseGrid(Scene scene, DataStore dataStore)
    {
        var map = scene.Add("Base grid").Add(
            new Tilemap { SortingLayer = GardenLayers.GROUND, OrderInLayer = GardenLayers.BASE_GRID_ORDER });
        var grid = map.Object.Add(new BaseTileGridView
        {
            Tilemap = map,
            ShowTilemapRenderer = false,
            AccessibleTile = GridViewHighlighter.CreateFreeTile(scene.Runtime.Pictures),
            InaccessibleTile = new() { Name = "Blocked" },
        });
        foreach (var cell in dataStore.Get<GardenCellData>().Items)
            grid.SetTile(cell.Position, cell.IsAccessible ? grid.AccessibleTile : grid.InaccessibleTile);
        return grid;
    }

    /// <summary>The grid whose tiles create what stands in a new garden.</summary>
    public static GridView BuildCreationGrid(Scene scene, DataStore dataStore)
    {
        var map = scene.Add(TileViewCreator.GRID_ID).Add<Tilemap>();
        foreach (var cell in dataStore.Get<GardenCellData>().Items)
            map.SetTile(cell.Position, CreationTileOf(cell, dataStore));
        return map.Object.Add(new GridView { Tilemap = map, ShowTilemapRenderer = false });
    }

    private static Tile? CreationTileOf(GardenCellData cell, DataStore dataStore) => cell.Entity switch
    {
        null => null,
        var id when dataStore.Get<FlowerData>().Contains(id) =>
            new FlowerCreationTile(id, cell.StageIndex ?? 0, cell.InteractionCount ?? 0),
        var id when dataStore.Get<TreeData>().Contains(id) => new TreeCreationTile(id),
        var id when dataStore.Get<DecorationData>().Contains(id) => new DecorationCreationTile(id),
        var id => new MineCreationTile(id),
    };
}
