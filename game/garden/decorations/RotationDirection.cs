namespace Amberlea.Garden;

/// <summary>Where a decoration looks.</summary>
public enum RotationDirection
{
    LEFT = 0,
    RIGHT = 1,
}

public static class RotationDirectionHelper
{
    /// <summary>The key under which a decoration's records and pictures for one direction are found.</summary>
    public static string GetRotationDirectionSuffix(string itemID, RotationDirection direction) => $"{itemID}_{direction}";

    public static RotationDirection GetNextRotation(RotationDirection direction) =>
        direction == RotationDirection.LEFT ? RotationDirection.RIGHT : RotationDirection.LEFT;
}
