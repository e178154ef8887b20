namespace Quillon.Keystrand.Configuration;

/// <summary>How often to save, how to download, and where the legal texts stand.</summary>
public sealed class FoundationConfiguration
{
    /// <summary>Downloaded content that is on the device may be used when the server can't be reached.</summary>
    public bool CanUseOfflineDLC { get; init; } = true;

    /// <summary>For each download.</summary>
    public int TimeoutMilliseconds { get; init; } = 30000;

    public int DownloadRetriesPerFile { get; init; } = 3;

    /// <summary>Seconds from a queued save to its writing, at the least.</summary>
    public float MaxSaveFrequency { get; init; } = 5;

    /// <summary>Seconds after which a save is forced.</summary>
    public float MinSaveFrequency { get; init; } = 20;

    /// <summary>Seconds between looks into the mailbox.</summary>
    public float CheckMailFrequency { get; init; } = 30;

    public string PrivacyPolicyURL { get; init; } = "";
    public string TermsOfService { get; init; } = "";
    public string DoNotSellOrSharePersonalInfoURL { get; init; } = "";
}
