using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>One stage of a plant, which rests after each visit.</summary>
/// <param name="InteractionCooldown">Seconds of rest.</param>
/// <param name="InteractionCooldownReward">Waits for the player after the rest.</param>
/// <param name="CompletionReward">Comes with the stage's last cooldown reward.</param>
public sealed record PlantSequenceElement(
    string DisplayKey,
    int InteractionTarget,
    float InteractionDuration,
    int InteractionCooldown,
    ReadOnlyItemCollection? InteractionReward = null,
    ReadOnlyItemCollection? InteractionCooldownReward = null,
    ReadOnlyItemCollection? CompletionReward = null,
    ReadOnlyItemCollection? Cost = null)
    : ProgressableEntitySequenceElement(DisplayKey, InteractionTarget, InteractionDuration, InteractionReward, Cost);

/// <summary>The stages of a plant, and what those of the four kinds have in common.</summary>
public abstract class PlantSequenceModel : ProgressableEntitySequenceModel<PlantSequenceElement>
{
    protected const string ESTABLISHED = "Established";
    protected const int ENDLESS = -1;

    protected PlantSequenceModel()
    {
    }

    protected PlantSequenceModel(IReadOnlyList<PlantSequenceElement> sequence, int currentElementIndex = 0, int interactionCount = 0)
        : base(sequence, currentElementIndex, interactionCount)
    {
    }

    public ReadOnlyItemCollection? CurrentInteractionReward => CurrentElement.InteractionReward;

    public ReadOnlyItemCollection? CurrentInteractionCooldownReward => CurrentElement.InteractionCooldownReward;

    public int CurrentInteractionCooldown => CurrentElement.InteractionCooldown;

    public float CurrentInteractionDuration => CurrentElement.InteractionDuration;

    public ID? InteractionCooldownRewardItemID => FirstOf(static stage => stage.InteractionCooldownReward)?.ItemID;

    public ID? CompletionRewardItemID => FirstOf(static stage => stage.CompletionReward)?.ItemID;

    /// <summary>The next visit that counts completes the stage.</summary>
    public bool IsLastVisitOfStage => !IsFinished && CurrentElement.InteractionTarget == InteractionCount + 1;

    /// <summary>The first stage of a flower, a crop or a shrub.</summary>
    protected static PlantSequenceElement Seedling(FlowerData data, FlowerGroup group, BeeActionSettings bees) => data.Group == group
        ? Nurture("Seedling", data.NurtureSteps, data.NurtureCooldown, bees)
        : throw new ArgumentException($"{nameof(data)} group type ({data.Group}) is incorrect for this Entity", nameof(data));

    /// <summary>A stage of free visits, with one star dust after each rest.</summary>
    protected static PlantSequenceElement Nurture(
        string displayKey, int visits, int cooldown, BeeActionSettings bees, ItemAmount? fruit = null) =>
        new(
            displayKey,
            visits,
            bees.NurtureTravelToTargetDuration + bees.NurturePerformActionDuration,
            cooldown,
            InteractionReward: fruit is { } reward ? new(reward) : null,
            InteractionCooldownReward: new(CurrencyType.XP, 1));

    protected static float HarvestDuration(BeeActionSettings bees) =>
        bees.HarvestTravelToTargetDuration + bees.HarvestPerformActionDuration;

    /// <summary>One each of the plant's harvest, star dust and the bonus.</summary>
    protected static ReadOnlyItemCollection HarvestReward(FlowerData data, ID? bonus = null) =>
        new([.. new[] { data.ItemPerHarvest, CurrencyType.XP, bonus }.OfType<ID>().Select(item => new ItemAmount(item, 1))]);
}
