using Amberlea.Progression;

namespace Amberlea.Expeditions;

/// <summary>One level of a site.</summary>
/// <param name="CompletionTarget">How often the level is run through before the next one; below 1 for ever.</param>
public sealed record ExpeditionSiteProgressionSequenceElement(
    string DisplayKey,
    int InteractionTarget,
    float InteractionDuration,
    int InteractionCooldown,
    int CompletionTarget,
    int CompletionDelay,
    ReadOnlyItemCollection Cost,
    ReadOnlyItemCollection InteractionReward,
    ReadOnlyItemCollection? InteractionCooldownReward = null,
    ReadOnlyItemCollection? CompletionReward = null) : ProgressionSequenceElement(DisplayKey, InteractionTarget, InteractionDuration);

/// <summary>The level of a site, which rises with the runs that were collected.</summary>
public sealed class ExpeditionSiteProgressionSequenceModel : ProgressionSequenceModel<ExpeditionSiteProgressionSequenceElement>
{
    public const int LEVELS = 3;

    public ExpeditionSiteProgressionSequenceModel()
    {
    }

    public ExpeditionSiteProgressionSequenceModel(
        IReadOnlyList<ExpeditionSiteProgressionSequenceElement> sequence, int currentElementIndex,
        int interactionCount, int completionCount)
        : base(sequence, currentElementIndex, interactionCount) => CompletionCount = completionCount;

    /// <summary>The level was completed, but has to be run through again.</summary>
    public event Action? OnElementRestarted;

    /// <summary>How often the current level has been run through.</summary>
    [Saved]
    public int CompletionCount { get; private set; }

    public static IReadOnlyList<ExpeditionSiteProgressionSequenceElement> CreateProgressionSequence(SiteExpeditionData siteData) =>
    [
        .. Enumerable.Range(0, LEVELS).Select(index => siteData.Levels[index]).Select((level, index) =>
            new ExpeditionSiteProgressionSequenceElement(
                $"Level{index + 1}",
                level.ExpeditionsRequired,
                level.ExpeditionTime,
                InteractionCooldown: 0,
                CompletionTarget: 1,
                CompletionDelay: 0,
                level.RequiredItems,
                level.RewardItems)),
    ];

    public override void CountSingleInteraction()
    {
        if (!CountInteraction() || InteractionCount < CurrentElement.InteractionTarget)
            return;

        InteractionCount = 0;
        CompletionCount++;
        if (CompletionCount < CurrentElement.CompletionTarget || CurrentElement.CompletionTarget < 1)
        {
            OnElementRestarted?.Invoke();
            return;
        }

        CompletionCount = 0;
        CurrentElementIndex++;
        InvokeSequenceIndexChanged();
        if (IsFinished)
            InvokeSequenceFinished();
    }

    /// <summary>Moves to a level without a check and without telling anybody.</summary>
    public void ForceCurrentElementIndexChange(int newCurrentElementIndex) => CurrentElementIndex = newCurrentElementIndex;
}

/// <summary>Stands over a site's levels for those who only want to know how far it has come.</summary>
public sealed class ExpeditionSiteProgressionSequenceController(ExpeditionSiteProgressionSequenceModel model)
    : ProgressionSequenceControllerBase<ExpeditionSiteProgressionSequenceElement>(model)
{
    public sealed class Factory : Factory<ExpeditionSiteProgressionSequenceModel, ExpeditionSiteProgressionSequenceController>;
}
