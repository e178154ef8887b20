/*
 * Shows a character on the left or right of the stage and moves it in and out. Three layers share
 * the work: the view's own transform moves across the stage, the holder carries size, offset and
 * facing, and the frame inside it holds picture, figure, emotes and bubble. Build furnishes these
 * before OnCreated notes the holder's defaults, from which scale and offset are later worked out.
 * Picture and figure are both always there, so fades treat them together.
 */
using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>Somebody who acts on the stage, as a picture or as a moving figure.</summary>
public sealed class CutsceneFullCharacterView : CutsceneCharacterView
{
    private const float SIZE = 420;

    /// <summary>Makes a moving figure as large as the picture in whose place it comes.</summary>
    private const float LIKE_THE_PICTURE = 1.86f;

    private CutsceneSkeletonAssetView _characterAnimation = null!;
    private Vector2 _defaultCharacterDeltaSize;
    private Vector2 _defaultCharacterHolderPos;

    public static CutsceneFullCharacterView Build(SceneObject parent)
    {
        var view = parent.AddPanel("Character", Layout.Centre(SIZE, SIZE)).Add<CutsceneFullCharacterView>();
        // Emotes rise just outside the picture: 1.02 of 420 is about 428 from its left side. The
        // bubble is pinned by its tail, 10 above the upper edge.
        view.Furnish(Layout.Centre(SIZE, SIZE), new(1.02f, 0.6f), frame => DialogueView.BuildBubble(frame,
            Layout.At(0.6f, 1, 760, 230) with { Pivot = new(DialogueView.TAIL, 0), Position = new(0, 10) }, pointsDown: true));
        return view;
    }

    public override Routine? MoveCharacterToPosition(
        StagePositions stagePosition, ViewTransitionTypes viewTransition, float duration, bool waitForCompletion)
    {
        const float FLOOR = -60;
        const float BEYOND_THE_EDGE = 512;
        var (spot, facing) = stagePosition switch
        {
            StagePositions.Left => (-300, 1),
            StagePositions.Right => (300, -1),
            StagePositions.TopLeft or StagePositions.TopRight or StagePositions.BottomLeft or StagePositions.BottomRight or _ =>
                throw new ArgumentOutOfRangeException(
                    nameof(stagePosition), stagePosition, "A full character stands on the left or on the right."),
        };
        // Sets the side rather than toggling it: Abs drops the old sign, so going left twice still
        // gives a positive scale.
        CharacterHolder.LocalScale = CharacterHolder.LocalScale with { X = facing * Math.Abs(CharacterHolder.LocalScale.X) };
        var place = new Vector3(spot, FLOOR, 0);
        // The final place is set first. Instant and Fade need nothing more; Move then steps back
        // to its starting point.
        Transform.LocalPosition = place;
        switch (viewTransition)
        {
            case ViewTransitionTypes.Move:
                // Starts beyond the character's own side: at size 420, left begins at -300 - (420
                // + 512) = -1232 and right at 1232. A larger character starts further out.
                Transform.LocalPosition = place with { X = spot - (facing * (CharacterHolder.SizeDelta.X + BEYOND_THE_EDGE)) };
                return Animate(() => this.MoveLocalTo(place, duration, Ease.OutBack), waitForCompletion);
            case ViewTransitionTypes.Instant:
                return null;
            case ViewTransitionTypes.Fade:
                // Either of the two may be the one on show. The hidden one is faded in as well, so
                // it isn't transparent when its turn comes.
                CharacterImage.Alpha = _characterAnimation.SkeletonGraphic.Alpha = 0;
                return Animate(() => FadeAll([CharacterImage, _characterAnimation.SkeletonGraphic], 1, duration), waitForCompletion);
            default:
                throw new ArgumentOutOfRangeException(nameof(viewTransition), viewTransition, null);
        }
    }

    public override void SetAnimation(SkeletonAssetData skeletonAssetData, string animationName, bool shouldLoop)
    {
        CharacterImage.Object.Active = false;
        _characterAnimation.Object.Active = true;
        // The skeleton goes first, since skin and animation are looked for in it. Without a skin
        // name no skin is set here.
        _characterAnimation.SetSkeleton(skeletonAssetData.SkeletonDataAsset);
        if (!string.IsNullOrEmpty(skeletonAssetData.SkinName))
            _characterAnimation.SetSkin(skeletonAssetData.SkinName);
        _characterAnimation.SetAnimation(animationName, shouldLoop);
    }

    public override void SetCharacterScale(float scale)
    {
        // Always reckoned from the default size, so scales don't multiply. At 1.5 the holder is
        // 630 wide; the figure doesn't follow that size and gets its own scale, 2.79.
        CharacterHolder.SizeDelta = _defaultCharacterDeltaSize * scale;
        _characterAnimation.Transform.LocalScale = new(LIKE_THE_PICTURE * scale);
    }

    public override void SetCharacterOffset(Vector2 offset) => CharacterHolder.LocalPosition = new(_defaultCharacterHolderPos + offset, 0);

    public override Routine AnimateAndDestroy(ViewTransitionTypes transitionType, float duration, bool waitForCompletion)
    {
        const float BEYOND_THE_EDGE = 1200;
        if (transitionType != ViewTransitionTypes.Move)
            return Exit(transitionType, duration, waitForCompletion, CharacterImage, _characterAnimation.SkeletonGraphic);

        var way = ((UiRect)Transform).SizeDelta.X + BEYOND_THE_EDGE;
        // Leaves by the side it stands on, at the same height: with a width of 420 that is -1620
        // on the left and 1620 on the right. The holder's sign tells the side, whatever
        // FlipCharacter did.
        var outside = new Vector3(CharacterHolder.LocalScale.X > 0 ? -way : way, Transform.LocalPosition.Y, 0);
        return Exit(() => this.MoveLocalTo(outside, duration, Ease.InBack), waitForCompletion);
    }

    protected override void AddFigure(SceneObject frame)
    {
        // Called from Furnish, before OnCreated. The figure stays hidden until SetAnimation.
        _characterAnimation = CutsceneSkeletonAssetView.Build(frame);
        _characterAnimation.Object.Active = false;
    }

    protected override void OnCreated()
    {
        // Must run before the first SetCharacterScale, or the holder would be scaled from a size
        // of zero.
        _defaultCharacterDeltaSize = CharacterHolder.SizeDelta;
        _defaultCharacterHolderPos = new(CharacterHolder.LocalPosition.X, CharacterHolder.LocalPosition.Y);
    }

    /// <summary>A very wide window cuts the stage off closely above the heads. There the bubble hangs lower.</summary>
    protected override void OnAfterFrame()
    {
        var bubble = (UiRect)DialogueView.Transform;
        // With the bubble's top at 1110 on a screen 1080 high this is 30, and the bubble drops by
        // that much. At zero or below it stays put.
        var beyond = bubble.WorldRect.Top - Object.Runtime.Screen.Size.Y;
        if (DialogueView.IsDialogueActive && beyond > 0)
            bubble.Position -= new Vector3(0, beyond, 0);
    }

    public sealed class Factory : Factory<CutsceneCharacterData, CutsceneFullCharacterView>;
}
