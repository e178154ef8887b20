namespace Amberlea.Core;

/// <summary>What a scene of the world wants to be heard in it.</summary>
public sealed record SceneAudioSettings
{
    /// <summary>An event's path; without one the music before it goes on.</summary>
    public string? MusicTrack { get; init; }

    /// <inheritdoc cref="MusicTrack"/>
    public string? AmbienceTrack { get; init; }

    public IReadOnlyList<AudioParameter> AudioParameters { get; init; } = [];
}

public sealed record AudioParameter(string ParameterName, float ParameterValue);
