namespace Amberlea.Cutscenes;

/// <summary>Where a character stands: in a corner of the screen, or on a side of the stage.</summary>
public enum StagePositions
{
    TopLeft = 0,
    TopRight = 1,
    BottomLeft = 2,
    BottomRight = 3,
    Left = 4,
    Right = 5,
}
