namespace Amberlea.Progression;

/// <summary>One stage of something that advances by counted interactions.</summary>
/// <param name="DisplayKey">Names the stage, such as "Seedling".</param>
/// <param name="InteractionTarget">The interactions that complete it; -1 for a last stage without end.</param>
/// <param name="InteractionDuration">Seconds that one of them takes.</param>
public record ProgressionSequenceElement(string DisplayKey, int InteractionTarget, float InteractionDuration);
