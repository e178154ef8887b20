namespace Quillon.Kilnwork;

/// <summary>The build's number and its developer switches.</summary>
public sealed class BuildConfiguration
{
    public string ApplicationName { get; init; } = "Amberlea";
    public int iosBuildNumber { get; init; } = 1;
    public int androidVersionCode { get; init; } = 1;

    /// <summary>Master switch of the developer features: the switches below work only with it.</summary>
    public bool EnableDeveloperFeatures { get; init; } = true;
    public bool DebugMenu { get; init; }
    public bool DetailedErrors { get; init; }
    public bool StagingServer { get; init; }

    /// <summary>The game may be played without the platform server.</summary>
    public bool AllowOfflinePlay { get; init; }

    /// <summary>Another game of ours for the news page: its address, and its name in analytics.</summary>
    public (string Address, string AnalyticsID)? AdvertisedGame { get; init; }

    public int BuildNumber => OperatingSystem.IsAndroid() ? androidVersionCode : iosBuildNumber;
    public bool DebugMenuEnabled => EnableDeveloperFeatures && DebugMenu;
    public bool ShowDetailedErrors => EnableDeveloperFeatures && DetailedErrors;
    public bool UseStagingServer => EnableDeveloperFeatures && StagingServer;
    public bool ShowBuildInformation => EnableDeveloperFeatures;

    public bool IsProductionSetupCorrect() => !(EnableDeveloperFeatures || DebugMenu || DetailedErrors || StagingServer);

    public string GetDebugOptionsSet() =>
        "Debug options: "
        + (EnableDeveloperFeatures ? "Enable Developer Features, " : "")
        + (DebugMenu ? "Dev Menu Enabled, " : "")
        + (DetailedErrors ? "Show Detailed Errors, " : "")
        + (StagingServer ? "Use Staging Server, " : "");
}
