using System.Numerics;

namespace Engine;

/// <summary>Tweens of colour, opacity, rectangles and what a camera sees. See <see cref="Tweens"/>.</summary>
public static class LookTweens
{
    /// <summary>Changes the opacity alone.</summary>
    public static Tween FadeTo(this ITinted thing, float alpha, Pace pace, Ease ease = Ease.Default) =>
        new ValueTween<float>(thing, Blends.Number, () => thing.Color.A, a => thing.Color = thing.Color.WithAlpha(a), alpha, pace, ease);

    /// <summary>Changes the opacity of all on and below the group's object.</summary>
    public static Tween FadeTo(this Group group, float alpha, Pace pace, Ease ease = Ease.Default) =>
        new ValueTween<float>(group, Blends.Number, () => group.Alpha, a => group.Alpha = a, alpha, pace, ease);

    /// <summary>Changes the colour, opacity included.</summary>
    public static Tween TintTo(this ITinted thing, Color to, Pace pace, Ease ease = Ease.Default) =>
        new ValueTween<Color>(thing, Blends.Tint, () => thing.Color, c => thing.Color = c, to, pace, ease);

    /// <summary>Moves a widget to a position measured from its anchors.</summary>
    public static Tween SlideTo(this IPlaced widget, Vector2 to, Pace pace, Ease ease = Ease.Default)
    {
        var rect = RectOf(widget);
        return Move(widget, Blends.Flat, () => rect.AnchoredPosition, v => rect.AnchoredPosition = v, to, pace, ease);
    }

    /// <inheritdoc cref="SlideTo"/>
    public static Tween SlideXTo(this IPlaced widget, float to, Pace pace, Ease ease = Ease.Default)
    {
        var rect = RectOf(widget);
        return Move(
            widget,
            Blends.Number,
            () => rect.AnchoredPosition.X,
            v => rect.AnchoredPosition = rect.AnchoredPosition with { X = v },
            to,
            pace,
            ease);
    }

    /// <inheritdoc cref="SlideTo"/>
    public static Tween SlideYTo(this IPlaced widget, float to, Pace pace, Ease ease = Ease.Default)
    {
        var rect = RectOf(widget);
        return Move(
            widget,
            Blends.Number,
            () => rect.AnchoredPosition.Y,
            v => rect.AnchoredPosition = rect.AnchoredPosition with { Y = v },
            to,
            pace,
            ease);
    }

    /// <summary>Moves the anchors of a widget, which may leave the parent. A speed is in shares of the parent's size.</summary>
    public static Tween AnchorsTo(this IPlaced widget, Vector2 min, Vector2 max, Pace pace, Ease ease = Ease.Default)
    {
        var rect = RectOf(widget);
        return Move(
            widget, Blends.Span, () => (rect.AnchorMin, rect.AnchorMax), v => (rect.AnchorMin, rect.AnchorMax) = v, (min, max), pace, ease);
    }

    /// <summary>Changes a widget's width and height.</summary>
    public static Tween ResizeTo(this IPlaced widget, Vector2 size, Pace pace, Ease ease = Ease.Default)
    {
        var rect = RectOf(widget);
        return Move(widget, Blends.Flat, () => rect.Size, v => rect.Size = v, size, pace, ease);
    }

    /// <summary>Changes half the height that a camera sees.</summary>
    public static Tween ZoomTo(this Camera camera, float size, Pace pace, Ease ease = Ease.Default) =>
        new ValueTween<float>(camera, Blends.Number, () => camera.Size, v => camera.Size = v, size, pace, ease);

    private static ValueTween<T> Move<T>(IPlaced widget, Blend<T> blend, Func<T> get, Action<T> set, T to, Pace pace, Ease ease) =>
        new(widget, blend, get, set, to, pace, ease) { IsMove = true };

    private static UiRect RectOf(IPlaced widget) =>
        widget.Transform as UiRect
            ?? throw new InvalidOperationException($"\"{widget.Transform.Object.Name}\" stands in the world and has no anchors.");
}
