namespace Engine;

/// <summary>An advert was seen.</summary>
/// <param name="Revenue">In US dollars; nothing when the network doesn't tell.</param>
public sealed record AdvertImpression(string Network, string Name, string Format, double? Revenue);

/// <summary>
/// The service that finds adverts. A device without one never starts it and has no advert to show, so nobody is offered a
/// reward for watching. A host or a test that plays the service's part says so and reports what happens.
/// </summary>
public sealed class Adverts
{
    private const string NONE = "This device shows no adverts.";

    /// <summary>The start has ended; the text says why it failed, if it did.</summary>
    public event Action<string?>? OnStarted;

    public event Action<AdvertImpression>? OnImpression;

    public bool IsSupported { get; set; }

    /// <summary>The game can't be seen, so no advert should go on.</summary>
    public bool IsPaused { get; set; }

    /// <summary>What the service was told by name.</summary>
    public Dictionary<string, string> Metadata { get; } = [];

    /// <summary>The checks that developers have asked for.</summary>
    public List<string> Diagnostics { get; } = [];

    /// <summary>The place that the game made last.</summary>
    public RewardedAdvert? Rewarded { get; private set; }

    public void Start(string appKey) => OnStarted?.Invoke(IsSupported ? null : NONE);

    /// <param name="unitId">The service's name for the place.</param>
    public RewardedAdvert NewRewarded(string unitId) => Rewarded = new(IsSupported ? null : NONE);

    /// <summary>Lets the service check how it is built into the game, and log what it finds.</summary>
    public void ValidateIntegration() => Diagnostics.Add(nameof(ValidateIntegration));

    /// <summary>Opens the service's own screen for trying adverts out.</summary>
    public void LaunchTestSuite() => Diagnostics.Add(nameof(LaunchTestSuite));

    public void Report(AdvertImpression impression) => OnImpression?.Invoke(impression);
}

public enum AdvertStep
{
    Loaded,
    LoadFailed,
    Displayed,
    DisplayFailed,

    /// <summary>The player has earned the reward. It may also come shortly after the end.</summary>
    Rewarded,
    Closed,
}

/// <summary>A place for adverts that are watched for a reward, one after the other.</summary>
/// <param name="refusal">Why there will never be one.</param>
public sealed class RewardedAdvert(string? refusal)
{
    /// <summary>What became of the advert; after a failure with its reason.</summary>
    public event Action<AdvertStep, string>? OnStep;

    /// <summary>One is loaded and waits to be shown.</summary>
    public bool IsReady { get; private set; }

    /// <summary>For which offer one was shown last.</summary>
    public string? Placement { get; private set; }

    public void Load()
    {
        if (refusal is not null)
            Report(AdvertStep.LoadFailed, refusal);
    }

    public void Show(string placement)
    {
        Placement = placement;
        if (!IsReady)
            Report(AdvertStep.DisplayFailed, refusal ?? "No advert is loaded.");
    }

    public void Report(AdvertStep step, string reason = "")
    {
        if (step is AdvertStep.Loaded or AdvertStep.Displayed)
            IsReady = step == AdvertStep.Loaded;
        OnStep?.Invoke(step, reason);
    }
}
