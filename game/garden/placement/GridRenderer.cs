using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The lines between the cells of an isometric grid. They begin transparent.</summary>
public sealed class GridRenderer : WorldDrawable, ITinted
{
    public const float SHOWN_ALPHA = 0.6f;

    private const float LINE_THICKNESS = 0.02f;

    private readonly List<Vector2[]> _lines = [];

    public Color Color { get; set; } = Color.White.WithAlpha(0);

    public static GridRenderer CreateLines(GridView grid)
    {
        var renderer = grid.Object.AddChild("GridLines").Add(new GridRenderer { SortingLayer = GardenLayers.SHADOWS, OrderInLayer = -1 });
        var size = grid.GridSize;
        for (var x = 0; x <= size.X; x++)
            renderer._lines.Add([Corner(x, 0), Corner(x, size.Y)]);
        for (var y = 0; y <= size.Y; y++)
            renderer._lines.Add([Corner(0, y), Corner(size.X, y)]);
        return renderer;

        Vector2 Corner(int x, int y) =>
            FootprintHelper.ConvertCellPosToWorldPos((Vector2)grid.GridOrigin + new Vector2(x - 0.5f, y - 0.5f));
    }

    protected override void Draw(DrawList list)
    {
        list.Begin(Key);
        foreach (var line in _lines)
            list.Line(line, LINE_THICKNESS, Transform.World * list.WorldView, Color, false);
    }
}
