using System.Numerics;

namespace Amberlea.Tutorials;

/// <summary>Lets a step that has become current listen to the game. One whose goal is met already completes from inside it.</summary>
public delegate void InitialiseStep(RunningStep step);

/// <returns>The anchor at which the arrow points now, if any.</returns>
public delegate ContextID? HelpArrowTargetHandler();

/// <summary>One thing that a tutorial asks of the player, and how it is shown.</summary>
/// <param name="TitleText">Already in the player's language, and so is the body.</param>
/// <param name="MoreInfoTitleText">A text key, and so is the body.</param>
/// <param name="MoreInfoBodyText">Without it the step has no more-info dialog.</param>
public sealed record TutorialStep(
    string TitleText,
    string BodyText,
    string MoreInfoTitleText,
    string? MoreInfoBodyText,
    InitialiseStep Initialise)
{
    /// <summary>0 for a step that shows no count.</summary>
    public int ProgressTarget { get; init; }

    /// <summary>The picture beside the count.</summary>
    public string? TutorialProgressImage { get; init; }

    public string? MoreInfoImagePath { get; init; }

    /// <summary>Quiet seconds after which the more-info dialog opens by itself; never at 0 or less.</summary>
    public float AutoMoreInfoPopupDelay { get; init; } = -1;

    /// <summary>A gardener does what the step asks for, and the player waits for her meanwhile.</summary>
    public bool IsGardenersWork { get; init; }

    public ReadOnlyItemCollection? CompletionReward { get; init; }

    /// <summary>Moves the card from its usual place, in canvas units.</summary>
    public Vector2 PositionOffset { get; init; }

    /// <summary>Asked after every frame.</summary>
    public HelpArrowTargetHandler? GetHelpArrowTarget { get; init; }

    /// <summary>In seconds.</summary>
    public float ShowHelpArrowDelay { get; init; }

    /// <summary>In degrees; 0 points right. Without it the arrow comes from where there is room.</summary>
    public float? HelpArrowRotationOverride { get; init; }
}
