/*
 * Wraps a skeleton image as a stage view that can be moved, scaled, faded, mirrored and taken
 * away. SetSkeleton has to come first, since skins, animations and mirroring work on the skeleton
 * that it shows. The timed methods hand a tween to Animate and return a routine, which a script
 * can wait for.
 */
using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>A moving figure on the stage, alone or inside a character.</summary>
public sealed class CutsceneSkeletonAssetView : StageView
{
    public required SkeletonImage SkeletonGraphic { get; init; }

    /// <summary>
    /// Fails with a clear message when a skin, an animation or a flip is asked for before
    /// SetSkeleton.
    /// </summary>
    private Skeleton Skeleton => SkeletonGraphic.Skeleton ?? throw new InvalidOperationException("There is no figure to animate yet.");

    public static CutsceneSkeletonAssetView Build(SceneObject parent)
    {
        var graphic = parent.AddPanel("Figure", Layout.Centre(216, 216)).Add<SkeletonImage>();
        // The view sits on the same object as the image, so moving or scaling the view carries the
        // figure along.
        return graphic.Object.Add(new CutsceneSkeletonAssetView { SkeletonGraphic = graphic });
    }

    /// <summary>Begins anew with a figure, or with the one that it shows.</summary>
    public void SetSkeleton(SkeletonData? skeletonDataAsset)
    {
        // Null means the data of the figure already shown, which is how a figure is restarted.
        SkeletonGraphic.Show(skeletonDataAsset ?? SkeletonGraphic.Skeleton?.Data);
        SkeletonGraphic.Object.Active = true;
    }

    public void SetSkin(string skinName) => Skeleton.Wear(skinName);

    public SkeletonEntry SetAnimation(string animationName, bool shouldLoop)
    {
        // The old animation is stopped first, so that the new one replaces it. The returned entry
        // lets the caller wait for its end.
        Skeleton.Stop();
        return Skeleton.Play(animationName, shouldLoop);
    }

    /// <summary>
    /// Depth is set to 0 along with the move.
    /// </summary>
    public Routine MoveSkeletonAssetToPosition(Vector2 position, float time, Ease easeType, bool waitForCompletion) =>
        Animate(() => this.MoveLocalTo(new Vector3(position, 0), time, easeType), waitForCompletion);

    public Routine MoveXSkeletonAsset(float xTarget, float time, Ease easeType, bool waitForCompletion) =>
        Animate(() => this.MoveLocalXTo(xTarget, time, easeType), waitForCompletion);

    public Routine MoveYSkeletonAsset(float yTarget, float time, Ease easeType, bool waitForCompletion) =>
        Animate(() => this.MoveLocalYTo(yTarget, time, easeType), waitForCompletion);

    public Routine ScaleSkeletonAsset(float scale, float time, Ease easeType, bool waitForCompletion) =>
        Animate(() => this.ScaleTo(scale, time, easeType), waitForCompletion);

    /// <summary>
    /// At 0 the figure is unseen but still on the stage, so it can be faded in again.
    /// </summary>
    public Routine FadeSkeletonAsset(float fade, float time, Ease easeType, bool waitForCompletion) =>
        Animate(() => SkeletonGraphic.FadeTo(fade, time, easeType), waitForCompletion);

    /// <summary>Mirrors the figure, or lets it stand as it was drawn.</summary>
    public void FlipSkeletonAsset(bool flipH, bool flipV) => (Skeleton.FlipX, Skeleton.FlipY) = (flipH, flipV);

    /// <inheritdoc cref="CutscenePropView.AnimateAndDestroy"/>
    public Routine AnimateAndDestroy(ViewTransitionTypes transitionType, float duration = 1, bool waitForCompletion = true) =>
        Exit(transitionType, duration, waitForCompletion, SkeletonGraphic);

    public sealed class Factory : Factory<CutsceneSkeletonAssetView>;
}
