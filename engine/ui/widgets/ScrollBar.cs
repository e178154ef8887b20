using System.Numerics;

namespace Engine;

/// <summary>Shows which part of a scroll view is seen, and moves it. It's not there while everything is seen.</summary>
public sealed class ScrollBar : Component
{
    private const float SHORTEST = 0.08f;

    public required ScrollView View { get; init; }

    public required Image Thumb { get; init; }

    protected override void OnAfterFrame()
    {
        var (seen, all) = View.IsVertical ? (View.Viewport.Height, View.Content.Height) : (View.Viewport.Width, View.Content.Width);
        var share = all <= 0 ? 1 : Math.Clamp(seen / all, SHORTEST, 1);
        var isNeeded = seen + 1 < all;
        Thumb.Enabled = isNeeded;
        if (Object.Get<Image>() is { } track)
            track.Enabled = isNeeded;

        var at = Math.Clamp(View.IsVertical ? View.NormalisedPosition.Y : View.NormalisedPosition.X, 0, 1) * (1 - share);
        (Thumb.Rect.AnchorMin, Thumb.Rect.AnchorMax) = View.IsVertical
            ? (new Vector2(0, at), new Vector2(1, at + share))
            : (new Vector2(at, 0), new Vector2(at + share, 1));
    }

    protected override void OnDragged(Pointer pointer)
    {
        var rect = (UiRect)Transform;
        var way = rect.ToLocal(pointer.Position) - rect.ToLocal(pointer.Position - pointer.Delta);
        var free = Vector2.One - (Thumb.Rect.AnchorMax - Thumb.Rect.AnchorMin);
        var at = View.NormalisedPosition;
        if (View.IsVertical)
            at.Y += way.Y / Math.Max(1, free.Y * rect.Height);
        else
            at.X += way.X / Math.Max(1, free.X * rect.Width);
        View.NormalisedPosition = Vector2.Clamp(at, Vector2.Zero, Vector2.One);
    }
}
