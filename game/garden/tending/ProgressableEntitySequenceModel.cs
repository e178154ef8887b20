using Amberlea.Progression;

namespace Amberlea.Garden;

/// <summary>One stage of something that bees tend visit by visit.</summary>
/// <param name="InteractionReward">Waits for the player after each visit.</param>
/// <param name="Cost">Taken when a visit begins, and never given back.</param>
public record ProgressableEntitySequenceElement(
    string DisplayKey,
    int InteractionTarget,
    float InteractionDuration,
    ReadOnlyItemCollection? InteractionReward,
    ReadOnlyItemCollection? Cost) : ProgressionSequenceElement(DisplayKey, InteractionTarget, InteractionDuration);

/// <summary>The stages of a tended entity, whatever its kind.</summary>
public interface IProgressableEntitySequenceModel : IProgressionSequenceModel
{
    /// <summary>Throws once the sequence is finished.</summary>
    ProgressableEntitySequenceElement CurrentElement { get; }

    /// <summary>The first item that a visit gives; nothing if there is none, or the sequence is finished.</summary>
    ID? InteractionRewardItemID { get; }

    /// <summary>The first item that a visit takes; nothing if there is none, or the sequence is finished.</summary>
    ID? FirstCostItemID { get; }
}

/// <summary>
/// Only the place in the sequence is saved. The stages are built anew from the design data, so changes reach old gardens.
/// </summary>
public abstract class ProgressableEntitySequenceModel<TElement> : ProgressionSequenceModel<TElement>, IProgressableEntitySequenceModel
    where TElement : ProgressableEntitySequenceElement
{
    protected ProgressableEntitySequenceModel()
    {
    }

    protected ProgressableEntitySequenceModel(IReadOnlyList<TElement> sequence, int currentElementIndex = 0, int interactionCount = 0)
        : base(sequence, currentElementIndex, interactionCount)
    {
    }

    public ItemAmount? InteractionRewardItem => FirstOf(static stage => stage.InteractionReward);

    public ID? InteractionRewardItemID => InteractionRewardItem?.ItemID;

    public ID? FirstCostItemID => FirstOf(static stage => stage.Cost)?.ItemID;

    ProgressableEntitySequenceElement IProgressableEntitySequenceModel.CurrentElement => CurrentElement;

    /// <summary>Gives a sequence that was read from the save its stages. A new one has them already.</summary>
    /// <param name="mayBeFinished">Its owner clears it away after the start.</param>
    public void FixProgressionElements(Func<IReadOnlyList<TElement>> createSequence, bool mayBeFinished = false)
    {
        if (ProgressionElements is not null)
            return;

        var sequence = createSequence();
        ArgumentOutOfRangeException.ThrowIfNegative(InteractionCount);
        ArgumentOutOfRangeException.ThrowIfNegative(CurrentElementIndex);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(CurrentElementIndex, sequence.Count - (mayBeFinished ? 0 : 1));
        SetProgressionElementsAfterLoading(sequence);

        // The stage may have become shorter since. The next visit completes it.
        if (!IsFinished && IsCurrentElementFinite)
            InteractionCount = Math.Min(InteractionCount, CurrentElement.InteractionTarget - 1);
    }

    protected ItemAmount? FirstOf(Func<TElement, ReadOnlyItemCollection?> items) =>
        !IsFinished && items(CurrentElement) is [var first, ..] ? first : null;
}
