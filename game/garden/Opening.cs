namespace Amberlea.Garden;

/// <summary>
/// For tests and pictures: leaves out a new player's opening cutscenes. It outlives a restart, which would bring them back.
/// </summary>
public sealed class Opening
{
    public bool IsSkipped { get; set; }
}
