/*
 * Keeps a portrait in one of the four screen corners, mirrored on the right so that it faces
 * inwards. Build makes the panel with its picture and bubble, SetSprite picks the two faces, and
 * MoveCharacterToPosition sets the corner. AnimateAndDestroy later reads the side back from the
 * pivot that was set there. OnFrame runs on its own: it picks a face by the bubble's state, moves
 * the picture's scale, and takes from DialogueController whether someone else is speaking.
 */
using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>A portrait in a corner of the screen, which speaks towards the middle.</summary>
public sealed class CutsceneHalfCharacterView : CutsceneCharacterView
{
    /// <summary>
    /// The panel, the picture's layout and the bubble's offset all build on this, so changing it
    /// shifts all three.
    /// </summary>
    private const float SIZE = 560;

    /// <summary>Below a portrait's lower edge the drawing has a little air.</summary>
    private const float SUNK = -20;

    [Inject] private readonly DialogueController _dialogueController = null!;
    private Picture? _speakingFace;
    private Picture? _listeningFace;
    private float _time;
    /// <summary>
    /// Runs from 0 to 1: how strongly the nodding shows.
    /// </summary>
    private float _speaking;
    /// <summary>
    /// Runs from 0 to 1: how far the colour has gone from white to the listener's tint.
    /// </summary>
    private float _listening;

    public static CutsceneHalfCharacterView Build(SceneObject parent)
    {
        var view = parent.AddPanel("Character", Layout.Centre(SIZE, SIZE)).Add<CutsceneHalfCharacterView>();
        view.Furnish(
            Layout.Bottom(SIZE, SIZE).Moved(0, SUNK),
            new(0.8f, 0.86f),
            frame => DialogueView.BuildBubble(frame, Layout.BottomLeft(880, 260).Moved(SIZE - 60, 110), pointsDown: false));
        return view;
    }

    public override void SetSprite(string spriteID)
    {
        // The base call has to come first, because the faces are derived from the picture that it
        // puts into CharacterImage.
        base.SetSprite(spriteID);
        _speakingFace = CharacterImage.Picture;
        // A picture with the key "Mara" looks for "Mara_Listening". Without such a picture both
        // faces are the same, and nothing changes between speaking and silence.
        _listeningFace = Object.Runtime.Pictures.Pictures.GetValueOrDefault($"{_speakingFace!.Key}_Listening") ?? _speakingFace;
    }

    /// <summary>
    /// The scale goes on the holder because OnFrame overwrites the picture's own scale on each
    /// frame.
    /// </summary>
    public override void SetCharacterScale(float scale) => CharacterHolder.LocalScale = new(scale);

    /// <summary>
    /// Returns null for Instant, as there is nothing to wait for. Left and Right are refused before
    /// anything has moved.
    /// </summary>
    public override Routine? MoveCharacterToPosition(
        StagePositions stagePosition, ViewTransitionTypes viewTransition, float duration, bool waitForCompletion)
    {
        const float UNDER_THE_TOP = -120;
        var (corner, y) = stagePosition switch
        {
            StagePositions.TopLeft => (new Vector2(0, 1), UNDER_THE_TOP),
            StagePositions.TopRight => (new Vector2(1, 1), UNDER_THE_TOP),
            StagePositions.BottomLeft => (new Vector2(0, 0), 0),
            StagePositions.BottomRight => (new Vector2(1, 0), 0),
            StagePositions.Left or StagePositions.Right or _ =>
                throw new ArgumentOutOfRangeException(nameof(stagePosition), stagePosition, "A half character stands in a corner."),
        };
        var rect = (UiRect)Transform;
        rect.AnchoredPosition = new(0, y);
        var facing = corner.X == 1 ? -1 : 1;
        // The absolute value makes repeated calls harmless: 0.8 becomes -0.8 on the right, stays
        // so on a second call, and returns to 0.8 on the left.
        CharacterImageRectangle.LocalScale = CharacterImageRectangle.LocalScale with
        {
            X = facing * Math.Abs(CharacterImageRectangle.LocalScale.X),
        };
        // Pivot and anchors share the corner, so an X of 0 means flush with that side of the
        // screen.
        rect.Pivot = rect.AnchorMin = rect.AnchorMax = corner;
        switch (viewTransition)
        {
            case ViewTransitionTypes.Move:
                // Starts one holder's width outside: with a width of 560, at -560 on the left and
                // at 560 on the right. The slide then ends at 0.
                rect.AnchoredPosition -= new Vector2(facing * CharacterHolder.SizeDelta.X, 0);
                return Animate(() => this.SlideXTo(0, duration, Ease.OutBack), waitForCompletion);
            case ViewTransitionTypes.Instant:
                return null;
            case ViewTransitionTypes.Fade:
                CharacterImage.Alpha = 0;
                return Animate(() => CharacterImage.FadeTo(1, duration), waitForCompletion);
            default:
                throw new ArgumentOutOfRangeException(nameof(viewTransition), viewTransition, null);
        }
    }

    public override Routine AnimateAndDestroy(ViewTransitionTypes transitionType, float duration, bool waitForCompletion)
    {
        if (transitionType != ViewTransitionTypes.Move)
            return Exit(transitionType, duration, waitForCompletion, CharacterImage);

        var rect = (UiRect)Transform;
        // The pivot tells the side: 0 on the left leaves towards minus X, 1 on the right towards
        // plus X.
        var outside = rect.AnchoredPosition.X + (CharacterHolder.SizeDelta.X * (rect.Pivot.X > 0 ? 1 : -1));
        return Exit(() => Tweens.Sequence(this).Append(this.SlideXTo(outside, duration)).With(Ease.InBack), waitForCompletion);
    }

    /// <summary>Lets the portrait breathe, nod to what it says, and close its mouth while it says nothing.</summary>
    protected override void OnFrame(float delta)
    {
        const float BREATHS = 0.3f;
        const float NODS = 2.6f;
        CharacterImage.Picture = DialogueView.IsDialogueActive && DialogueView.BubbleGroup.Alpha > 0 ? _speakingFace : _listeningFace;
        _time += delta;
        // Rises fully in a sixth of a second and falls in a quarter, so the nodding swells and
        // fades instead of jumping.
        _speaking = Math.Clamp(_speaking + ((DialogueView.IsTyping ? 6 : -4) * delta), 0, 1);
        var stretch = (0.006f * MathF.Sin(_time * BREATHS * MathF.Tau)) + (0.022f * _speaking * MathF.Sin(_time * NODS * MathF.Tau));
        // Width gives way by half of what height gains: a stretch of 0.02 makes it 1.02 high and
        // 0.99 wide.
        CharacterImage.Transform.LocalScale = new(1 - (stretch / 2), 1 + stretch, 1);
        DimWhileListening(delta);
    }

    /// <summary>Between two lines the light stays where it is, and who comes in then is not dimmed.</summary>
    private void DimWhileListening(float delta)
    {
        const float CHANGES = 5;
        if (!_dialogueController.IsLineShown)
            return;

        var listens = _dialogueController.ActiveSpeakingCharacter != this;
        // A full change takes 1 / 5 = 0.2 seconds.
        _listening = Math.Clamp(_listening + ((listens ? CHANGES : -CHANGES) * delta), 0, 1);
        // The present alpha is put back in, as otherwise this would overwrite a running fade on
        // each frame.
        CharacterImage.Color = Color.Lerp(Color.White, Palette.LISTENER, _listening).WithAlpha(CharacterImage.Alpha);
    }

    public sealed class Factory : Factory<CutsceneCharacterData, CutsceneHalfCharacterView>;
}
