using System.Globalization;
using Engine;
using Quillon.Keystrand.Data;
using Quillon.Lists;
using static Corvane.Keystrand.Audio.AudioTools;

namespace Corvane.Keystrand.Audio;

/// <summary>Keeps the player's volumes and turns them into the levels of the buses.</summary>
public abstract class FoundationAudioBase : Component
{
    /// <summary>Decibels that nobody hears any more.</summary>
    protected const float SILENCE = -80;

    private const string MUSIC = "MusicVolume";
    private const string AMBIENCE = "AmbienceVolume";
    private const string SFX = "SFXVolume";

    [Inject] private readonly FoundationUserData _foundationUserData = null!;
    [Inject] private readonly Preferences _preferences = null!;

    /// <summary>The player's volume, from 0 to 1.</summary>
    public float MusicVolume { get; set; }

    /// <inheritdoc cref="MusicVolume"/>
    public float AmbientVolume { get; set; }

    /// <inheritdoc cref="MusicVolume"/>
    public float SFXVolume { get; set; }

    /// <summary>What the game multiplies the player's volume by.</summary>
    public float MusicVolumeProjectOffset { get; init; } = 1;

    /// <inheritdoc cref="MusicVolumeProjectOffset"/>
    public float AmbientVolumeProjectOffset { get; init; } = 1;

    /// <inheritdoc cref="MusicVolumeProjectOffset"/>
    public float SFXVolumeProjectOffset { get; init; } = 1;

    /// <summary>The ids that are played when nobody asks for others.</summary>
    public IReadOnlyList<string> MusicTracksIDs { get; init; } = [];

    /// <inheritdoc cref="MusicTracksIDs"/>
    public IReadOnlyList<string> AmbienceTracksIDs { get; init; } = [];

    /// <summary>Stands before an id to make the key of its sound.</summary>
    public string AudioLocationPrefix { get; init; } = "";

    /// <summary>Stands behind it.</summary>
    public string AudioLocationPostfix { get; init; } = "";

    /// <summary>Otherwise every request is ignored.</summary>
    public bool IsControllerActive { get; init; } = true;

    /// <summary>The quietest and the loudest level of a bus, in decibels.</summary>
    protected (float Min, float Max) BusVolumes { get; set; }

    public AudioControllerSaveData GetSaveData() =>
        new() { MusicVolume = MusicVolume, AmbientVolume = AmbientVolume, SFXVolume = SFXVolume };

    public virtual void AssignOnValueChangedFunctions()
    {
        Follow(_foundationUserData.AudioVolume, UpdateSFXVolume);
        Follow(_foundationUserData.MusicVolume, UpdateMusicVolume);
        Follow(_foundationUserData.AmbienceVolume, UpdateAmbienceVolume);
    }

    /// <summary>Takes the volumes that were last chosen on this device.</summary>
    public void LoadLocalAudioData()
    {
        MusicVolume = Read(MUSIC, MusicVolume);
        AmbientVolume = Read(AMBIENCE, AmbientVolume);
        SFXVolume = Read(SFX, SFXVolume);
    }

    public void UpdateMusicVolume(float oldValue, float newValue)
    {
        MusicVolume = newValue;
        Keep(MUSIC, newValue, AudioGroup.Music);
    }

    public void UpdateAmbienceVolume(float oldValue, float newValue)
    {
        AmbientVolume = newValue;
        Keep(AMBIENCE, newValue, AudioGroup.Ambience);
    }

    public void UpdateSFXVolume(float oldValue, float newValue)
    {
        SFXVolume = newValue;
        Keep(SFX, newValue, AudioGroup.SFX);
    }

    public abstract void SetBusVolume(AudioGroup audioBus, float volume);

    /// <returns>The level that a bus should have, in decibels.</returns>
    public float GetTargetBusVolume(AudioGroup group)
    {
        switch (group)
        {
            case AudioGroup.Master: return BusVolumes.Max;
            case AudioGroup.Music: return CalculateMixerLevels(MusicVolume, MusicVolumeProjectOffset);
            case AudioGroup.Ambience: return CalculateMixerLevels(AmbientVolume, AmbientVolumeProjectOffset);
            case AudioGroup.SFX: return CalculateMixerLevels(SFXVolume, SFXVolumeProjectOffset);
            default:
                WarnOfUnknownBus();
                return 0;
        }
    }

    public static float CalculateMixerLevels(float playerDataValue, float projectOffset) =>
        playerDataValue * projectOffset > 0 ? MathF.Max(SILENCE, 20 * MathF.Log10(playerDataValue * projectOffset)) : SILENCE;

    /// <returns>The mixer's parameter for a group.</returns>
    public static string GetBusNameAsString(AudioGroup group)
    {
        switch (group)
        {
            case AudioGroup.Master: return "MasterVolume";
            case AudioGroup.Music: return MUSIC;
            case AudioGroup.Ambience: return AMBIENCE;
            case AudioGroup.SFX: return SFX;
            default:
                WarnOfUnknownBus();
                return "";
        }
    }

    private static void WarnOfUnknownBus() => Log.Warning("WARNING Audio Controller Get Bus name string: Bus Type does not exist");

    private void Follow(ObservableFloat setting, OnPropertyUpdatedHandler<float> handler) =>
        Observe(h => setting.OnValueUpdated += h, h => setting.OnValueUpdated -= h, handler);

    private float Read(string key, float otherwise) =>
        float.TryParse(_preferences.Get(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var volume) ? volume : otherwise;

    private void Keep(string key, float volume, AudioGroup group)
    {
        SetBusVolume(group, GetTargetBusVolume(group));
        _preferences.Set(key, volume.ToString(CultureInfo.InvariantCulture));
    }
}
