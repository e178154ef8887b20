using System.Numerics;

namespace Engine;

/// <summary>Shows a moving figure in the world; its origin stands at the object's place.</summary>
public sealed class SkeletonRenderer : WorldDrawable, ITinted
{
    /// <summary>Nothing until <see cref="Show"/>.</summary>
    public Skeleton? Skeleton { get; private set; }

    public Color Color { get; set; } = Color.White;

    /// <summary>The smallest upright rectangle around the figure in the world.</summary>
    public Rect Bounds => (Skeleton?.Bounds ?? default).Around(Transform.World);

    /// <summary>Begins anew with a figure at rest, or shows nothing.</summary>
    /// <param name="skin">Empty for the first one.</param>
    public void Show(SkeletonData? data, string skin = "")
    {
        Skeleton = data is null ? null : new(data, Object.Runtime.Waits);
        Skeleton?.Wear(skin);
    }

    protected internal override void Draw(DrawList list)
    {
        if (Skeleton is null || Color.A <= 0)
            return;

        list.Begin(Key);
        Skeleton.Draw(list, Transform.World * list.WorldView, Color);
    }

    protected override void OnFrame(float delta) => Skeleton?.Advance(delta);
}

/// <summary>Shows a moving figure on a canvas; its origin stands at the pivot of the rectangle.</summary>
public sealed class SkeletonImage : Graphic
{
    /// <inheritdoc cref="SkeletonRenderer.Skeleton"/>
    public Skeleton? Skeleton { get; private set; }

    /// <inheritdoc cref="SkeletonRenderer.Show"/>
    public void Show(SkeletonData? data, string skin = "")
    {
        Skeleton = data is null ? null : new(data, Object.Runtime.Waits);
        Skeleton?.Wear(skin);
    }

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha) =>
        Skeleton?.Draw(list, Matrix3x2.CreateScale(PictureSizes.CANVAS_UNITS_PER_WORLD_UNIT) * place, Color.WithAlpha(Color.A * alpha));

    protected override void OnFrame(float delta) => Skeleton?.Advance(delta);
}
