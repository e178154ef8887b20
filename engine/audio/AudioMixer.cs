namespace Engine;

/// <summary>Audio sources that are turned up and down together, in decibels, by a parameter with a name.</summary>
public sealed class AudioMixerGroup(string name, string parameter, AudioMixerGroup? parent = null)
{
    public string Name { get; } = name;

    public string Parameter { get; } = parameter;

    /// <summary>0 plays sounds as they are.</summary>
    public float Decibels { get; internal set; }

    internal float Gain => MathF.Pow(10, Decibels / 20) * (parent?.Gain ?? 1);
}

/// <summary>The groups of audio sources that a game has.</summary>
public sealed class AudioMixer(params IReadOnlyList<AudioMixerGroup> groups)
{
    public AudioMixerGroup? Find(string name) => groups.FirstOrDefault(g => g.Name == name);

    /// <summary>Decibels; nothing when no group has this parameter.</summary>
    public float? GetParameter(string name) => groups.FirstOrDefault(g => g.Parameter == name)?.Decibels;

    /// <returns>False when no group has this parameter.</returns>
    public bool SetParameter(string name, float decibels)
    {
        if (groups.FirstOrDefault(g => g.Parameter == name) is not { } group)
            return false;

        group.Decibels = decibels;
        return true;
    }
}
