using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>A still picture on the stage: a prop, the background, or the colour over everything.</summary>
public sealed class CutscenePropView : StageView
{
    /// <summary>Higher than any screen, so that a stretched picture is as wide as its container.</summary>
    private const float ENOUGH = 5000;

    [Inject] private readonly CutsceneController _cutsceneController = null!;

    public required Image PropImage { get; init; }

    /// <summary>Each new picture is stretched across the container's width.</summary>
    public bool FitViewToScreen { get; set; }

    public Picture? PropSprite => PropImage.Picture;

    private UiRect Rect => (UiRect)Transform;

    public static CutscenePropView Build(SceneObject parent)
    {
        var image = parent.AddPanel("Prop", Layout.Centre(0, 0)).Add(new Image { TakesTaps = false, KeepsShape = true });
        return image.Object.Add(new CutscenePropView { PropImage = image });
    }

    public Routine MovePropToPosition(
        Vector2 pos, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => this.MoveLocalTo(new Vector3(pos, 0), time, ease), waitForCompletion, onCompleteAction);

    public Routine MovePropToXPosition(
        float xTarget, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => this.MoveLocalXTo(xTarget, time, ease), waitForCompletion, onCompleteAction);

    public Routine MovePropToYPosition(
        float yTarget, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => this.MoveLocalYTo(yTarget, time, ease), waitForCompletion, onCompleteAction);

    /// <summary>Turns by the shorter way.</summary>
    public Routine RotateProp(
        float rotationInDegrees, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => this.TurnTo(rotationInDegrees, time, ease), waitForCompletion, onCompleteAction);

    public Routine ScaleProp(
        Vector2 scale, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => this.ScaleTo(scale, time, ease), waitForCompletion, onCompleteAction);

    public Routine FadeProp(
        float fade, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => PropImage.FadeTo(fade, time, ease), waitForCompletion, onCompleteAction);

    public Routine ColorProp(
        Color color, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => PropImage.TintTo(color, time, ease), waitForCompletion, onCompleteAction);

    /// <summary>The view's position stays, so the picture shifts around it.</summary>
    public void SetPropPivotPoint(Vector2 pivot, Action? onCompleteAction = null)
    {
        Rect.Pivot = pivot;
        onCompleteAction?.Invoke();
    }

    /// <summary>Lets the prop stand, turn and grow about the point that its drawing has as 0,0: for most things the foot.</summary>
    public void TakePivotOfPicture()
    {
        var picture = PropSprite!;
        Rect.Pivot = new(picture.PivotX / picture.Width, 1 - (picture.PivotY / picture.Height));
    }

    /// <summary>Shows a picture in its own size and colours. Place, angle and pivot stay.</summary>
    public void SetSprite(string spriteID, Action? onCompleteAction = null)
    {
        PropImage.Picture = _cutsceneController.GetCachedSpriteWithID(spriteID);
        PropImage.Enabled = true;
        PropImage.TintTo(Color.White, 0, Ease.Linear);
        Transform.LocalScale = Vector3.One;
        PropImage.TakeNaturalSize();
        if (FitViewToScreen)
            ExpandViewSizeToWidthOfScreen();
        onCompleteAction?.Invoke();
    }

    public void ExpandViewSizeToWidthOfScreen() => Expand(new(0, 0.5f), new(1, 0.5f), new(0, ENOUGH));

    public void ExpandViewSizeToHeightOfScreen() => Expand(new(0.5f, 0), new(0.5f, 1), new(ENOUGH, 0));

    /// <summary>Takes the picture off the stage. It never slides: <see cref="ViewTransitionTypes.Move"/> fades too.</summary>
    public Routine AnimateAndDestroy(ViewTransitionTypes transitionType, float duration = 1, bool waitForCompletion = true) =>
        Exit(transitionType, duration, waitForCompletion, PropImage);

    private void Expand(Vector2 anchorMin, Vector2 anchorMax, Vector2 sizeDelta)
    {
        Transform.LocalScale = Vector3.One;
        Rect.Apply(new(anchorMin, anchorMax, new(0.5f), Vector2.Zero, sizeDelta));
    }

    public sealed class Factory : Factory<CutscenePropView>;
}
