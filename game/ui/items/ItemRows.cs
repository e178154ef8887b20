namespace Amberlea.UI;

/// <summary>Rows of item widgets that are smaller than they are built.</summary>
public static class ItemRows
{
    /// <param name="align">0 puts the items to the left, 1 to the right.</param>
    /// <returns>What holds the items.</returns>
    public static SceneObject AddItemRow(this IPlaced parent, string name, Layout layout, float scale, float align = 0.5f)
    {
        var row = parent.AddPanel(name, layout).AddPanel("Row", Layout.At(align, 0.5f, 0, 0));
        row.Transform.LocalScale = new(scale, scale, 1);
        row.Add(new LineLayout { Align = new(0.5f) });
        row.Add<SizeFitter>();
        return row;
    }
}
