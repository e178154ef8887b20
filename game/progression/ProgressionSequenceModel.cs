namespace Amberlea.Progression;

/// <summary>
/// How far something has come. Only the place in the sequence is saved: after reading a save the owner gives the stages back
/// with <see cref="SetProgressionElementsAfterLoading"/> before anything else.
/// </summary>
[SavedObject]
public abstract class ProgressionSequenceModel<TElement> : IProgressionSequenceModel
    where TElement : ProgressionSequenceElement
{
    private const int ENDLESS = -1;

    protected ProgressionSequenceModel()
    {
    }

    [Inject]
    protected ProgressionSequenceModel(IReadOnlyList<TElement> sequence, int currentElementIndex, int interactionCount)
    {
        Validate(sequence);
        SetProgressionElementsAfterLoading(sequence);
        CurrentElementIndex = currentElementIndex;
        InteractionCount = interactionCount;
    }

    /// <summary>Also comes for a stage without end, whose count never grows.</summary>
    public event Action? OnInteractionCounted;

    public event Action? OnSequenceIndexChanged;

    public event Action? OnSequenceFinished;

    public IReadOnlyList<TElement> ProgressionElements { get; private set; } = null!;

    public int LastElementIndex { get; private set; }

    public bool IsFinite { get; private set; } = true;

    /// <summary>One past the last stage when all is done.</summary>
    [Saved]
    public int CurrentElementIndex { get; protected set; }

    [Saved]
    public int InteractionCount { get; protected set; }

    public bool IsFinished => CurrentElementIndex > LastElementIndex;

    public TElement CurrentElement => IsFinished
        ? throw new InvalidOperationException("A finished sequence has no current element.")
        : ProgressionElements[CurrentElementIndex];

    public bool IsCurrentElementFinite => IsFinished || CurrentElement.InteractionTarget > 0;

    public bool IsCurrentElementFinished => !IsFinished && InteractionCount == CurrentElement.InteractionTarget;

    public int ElementCount => ProgressionElements.Count;

    public bool IsDefault => CurrentElementIndex == 0 && InteractionCount == 0;

    public void SetProgressionElementsAfterLoading(IReadOnlyList<TElement> elements)
    {
        ProgressionElements = elements;
        LastElementIndex = elements.Count - 1;
        IsFinite = elements[^1].InteractionTarget != ENDLESS;
    }

    /// <summary>Counts, and moves on to the next stage when this one is complete.</summary>
    public virtual void CountSingleInteraction()
    {
        if (!CountInteraction() || InteractionCount < CurrentElement.InteractionTarget)
            return;

        CurrentElementIndex++;
        InteractionCount = 0;
        InvokeSequenceIndexChanged();
        if (IsFinished)
            InvokeSequenceFinished();
    }

    /// <returns>Whether the count has grown.</returns>
    protected bool CountInteraction()
    {
        if (IsFinished)
            return false;

        var grows = IsCurrentElementFinite;
        if (grows)
            InteractionCount++;
        InvokeInteractionCounted();
        return grows;
    }

    protected void InvokeInteractionCounted() => OnInteractionCounted?.Invoke();

    protected void InvokeSequenceIndexChanged() => OnSequenceIndexChanged?.Invoke();

    protected void InvokeSequenceFinished() => OnSequenceFinished?.Invoke();

    private static void Validate(IReadOnlyList<TElement> sequence)
    {
        ArgumentNullException.ThrowIfNull(sequence);
        ArgumentOutOfRangeException.ThrowIfLessThan(sequence.Count, 1);
        for (var i = 0; i < sequence.Count; i++)
        {
            if (string.IsNullOrEmpty(sequence[i].DisplayKey))
                throw new ArgumentNullException(nameof(sequence), "Progression Sequences cannot have elements with no display key");

            switch (sequence[i].InteractionTarget)
            {
                case < ENDLESS:
                    throw new ArgumentOutOfRangeException(
                        nameof(sequence), "Progression Sequences cannot have elements with interaction counts < -1");
                case ENDLESS when i < sequence.Count - 1:
                    throw new ArgumentException(
                        "Progression Sequences cannot contain infinite elements BEFORE the final element", nameof(sequence));
                case 0:
                    throw new ArgumentOutOfRangeException(
                        nameof(sequence), "Progression Sequences cannot have elements with interaction counts == 0");
            }
        }
    }
}
