namespace Amberlea.Tutorials;

/// <summary>The card that shows one step of the main tutorial.</summary>
public class TutorialPanel : Component
{
    public bool IsMovedAway { get; private set; }

    // TODO: slide.
    public void MovePanelAway(float endValue) => IsMovedAway = endValue != 0;

    public void MovePanelBack() => IsMovedAway = false;
}
