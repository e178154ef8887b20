using System.Numerics;

namespace Amberlea.UI;

/// <summary>Lists that move by drag and by wheel. Their entries go into the view's <see cref="ScrollView.Content"/>.</summary>
public static class ScrollLists
{
    /// <summary>Adds a column of rows that are as wide as the list.</summary>
    /// <param name="layout">The whole parent if none is given.</param>
    public static ScrollView AddScrollList(
        this IPlaced parent, string name, Layout? layout = null, float spacing = 0, Padding padding = default) =>
        parent.AddList(name, layout, new LineLayout { IsColumn = true, Stretches = true, Spacing = spacing, Padding = padding });

    /// <summary>Adds a row of things that moves sideways.</summary>
    public static ScrollView AddScrollRow(
        this IPlaced parent, string name, Layout? layout = null, float spacing = 0, Padding padding = default)
    {
        var view = parent.AddScrollView(name, layout ?? Layout.Fill(), horizontal: true);
        view.Content.Object.Add(new LineLayout { Spacing = spacing, Padding = padding, Align = new(0, 0.5f) });
        view.Content.Object.Add(new SizeFitter { FitsHeight = false });
        return view;
    }

    /// <summary>Adds cells of one size, as many in a row as fit.</summary>
    public static ScrollView AddScrollGrid(this IPlaced parent, string name, Vector2 cellSize, Layout? layout = null, float spacing = 0) =>
        parent.AddList(name, layout, new GridLayout { CellSize = cellSize, Spacing = new(spacing), Align = new(0.5f, 1) });

    /// <summary>Adds a list that grows downwards and is arranged in a way of its own.</summary>
    public static ScrollView AddList(this IPlaced parent, string name, Layout? layout, LayoutGroup arrangement)
    {
        var view = parent.AddScrollView(name, layout ?? Layout.Fill());
        view.Content.Object.Add(arrangement);
        view.Content.Object.Add(new SizeFitter { FitsWidth = false });
        return view;
    }
}
