namespace Amberlea.Cutscenes;

/// <summary>Reads the words that scripts use for transitions, places and movements. They are taken as written, capitals included.</summary>
public sealed class CutsceneControllerTools
{
    public ViewTransitionTypes GetTransitionType(string transitionType) => transitionType switch
    {
        "Move" => ViewTransitionTypes.Move,
        "Fade" => ViewTransitionTypes.Fade,
        "Instant" => ViewTransitionTypes.Instant,
        _ => throw new ArgumentOutOfRangeException(
            nameof(transitionType), $"GetTransitionType Error. TransitionType '{transitionType}' does not exist."),
    };

    public StagePositions GetStagePosition(string stagePosition) => stagePosition switch
    {
        "TopLeft" => StagePositions.TopLeft,
        "TopRight" => StagePositions.TopRight,
        "BottomLeft" => StagePositions.BottomLeft,
        "BottomRight" => StagePositions.BottomRight,
        "Left" => StagePositions.Left,
        "Right" => StagePositions.Right,
        _ => throw new ArgumentOutOfRangeException(
            nameof(stagePosition), $"GetStagePosition Error. StagePosition '{stagePosition}' does not exist."),
    };

    /// <summary>The ease of that name. "None" is an even movement; InExpo is none of the stage's words.</summary>
    public Ease GetEaseFromStringID(string easeID)
    {
        if (easeID == "None")
            return Ease.Linear;

        return Enum.TryParse(easeID, out Ease ease) && ease.ToString() == easeID && ease is not (Ease.Default or Ease.InExpo)
            ? ease
            : throw new ArgumentOutOfRangeException(nameof(easeID), $"GetEaseFromStringID Error. Ease '{easeID}' does not exist.");
    }
}
