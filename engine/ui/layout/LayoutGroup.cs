using System.Numerics;

namespace Engine;

/// <summary>
/// Places the children of its object whenever they or their sizes change. Those that are switched off or ending have no place.
/// </summary>
public abstract class LayoutGroup : Component, IMeasured
{
    private Padding _padding;
    private Vector2 _align = new(0, 1);

    public Padding Padding
    {
        get => _padding;
        set => Change(ref _padding, value);
    }

    /// <summary>Where the children stand if there is more room: (0, 0) lower left, (1, 1) upper right.</summary>
    public Vector2 Align
    {
        get => _align;
        set => Change(ref _align, value);
    }

    public Vector2 Measure(float width)
    {
        var items = new List<UiRect>();
        foreach (var child in Object.Children)
        {
            if (child is { Active: true, Transform: UiRect { IgnoresLayout: false } item })
                items.Add(item);
        }

        return Measure(items, width - _padding.Size.X) + _padding.Size;
    }

    /// <summary>Places the children now. Reading any rectangle does the same, so it's seldom needed.</summary>
    public void Rebuild()
    {
        ((UiRect)Transform).ContentChanged();
        Object.Runtime.Canvases.Settle();
    }

    internal void Place(List<UiRect> items, Vector2 size)
    {
        if (items.Count == 0)
            return;

        var room = size - _padding.Size;
        var left = room - Measure(items, room.X);
        Place(items, room, new(_padding.Left + (left.X * _align.X), _padding.Top + (left.Y * (1 - _align.Y))));
    }

    /// <summary>The size of all items together.</summary>
    protected abstract Vector2 Measure(List<UiRect> items, float width);

    /// <param name="corner">Where the first one stands, from the upper left corner, y running down.</param>
    protected abstract void Place(List<UiRect> items, Vector2 room, Vector2 corner);

    protected override void OnSwitchedOn() => ((UiRect)Transform).ContentChanged();

    protected void Change<T>(ref T field, T value)
    {
        field = value;
        (Object?.Transform as UiRect)?.ContentChanged();
    }
}
