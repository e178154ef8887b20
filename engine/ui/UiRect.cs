using System.Numerics;

namespace Engine;

/// <summary>
/// The place of a widget: a rectangle held by anchors in its parent's. Its local origin is the pivot. Everything read
/// from it is right at once, also where a layout places it.
/// </summary>
public sealed class UiRect : Transform
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta;
    private Vector2 _size;
    private Vector2 _toldSize = new(float.NaN);
    private float _depth;
    private float _press;
    private bool _sizeIsStale = true;
    private bool _ignoresLayout;

    public UiRect()
    {
    }

    public UiRect(Layout layout) => Apply(layout);

    /// <summary>Where the lower left corner is held: (0, 0) is the parent's lower left, (1, 1) its upper right corner.</summary>
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Resize(ref _anchorMin, value);
    }

    /// <summary>Where the upper right corner is held.</summary>
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Resize(ref _anchorMax, value);
    }

    /// <summary>The point of the rectangle that is its position, and about which it turns and grows.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set => Resize(ref _pivot, value);
    }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            Settle();
            return _anchoredPosition;
        }

        set
        {
            if (_anchoredPosition == value)
                return;

            _anchoredPosition = value;
            Invalidate();
        }
    }

    /// <summary>How much larger the rectangle is than the room between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get
        {
            Settle();
            return _sizeDelta;
        }

        set => Resize(ref _sizeDelta, value);
    }

    /// <summary>From the lower anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - (SizeDelta * _pivot);
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - _pivot);
        }
    }

    /// <summary>From the upper anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + (SizeDelta * (Vector2.One - _pivot));
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * _pivot;
        }
    }

    /// <summary>Width and height. Setting them keeps the anchors and moves the edges about the pivot.</summary>
    public Vector2 Size
    {
        get
        {
            Settle();
            if (!_sizeIsStale)
                return _size;

            _sizeIsStale = false;
            return _size = ((_anchorMax - _anchorMin) * ParentSize) + _sizeDelta;
        }

        set => SizeDelta = value - ((_anchorMax - _anchorMin) * ParentSize);
    }

    public float Width
    {
        get => Size.X;
        set => Size = Size with { X = value };
    }

    public float Height
    {
        get => Size.Y;
        set => Size = Size with { Y = value };
    }

    /// <summary>The rectangle in its own space, where the pivot is the origin.</summary>
    public Rect Rect
    {
        get
        {
            var size = Size;
            return new(-_pivot.X * size.X, -_pivot.Y * size.Y, size.X, size.Y);
        }
    }

    /// <summary>The smallest upright rectangle around it in the world; on the screen in pixels.</summary>
    public Rect WorldRect => Rect.Around(World);

    public override Vector3 LocalPosition
    {
        get
        {
            Settle();
            return new(Held() + _anchoredPosition, _depth);
        }

        set
        {
            _depth = value.Z;
            AnchoredPosition = new Vector2(value.X, value.Y) - Held();
        }
    }

    /// <summary>Layouts pass it over.</summary>
    public bool IgnoresLayout
    {
        get => _ignoresLayout;
        set
        {
            if (_ignoresLayout == value)
                return;

            _ignoresLayout = value;
            (Above as UiRect)?.ChildrenChanged();
        }
    }

    internal LayoutGroup? Group { get; private set; }

    internal SizeFitter? Fitter { get; private set; }

    /// <summary>Waits for its layout.</summary>
    internal bool IsUnsettled { get; set; }

    /// <summary>Its layout is placing the children right now, so that their changes are its own.</summary>
    internal bool IsArranging { get; set; }

    /// <summary>Some component of the object wants to know about a new size.</summary>
    internal bool HearsSize { get; private set; }

    /// <summary>How far the rectangle is pressed in, from 0 to 1: it sinks and shrinks a little for the eye alone.</summary>
    internal float Press
    {
        get => _press;
        set
        {
            if (_press == value)
                return;

            _press = value;
            Invalidate();
        }
    }

    private Transform? Above => Object?.Parent?.Transform;

    private Vector2 ParentSize => (Above as UiRect)?.Size ?? Vector2.Zero;

    /// <summary>Whether a point of the world, or on the screen, lies in the rectangle.</summary>
    public bool Contains(Vector2 point) => Matrix3x2.Invert(World, out var back) && Rect.Contains(Vector2.Transform(point, back));

    public void Apply(Layout layout)
    {
        (AnchorMin, AnchorMax, Pivot) = (layout.AnchorMin, layout.AnchorMax, layout.Pivot);
        (AnchoredPosition, SizeDelta) = (layout.Position, layout.SizeDelta);
        IgnoresLayout |= layout.IsLoose;
    }

    /// <summary>Puts the rectangle at a place measured from the parent's upper left corner, y running down.</summary>
    internal void PlaceFromTop(Vector2 corner, Vector2 size)
    {
        AnchorMin = AnchorMax = new(0, 1);
        SizeDelta = size;
        AnchoredPosition = new(corner.X + (size.X * _pivot.X), -corner.Y - (size.Y * (1 - _pivot.Y)));
    }

    internal override void ChildrenChanged()
    {
        if (Group is not null && !IsArranging)
            Object.Runtime.Canvases.Unsettle(this);
    }

    internal override void ParentChanged() => InvalidateSize();

    internal override void ComponentAdded(Component component)
    {
        Group ??= component as LayoutGroup;
        Fitter ??= component as SizeFitter;
        HearsSize |= component.Steps.Resizes;
        Object.Runtime.Canvases.SizeChanged(this);
        ContentChanged();
    }

    /// <summary>What the object shows needs another size.</summary>
    internal void ContentChanged()
    {
        if ((Group is not null || Fitter is not null) && !IsArranging)
            Object.Runtime.Canvases.Unsettle(this);
    }

    /// <summary>Tells the object's components about a new size.</summary>
    internal bool TellSize()
    {
        var size = Size;
        if (size == _toldSize)
            return false;

        _toldSize = size;
        var components = Object.Components;
        for (var i = 0; i < components.Count; i++)
            components[i].Resized();
        return true;
    }

    protected internal override void Invalidate()
    {
        if (Object is not null)
            base.Invalidate();
    }

    protected override Matrix3x2 Local()
    {
        const float DEPTH = 6;
        const float SHRINKING = 0.03f;
        var local = base.Local();
        return _press == 0
            ? local
            : Matrix3x2.CreateScale(1 - (SHRINKING * _press), Rect.Centre) * Matrix3x2.CreateTranslation(0, -DEPTH * _press) * local;
    }

    private void Resize(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;

        field = value;
        InvalidateSize();
    }

    private void InvalidateSize()
    {
        Invalidate();
        if (_sizeIsStale || Object is null)
            return;

        _sizeIsStale = true;
        var canvases = Object.Runtime.Canvases;
        canvases.SizeChanged(this);
        ContentChanged();
        if (Above is UiRect above && !_ignoresLayout)
            above.ChildrenChanged();

        foreach (var child in Object.AllChildren)
            (child.Transform as UiRect)?.InvalidateSize();
    }

    /// <summary>The point between the anchors to which the pivot is held, in the parent's space.</summary>
    private Vector2 Held()
    {
        if (Above is not UiRect above)
            return Vector2.Zero;

        var anchor = _anchorMin + ((_anchorMax - _anchorMin) * _pivot);
        return (anchor - above._pivot) * above.Size;
    }

    private void Settle() => Object?.Runtime.Canvases.Settle();
}
