/*
 * Starts vibrations only if the device supports them and the player's setting is on, and stops the
 * running one first, so the latest wins. Emphasis, constant and button vibrations become lists of
 * pulses that go through the private Play with a preset to fall back on; a preset alone goes to
 * the device directly.
 */
using Amberlea.Save;

namespace Amberlea.UI;

/// <summary>
/// The values are one less than the names say: 0 is Intensity1, 3 is Intensity4.
/// </summary>
public enum ButtonHapticsIntensity
{
    Intensity1 = 0,
    Intensity2 = 1,
    Intensity3 = 2,
    Intensity4 = 3,
}

/// <summary>Lets the player feel what she does, if her device can do it and she wants it to.</summary>
public sealed class HapticFeedbackController(HapticFeedbackController.Settings settings, MellixUserData userData, Device device)
{
    private readonly Haptics _haptics = device.Haptics;

    /// <summary>
    /// Kept in the user data alone, so a change counts from the next vibration on.
    /// </summary>
    public bool HapticsEnabled
    {
        get => userData.HapticFeedbackEnabled;
        set => userData.HapticFeedbackEnabled = value;
    }

    public bool CanPlayHaptics => _haptics.IsSupported && HapticsEnabled;

    /// <param name="saveImmediately">Otherwise the choice is kept with the next save.</param>
    public void SetHapticsEnabled(bool newEnabledState, bool saveImmediately)
    {
        HapticsEnabled = newEnabledState;
        if (saveImmediately)
            userData.SaveState();
    }

    /// <summary>
    /// Doesn't ask CanPlayHaptics, so it can still end a vibration after the player has turned
    /// haptics off.
    /// </summary>
    public void StopHapticFeedback() => _haptics.Stop();

    public void PlayHapticPatternPreset(HapticPreset presetType)
    {
        if (!CanPlayHaptics)
            return;

        _haptics.Stop();
        _haptics.Play(presetType);
    }

    public void PlayEmphasisVibration(float amplitude, float frequency) =>
        Play(HapticPreset.LightImpact, new HapticPulse(amplitude, frequency));

    /// <param name="duration">In seconds.</param>
    public void PlayConstantVibration(float amplitude, float frequency, float duration) =>
        Play(HapticPreset.LightImpact, new HapticPulse(amplitude, frequency, duration));

    /// <summary>
    /// The pulses are chosen before Play checks whether haptics are on, so an undefined value such
    /// as 4 throws even when nothing would be played.
    /// </summary>
    public void PlayButtonHaptics(ButtonHapticsIntensity buttonIntensity) => Play(HapticPreset.Selection, buttonIntensity switch
    {
        ButtonHapticsIntensity.Intensity1 => settings.ButtonHapticIntensity1,
        ButtonHapticsIntensity.Intensity2 => settings.ButtonHapticIntensity2,
        ButtonHapticsIntensity.Intensity3 => settings.ButtonHapticIntensity3,
        ButtonHapticsIntensity.Intensity4 => settings.ButtonHapticIntensity4,
        _ => throw new ArgumentOutOfRangeException(nameof(buttonIntensity), buttonIntensity, "There is no such intensity."),
    });

    private void Play(HapticPreset fallback, params IReadOnlyList<HapticPulse> pulses)
    {
        if (!CanPlayHaptics)
            return;

        _haptics.Stop();
        // Belongs to the device object, not to one call, so it's set anew for each list of pulses.
        _haptics.Fallback = fallback;
        _haptics.Play(pulses);
    }

    /// <summary>How buttons feel.</summary>
    public sealed record Settings
    {
        public IReadOnlyList<HapticPulse> ButtonHapticIntensity1 { get; init; } = [new(0.3f, 0.6f)];
        public IReadOnlyList<HapticPulse> ButtonHapticIntensity2 { get; init; } = [new(0.5f, 0.6f)];
        public IReadOnlyList<HapticPulse> ButtonHapticIntensity3 { get; init; } = [new(0.7f, 0.5f)];
        /// <summary>
        /// A pair instead of a single pulse: one of amplitude 0.6, and one of amplitude 1 that
        /// lasts 0.06 seconds.
        /// </summary>
        public IReadOnlyList<HapticPulse> ButtonHapticIntensity4 { get; init; } = [new(0.6f, 0.5f), new(1, 0.4f, 0.06f)];
    }
}
