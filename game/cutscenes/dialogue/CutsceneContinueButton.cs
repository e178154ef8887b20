/*
 * Passes taps on as an event and fades the button's picture and text in or out to match the state
 * that the cutscene sets.
 */
namespace Amberlea.Cutscenes;

/// <summary>Takes the player's taps anywhere on the screen, and shows a sign when the cutscene waits for one.</summary>
public sealed class CutsceneContinueButton : Component
{
    public event Action? OnClicked;

    public enum ButtonState
    {
        Tapped = 0,
        TappableAndVisible = 1,
        TappableNotVisible = 2,
        NotTappable = 3,
    }

    public required Image ButtonImage { get; init; }

    public required Label ButtonText { get; init; }

    /// <summary>In seconds.</summary>
    public float ButtonFadeDuration { get; init; } = 0.2f;

    public ButtonState ButtonCurrentState { get; set; }

    public void SetContinueButtonState(ButtonState state)
    {
        // An unknown state throws here, before the state or the fades are touched.
        var alpha = state switch
        {
            ButtonState.TappableAndVisible => 1,
            ButtonState.Tapped or ButtonState.TappableNotVisible or ButtonState.NotTappable => 0,
            _ => throw new ArgumentOutOfRangeException(nameof(state), state, null),
        };
        ButtonCurrentState = state;
        ButtonImage.FadeTo(alpha, ButtonFadeDuration);
        ButtonText.FadeTo(alpha, ButtonFadeDuration);
    }

    /// <summary>
    /// The state isn't looked at here, so a subscriber that cares about it has to read
    /// ButtonCurrentState.
    /// </summary>
    protected override void OnTapped() => OnClicked?.Invoke();
}
