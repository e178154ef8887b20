namespace Amberlea.Core;

/// <summary>Keeps taps from what lies behind it, and may darken it.</summary>
public interface IInputBlocker
{
    event Action? OnTapped;

    void SetOpacity(float opacity);

    void SetColour(Color colour);

    Tween DOFade(float endValue, float duration);

    /// <summary>Fades out and goes.</summary>
    Task Close();
}
