namespace Engine;

/// <summary>How a device answers a touch, where it decides by itself how that feels.</summary>
public enum HapticPreset
{
    Selection,
    LightImpact,
    MediumImpact,
    SoftImpact,
}

/// <summary>A part of a vibration. Strength and pitch go from 0 to 1.</summary>
/// <param name="Seconds">0 for a single knock.</param>
public readonly record struct HapticPulse(float Amplitude, float Frequency, float Seconds = 0);

/// <summary>
/// Lets the device vibrate. The host says whether there is a motor; without one nobody feels anything, but what was asked
/// for can be read.
/// </summary>
public sealed class Haptics
{
    public bool IsSupported { get; set; }

    /// <summary>What a simple motor does in place of pulses.</summary>
    public HapticPreset Fallback { get; set; }

    public HapticPreset? PlayingPreset { get; private set; }

    public IReadOnlyList<HapticPulse> PlayingPulses { get; private set; } = [];

    public void Play(HapticPreset preset) => (PlayingPreset, PlayingPulses) = (preset, []);

    public void Play(params IReadOnlyList<HapticPulse> pulses) => (PlayingPreset, PlayingPulses) = (null, pulses);

    public void Stop() => (PlayingPreset, PlayingPulses) = (null, []);
}
