using System.Numerics;

namespace Engine;

/// <summary>All canvases of one game: settles layouts, tells new sizes, and finds what lies under a point.</summary>
public sealed class Canvases
{
    private const int MAX_STEPS = 100_000;

    private readonly Screen _screen;
    private readonly List<Canvas> _all = [];
    private readonly List<UiRect> _unsettled = [];
    private readonly List<UiRect> _resized = [];
    private readonly List<UiRect> _items = [];
    private bool _isSettling;

    internal Canvases(Screen screen)
    {
        _screen = screen;
        screen.OnResized += FitAll;
    }

    /// <summary>Names for markup that all labels can use.</summary>
    public StyleSheet StyleSheet { get; set; } = new();

    /// <summary>Places everything that waits for its layout now. Reading any rectangle does the same.</summary>
    public void Settle()
    {
        if (_isSettling || _unsettled.Count == 0)
            return;

        _isSettling = true;
        try
        {
            for (var step = 0; _unsettled.Count > 0 && step < MAX_STEPS; step++)
                Arrange(TakeDeepest());
        }
        finally
        {
            _isSettling = false;
        }

        if (_unsettled.Count == 0)
            return;

        Log.Error($"The layout of \"{_unsettled[^1].Object}\" never comes to rest.");
        foreach (var rect in _unsettled)
            rect.IsUnsettled = false;
        _unsettled.Clear();
    }

    /// <summary>Settles all layouts and tells components about their new sizes.</summary>
    /// <returns>Whether anybody was told.</returns>
    internal bool TellSizes()
    {
        Settle();
        if (_resized.Count == 0)
            return false;

        var any = false;
        for (var i = 0; i < _resized.Count; i++)
        {
            if (_resized[i].Object is { IsEnding: false })
                any |= _resized[i].TellSize();
        }

        _resized.Clear();
        return any;
    }

    internal void Unsettle(UiRect rect)
    {
        if (rect.IsUnsettled)
            return;

        rect.IsUnsettled = true;
        _unsettled.Add(rect);
        rect.Invalidate();
        if (rect.Fitter is not null && rect.Object.Parent?.Transform is UiRect above)
            above.ChildrenChanged();
    }

    internal void SizeChanged(UiRect rect)
    {
        if (rect.HearsSize)
            _resized.Add(rect);
    }

    internal void Add(Canvas canvas)
    {
        _all.Add(canvas);
        Sort();
    }

    internal void Remove(Canvas canvas) => _all.Remove(canvas);

    /// <summary>Orders the canvases from back to front; of equal ones the younger is in front.</summary>
    internal void Sort() => _all.Sort(static (a, b) =>
        a.SortOrder != b.SortOrder ? a.SortOrder.CompareTo(b.SortOrder) : a.Object.Id.CompareTo(b.Object.Id));

    /// <summary>The foremost object on a screen canvas that takes pointers at a point in pixels.</summary>
    public SceneObject? Hit(Vector2 position)
    {
        for (var i = _all.Count - 1; i >= 0; i--)
        {
            if (!_all[i].IsInWorld && _all[i].Hit(position) is { } found)
                return found;
        }

        return null;
    }

    private UiRect TakeDeepest()
    {
        var (deepest, depth) = (0, -1);
        for (var i = 0; i < _unsettled.Count; i++)
        {
            var own = 0;
            for (var at = _unsettled[i].Object; at is not null; at = at.Parent)
                own++;
            if (own > depth)
                (deepest, depth) = (i, own);
        }

        var rect = _unsettled[deepest];
        _unsettled.RemoveAt(deepest);
        return rect;
    }

    private void Arrange(UiRect rect)
    {
        rect.IsUnsettled = false;
        if (rect.Object.IsEnding)
            return;

        rect.IsArranging = true;
        try
        {
            if (rect.Fitter is { Enabled: true } fitter)
                fitter.Fit(rect);
            if (rect.Group is not { Enabled: true } group)
                return;

            Collect(rect.Object.Children);
            group.Place(_items, rect.Size);
        }
        finally
        {
            rect.IsArranging = false;
        }
    }

    private void Collect(IReadOnlyList<SceneObject> children)
    {
        _items.Clear();
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i] is { Active: true, Transform: UiRect { IgnoresLayout: false } item })
                _items.Add(item);
        }
    }

    private void FitAll()
    {
        foreach (var canvas in _all)
            canvas.Fit();
    }
}
