using System.Numerics;

namespace Engine;

/// <summary>
/// Shows a part of something larger that the player moves. It glides on when let go, gives softly at its ends, and hands
/// drags across its own way to the view around it.
/// </summary>
public class ScrollView : Component
{
    private const float GLIDING = 0.135f;
    private const float RETURNING = 0.1f;
    private const float WHEEL_STEP = 120;
    private const float REST = 1;

    private Vector2 _velocity;
    private Vector2 _grip;
    private Vector2 _start;
    private Vector2 _target = new(float.NaN);
    private Vector2 _last;
    private Pointer? _holder;

    /// <summary>Raised with the normalised position when the content has moved.</summary>
    public event Action<Vector2>? OnMoved;

    /// <summary>What is moved. It stands below <see cref="Viewport"/>.</summary>
    public required UiRect Content { get; init; }

    /// <summary>The part that is seen.</summary>
    public UiRect Viewport => (UiRect)Content.Parent!;

    public bool IsHorizontal { get; set; }

    public bool IsVertical { get; set; } = true;

    /// <summary>From (0, 0), which shows the lower left end, to (1, 1), the upper right. Content that fits has no way to go.</summary>
    public Vector2 NormalisedPosition
    {
        get
        {
            var (from, to) = Ends();
            var at = Position;
            return new(Share(at.X, from.X, to.X, 0), Share(at.Y, from.Y, to.Y, 1));
        }

        set
        {
            var (from, to) = Ends();
            Stop();
            Position = new(
                IsHorizontal ? to.X + ((from.X - to.X) * value.X) : Position.X,
                IsVertical ? to.Y + ((from.Y - to.Y) * value.Y) : Position.Y);
            Tell();
        }
    }

    /// <summary>The lower left corner of the content, measured from that of the viewport.</summary>
    private Vector2 Position
    {
        get
        {
            var scale = Content.LocalScale;
            return new Vector2(
                Content.LocalPosition.X, Content.LocalPosition.Y) + (Content.Rect.Min * new Vector2(scale.X, scale.Y)) - Viewport.Rect.Min;
        }

        set
        {
            var way = value - Position;
            if (way != Vector2.Zero)
                Content.AnchoredPosition += way;
        }
    }

    /// <summary>The widget that took the press may be gone when the finger goes up, and then no end of the drag is told.</summary>
    private bool IsHeld => _holder is { IsUp: false };

    private Vector2 ContentSize => Content.Size * new Vector2(Content.LocalScale.X, Content.LocalScale.Y);

    /// <summary>Brings a part of the content into view, gliding there.</summary>
    public void Show(UiRect part, float margin = 0)
    {
        var seen = Viewport.Size;
        var place = part.Rect.Around(part.World * Back(Viewport));
        var inside = Viewport.Rect;
        var way = Vector2.Zero;
        if (IsHorizontal)
            way.X = place.Width + (2 * margin) > seen.X
                ? inside.Centre.X - place.Centre.X
                : Math.Max(0, inside.X + margin - place.X) + Math.Min(0, inside.Right - margin - place.Right);
        if (IsVertical)
            way.Y = place.Height + (2 * margin) > seen.Y
                ? inside.Top - place.Top
                : Math.Max(0, inside.Y + margin - place.Y) + Math.Min(0, inside.Top - margin - place.Top);
        _velocity = Vector2.Zero;
        _target = Kept(Position + way);
    }

    /// <summary>Takes a drag over, also one that began elsewhere.</summary>
    public void BeginDrag(Pointer pointer)
    {
        Stop();
        _holder = pointer;
        _grip = Viewport.ToLocal(pointer.Position);
        _start = Position;
    }

    public void Drag(Pointer pointer)
    {
        if (!IsHeld)
            return;

        var way = Viewport.ToLocal(pointer.Position) - _grip;
        var wanted = _start + new Vector2(IsHorizontal ? way.X : 0, IsVertical ? way.Y : 0);
        var over = wanted - Kept(wanted);
        var seen = Viewport.Size;
        Position = Kept(wanted) + new Vector2(Soft(over.X, seen.X), Soft(over.Y, seen.Y));
    }

    public void EndDrag(Pointer pointer)
    {
        _holder = null;
        if (pointer.IsCancelled)
            _velocity = Vector2.Zero;
    }

    protected override void OnStart() => _last = Position;

    protected override void OnDragBegan(Pointer pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        var isAcross = Math.Abs(way.X) > Math.Abs(way.Y);
        if (!(isAcross ? IsHorizontal : IsVertical) && Outer(isAcross) is { } outer)
            pointer.DragReceiver = outer.Object;
        else
            BeginDrag(pointer);
    }

    protected override void OnDragged(Pointer pointer) => Drag(pointer);

    protected override void OnDragEnded(Pointer pointer) => EndDrag(pointer);

    /// <summary>A finger on gliding content stops it.</summary>
    protected override void OnPointerDown(Pointer pointer) => Stop();

    protected override void OnAfterFrame()
    {
        var delta = Object.Runtime.Clock.UnscaledDelta;
        if (delta <= 0)
            return;

        if (IsHeld)
            _velocity = Vector2.Lerp(_velocity, (Position - _last) / delta, Math.Min(1, delta * 10));
        else
            Glide(Math.Min(delta, 0.1f));
        Tell();
    }

    /// <returns>False at its end: the wheel is then for the view around this one.</returns>
    internal bool Turn(float notches)
    {
        if (IsHeld)
            return true;

        var way = IsVertical ? new Vector2(0, -notches * WHEEL_STEP) : new Vector2(notches * WHEEL_STEP, 0);
        var from = Kept(float.IsNaN(_target.X) ? Position : _target);
        var to = Kept(from + way);
        if (Vector2.Distance(from, to) < 0.01f)
            return false;

        (_velocity, _target) = (Vector2.Zero, to);
        return true;
    }

    private static float Share(float at, float from, float to, float alone) => to - from < 0.01f ? alone : (to - at) / (to - from);

    /// <summary>The further out, the harder it pulls.</summary>
    private static float Soft(float over, float seen) =>
        seen <= 0 ? 0 : MathF.Sign(over) * seen * (1 - (1 / ((Math.Abs(over) * 0.55f / seen) + 1)));

    private static Matrix3x2 Back(Transform transform) => Matrix3x2.Invert(transform.World, out var back) ? back : Matrix3x2.Identity;

    private void Glide(float delta)
    {
        var at = Position;
        if (!float.IsNaN(_target.X))
        {
            var next = Vector2.Lerp(at, _target, 1 - MathF.Exp(-delta / 0.08f));
            if (Vector2.Distance(next, _target) < 0.5f)
                (next, _target) = (_target, new(float.NaN));
            Position = next;
            return;
        }

        var over = at - Kept(at);
        if (_velocity == Vector2.Zero && over == Vector2.Zero)
            return;

        _velocity *= MathF.Pow(GLIDING, delta);
        if (over.X != 0)
            _velocity.X *= MathF.Exp(-delta / 0.04f);
        if (over.Y != 0)
            _velocity.Y *= MathF.Exp(-delta / 0.04f);
        if (_velocity.Length() < REST)
            _velocity = Vector2.Zero;
        over *= MathF.Exp(-delta / RETURNING);
        if (over.Length() < 0.1f)
            over = Vector2.Zero;
        Position = Kept(at) + over + (_velocity * delta);
    }

    private void Stop() => (_velocity, _target) = (Vector2.Zero, new(float.NaN));

    private void Tell()
    {
        var at = Position;
        if (at == _last)
            return;

        _last = at;
        OnMoved?.Invoke(NormalisedPosition);
    }

    private ScrollView? Outer(bool isAcross)
    {
        for (var above = Object.Parent?.FindAbove<ScrollView>(); above is not null; above = above.Object.Parent?.FindAbove<ScrollView>())
        {
            if (isAcross ? above.IsHorizontal : above.IsVertical)
                return above;
        }

        return null;
    }

    /// <summary>The outermost places of the content's corner: where its upper right end shows, and where its lower left end does.</summary>
    private (Vector2 From, Vector2 To) Ends()
    {
        var room = Viewport.Size - ContentSize;
        return (new(Math.Min(0, room.X), room.Y), new(0, Math.Max(0, room.Y)));
    }

    private Vector2 Kept(Vector2 at)
    {
        var (from, to) = Ends();
        return new(
            IsHorizontal ? Math.Min(to.X, Math.Max(from.X, at.X)) : at.X, IsVertical ? Math.Min(to.Y, Math.Max(from.Y, at.Y)) : at.Y);
    }
}
