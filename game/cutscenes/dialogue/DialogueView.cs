using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>The speech bubble of one character.</summary>
public sealed class DialogueView : Component
{
    /// <summary>Where a tail that points down leaves the bubble, in shares of its width.</summary>
    public const float TAIL = 0.3f;

    public required Group BubbleGroup { get; init; }

    public required Label LineText { get; init; }

    /// <summary>Holds the text, and turns it the right way round in a mirrored bubble.</summary>
    public required UiRect LineTextRectangle { get; init; }

    /// <summary>Who speaks; captions have none.</summary>
    public Label? CharacterNameText { get; init; }

    public bool IsDialogueActive => BubbleGroup.IsOn;

    /// <summary>A line is being written into it.</summary>
    public bool IsTyping => IsDialogueActive && LineText.VisibleCharacters < LineText.ShownText.Length;

    /// <summary>A bubble as high as its text, with a tail that points to the left, or down.</summary>
    public static DialogueView BuildBubble(SceneObject frame, Layout layout, bool pointsDown)
    {
        var bubble = frame.AddPanel("Bubble", layout);
        bubble.Add(new LineLayout { IsColumn = true, Stretches = true, Padding = new(48, 26, 48, 38) });
        bubble.Add(new SizeFitter { FitsWidth = false });
        bubble.AddImage("Paper", "ui-speech", Layout.Fill().Loose()).TakesTaps = false;
        var tail = bubble.AddImage(
            "Tail", "ui-speech-tail", (pointsDown ? Layout.At(TAIL, 0, 0, 0) : Layout.At(0, 0.4f, 0, 0)).About(0.5f, 0.5f).Loose());
        tail.TakesTaps = false;
        tail.Rect.LocalRotation = pointsDown ? 90 : 0;
        var text = bubble.AddPanel("Text", Layout.Centre(layout.SizeDelta.X, 0));
        text.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 4 });
        text.Add(new SizeFitter { FitsWidth = false });
        var name = text.AddLabel(
            "Name", "", TextStyle.Heading.At(0, 1).In(Color.Hex("#C24A3A")) with { Wraps = false }, Layout.Centre(0, 46));
        var view = Finish(bubble, text, TextStyle.Speech, Layout.Centre(0, 0), name);
        view.LineText.Object.Add(new SizeFitter { FitsWidth = false });
        return view;
    }

    /// <summary>Plain text on a character's band.</summary>
    public static DialogueView BuildCaption(SceneObject frame)
    {
        var bubble = frame.AddPanel("Bubble", Layout.Fill());
        return Finish(
            bubble,
            bubble.AddPanel("Text", Layout.Fill(150, 8, 110, 8)),
            TextStyle.Speech.At(0.5f, 0.5f).In(Palette.PAPER_SHADE).Fitted().Balanced(),
            Layout.Fill(),
            null);
    }

    /// <summary>Prepares the bubble for a character's place. On the right everything is mirrored, so the text is too.</summary>
    public void SetDialogueViewPosition(StagePositions stagePosition)
    {
        var x = stagePosition switch
        {
            StagePositions.TopLeft or StagePositions.BottomLeft or StagePositions.Left => 1,
            StagePositions.TopRight or StagePositions.BottomRight or StagePositions.Right => -1,
            _ => throw new ArgumentOutOfRangeException(nameof(stagePosition), stagePosition, null),
        };
        LineTextRectangle.LocalScale = new(x, 1, 0);
        BubbleGroup.Object.Active = false;
    }

    public void SetViewPositionOffset(float x, float y, float z) => Transform.LocalPosition += new Vector3(x, y, z);

    /// <summary>Makes the text read from left to right again after the bubble was turned.</summary>
    public void TurnTextToReader()
    {
        if (LineTextRectangle.WorldScale.X < 0)
            LineTextRectangle.LocalScale *= new Vector3(-1, 1, 1);
    }

    private static DialogueView Finish(SceneObject bubble, SceneObject text, TextStyle style, Layout layout, Label? name) =>
        bubble.Add(new DialogueView
        {
            BubbleGroup = bubble.Add(new Group { Alpha = 0, TakesTaps = false }),
            LineTextRectangle = (UiRect)text.Transform,
            LineText = text.AddLabel("Line", "", style, layout),
            CharacterNameText = name,
        });
}
