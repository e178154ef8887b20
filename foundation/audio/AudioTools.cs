using Engine;

namespace Corvane.Keystrand.Audio;

/// <summary>What is said about sounds when they are asked for.</summary>
public static class AudioTools
{
    public enum AudioGroup
    {
        Master = 0,
        Music = 1,
        Ambience = 2,
        SFX = 3,
    }

    /// <returns>A new handle of 22 characters.</returns>
    public static string NewGUID() => Convert.ToBase64String(Guid.NewGuid().ToByteArray())[..^2];

    /// <summary>One sound to play.</summary>
    public sealed class CustomAudioEventData
    {
        /// <summary>Called just before a sound starts.</summary>
        public Action? PreCallback { get; set; }

        /// <summary>Wins over <see cref="AudioIDsList"/>.</summary>
        public string? AudioID { get; set; }

        /// <summary>One of them is chosen by chance each time.</summary>
        public List<string> AudioIDsList { get; set; } = [];

        public AudioGroup AudioGroup { get; set; } = AudioGroup.SFX;

        /// <summary>From 0 to 1.</summary>
        public float VolumeOffset { get; set; } = 1;

        public float SemiTonesPitchShift { get; set; }

        /// <summary>Seconds before it plays.</summary>
        public float Delay { get; set; }

        /// <summary>Plays one sound after the other until it is stopped.</summary>
        public bool Loop { get; set; }

        /// <summary>Its handle. An empty one is filled in when it plays.</summary>
        public string? GUID { get; set; }

        /// <summary>Called when a sound has been stopped.</summary>
        public Action? PostCallback { get; set; }

        public bool FadeInAndOut { get; set; }

        public AudioEffectScatterData? ScattererData { get; set; }

        internal bool Fades => Loop || FadeInAndOut;
    }

    /// <summary>The player's volumes, from 0 to 1.</summary>
    public sealed class AudioControllerSaveData
    {
        public float MusicVolume { get; set; } = 1;

        public float AmbientVolume { get; set; } = 1;

        public float SFXVolume { get; set; } = 1;
    }

    /// <summary>How much a sound differs from play to play.</summary>
    public sealed class AudioEffectScatterData
    {
        public AudioEffectParamMinMax Volume { get; set; } = new(1, 1);

        public AudioEffectParamMinMax Delay { get; set; }

        public AudioEffectParamMinMax Pan { get; set; }
    }

    public readonly record struct AudioEffectParamMinMax(float Min, float Max)
    {
        public float Choose(IRandom random) => random.Range(Min, Max);
    }
}

/// <summary>A sound and the id by which it is asked for.</summary>
public sealed class AudioLookupContainer
{
    public string? ID { get; set; }

    public Sound? Clip { get; set; }
}
