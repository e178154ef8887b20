namespace Amberlea.Progression;

/// <summary>Stands over a progression for those who only want to know how far it has come.</summary>
public abstract class ProgressionSequenceControllerBase<TElement>(ProgressionSequenceModel<TElement> progressionSequenceModel)
    where TElement : ProgressionSequenceElement
{
    public ProgressionSequenceModel<TElement> Model { get; } = progressionSequenceModel;

    public int CurrentElementIndex => Model.CurrentElementIndex;

    public int CurrentInteractionCount => Model.InteractionCount;
}

/// <summary>For stages that hold nothing of their own.</summary>
public sealed class ProgressionSequenceController(ProgressionSequenceModel<ProgressionSequenceElement> model)
    : ProgressionSequenceControllerBase<ProgressionSequenceElement>(model)
{
    public sealed class Factory : Factory<ProgressionSequenceModel<ProgressionSequenceElement>, ProgressionSequenceController>;
}
