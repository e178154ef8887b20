namespace Amberlea.UI;

/// <summary>The root component of a card that lies over the screen until the player has seen enough.</summary>
public abstract class Card : Component, IPanel
{
    public event Action? OnCloseRequested;

    public abstract Task AnimateOutAsync();

    public void RequestClose() => OnCloseRequested?.Invoke();
}
