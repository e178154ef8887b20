using System.Numerics;

namespace Engine;

/// <summary>
/// Draws the widgets on and below its object, later siblings in front. On the screen its size is counted in units of
/// which 1920 x 1080 fill the window, and the place of a widget in the world is its place in pixels; in the world it is
/// sorted with what stands there. One that stands below another canvas is drawn in an order of its own.
/// </summary>
public sealed class Canvas : Drawable, IHitTarget
{
    public static readonly Vector2 REFERENCE = new(1920, 1080);

    private float? _match;
    private int _sortOrder;

    /// <summary>Stands in the world and is seen through the camera.</summary>
    public bool IsInWorld { get; init; }

    /// <summary>Higher ones are in front; in the world the order in <see cref="SortingLayer"/>.</summary>
    public int SortOrder
    {
        get => _sortOrder;
        set
        {
            _sortOrder = value;
            Object?.Runtime.Canvases.Sort();
        }
    }

    /// <summary>For canvases in the world.</summary>
    public int SortingLayer { get; set; }

    /// <summary>
    /// What the window's size is measured by: 0 its width, 1 its height. Without it, whichever lets all 1920 x 1080 units be seen.
    /// </summary>
    public float? Match
    {
        get => _match;
        set
        {
            _match = value;
            Fit();
        }
    }

    /// <summary>Pixels for one unit.</summary>
    public float Scale => Transform.WorldScale.Y * (IsInWorld ? Object.Runtime.Drawing.MainCamera?.PixelsPerUnit ?? 1 : 1);

    public DrawKey Key
    {
        get
        {
            var position = Transform.Position;
            return IsInWorld
                ? DrawKey.World(SortingLayer, SortOrder, position.Z, position.Y, Object.Id)
                : DrawKey.Screen(SortOrder, Object.Id);
        }
    }

    private bool IsNested => Object.Parent?.FindAbove<Canvas>() is not null;

    /// <summary>The foremost object that takes pointers at a point: on the screen in pixels, in the world in its units.</summary>
    public SceneObject? Hit(Vector2 point) => IsOn && ReachesThrough(point) ? Hit(Object, point) : null;

    protected internal override void Draw(DrawList list)
    {
        list.Begin(Key);
        var (alpha, clips) = (1f, 0);
        for (var above = Object.Parent; above is not null; above = above.Parent)
        {
            alpha *= above.Get<Group>() is { IsOn: true } group ? group.Alpha : 1;
            if (above.Get<ClipArea>() is { IsOn: true })
            {
                list.PushClip(Pixels(list, (UiRect)above.Transform));
                clips++;
            }
        }

        Draw(list, Object, alpha);
        for (; clips > 0; clips--)
            list.PopClip();
    }

    protected override void OnCreated()
    {
        Object.Runtime.Canvases.Add(this);
        Fit();
    }

    protected override void OnSwitchedOn()
    {
        if (IsInWorld)
            Object.Runtime.Input.Add(this);
    }

    protected override void OnSwitchedOff()
    {
        if (IsInWorld)
            Object.Runtime.Input.Remove(this);
    }

    protected override void OnDestroyed() => Object.Runtime.Canvases.Remove(this);

    /// <summary>Takes the window's size on.</summary>
    internal void Fit()
    {
        if (Object is null || IsInWorld || IsNested)
            return;

        var window = Object.Runtime.Screen.Size;
        var (width, height) = (window.X / REFERENCE.X, window.Y / REFERENCE.Y);
        var scale = _match is { } match ? width * MathF.Pow(height / width, match) : Math.Min(width, height);
        var rect = (UiRect)Transform;
        rect.LocalScale = new(scale, scale, 1);
        rect.SizeDelta = window / scale;
        rect.Position = new(window * rect.Pivot, 0);
    }

    private void Draw(DrawList list, SceneObject at, float alpha)
    {
        var components = at.Components;
        ClipArea? clip = null;
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Canvas canvas when canvas != this: return;
                case Group { IsOn: true } group: alpha *= group.Alpha; break;
                case ClipArea { IsOn: true } area: clip = area; break;
            }
        }

        if (alpha <= 0)
            return;

        if (clip is not null)
            list.PushClip(Pixels(list, (UiRect)at.Transform));
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic { IsOn: true } graphic)
                graphic.Draw(list, IsInWorld ? at.Transform.World * list.WorldView : at.Transform.World, alpha);
        }

        var children = at.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].Active)
                Draw(list, children[i], alpha);
        }

        if (clip is not null)
            list.PopClip();
    }

    private Rect Pixels(DrawList list, UiRect rect) => IsInWorld ? rect.Rect.Around(rect.World * list.WorldView) : rect.WorldRect;

    private SceneObject? Hit(SceneObject at, Vector2 point)
    {
        var components = at.Components;
        var (takes, isBeside) = (false, false);
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Canvas canvas when canvas != this: return null;
                case { IsOn: false }: break;
                case Group { TakesTaps: false }: return null;
                case ClipArea when at.Transform is UiRect area && !area.Contains(point): return null;
                case TapCircle circle: isBeside = !circle.Contains(point); break;
                case Graphic graphic: takes |= graphic.TakesTaps || graphic.Steps.WantsPointers; break;
                case var component: takes |= component.Steps.WantsPointers; break;
            }
        }

        var children = at.Children;
        for (var i = children.Count - 1; i >= 0; i--)
        {
            if (children[i].Active && Hit(children[i], point) is { } found)
                return found;
        }

        return takes && !isBeside && at.Transform is UiRect rect && rect.Contains(point) ? at : null;
    }

    /// <summary>Whether what stands above a nested canvas lets pointers through to it.</summary>
    private bool ReachesThrough(Vector2 point)
    {
        for (var above = Object.Parent; above is not null; above = above.Parent)
        {
            if (above.Get<Group>() is { IsOn: true, TakesTaps: false }
                || (above.Get<ClipArea>() is { IsOn: true } && above.Transform is UiRect rect && !rect.Contains(point)))
                return false;
        }

        return true;
    }
}
