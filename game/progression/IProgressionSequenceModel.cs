namespace Amberlea.Progression;

/// <summary>A progression as its screens see it, whatever its stages hold.</summary>
public interface IProgressionSequenceModel
{
    event Action? OnInteractionCounted;
    event Action? OnSequenceFinished;
    event Action? OnSequenceIndexChanged;

    int LastElementIndex { get; }
    bool IsFinished { get; }
    bool IsCurrentElementFinite { get; }
    bool IsCurrentElementFinished { get; }
    int ElementCount { get; }
    bool IsFinite { get; }
    int CurrentElementIndex { get; }
    int InteractionCount { get; }
    bool IsDefault { get; }

    void CountSingleInteraction();
}
