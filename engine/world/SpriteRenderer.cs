using System.Numerics;

namespace Engine;

/// <summary>Shows a picture in the world; its pivot stands at the object's place.</summary>
public sealed class SpriteRenderer : WorldDrawable, ITinted
{
    public Picture? Picture { get; set; }

    public Color Color { get; set; } = Color.White;

    /// <summary>A flat colour over the picture's shape; its opacity says how far it hides the picture.</summary>
    public Color Cover { get; set; }

    public bool FlipX { get; set; }

    public bool FlipY { get; set; }

    /// <summary>Stretches the picture to this size in units, its border kept, the pivot where it was; nothing for its own size.</summary>
    public Vector2? Size { get; set; }

    /// <summary>The picture's rectangle about the object's place, in its own units.</summary>
    public Rect LocalBounds
    {
        get
        {
            if (Picture is not { } picture)
                return default;

            var bounds = picture.WorldBounds();
            if (Size is { } size)
                bounds = new(bounds.Min * size / bounds.Size, size);
            return new(FlipX ? -bounds.Right : bounds.X, FlipY ? -bounds.Top : bounds.Y, bounds.Width, bounds.Height);
        }
    }

    /// <summary>The smallest upright rectangle around the picture in the world.</summary>
    public Rect Bounds => LocalBounds.Around(Transform.World);

    protected internal override void Draw(DrawList list)
    {
        if (Picture is not { } picture || Color.A <= 0)
            return;

        list.Begin(Key);
        list.Cover = Cover;
        var place = Transform.World * list.WorldView;
        if (Size is null)
        {
            list.Picture(picture, place, Color, picture.WorldUnit(), FlipX, FlipY);
            return;
        }

        if (FlipX || FlipY)
            place = Matrix3x2.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1) * place;
        var bounds = LocalBounds;
        list.Sliced(
            picture,
            new(FlipX ? -bounds.Right : bounds.X, FlipY ? -bounds.Top : bounds.Y, bounds.Width, bounds.Height),
            place,
            Color,
            picture.WorldUnit());
    }
}
