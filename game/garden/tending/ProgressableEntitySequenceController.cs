using Amberlea.Progression;

namespace Amberlea.Garden;

/// <summary>Tells how far a tended entity has come, to those who have no business with the entity itself.</summary>
public sealed class ProgressableEntitySequenceController(ProgressionSequenceModel<ProgressableEntitySequenceElement> model)
    : ProgressionSequenceControllerBase<ProgressableEntitySequenceElement>(model)
{
    public sealed class Factory
        : Factory<ProgressionSequenceModel<ProgressableEntitySequenceElement>, ProgressableEntitySequenceController>;
}
