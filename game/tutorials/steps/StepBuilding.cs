namespace Amberlea.Tutorials;

/// <summary>A step's more-info dialog. Title and body are text keys without <see cref="KEY"/>.</summary>
internal sealed record MoreInfo(string Title, string Body, string? Picture = null)
{
    public const string KEY = "TUTORIAL_STEP_";

    public TutorialStep NewStep(string titleText, string bodyText, InitialiseStep goal) =>
        new(titleText, bodyText, KEY + Title, KEY + Body, goal) { MoreInfoImagePath = Picture };
}

/// <summary>What the steps of both tutorials are written with.</summary>
internal static class StepBuilding
{
    /// <param name="after">Seconds in which the player may find it by herself.</param>
    public static TutorialStep Pointing(this TutorialStep step, HelpArrowTargetHandler target, float after = 0, float? rotation = null) =>
        step with { GetHelpArrowTarget = target, ShowHelpArrowDelay = after, HelpArrowRotationOverride = rotation };

    public static TutorialStep ByGardener(this TutorialStep step) => step with { IsGardenersWork = true };

    public static TutorialStep Giving(this TutorialStep step, params ItemAmount[] reward) => step with { CompletionReward = new(reward) };

    public static void ObserveItems(this RunningStep step, Inventory inventory, ItemChangedHandler handler) =>
        step.Observe(h => inventory.OnItemChanged += h, h => inventory.OnItemChanged -= h, handler);

    /// <summary>Lets the progress follow how much of an item the player holds.</summary>
    public static void CountHeld(this RunningStep step, Inventory inventory, ID item)
    {
        step.SetProgress(inventory.GetAmount(item));
        step.ObserveItems(inventory, (_, changed, _, _) =>
        {
            if (changed == item)
                step.SetProgress(inventory.GetAmount(item));
        });
    }
}
